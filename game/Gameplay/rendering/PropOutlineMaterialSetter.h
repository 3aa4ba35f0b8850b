#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Renderer;
}

namespace Corvane::World {

/// The outline that a piece of furniture shows in the builder.
class PropOutlineMaterialSetter : public Component {
 public:
  /// Only while it shows.
  void SetSortingOrder(int order);
  void SetOutlineEnabled(bool isEnabled);
  void SetOutlineColor(Color color);

 protected:
  void Created() override;

 private:
  Ref<Renderer> GetOutlineRenderer() const;

  Ref<Renderer> _outlineRenderer;  // left out, that of this object
  float _inverseSpriteRelSize = 1;

  FIELDS(Component, _outlineRenderer, _inverseSpriteRelSize)
};

}  // namespace Corvane::World
