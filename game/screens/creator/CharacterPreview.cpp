/*
 * Puts a character on show in a gameplay session of its own and keeps it in step with the recipe
 * being edited. Init creates the session, listens for props that change parent and spawns the
 * character; Destroy undoes the last two. The working recipe lives in the spawned prop's
 * customization component, so a change goes into that recipe first and ApplyRecipeChanges then
 * shows it, by dressing the same prop again or by replacing it. What is put on show asks for a new
 * sorting order, which LateUpdate sets once for the whole frame.
 */
#include "game/screens/creator/CharacterPreview.h"

#include "engine/assets/AssetReference.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/data/saved/SavedProp.h"
#include "game/data/saved/SavedPropTags.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/creator/CharacterCustomizationStateUtils.h"
#include "game/screens/gameplay/GameplaySessionFactory.h"
#include "game/util/SceneObjectExtensions.h"

namespace Corvane::World {

// The order matters: Spawn needs both the session and the character's id, and the connection is
// made on the session's event bus.
void CharacterPreview::Init(Text characterId, Shared<CharacterRecipe> recipe, Shared<AssetLoader> assetLoader) {
  _gameplaySession = GameplaySessionFactory::New(assetLoader, nullptr);
  _characterId = std::move(characterId);
  _propParentChanged =
      _gameplaySession->GetGameEventBus()->OnPropParentChanged.Add(this, &CharacterPreview::OnPropParentChanged);
  Spawn(recipe);
}

void CharacterPreview::Destroy() {
  Despawn();
  _propParentChanged.Disconnect();
}

void CharacterPreview::Spawn(Shared<CharacterRecipe> recipe) {
  // The recipe travels inside a saved prop, so the character is spawned the way a saved one would
  // be.
  const auto saved = MakeShared<SavedProp>();
  saved->CharacterCustomization = MakeShared<SavedCharacterCustomizationTag>();
  saved->CharacterCustomization->CharacterRecipe = recipe;

  _characterProp = _gameplaySession->GetPropLifeTimeUtils()->SpawnCharacterProp(_characterId, saved);
  _characterProp->OnLoadCompleted();

  const Ref<Transform> place = _characterProp->GetTransform();
  // Parent first: the position and rotation below are meant relative to the preview.
  place->SetParent(GetTransform(), Keep::LocalValues);
  place->SetLocalPosition({0, 0, 100});
  place->SetLocalRotation(Quaternion());
  PutOnShow(_characterProp);
  // OnPropParentChanged has missed the props that the recipe brings: _characterProp wasn't set yet.
  for (const Ref<PropComponent> child : _characterProp->GetChildren()) PutOnShow(child);
}

void CharacterPreview::Despawn() {
  if (!_characterProp) return;
  // The field is already null when the session despawns the prop, so OnPropParentChanged ignores
  // whatever comes loose on the way. A second Despawn does nothing.
  _gameplaySession->GetPropLifeTimeUtils()->Despawn(std::exchange(_characterProp, nullptr), true, false);
}

void CharacterPreview::Respawn() {
  // Has to come before Despawn, because the recipe is read from the prop that is about to go.
  const Shared<CharacterRecipe> recipe = GetUnsavedCharacterRecipe();
  Despawn();
  Spawn(recipe);
}

// Needs a spawned character, and so does each method that goes through here.
Ref<CharacterCustomizationComponent> CharacterPreview::GetCustomization() const {
  return _characterProp->GetCharacterPropComponent()->GetCharacterCustomizationComponent();
}

Shared<CharacterRecipe> CharacterPreview::GetUnsavedCharacterRecipe() const {
  return GetCustomization()->GetUnsavedCharacterRecipe();
}

void CharacterPreview::ApplyRecipeChanges(Ref<CharacterCustomizationGroup> initiatorGroupDefinition, bool optionChanged,
                                          bool animate) {
  // The group is looked at only when an option changed. After a mere change of colour the same
  // prop is dressed again.
  if (optionChanged && initiatorGroupDefinition->GetRespawnCharacterWhenOptionChanged()) {
    Respawn();
  } else {
    // Dressed at its own size: a prop that is put on keeps its size in the world, and would be too small for the stage.
    const Ref<Transform> place = _characterProp->GetTransform();
    place->SetParent(nullptr, Keep::LocalValues);
    TakeOffDroppedGroups();
    GetCustomization()->ReapplyAllUnsavedCharacterRecipeSlots();
    // With local values kept both times, the prop returns to the place, rotation and scale it had
    // before.
    place->SetParent(GetTransform(), Keep::LocalValues);
  }
  if (animate) PlayDressActionFast();
}

// Of a group without a slot, all that was worn would stay on.
void CharacterPreview::TakeOffDroppedGroups() {
  // Goes through the whole catalog, since the recipe can't name the groups it lacks.
  for (const auto group : CharacterCustomizationStateUtils::GetCatalogs().GetGroupCatalog()->GetEntries()) {
    if (!GetUnsavedCharacterRecipe()->HasSlot(group)) GetCustomization()->Unequip(group);
  }
}

void CharacterPreview::ReapplyRecipeChangesAndRespawn() {
  // The prop isn't detached first as in ApplyRecipeChanges, because Respawn replaces it right
  // away.
  GetCustomization()->ReapplyAllUnsavedCharacterRecipeSlots();
  Respawn();
}

void CharacterPreview::PlayDressActionFast() {
  _characterProp->GetCharacterPropComponent()->GetCharacterAnimatorController()->SetDressActionFastTrigger();
}

void CharacterPreview::PlayPokeSound() {
  // A body height without a sound of its own stays silent.
  if (const auto giggle = GetCustomization()->GetCurrentBodyHeightOption()->GetPokeSfxOverride())
    AudioManager::PlayOneShot(giggle);
}

Shared<SavedProp> CharacterPreview::Save() const { return _characterProp->Save(); }

void CharacterPreview::OnPropParentChanged(Ref<PropComponent> prop, Ref<PropParent>, Ref<PropParent> newParent) {
  // Only props put directly on the character count. One that is taken off has another parent or
  // none, and is left alone.
  if (_characterProp && newParent && newParent->GetProp() == _characterProp) PutOnShow(prop);
}

void CharacterPreview::PutOnShow(Ref<PropComponent> prop) {
  prop->SetGameplayComponentsEnabled(false);
  SceneObjectExtensions::SetLayerRecursively(prop->GetOwner(), GetOwner()->GetLayer());
  SetNeedsSortingOrderUpdate();
}

void CharacterPreview::LateUpdate() {
  // The flag is cleared before the work, so ten props put on in one frame cost one pass, and a
  // request made during that pass waits for the next frame.
  if (!std::exchange(_needsSortingOrderUpdate, false)) return;
  _propRenderOrderSetter.Reset();
  _propRenderOrderSetter.SetSortingOrder(_characterProp);
}

REGISTER(CharacterPreview, &CharacterPreview::PlayDressActionFast, &CharacterPreview::PlayPokeSound)

}  // namespace Corvane::World
