#pragma once

#include "engine/ui/controls/Control.h"

namespace Engine {

/// Raises an event when it is tapped.
class Button : public Control, public IClickHandler {
 public:
  AuthoredEvent<> OnClicked;

  void OnPointerClick(const PointerEvent& event) override;

  FIELDS(Control, OnClicked)
};

}  // namespace Engine
