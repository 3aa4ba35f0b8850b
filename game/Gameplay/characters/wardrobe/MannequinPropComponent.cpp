/*
 * Dresses a doll from its saved recipe, holds it in one pose and lets fingers pull garments off.
 * At the start the recipe goes on first, then the hair option. The hair choice is saved apart from
 * the recipe, through an id and a colour index, and hair is not among what a finger can take. A
 * drag finds the garment nearest to the touch, has it folded by PullOff and hands the touch on to
 * what came of it.
 */
#include "game/Gameplay/characters/wardrobe/MannequinPropComponent.h"

#include "engine/animation/Animator.h"
#include "engine/core/Format.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/touch/TouchEventData.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/saved/SavedProp.h"
#include "game/log/CvLog.h"

namespace Corvane::World {

void MannequinPropComponent::OnPropInitialized(Shared<SavedProp> savedProp) {
  if (savedProp && savedProp->CharacterCustomization && savedProp->CharacterCustomization->CharacterRecipe) {
    Wear(*savedProp->CharacterCustomization->CharacterRecipe);
  }
  if (const auto hair = savedProp ? savedProp->SavedHairCustomization : nullptr) {
    // An id that the catalog doesn't know leaves the hair as the recipe made it.
    if (const auto option = FindOption(hair->HairOptionId)) SetHairOption(option, hair->ColorVariationIndex);
  }
  // Evaluating with no time passed puts the doll in its pose. Only then is the animator turned
  // off, so that the pose stays.
  _animator->Evaluate(0);
  _animator->SetEnabled(false);
}

Ref<CharacterOption> MannequinPropComponent::FindOption(const Text& id) {
  const auto options = CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog();
  return options->FindEntry(id);
}

// Options that the game no longer has are left out.
void MannequinPropComponent::Wear(const CharacterRecipe& savedRecipe) {
  // Slots are removed from a copy, since the loop runs over the saved recipe, which also stays
  // unchanged.
  const auto recipe = MakeShared<CharacterRecipe>(savedRecipe);
  for (const auto& [groupId, slot] : savedRecipe.GroupIdToSlot) {
    if (slot->Equipped && !FindOption(slot->OptionDefinitionId)) recipe->GroupIdToSlot.Remove(groupId);
  }
  _characterCustomizationComponent->ApplyCharacterRecipe(recipe);
}

void MannequinPropComponent::OnSave(Shared<SavedProp> savedProp) {
  // Without a hair option null is written, which clears an earlier choice from the saved prop.
  savedProp->SavedHairCustomization =
      _hairOptionId ? MakeShared<SavedHairCustomization>(_hairOptionId, _colorIndex) : nullptr;
}

void MannequinPropComponent::SetHairOption(Ref<CharacterOption> option, int colorIndex) {
  // With no option the colour index keeps its old value, which does no harm: OnSave writes it only
  // together with an id.
  _hairOptionId = option ? option->GetId() : nullptr;
  if (!option) return _characterCustomizationComponent->Unequip(_hairCustomizationGroup);

  _colorIndex = colorIndex;
  _characterCustomizationComponent->Equip(option);
  _characterCustomizationComponent->ApplyColorVariationData(_hairCustomizationGroup, nullptr, colorIndex);
}

void MannequinPropComponent::HandleBeginDrag(Shared<TouchEventData> touch) {
  if (_editableOnlyInLevelEditor && !LevelEditorHelper::IsActive()) return;

  const Ref<CharacterSkinPartComponent> garment = FindGarmentAt(touch->GetCurrentWorldPosition());
  if (!garment) return;

  const Ref<CharacterOption> option = garment->GetSkinPartOption()->GetDefinition();
  CvLog::Report.LeaveBreadcrumb(
      Format("Removing {0}'s {1} from mannequin.", option->GetId(), garment->GetRigPart()->GetNameDescriptor()));
  // Takes off all the groups that the garment's group names for dropping, so more than the touched
  // piece may come off.
  HandOn(touch, FoldedClothingPropSpawnUtils::PullOff(GetProp(), option->GetGroup()->GetGroupsToDrop(), touch));
}

// Where garments overlap, the one whose centre is nearest wins: for a touch at (1, 1, 0) inside
// both, a centre at (1, 2, 0) is 1 away and beats one at (1, 4, 0), 3 away. On a tie the earlier
// component stays.
Ref<CharacterSkinPartComponent> MannequinPropComponent::FindGarmentAt(Vector3 point) const {
  Ref<CharacterSkinPartComponent> nearest;
  float nearestDistance = std::numeric_limits<float>::max();
  for (const Ref<CharacterSkinPartComponent>& component : _characterSkinComponent->GetSkinPartComponents()) {
    const Ref<ICharacterSkinPartOption> option = component->GetSkinPartOption();
    if (!component->IsActiveAndEnabled() || !option) continue;
    if (option->GetDefinition()->GetGroup() == _hairCustomizationGroup) continue;

    const Bounds bounds = component->GetDrawnBounds();
    const float distance = glm::distance(bounds.Center, point);
    // The point takes the depth of the bounds' centre, so that only x and y decide whether the
    // finger is on the garment. The distance still counts depth.
    if (!bounds.Contains({point.x, point.y, bounds.Center.z}) || distance >= nearestDistance) continue;
    nearest = component;
    nearestDistance = distance;
  }
  return nearest;
}

REGISTER(MannequinPropComponent)

}  // namespace Corvane::World
