#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class CharacterSkinPartOption;
class ICharacterSkinPartOption;

/// Makes a prop a piece of clothing: it stands for an option that characters can wear.
class WardrobePropComponent : public PropTag {
 public:
  Ref<CharacterSkinPartOption> GetOptionDefinition() const { return _wardrobeOption; }
  /// What a character puts on.
  virtual Ref<ICharacterSkinPartOption> GetOption() const;
  /// Like GetOption, for a wearer who outlives the prop and unloads what has to be.
  virtual Ref<ICharacterSkinPartOption> TakeOption() { return GetOption(); }

 private:
  Ref<CharacterSkinPartOption> _wardrobeOption;

  FIELDS(PropTag, _wardrobeOption)
};

}  // namespace Corvane::World
