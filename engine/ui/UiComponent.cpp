/*
 * Names RectTransform as the transform that a UI component needs.
 */
#include "engine/ui/UiComponent.h"

namespace Engine {

const Type* UiComponent::GetNeededTransform() const { return &TypeOf<RectTransform>(); }

REGISTER(UiComponent)

}  // namespace Engine
