/*
 * Collects what can be drawn once, at the first call of GetParts, and gives every later caller the
 * same list. Sorting groups are gathered in the same go, so FindGroup finds none before GetParts
 * was called.
 */
#include "engine/graphics/Scenery.h"

#include "engine/core/Log.h"
#include "engine/graphics/Drawable.h"
#include "engine/graphics/SortingGroup.h"
#include "engine/scene/Transform.h"

namespace Engine {

const std::vector<Scenery::Part>& Scenery::GetParts() {
  // The flag is set before asking, so Ask runs a single time even if it finds nothing.
  if (!std::exchange(_isAsked, true)) Ask();
  return _parts;
}

void Scenery::Ask() {
  FindGroups();
  const List<Ref<Drawable>> drawables = Drawable::GetAll();
  _parts.reserve(drawables.Count());
  for (const Ref<Drawable>& drawable : drawables.Items()) {
    if (drawable)
      Barrier([&] { _parts.push_back({drawable, drawable->GetOwner()->GetLayer(), drawable->FindBounds()}); });
  }
}

void Scenery::FindGroups() {
  for (const Ref<SortingGroup>& group : SortingGroup::GetAll()) {
    for (const Ref<Drawable>& member : group->GetComponentsInChildren<Drawable>()) {
      Ref<SortingGroup>& known = _groups[member];
      // The outermost group wins in whatever order they come: an inner one that was found first is
      // replaced by the group around it, and an outer one stays.
      if (!known || known->GetTransform()->IsChildOf(group->GetTransform())) known = group;
    }
  }
}

Ref<SortingGroup> Scenery::FindGroup(const Part& part) const {
  if (_groups.empty()) return nullptr;
  const auto found = _groups.find(part.What);
  return found == _groups.end() ? nullptr : found->second;
}

}  // namespace Engine
