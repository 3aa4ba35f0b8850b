#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Shows or hides several components at once. An image only turns transparent, and so still takes touches.
class ToggleableComponent : public Component {
 public:
  /// Of the first one; false without any.
  bool GetVisible() const;
  void SetVisible(bool visible);

 private:
  List<Ref<Component>> _toggleableComponents;

  FIELDS(Component, _toggleableComponents)
};

}  // namespace Corvane::World
