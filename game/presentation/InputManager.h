#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The switch of the UI's pointer events and of the screens' back key.
class InputManager : public Component {
 public:
  bool GetInputEnabled() const { return _inputEnabled; }
  void SetInputEnabled(bool inputEnabled);

 protected:
  void Disabled() override;
  void Destroyed() override;

 private:
  bool _inputEnabled = false;

  FIELDS(Component)
};

}  // namespace Corvane::World
