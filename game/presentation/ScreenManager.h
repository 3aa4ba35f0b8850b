#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Watches the size of the window.
class ScreenManager : public Component {
 public:
  /// Width and height in pixels.
  Event<int, int> OnScreenSizeChanged;

 protected:
  void Created() override;
  void Update() override;

 private:
  Vector2 _screenSize{};

  FIELDS(Component)
};

}  // namespace Corvane::World
