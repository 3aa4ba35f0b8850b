#pragma once

#include "game/data/saved/CharacterRecipe.h"
#include "game/states/StateData.h"

namespace Corvane::World {

/// Whom an activity is about. Its class chooses the activity.
struct MiniGameStateData : StateData {
  MiniGameStateData(Shared<World::CharacterRecipe> recipe, Text patientId, bool isMapUnlocked)
      : CharacterRecipe(recipe), PatientId(std::move(patientId)), IsMapUnlocked(isMapUnlocked) {}

  Shared<World::CharacterRecipe> CharacterRecipe;  // the character's own, into which the activity writes
  Text PatientId;
  bool IsMapUnlocked;
};

struct DentistMiniGameStateData : MiniGameStateData {
  using MiniGameStateData::MiniGameStateData;
};

struct FacePaintingMiniGameStateData : MiniGameStateData {
  using MiniGameStateData::MiniGameStateData;
};

}  // namespace Corvane::World
