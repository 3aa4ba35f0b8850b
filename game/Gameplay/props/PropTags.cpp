/*
 * Searches a prop's tags and updates its list of relative sort orders.
 */
#include "game/Gameplay/props/PropTags.h"

#include "game/Gameplay/drops/RaycastTarget.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void PropTags::AddRelativeRendererSortOrder(Ref<RelativeRendererSortOrderComponent> sortOrder) const {
  _relativeRendererSortOrders.Add(sortOrder);
}

void PropTags::RemoveRelativeRendererSortOrder(Ref<RelativeRendererSortOrderComponent> sortOrder) const {
  _relativeRendererSortOrders.Remove(sortOrder);
}

// Of two tags with one id the earlier wins; an unknown id gives none.
Ref<PropTag> PropTags::FindById(std::string_view tagId) const {
  for (Ref<PropTag> tag : _all) {
    if (tag->GetTagId() == tagId) return tag;
  }
  return nullptr;
}

// Only the tag's own object counts: a tag on an object below the filter doesn't match.
bool PropTags::IsOn(Ref<PropTag> tag, Ref<SceneObject> filter) { return !filter || tag->GetOwner() == filter; }

REGISTER(PropTags)

}  // namespace Corvane::World
