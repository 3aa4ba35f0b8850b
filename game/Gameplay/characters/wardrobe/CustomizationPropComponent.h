#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class CharacterPropOption;

/// Makes a prop the form that an option has in the world, as a hat is.
class CustomizationPropComponent : public PropTag {
 public:
  Ref<CharacterPropOption> GetPropOptionDefinition() const { return _propOption; }

 private:
  Ref<CharacterPropOption> _propOption;

  FIELDS(PropTag, _propOption)
};

}  // namespace Corvane::World
