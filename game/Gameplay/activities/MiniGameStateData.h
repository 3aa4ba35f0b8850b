#pragma once

#include "game/data/saved/CharacterRecipe.h"
#include "game/states/SceneSM.h"
#include "game/states/StateData.h"

namespace Corvane::World {

/// Whom an activity is about.
struct MiniGameStateData : StateData {
  MiniGameStateData(Shared<World::CharacterRecipe> recipe, Text patientId, bool isMapUnlocked)
      : CharacterRecipe(recipe), PatientId(std::move(patientId)), IsMapUnlocked(isMapUnlocked) {}

  /// The activity's own, of SceneSM.
  virtual uint32_t GetState() const = 0;

  Shared<World::CharacterRecipe> CharacterRecipe;  // the character's own, into which the activity writes
  Text PatientId;
  bool IsMapUnlocked;
};

/// The payload of the activity that has that state.
template <uint32_t ActivityState>
struct ActivityStateData : MiniGameStateData {
  static constexpr uint32_t State = ActivityState;

  using MiniGameStateData::MiniGameStateData;
  uint32_t GetState() const override { return State; }
};

using DentistMiniGameStateData = ActivityStateData<SceneSM::Base::DentistMiniGameState>;
using FacePaintingMiniGameStateData = ActivityStateData<SceneSM::Base::FacePaintingMiniGameState>;

}  // namespace Corvane::World
