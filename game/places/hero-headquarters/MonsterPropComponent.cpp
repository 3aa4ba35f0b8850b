#include "game/places/hero-headquarters/MonsterPropComponent.h"

#include "engine/graphics/Renderer.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/characters/actions/ActionMessageBroadcastReceiver.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/places/hero-headquarters/SuperheroHqMonsterHolder.h"

namespace Corvane::World {

void MonsterAnimatorController::PlayOneShot(Ref<Object> argument) {
  if (const auto sound = argument.As<AudioEventData>()) AudioManager::PlayOneShot(sound, GetTransform());
}

// It isn't seen before its animator has chosen a pose.
void MonsterPropComponent::OnInit(Shared<SavedProp>) {
  if (_renderers.IsEmpty()) _renderers = GetComponentsInChildren<Renderer>(Inactive::Include);
  SetRenderersEnabled(false);
  _monsterAnimatorController->SetIsAlive(true);
}

void MonsterPropComponent::Started() {
  _canBeHit = !GetProp()->GetParentProp() || !GetProp()->GetParentProp()->HasTag<SuperheroHqMonsterHolder>();
}

void MonsterPropComponent::Update() {
  SetRenderersEnabled(true);
  SetEnabled(false);
}

void MonsterPropComponent::SetRenderersEnabled(bool isEnabled) const {
  for (const Ref<Renderer>& renderer : _renderers) renderer->SetEnabled(isEnabled);
}

void MonsterPropComponent::OnTap() {
  _monsterAnimatorController->SetHitTrigger();
  if (!_canBeHit) return;

  for (Ref<CharacterActionsAndEmojisComponent> hero :
       GetGameplaySession()->GetGlobalPropTagCollection()->FindAll<CharacterActionsAndEmojisComponent>()) {
    if (hero->GetProp()->IsPropInCharacterTrayRecursive()) continue;
    for (const Ref<CharacterActionBase>& action : _superheroActions) {
      if (!ActionUtils::IsActionAvailable(action, hero->GetProp(), nullptr)) continue;
      hero->SetCharacterAction(action);
      break;
    }
  }
}

void MonsterPropComponent::GetDamage() {
  if (!_monsterAnimatorController->GetIsAlive()) return;
  _damageStateMachine->EnterNextState();
  if (_damageStateMachine->GetCurrentState() == _terminalState) return SetAlive(false);
  _monsterAnimatorController->SetHitTrigger();
}

void MonsterPropComponent::Hide() {
  _monsterAnimatorController->SetHideTrigger();
  SetAlive(false);
}

void MonsterPropComponent::SetAlive(bool isAlive) {
  _monsterAnimatorController->SetIsAlive(isAlive);
  GetProp()->SetSaveEnabled(isAlive);
  _actionMessageBroadcastReceiver->SetEnabled(isAlive);
  _tapCollider->SetEnabled(isAlive);
}

REGISTER(MonsterAnimatorController, &MonsterAnimatorController::SetPokeTrigger, &MonsterAnimatorController::PlayOneShot)
REGISTER(MonsterPropComponent, &MonsterPropComponent::OnTap, &MonsterPropComponent::GetDamage)

}  // namespace Corvane::World
