#pragma once

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/covers/MudMachineVFX.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/VfxCatalog.h"
#include "game/data/saved/SavedProp.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "tests/support/PlayRoom.h"

namespace Testing {

/// The record with which a new player gets that character.
inline Shared<SavedProp> DefaultCharacter(const std::string& id) {
  return PersistentDataMigrator::ReadDefaultCharacters()[id];
}

/// Restores it, and puts it down on what is below that place.
inline Prop PutCharacter(PlayRoom& room, const std::string& id, Vector2 place = {0, PlayRoom::GroundY},
                         Shared<SavedProp> record = nullptr) {
  const Prop prop = room.GetLifeTime()->LoadProp(id, record ? record : DefaultCharacter(id));
  prop->GetTransform()->SetPosition(Vector3(place, 0));
  prop->GetGravityComponent()->FallToSurfaceFromPoint(false);
  Step();
  return prop;
}

/// Saves it, takes it away, and brings it back from that record.
inline Prop Reload(PlayRoom& room, Prop character) {
  const std::string id = *character->GetId();
  const Vector2 place = PlaceOf(character);
  const auto record = FromJson<Shared<SavedProp>>(ToJson(character->Save()));
  room.GetLifeTime()->Despawn(character);
  return PutCharacter(room, id, place, record);
}

/// What it wears of a group, and in which colour: "Hoodie 5". Empty for nothing.
inline std::string WornBy(Prop wearer, const std::string& groupId) {
  const auto slot =
      wearer->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe()->GroupIdToSlot.GetOrDefault(groupId);
  return slot && slot->Equipped ? *slot->OptionDefinitionId + " " + std::to_string(slot->ColorVariationIndex) : "";
}

inline Ref<VfxCatalogEntry> EffectNamed(const char* id) {
  return CatalogIndex::Instance()->GetVfx().GetCatalog()->GetEntry(id);
}

inline void Cover(Prop prop, const char* effectId) {
  prop->GetTag<MudMachineVFXHolder>()->ApplyVfx(EffectNamed(effectId), true, true, true);
}

/// The id of what sticks to it; empty for nothing.
inline std::string CoverOf(Prop prop) {
  const Ref<MudMachineVFX> vfx = prop->GetTag<MudMachineVFXHolder>()->GetCurrentVfx();
  return vfx ? *vfx->GetVfxCatalogEntry()->GetId() : "";
}

inline Ref<CharacterAnimatorController> ControllerOf(Prop character) {
  return character->GetCharacterPropComponent()->GetCharacterAnimatorController();
}

inline bool IsInState(Prop character, std::string_view state,
                      CharacterAnimatorControllerLayerEnum layer = CharacterAnimatorControllerLayerEnum::Base) {
  return ControllerOf(character)->GetAnimator()->GetCurrentState(static_cast<int>(layer)).Number == AnimatorHash(state);
}

}  // namespace Testing
