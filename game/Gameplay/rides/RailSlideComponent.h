#pragma once

#include "engine/math/Curve.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class SnapLine;

/// Lets what lands on a line glide along it, to two places of chance in turn. It is enabled only while something does.
class RailSlideComponent : public PropTag {
 public:
  /// On the line, in its object's space. Nobody comes before whoever is beside him there.
  Vector3 GetRandomTarget(Vector3 currentLocalPos) const;
  void RemoveProp(Ref<PropComponent> prop);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  struct SlidingProp {
    Ref<PropComponent> Prop;
    Vector3 StartLocalPos;
    Vector3 TargetLocalPos;
    float Duration = 0;
    float TimeElapsed = 0;
    int MovesRemaining = 0;  // with the present one
  };

  void OnChildLanded(Ref<PropComponent> child);
  SlidingProp PlanMove(Ref<PropComponent> prop, Vector3 start, int movesRemaining) const;
  /// False when it has come to rest, or is no longer there to be moved.
  bool Advance(SlidingProp& sliding) const;
  static bool IsFreeToSlide(Ref<PropComponent> prop);

  Ref<SnapLine> _snapLine;
  float _slideRange = 0.5f;      // of one move, in units to either side
  Vector2 _speedRange{0.5f, 1};  // units a second
  Curve _movementCurve = Curve::EaseInOut(0, 0, 1, 1);

  std::vector<SlidingProp> _slidingProps;

  FIELDS(PropTag, _snapLine, _slideRange, _speedRange, _movementCurve)
};

}  // namespace Corvane::World
