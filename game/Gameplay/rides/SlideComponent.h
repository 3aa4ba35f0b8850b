#pragma once

#include "engine/core/OrderedMap.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// One prop's way down a slide: onto its line, then along it. The places are in the world.
class SlideMovement {
 public:
  enum class State { MovingToPositionOnLine, MovingToToPosition, Completed };

  SlideMovement(Ref<PropComponent> prop, Vector3 positionOnLine, Vector3 toPosition, float acceleration)
      : _prop(prop), _positionOnLine(positionOnLine), _toPosition(toPosition), _acceleration(acceleration) {}

  Ref<PropComponent> GetProp() const { return _prop; }
  Vector3 GetToPosition() const { return _toPosition; }
  bool HasCompleted() const { return _state == State::Completed; }
  void Update(float deltaTime);

 private:
  Ref<PropComponent> _prop;
  Vector3 _positionOnLine;
  Vector3 _toPosition;
  float _acceleration;
  State _state = State::MovingToPositionOnLine;
  float _speed = 0;
};

/// Carries what lands on a surface along a straight line to its foot, where it stays; those that follow stop above it.
/// What is restored doesn't move.
class SlideComponent : public PropTag {
 public:
  /// A prop that slides already goes on as it was.
  void StartSlideMovement(Ref<PropComponent> prop);
  void AddSlideMovement(Shared<SlideMovement> movement, Ref<PropComponent> prop);
  void RemoveSlideMovement(Ref<PropComponent> prop);

  /// The one that has farther to go is behind; of two at the foot, the one that came last.
  int CustomCompositePropSort(Ref<PropComponent> first, Ref<PropComponent> second) const;
  int SortByDistanceToFinishLineDescending(Ref<PropComponent> first, Ref<PropComponent> second) const;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  /// The lowest place on the line that nobody else has or slides to; the foot when all are taken.
  Vector3 ChoosePlaceToStop(Ref<PropComponent> prop) const;
  bool IsTaken(Vector3 place, Ref<PropComponent> byOthersThan) const;
  float GetDistanceToFinishLine(Ref<PropComponent> prop) const;

  Ref<PropParent> _slideSurface;
  Ref<Transform> _fromPoint;
  Ref<Transform> _toPoint;
  float _acceleration = 0;  // units per second squared
  float _apart = 0;         // how far above one another they stop; 0: all at the foot

  OrderedMap<Ref<PropComponent>, Shared<SlideMovement>> _propToMovement;
  List<Shared<SlideMovement>> _movements;

  FIELDS(PropTag, _slideSurface, _fromPoint, _toPoint, _acceleration, _apart)
};

}  // namespace Corvane::World
