/*
 * Switches a list of components, images by their alpha and others by their enabled flag. No state
 * is stored: visibility is read back from a component, so changes made elsewhere count.
 */
#include "game/presentation/widgets/ToggleableComponent.h"

#include "engine/math/Math.h"
#include "engine/ui/Image.h"

namespace Corvane::World {

bool ToggleableComponent::GetVisible() const {
  if (_toggleableComponents.IsEmpty()) return false;

  const Ref<Component> first = _toggleableComponents.First();
  const Ref<Image> image = first.As<Image>();
  // A half-faded image counts as hidden, as 0.5 is not close to 1.
  return image ? Approximately(image->GetColor().A, 1) : first->IsEnabled();
}

void ToggleableComponent::SetVisible(bool visible) {
  for (const Ref<Component> component : _toggleableComponents) {
    if (const Ref<Image> image = component.As<Image>()) {
      // Earlier alpha is not remembered: an image at 0.5 comes back at 1.
      image->SetColor(image->GetColor().WithAlpha(visible ? 1 : 0));
    } else {
      component->SetEnabled(visible);
    }
  }
}

REGISTER(ToggleableComponent, &ToggleableComponent::SetVisible)

}  // namespace Corvane::World
