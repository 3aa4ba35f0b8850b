#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationSlotUtils.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"
#include "game/Gameplay/characters/wardrobe/WardrobePropComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

/// A figure that dresses whoever stands before it as it is dressed itself. What that replaces lies folded on the floor.
class CopyAndEquipWardrobeItemsComponent : public PropTag {
 public:
  void EquipChildren() {
    for (Ref<PropComponent> child : _targetSurface->GetChildren().Clone()) CopyAndEquipWardrobeItems(child);
  }

 protected:
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(GetGameEventBus()->OnPropLanded.Add(this, &CopyAndEquipWardrobeItemsComponent::OnPropLanded));
  }

 private:
  using Groups = List<Ref<CharacterCustomizationGroup>>;

  /// As long as the figure wears the same, there is always another, so that the oldest can make room.
  void OnPropLanded(Ref<PropComponent> prop) {
    const auto garment = prop->GetTag<WardrobePropComponent>();  // a painted one is of another class, and stays
    if (!garment || !IsWorn(*GetProp()->GetCharacterCustomizationComponent(), garment->GetOptionDefinition())) return;
    prop->SetSpawnSource(PropSpawnSource::PropSpawner);
  }

  void CopyAndEquipWardrobeItems(Ref<PropComponent> targetProp) {
    const auto target = targetProp->GetCharacterCustomizationComponent();
    if (!target) return;

    std::vector<std::pair<Ref<CharacterSkinPartOption>, Shared<CharacterCustomizationSlot>>> fitting;
    bool isDressed = false;
    for (const auto& [groupId, slot] :
         GetProp()->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe()->GroupIdToSlot) {
      if (!slot->Equipped) continue;
      const auto garment = CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId).As<CharacterSkinPartOption>();
      if (!garment) continue;
      isDressed = true;
      if (Fits(*garment, *target)) fitting.emplace_back(garment, slot);
    }
    // A baby, for whom none of it is made, is no hero yet.
    if (isDressed && fitting.empty()) return;

    for (const auto& [garment, slot] : fitting) {
      if (!IsWorn(*target, garment)) Dress(targetProp, garment, slot);
    }
    for (const Ref<PropParent>& addonParent : _addonParents) CopyAddon(addonParent, targetProp);

    AudioManager::PlayOneShot(
        ApplicationConfig::Instance()->GetGameplayConfig()->GetMovableConfig().GetCharacterDressEquipAudioEventData(),
        targetProp->GetTransform());
  }

  static bool IsWorn(const CharacterCustomizationComponent& target, Ref<CharacterSkinPartOption> garment) {
    Shared<CharacterCustomizationSlot> worn;
    return target.GetUnsavedCharacterRecipe()->TryGetSlot(garment->GetGroup(), worn) && worn->Equipped &&
           worn->OptionDefinitionId == garment->GetId();
  }

  static bool Fits(const CharacterSkinPartOption& garment, const CharacterCustomizationComponent& target) {
    for (const Shared<RigVariant>& variant : garment.GetVariants()) {
      if (variant->GetRig() == target.GetCharacterSkinComponent()->GetRig()) return true;
    }
    return false;
  }

  void Dress(Ref<PropComponent> targetProp, Ref<CharacterSkinPartOption> garment,
             Shared<CharacterCustomizationSlot> slot) {
    const auto target = targetProp->GetCharacterCustomizationComponent();
    Groups groups = garment->GetGroup()->GetGroupsToDrop().Clone();
    for (const auto& group : _additionalGroupsToDrop) {
      if (!groups.Contains(group)) groups.Add(group);
    }
    for (const auto& worn : FoldedClothingPropSpawnUtils::GetWornOptions(targetProp, groups)) {
      const auto definition = worn->GetDefinition().As<CharacterSkinPartOption>();
      if (_losableOptions.Contains(definition) || !definition->CanDropAsFoldedProp()) continue;
      FoldedClothingPropSpawnUtils::SpawnAsFoldedPropObjectsUsingOptionStrategy(targetProp, worn, FindDropPosition(),
                                                                                nullptr, /*fallToSurface=*/true);
    }
    target->Drop(groups);
    const auto copy = CharacterCustomizationSlotUtils::MakeOption(slot).As<ICharacterSkinPartOption>();
    target->EquipSkinPartOption(copy, {}, _equipRequiredParts);
    target->Adopt(copy);
    target->ApplyColorVariationData(
        garment->GetGroup(),
        CharacterCustomizationSlotUtils::GetColorVariationSetSafe(slot->OverrideColorVariationSetId),
        slot->ColorVariationIndex);
    target->RefitWornOptions();

    const Ref<CharacterPropComponent> character = targetProp->GetCharacterPropComponent();
    if (!character) return;
    GetGameEventBus()->OnWardrobeItemEquipped.Raise(targetProp, character);
    character->GetCharacterAnimatorController()->SetDressActionTrigger();
  }

  /// The same thing in the same hand stays.
  void CopyAddon(Ref<PropParent> addonParent, Ref<PropComponent> targetProp) {
    const Ref<PropParent> place = FindMatchingAddonParent(addonParent, targetProp);
    if (!place) return;
    const Ref<PropComponent> source =
        addonParent->GetChildren().IsEmpty() ? nullptr : addonParent->GetChildren().First();
    const Ref<PropComponent> held = place->GetChildren().IsEmpty() ? nullptr : place->GetChildren().First();
    if (held && source && held->GetPropCatalogEntry() == source->GetPropCatalogEntry()) return;

    if (held) DropOrDestroyAddonProp(held);
    if (!source) return;
    const Ref<PropComponent> copy = GetPropLifeTimeUtils()->Spawn(source->GetPropCatalogEntry(), /*animated=*/false,
                                                                  nullptr, PropSpawnSource::PropSpawner);
    place->ForceAddChild(copy, place->GetTransform()->GetPosition(), /*animate=*/false);
  }

  static Ref<PropParent> FindMatchingAddonParent(Ref<PropParent> addonParent, Ref<PropComponent> targetProp) {
    for (Ref<PropParent> surface : targetProp->GetTags().GetPropParents()) {
      if (surface->GetName() == addonParent->GetName()) return surface;
    }
    return nullptr;
  }

  void DropOrDestroyAddonProp(Ref<PropComponent> prop) {
    for (const auto& option : _losableOptions) {
      const auto thing = option.As<CharacterPropOption>();
      if (thing && thing->GetPropCatalogEntry() == prop->GetPropCatalogEntry()) {
        return GetPropLifeTimeUtils()->Despawn(prop);
      }
    }
    GetGameplaySession()->GetGroundSurface()->ForceAddChildWithoutFalling(prop);
    prop->GetTransform()->SetPosition(FindDropPosition());
    FallStraightDown(prop);
  }

  Vector3 FindDropPosition() const {
    return _foldedPropSpawnPosition->GetPosition() + Vector3(_foldedPropSpawnOffset, 0);
  }

  Ref<PropParent> _targetSurface;
  bool _equipRequiredParts = true;
  Ref<Transform> _foldedPropSpawnPosition;
  Vector2 _foldedPropSpawnOffset;
  List<Ref<PropParent>> _addonParents;         // its own, with what is copied into the surfaces of those names
  List<Ref<CharacterOption>> _losableOptions;  // these vanish when they are replaced
  Groups _additionalGroupsToDrop;

  FIELDS(PropTag, _targetSurface, _equipRequiredParts, _foldedPropSpawnPosition, _foldedPropSpawnOffset, _addonParents,
         _losableOptions, _additionalGroupsToDrop)
};

REGISTER(CopyAndEquipWardrobeItemsComponent, &CopyAndEquipWardrobeItemsComponent::EquipChildren)

}  // namespace Corvane::World
