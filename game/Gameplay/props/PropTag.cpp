/*
 * Drives a tag from Init, which registers it with the session, through Start and Save to Despawn.
 * JoinProp runs the opening steps in one go, without a record.
 */
#include "game/Gameplay/props/PropTag.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"

namespace Corvane::World {

// Usable only after Init, since there is no session to dereference before it.
const Shared<GameEventBus>& PropTag::GetGameEventBus() const { return (*_gameplaySession).GetGameEventBus(); }

const Shared<PropLifeTimeUtils>& PropTag::GetPropLifeTimeUtils() const {
  return (*_gameplaySession).GetPropLifeTimeUtils();
}

void PropTag::Init(Shared<GameplaySession> session, Ref<PropComponent> prop) {
  _prop = prop;
  _gameplaySession = std::move(session);
  _gameplaySession->GetGlobalPropTagCollection()->AddPropTag(this);
}

void PropTag::JoinProp(Ref<PropComponent> prop) {
  Init(prop->GetGameplaySession(), prop);
  Start(nullptr);
  OnPropInitialized(nullptr);
}

void PropTag::Start(Shared<SavedProp> savedProp) {
  OnInit(_saveEnabled ? std::move(savedProp) : nullptr);
  // Set only once OnInit has returned: if it throws, Despawn still unregisters the tag but leaves
  // OnDespawn out.
  _hadOnInit = true;
}

void PropTag::Save(Shared<SavedProp> savedProp) {
  if (_saveEnabled) OnSave(std::move(savedProp));
}

// Also of a prop whose start failed half way: only what was done is undone.
void PropTag::Despawn() {
  if (!_gameplaySession) return;
  _gameplaySession->GetGlobalPropTagCollection()->RemovePropTag(this);
  _untilDespawn.clear();
  if (_hadOnInit) OnDespawn();
}

REGISTER(PropTag, &PropTag::SetSaveEnabled)

}  // namespace Corvane::World
