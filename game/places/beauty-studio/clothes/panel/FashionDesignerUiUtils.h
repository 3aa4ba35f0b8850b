#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World::FashionDesignerUiUtils {

/// Lets renderers that came to the prop later be ordered with it.
inline void AddRelativeRendererSortOrderComponentsToProp(
    const ReadOnlyList<Ref<RelativeRendererSortOrderComponent>>& components, Ref<PropComponent> prop) {
  for (Ref<RelativeRendererSortOrderComponent> component : components) {
    prop->GetTags().AddRelativeRendererSortOrder(component);
  }
}

}  // namespace Corvane::World::FashionDesignerUiUtils
