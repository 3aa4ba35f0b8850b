#pragma once

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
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

inline Ref<CharacterAnimatorController> ControllerOf(Prop character) {
  return character->GetCharacterPropComponent()->GetCharacterAnimatorController();
}

inline bool IsInState(Prop character, std::string_view state,
                      CharacterAnimatorControllerLayerEnum layer = CharacterAnimatorControllerLayerEnum::Base) {
  return ControllerOf(character)->GetAnimator()->GetCurrentState(static_cast<int>(layer)).Number == AnimatorHash(state);
}

}  // namespace Testing
