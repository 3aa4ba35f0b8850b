/*
 * Raises OnClicked for a pointer click, as long as the button answers fingers.
 */
#include "engine/ui/Button.h"

namespace Engine {

void Button::OnPointerClick(const PointerEvent&) {
  if (AnswersFingers()) OnClicked.Raise();
}

REGISTER(Button)

}  // namespace Engine
