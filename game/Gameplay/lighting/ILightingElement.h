#pragma once

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Renderer;
class Transform;
}  // namespace Engine

namespace Corvane::World {

class LightingApplicator;
class LightingModifierConfig;

/// Something that is lit by an area, and may give light to it.
class ILightingElement {
 public:
  virtual ~ILightingElement() = default;

  /// The first renderer of the root and of each object below it, depth first. What is at or below another element is
  /// left to that one.
  static List<Ref<Renderer>> GetRenderers(Ref<Transform> root);

  virtual LightingApplicator& GetLightingApplicator() = 0;
  /// None when it gives no light.
  virtual Ref<LightingModifierConfig> GetLightingModifier() const = 0;
};

}  // namespace Corvane::World
