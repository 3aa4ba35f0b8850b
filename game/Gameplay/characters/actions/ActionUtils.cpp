#include "game/Gameplay/characters/actions/ActionUtils.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/characters/actions/HopscotchComponent.h"
#include "game/Gameplay/characters/actions/PropAvailabilityCondition.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/animation/StateHelperBehaviour.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/actions/CharacterPlacementAction.h"
#include "game/data/catalog/CatalogIndex.h"

namespace Corvane::World {

Ref<CharacterActionCatalog> ActionUtils::GetActionCatalog() {
  return CatalogIndex::Instance()->GetCharacterActionCatalog();
}

Ref<CharacterEmojiCatalog> ActionUtils::GetEmojiCatalog() {
  return CatalogIndex::Instance()->GetCharacterEmojiCatalog();
}

bool ActionUtils::IsActionAvailable(Ref<CharacterActionBase> characterAction, Ref<PropComponent> characterProp,
                                    Ref<PropComponent> actionHolderProp) {
  const auto condition = characterAction->GetAvailabilityCondition().As<PropAvailabilityCondition>();
  return !condition || condition->CanInvoke(characterProp, actionHolderProp);
}

bool ActionUtils::GetIsPlacementActionValid(Ref<CharacterPlacementAction> action, Ref<PropComponent> characterProp,
                                            Ref<PropComponent> actionHolderProp,
                                            CharacterActionPlacementType targetPlacementType) {
  const Ref<PropParent> surface = characterProp->GetParentSurface();
  if (targetPlacementType == CharacterActionPlacementType::InParent) {
    if (!action->GetVisualTypes().Contains(surface->GetVisualType())) return false;
  } else if (action->GetPlacementType() != targetPlacementType) {
    return false;
  }

  if (action.As<HopscotchCharacterAction>()) {
    const Ref<HopscotchComponent> hopscotch = actionHolderProp->GetTag<HopscotchComponent>();
    if (hopscotch && !hopscotch->CanHopFrom(surface)) return false;
  }
  return IsActionAvailable(action, characterProp, actionHolderProp);
}

bool ActionUtils::TryGetCharacterAndActionEmojiController(Ref<PropComponent> prop,
                                                          Ref<CharacterPropComponent>& character,
                                                          Ref<CharacterActionsAndEmojisComponent>& controller) {
  character = prop->GetCharacterPropComponent();
  controller = character ? character->GetCharacterActionsAndEmojisComponent() : nullptr;
  return controller != nullptr;
}

Shared<StateHelperBehaviour> ActionUtils::GetActionMatchingStateHelperBehaviour(
    Ref<CharacterPropComponent> character, const IAsyncActionExecutionHandle& handle) {
  const Ref<Animator> animator = character->GetCharacterAnimatorController()->GetAnimator();
  for (const Shared<StateHelperBehaviour>& helper : animator->GetBehaviours<StateHelperBehaviour>()) {
    if (helper->GetIdentifier() && helper->GetIdentifier()->Identify(handle)) return helper;
  }
  return nullptr;
}

Shared<StateHelperBehaviour> ActionUtils::RequireStateHelper(Ref<CharacterPropComponent> character,
                                                             const IAsyncActionExecutionHandle& handle,
                                                             Ref<CharacterActionBase> action) {
  const Shared<StateHelperBehaviour> helper = GetActionMatchingStateHelperBehaviour(character, handle);
  if (!helper) throw InvalidOperationError("No state of the animator is marked for " + action->GetId().ToString());
  return helper;
}

}  // namespace Corvane::World
