#pragma once

#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

/// One layer of a land that runs past. Its picture repeats.
class ScrollingSpriteComponent : public Component {
 public:
  /// In widths and heights of the picture a second; a positive x runs to the left. It goes on from where it is.
  void SetVelocity(Vector4 velocity) const;

 private:
  Ref<SpriteRenderer> _spriteRenderer;  // left out: that of its object

  FIELDS(Component, _spriteRenderer)
};

}  // namespace Corvane::World
