#pragma once

#include "engine/types/AuthoredEvent.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A button, on the UI or in the world.
class IButton {
 public:
  AuthoredEvent<> OnClicked;

  virtual bool GetInteractable() const = 0;
  virtual void SetInteractable(bool interactable) = 0;

 protected:
  ~IButton() = default;
};

}  // namespace Corvane::World
