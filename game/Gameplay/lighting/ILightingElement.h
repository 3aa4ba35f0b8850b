#pragma once

#include "engine/core/Ref.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

class LightingModifierConfig;

/// Something that is lit by an area, and may give light to it.
class ILightingElement {
 public:
  virtual ~ILightingElement() = default;

  /// None when it gives no light.
  virtual Ref<LightingModifierConfig> GetLightingModifier() const = 0;
};

}  // namespace Corvane::World
