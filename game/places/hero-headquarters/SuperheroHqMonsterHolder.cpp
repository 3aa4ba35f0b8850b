#include "game/places/hero-headquarters/SuperheroHqMonsterHolder.h"

#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/characters/actions/ActionMessageBroadcastReceiver.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/places/hero-headquarters/InterSceneTransportedPropComponent.h"
#include "game/places/hero-headquarters/MonsterPropComponent.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

void SuperheroHqMonsterHolder::OnInit(Shared<SavedProp>) {
  // Nothing is left in mid-change in the saved game.
  UntilDespawn(GetGameEventBus()->OnBeforeGamePlayStateExitSave.Add(this, [this] {
    if (!_isSwapDue) return;
    DespawnAndSpawnMonster();
    if (_spawnedMonster) _spawnedMonster->GetProp()->GetTag<InterSceneTransportedPropComponent>()->OnBeforeSave();
  }));
  UntilDespawn(_monsterHolderParent->OnChildAdded.Add(this, &SuperheroHqMonsterHolder::OnChildAdded));
  UntilDespawn(_hideMonsterTimeline->RegisterPlayerCompletedHandler([this](const Shared<ITimelineDirector>&) {
    DespawnAndSpawnMonster();
    OnSwitchComplete();
  }));
  UntilDespawn(_switchMonsterTimeline->RegisterPlayerCompletedHandler(
      [this](const Shared<ITimelineDirector>&) { OnSwitchComplete(); }));
  SetEnabled(false);
}

void SuperheroHqMonsterHolder::OnChildAdded(Ref<PropComponent> prop) {
  if (_isSwitching) return;
  if (!GetGameplaySession()->GetInterSceneOrigin()) return GetPropLifeTimeUtils()->Despawn(prop);
  TakeMonster(prop);
  OnMonsterLoaded.Raise();
}

void SuperheroHqMonsterHolder::OnPropLoaded() {
  if (GetGameplaySession()->GetInterSceneOrigin()) return;
  _isSwitching = true;
  _switchToMonsterCatalogEntry = CollectionExtensions::RandomElement(_monstersToSpawnFrom);
  DespawnAndSpawnMonster();
  _isSwitching = false;
  OnMonsterLoaded.Raise();
}

void SuperheroHqMonsterHolder::TakeMonster(Ref<PropComponent> prop) {
  _spawnedMonster = prop->GetTag<MonsterPropComponent>();
  prop->GetTag<ActionMessageBroadcastReceiver>()->SetEnabled(false);
}

Ref<PropCatalogEntry> SuperheroHqMonsterHolder::GetMonsterEntry() const {
  return _spawnedMonster ? _spawnedMonster->GetProp()->GetPropCatalogEntry() : nullptr;
}

void SuperheroHqMonsterHolder::DespawnAndSpawnMonster() {
  _isSwapDue = false;
  if (_spawnedMonster) GetPropLifeTimeUtils()->Despawn(_spawnedMonster->GetProp());
  _spawnedMonster = nullptr;

  const Ref<PropCatalogEntry> entry = std::exchange(_switchToMonsterCatalogEntry, nullptr);
  if (!entry) return;
  const Ref<PropComponent> monster =
      GetPropLifeTimeUtils()->Spawn(entry, /*animated=*/false, nullptr, PropSpawnSource::PropSpawner);
  _monsterHolderParent->ForceAddChild(monster, _monsterHolderParent->GetTransform()->GetPosition(), /*animate=*/false);
  TakeMonster(monster);
}

void SuperheroHqMonsterHolder::ChangeMonster(Ref<PropCatalogEntry> entry) {
  _isSwitching = _isSwapDue = true;
  _switchToMonsterCatalogEntry = entry;
  if (_spawnedMonster) _spawnedMonster->Hide();
  SetEnabled(true);
}

// The old monster has had a frame to begin to hide.
void SuperheroHqMonsterHolder::Update() {
  SetEnabled(false);
  _switchMonsterTimeline->PlayFromStart();
}

void SuperheroHqMonsterHolder::HideAndDespawnMonster() {
  _isSwitching = _isSwapDue = true;
  if (_spawnedMonster) _spawnedMonster->Hide();
  _hideMonsterTimeline->PlayFromStart();
}

void SuperheroHqMonsterHolder::OnSwitchComplete() {
  _isSwitching = false;
  if (!_switchToMonsterCatalogEntry) OnMonsterSwitched.Raise();
}

class MonsterDisplayPair : public Record {
 public:
  Ref<PropCatalogEntry> GetMonsterEntry() const { return _monsterEntry; }
  Ref<Sprite> GetDisplayImage() const { return _displayImage; }

 private:
  Ref<PropCatalogEntry> _monsterEntry;
  Ref<Sprite> _displayImage;

  FIELDS(Record, _monsterEntry, _displayImage)
};

/// Chooses the monster that the map's holder shows. After the last one comes none.
class SuperheroHqMissionScreen : public PropTag {
 protected:
  void OnInit(Shared<SavedProp>) override {
    _monsterHolder = GetGameplaySession()->GetMap()->GetProp()->GetTag<SuperheroHqMonsterHolder>();
    if (!_monsterHolder) return SetDisplayMonster(NoMonster);
    UntilDespawn(_monsterHolder->OnMonsterLoaded.Add(this, &SuperheroHqMissionScreen::UpdateDisplay));
    UntilDespawn(_monsterHolder->OnMonsterSwitched.Add(this, &SuperheroHqMissionScreen::FollowSelection));
    UntilDespawn(_leftButton->OnTrigger.Add(this, [this] { Browse(-1); }));
    UntilDespawn(_rightButton->OnTrigger.Add(this, [this] { Browse(1); }));
    UpdateDisplay();
  }

 private:
  static constexpr int NoMonster = -1;

  void UpdateDisplay() {
    const Ref<PropCatalogEntry> held = _monsterHolder->GetMonsterEntry();
    int shown = NoMonster;
    for (int i = _monsters.Count() - 1; i >= 0; --i) {
      if (held && _monsters[i].GetMonsterEntry() == held) shown = i;
    }
    SetDisplayMonster(shown);
  }

  void SetDisplayMonster(int index) {
    _selectedMonsterIndex = index;
    if (index != NoMonster) _monsterDisplayRenderer->SetSprite(_monsters[index].GetDisplayImage());
    _monsterDisplayRenderer->GetOwner()->SetActive(index != NoMonster);
    _dangerSignSpriteRenderer->SetEnabled(index != NoMonster);
  }

  void Browse(int direction) {
    const int choices = _monsters.Count() + 1;
    SetDisplayMonster((_selectedMonsterIndex + 1 + direction + choices) % choices - 1);
    FollowSelection();
  }

  /// Whoever presses on during a change gets the last one shown, after it.
  void FollowSelection() {
    const Ref<PropCatalogEntry> selected =
        _selectedMonsterIndex == NoMonster ? nullptr : _monsters[_selectedMonsterIndex].GetMonsterEntry();
    if (_monsterHolder->IsSwitching() || selected == _monsterHolder->GetMonsterEntry()) return;
    selected ? _monsterHolder->ChangeMonster(selected) : _monsterHolder->HideAndDespawnMonster();
  }

  List<MonsterDisplayPair> _monsters;
  Ref<SpriteRenderer> _monsterDisplayRenderer;
  Ref<TappableEventComponent> _leftButton;
  Ref<TappableEventComponent> _rightButton;
  Ref<SpriteRenderer> _dangerSignSpriteRenderer;

  Ref<SuperheroHqMonsterHolder> _monsterHolder;
  int _selectedMonsterIndex = NoMonster;

  FIELDS(PropTag, _monsters, _monsterDisplayRenderer, _leftButton, _rightButton, _dangerSignSpriteRenderer)
};

REGISTER(SuperheroHqMonsterHolder, &SuperheroHqMonsterHolder::OnMonsterChangeSignal)
REGISTER(MonsterDisplayPair)
REGISTER(SuperheroHqMissionScreen)

}  // namespace Corvane::World
