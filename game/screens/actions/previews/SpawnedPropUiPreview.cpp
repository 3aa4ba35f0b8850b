/*
 * Builds still copies of characters and pets in a separate session and poses them for the
 * PreviewGenerator to film. Init makes that session and must run before a Spawn. Spawn places the
 * copy under its holder, then Show switches it on and asks for a new picture; the sorting order
 * follows in LateUpdate. Portraits keep their copies and are dressed again when the recipe
 * changes, while a pet's copy is despawned before the next is made.
 */
#include "game/screens/actions/previews/SpawnedPropUiPreview.h"

#include <tuple>

#include "game/Gameplay/characters/CharacterFaceControllerComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/masking/MaskedBehaviour.h"
#include "game/Gameplay/pets/GenericAnimalAnimatorComponent.h"
#include "game/Gameplay/pets/PetPropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/SavedProp.h"
#include "game/screens/actions/previews/PreviewGenerator.h"
#include "game/screens/gameplay/GameplaySessionFactory.h"
#include "game/util/SceneObjectExtensions.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

void SpawnedPropUiPreview::Init(Shared<AssetLoader> assetLoader) {
  _gameplaySession = GameplaySessionFactory::New(assetLoader, nullptr);
}

void SpawnedPropUiPreview::ReParentPropPreview(Ref<Transform> newParent) {
  GetTransform()->SetParent(newParent);
  // The new parent may leave the filmed rectangle where it was, which the generator wouldn't
  // notice by itself.
  _previewGenerator->ForceNextUpdate();
}

void SpawnedPropUiPreview::SetupForPreview(Ref<Transform> parent, Vector3 localScale, Vector3 anchoredPosition) {
  ReParentPropPreview(parent);
  IPropUiPreview::SetupForPreview(parent, localScale, anchoredPosition);
}

void SpawnedPropUiPreview::Place(Ref<PropComponent> copy, Ref<Transform> holder, Vector3 localPosition) {
  const Ref<Transform> transform = copy->GetTransform();
  // The parent comes first, because the values below are relative to the holder.
  transform->SetParent(holder);
  transform->SetLocalScale(Vector3(1));
  transform->SetLocalPosition(localPosition);
  transform->SetLocalRotation(Quaternion());
}

void SpawnedPropUiPreview::Show(Ref<PropComponent> copy) {
  // Only switched off, since a portrait's copy may be shown again later. Showing the same copy
  // twice leaves it on.
  if (_shownProp && _shownProp != copy) _shownProp->GetOwner()->SetActive(false);
  _shownProp = copy;
  copy->GetOwner()->SetName("Copy");  // so that nobody takes it for the one in the location
  copy->GetOwner()->SetActive(true);
  // Repeated at each Show, so that parts put on since the last one get the layer too.
  SceneObjectExtensions::SetLayerRecursively(copy->GetOwner(), GetOwner()->GetLayer());
  _needsSortingOrderUpdate = true;
  _previewGenerator->ForceNextUpdate();
}

void SpawnedPropUiPreview::LateUpdate() {
  // Reads and clears the flag in one step, so the copy is sorted once for each frame with a Show,
  // however many there were.
  if (!std::exchange(_needsSortingOrderUpdate, false)) return;
  _propRenderOrderSetter.Reset();
  _propRenderOrderSetter.SetSortingOrder(_shownProp);
}

// Characters

void CharacterUiPreview::Spawn(const Text& characterId, Shared<CharacterRecipe> recipe) {
  // The body is the key, so two characters with the same body share one copy, and the second
  // merely dresses it anew.
  const Ref<CharacterCatalogEntry> body = recipe->GetBodyHeightOptionDefinition()->GetCharacterCatalogEntry();
  if (!_copies.GetOrDefault(body)) _copies.Set(body, SpawnCopy(characterId, recipe));

  const Ref<PropComponent> copy = _copies[body];
  // A reused copy still carries the id of whoever was portrayed last. Update later reads the id
  // back from here.
  copy->GetCharacterPropComponent()->SetCharacterId(characterId);
  copy->GetCharacterCustomizationComponent()->ApplyCharacterRecipe(recipe);
  Frame(copy);
  Show(copy);
  _recipe = recipe;
  _portrayedRecipe = MakeShared<CharacterRecipe>(*recipe);
}

// A recipe has no event for its colours.
void CharacterUiPreview::Update() {
  // Going through Spawn, instead of only dressing the shown copy, lets a changed body height bring
  // up another copy.
  if (_recipe && IsOutOfDate()) Spawn(GetShownProp()->GetCharacterPropComponent()->GetCharacterId(), _recipe);
}

bool CharacterUiPreview::IsOutOfDate() const {
  // Ties the three values that decide a slot's look, so that they compare as one.
  const auto look = [](const CharacterCustomizationSlot& slot) {
    return std::tie(slot.OptionDefinitionId, slot.OverrideColorVariationSetId, slot.ColorVariationIndex);
  };
  for (const auto& [groupId, slot] : _recipe->GroupIdToSlot) {
    const Shared<CharacterCustomizationSlot> portrayed = _portrayedRecipe->GroupIdToSlot.GetOrDefault(groupId);
    if (!portrayed || look(*portrayed) != look(*slot)) return true;
  }
  // The loop finds new and changed groups, but not removed ones. If hat and hair were portrayed
  // and only the hair is left, the hair matches, and the count of 1 against 2 tells the
  // difference.
  return _recipe->GroupIdToSlot.Count() != _portrayedRecipe->GroupIdToSlot.Count();
}

Ref<PropComponent> CharacterUiPreview::SpawnCopy(const Text& characterId, Shared<CharacterRecipe> recipe) const {
  const auto record = MakeShared<SavedProp>();
  record->CharacterCustomization = MakeShared<SavedCharacterCustomizationTag>();
  record->CharacterCustomization->CharacterRecipe = recipe;

  const Ref<PropComponent> copy = GetGameplaySession()->GetPropLifeTimeUtils()->SpawnCharacterProp(characterId, record);
  copy->OnLoadCompleted();
  copy->SetGameplayComponentsEnabled(false);

  const Ref<CharacterPropComponent> character = copy->GetCharacterPropComponent();
  // The picture is taken once and then stays, so a blink at that moment would leave the eyes shut
  // in it.
  character->GetCharacterFaceControllerComponent()->DisableBlinking();
  character->GetCharacterAnimatorController()->GetAnimator()->SetEnabled(false);
  for (auto hidden : character->GetCharacterActionsAndEmojisComponent()->GetObjectsToDisableInUiPreview()) {
    hidden->SetActive(false);
  }
  return copy;
}

void CharacterUiPreview::Frame(Ref<PropComponent> copy) const {
  const auto look = copy->GetCharacterPropComponent()->GetCharacterActionsAndEmojisComponent();
  const Ref<Transform> head = look->GetHeadJoint();
  // Must come before the loop: it puts the copy under the holder, where the climb ends, and clears
  // the offset that an earlier Frame gave it.
  Place(copy, _characterHolder, Vector3(0));

  // In the holder's own units, which mean the same while the button is squeezed.
  Vector3 neck(0);
  // Carries the head joint's origin up through its parents into the holder's space. Each scale is
  // set to 1, so rotation and shift are enough. Without rotation, a head at (0, 2, 0) in a body at
  // (0, 1, 0) makes neck go from (0, 2, 0) to (0, 3, 0), and the copy then moves to (0, -3, 0).
  for (Ref<Transform> joint = head; joint != _characterHolder; joint = joint->GetParent()) {
    joint->SetLocalScale(Vector3(1));
    neck = joint->GetLocalPosition() + joint->GetLocalRotation() * neck;
  }
  copy->GetTransform()->SetLocalPosition(Vector3(-Vector2(neck), 0));

  // A look may lack either follower; the same holds for the glasses below.
  if (const auto follower = look->GetHeadColliderSynchronizeTransformComponent()) {
    follower->SetScaleOffset(look->GetHeadColliderScaleOffset());
  }
  if (const auto follower = look->GetGlassesDropZoneSynchronizeTransformComponent()) {
    follower->SetScaleOffset(look->GetGlassesDropZoneScaleOffset());
  }
  // Comes last, because the loop sets the head's scale to 1. Scaling the joint about its own
  // origin doesn't move the neck away from the holder's.
  head->SetLocalScale(look->GetHeadJointScaleInUiPreview());
}

// Pets

void PetUiPreview::Spawn(Ref<PropCatalogEntry> entry) {
  // Needs the former copy as the shown one, so it runs before Show replaces that.
  TryDespawn();
  const Ref<PropComponent> copy =
      GetGameplaySession()->GetPropLifeTimeUtils()->Spawn(entry->GetPrefabReference(), true);
  copy->OnLoadCompleted();
  copy->SetGameplayComponentsEnabled(false);
  copy->StopSpawnVfx();  // it is filmed once

  const Ref<PetPropComponent> pet = copy->GetTagOrDerived<PetPropComponent>();
  pet->GetAnimalAnimatorComponent()->GetAnimator()->SetEnabled(false);
  for (Ref<SceneObject> hidden : pet->GetObjectsToDisableInUiPreview()) hidden->SetActive(false);
  Place(copy, _petHolder, _positionOffset);
  Show(copy);
}

void PetUiPreview::TryDespawn() {
  const Ref<PropComponent> copy = GetShownProp();
  // A despawned copy isn't cleared from the base, so a second call may meet it again while it is
  // still going away.
  if (!copy || copy->IsDespawning()) return;
  if (const Ref<MaskedBehaviour> masked = copy->GetMaskedBehaviour()) masked->SetMaskController(nullptr);
  GetGameplaySession()->GetPropLifeTimeUtils()->Despawn(copy);
}

REGISTER(SpawnedPropUiPreview)
REGISTER(CharacterUiPreview)
REGISTER(PetUiPreview)

}  // namespace Corvane::World
