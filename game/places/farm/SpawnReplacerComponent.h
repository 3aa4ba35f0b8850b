#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Puts another prop in the place of its own, as the next stage of a plant.
class SpawnReplacerComponent : public PropTag {
 public:
  void SetPropToSpawn(Ref<PropComponent> prop) { _propToSpawn = prop; }
  /// Ignored while it is being replaced already.
  void Spawn();
  /// Like Spawn, for when a save is about to follow: without an effect, the follower comes at once and not in the next
  /// frame.
  void SpawnBeforeSave();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  static constexpr std::string_view SpawnBookmark = "Spawn";

  void ScheduleFollower(Ref<PropParent> surface, Vector3 position);
  void SpawnFollower();

  Ref<PropComponent> _propToSpawn;
  Ref<TimelineDirector> _timelineDirector;  // the follower appears at its bookmark, the old prop goes at its end

  bool _spawnPending = false;
  Ref<PropParent> _propParent;
  Vector3 _propPosition;

  FIELDS(PropTag, _propToSpawn, _timelineDirector)
};

}  // namespace Corvane::World
