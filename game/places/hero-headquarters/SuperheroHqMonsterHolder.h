#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class MonsterPropComponent;
class TimelineDirectorHelper;

/// On a map's prop: shows one monster. Whoever comes from the world map finds a new one; through the door the old one
/// comes along.
class SuperheroHqMonsterHolder : public PropTag {
 public:
  Event<> OnMonsterLoaded;
  Event<> OnMonsterSwitched;

  bool IsSwitching() const { return _isSwitching; }
  /// Of the monster that it holds, or none.
  Ref<PropCatalogEntry> GetMonsterEntry() const;
  void ChangeMonster(Ref<PropCatalogEntry> entry);
  void HideAndDespawnMonster();
  /// For the switch's timeline, while nothing of the old monster shows.
  void OnMonsterChangeSignal() { DespawnAndSpawnMonster(); }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;
  void Update() override;

 private:
  void OnChildAdded(Ref<PropComponent> prop);
  void TakeMonster(Ref<PropComponent> prop);
  void DespawnAndSpawnMonster();
  void OnSwitchComplete();

  List<Ref<PropCatalogEntry>> _monstersToSpawnFrom;
  Ref<PropParent> _monsterHolderParent;
  Ref<TimelineDirectorHelper> _switchMonsterTimeline;
  Ref<TimelineDirectorHelper> _hideMonsterTimeline;

  bool _isSwitching = false;
  bool _isSwapDue = false;  // the old monster, if any, still stands there
  Ref<MonsterPropComponent> _spawnedMonster;
  Ref<PropCatalogEntry> _switchToMonsterCatalogEntry;

  FIELDS(PropTag, _monstersToSpawnFrom, _monsterHolderParent, _switchMonsterTimeline, _hideMonsterTimeline)
};

}  // namespace Corvane::World
