#pragma once

#include <set>

#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

class ConveyorBeltPropModifierComponent;
class SnapLine;
class TimelineDirectorHelper;
class VfxCatalogEntry;

/// Carries what lands on it past its stations to its end, and lifts it onto a shelf. There the last three stay.
class ConveyorBeltComponent : public PropTag {
 public:
  void StartOperating() { _operating = true; }
  /// All that rides stays where it is.
  void StopOperating() { _operating = false; }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  /// What rode when the place was left rides on.
  void OnPropLoaded() override;
  void Update() override;

 private:
  struct BeltMovement {
    Ref<PropComponent> Prop;
    std::optional<float> LiftTime;  // seconds since it has left the belt
    Vector2 PlaceOnShelf;           // known from then on
  };

  void StartRide(Ref<PropComponent> prop);
  void EndRide(Ref<PropComponent> prop);
  void Ride(BeltMovement& movement, float deltaTime);
  void Lift(BeltMovement& movement, float deltaTime);
  Vector2 MakeRoomOnShelf();

  Ref<PropParent> _beltSurface;
  Ref<SnapLine> _beltSurfaceSnapLine;  // its end is the belt's
  List<Ref<ConveyorBeltPropModifierComponent>> _propModifiers;
  float _toEndPositionMovementSpeed = 0;  // units per second
  Ref<SnapLine> _shelfSurfaceSnapLine;
  float _endToShelfPointMovementDuration = 0;  // seconds
  // Of the way to the shelf, from its start (0) to its end (1): how much is behind it, and the height that is added.
  Curve _endToShelfPointMovementXInterpolationCurve;
  Curve _endToShelfPointMovementYOffsetCurve;

  bool _operating = false;
  std::vector<BeltMovement> _movements;

  FIELDS(PropTag, _beltSurface, _beltSurfaceSnapLine, _propModifiers, _toEndPositionMovementSpeed,
         _shelfSurfaceSnapLine, _endToShelfPointMovementDuration, _endToShelfPointMovementXInterpolationCurve,
         _endToShelfPointMovementYOffsetCurve)
};

/// Base of the stations: each acts once on whatever passes below it.
class ConveyorBeltPropModifierComponent : public PropTag {
 public:
  void UpdateDetectionAreaPresence(Ref<PropComponent> prop, float xBefore, float xAfter);
  void Forget(Ref<PropComponent> prop) { _propsInDetectionArea.Remove(prop); }

 protected:
  virtual void CommitModification(Ref<PropComponent> prop) = 0;

 private:
  Ref<TimelineDirectorHelper> _applyAnimationHelper;
  float _detectionAreaWidth = 0;

  List<Ref<PropComponent>> _propsInDetectionArea;

  FIELDS(PropTag, _applyAnimationHelper, _detectionAreaWidth)
};

}  // namespace Corvane::World
