#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "game/states/StateData.h"

namespace Corvane::World {

/// What the character selector does as soon as it is entered.
struct CharacterSelectorStateData : StateData {
  MEMBER_ENUM(Flow, Default, TryAddNewCharacter, AddOrEditCharacter, CustomizeCharacter);

  explicit CharacterSelectorStateData(Flow followUpFlow, Text customizeCharacterId = nullptr)
      : FollowUpFlow(followUpFlow), CustomizeCharacterId(std::move(customizeCharacterId)) {}

  Flow FollowUpFlow;
  Text CustomizeCharacterId;
  Text IapId;  // a pack that is handed on to the creator
};

}  // namespace Corvane::World
