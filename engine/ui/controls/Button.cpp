/*
 * Turns a click into OnClicked while the control answers fingers.
 */
#include "engine/ui/controls/Button.h"

namespace Engine {

void Button::OnPointerClick(const PointerEvent&) {
  if (AnswersFingers()) OnClicked.Raise();
}

REGISTER(Button)

}  // namespace Engine
