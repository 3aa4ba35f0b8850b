#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Marks the developer menu: while it is enabled, no screen takes the back key.
class DeveloperMenuInfo : public Component {
 public:
  static bool IsDeveloperMenuVisible() { return _isDeveloperMenuVisible; }

 protected:
  void Enabled() override { _isDeveloperMenuVisible = true; }
  void Disabled() override { _isDeveloperMenuVisible = false; }

 private:
  static inline bool _isDeveloperMenuVisible = false;

  FIELDS(Component)
};

}  // namespace Corvane::World
