#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Collider;
class Curve;
}  // namespace Engine

namespace Corvane::World {

class TeethPlacement;
class TimelineDirectorHelper;
class Tooth;

/// The mouth: all its rows of teeth, and where the mouth wash works.
class DentistMouthHandler : public PropTag {
 public:
  Ref<Collider> GetMouthCollider() const { return _mouthCollider; }
  /// Row by row, each from the left.
  List<Ref<Tooth>> GetTeeth() const;
  void PlayMouthWashAnimation() const;
  /// For its timeline, at the moment at which all is clean.
  void HandleCleanMouthSignal() const;
  /// Dirty ones, whatever has become of those that were there.
  void ReplaceTeeth();

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void LateUpdate() override;

 private:
  void SortParticles() const;

  Ref<Collider> _mouthCollider;
  Ref<TimelineDirectorHelper> _mouthWashTimeline;
  List<Ref<TeethPlacement>> _teethPlacements;
  AuthoredEvent<> _onAllWell;  // the last tooth has been cared for

  bool _areAllWell = false;

  FIELDS(PropTag, _mouthCollider, _mouthWashTimeline, _teethPlacements, _onAllWell)
};

}  // namespace Corvane::World
