#pragma once

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CharacterCustomizationGroup;
class CharacterOption;

/// A prop that shows a hair style which the level's designer chooses.
class IHairCustomizable {
 public:
  virtual ~IHairCustomizable() = default;

  /// Those to choose from.
  virtual List<Ref<CharacterCustomizationGroup>> GetCustomizationGroups() const = 0;
  /// The option may be none.
  virtual void SetHairOption(Ref<CharacterOption> option, int colorIndex) = 0;
};

}  // namespace Corvane::World
