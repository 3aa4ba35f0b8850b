#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class PropParent;
class PropTag;
class RaycastTarget;
class RelativeRendererSortOrderComponent;
class SurfaceRelativeRendererSortOrderComponent;

/// What a prop is made of, on its own object and below. The bake fills it in, so a template has it too. The searches
/// run from the first tag to the last.
class PropTags : public Record {
 public:
  const ReadOnlyList<Ref<PropTag>>& GetAll() const { return _all; }
  const ReadOnlyList<Ref<PropParent>>& GetPropParents() const { return _propParents; }
  const ReadOnlyList<Ref<RaycastTarget>>& GetRaycastTargets() const { return _raycastTargets; }
  const ReadOnlyList<Ref<SurfaceRelativeRendererSortOrderComponent>>& GetSurfaceRelativeRendererSortOrders() const {
    return _surfaceRelativeRendererSortOrders;
  }
  /// The only list that changes in play: what is attached to the prop for a while adds its own.
  const ReadOnlyList<Ref<RelativeRendererSortOrderComponent>>& GetRelativeRendererSortOrders() const {
    return _relativeRendererSortOrders;
  }
  void AddRelativeRendererSortOrder(Ref<RelativeRendererSortOrderComponent> sortOrder) const;
  void RemoveRelativeRendererSortOrder(Ref<RelativeRendererSortOrderComponent> sortOrder) const;

  /// False also when the first tag with that id is no T.
  template <class T>
  bool TryGetTagById(std::string_view tagId, Ref<T>& tag) const {
    tag = FindById(tagId).As<T>();
    return tag != nullptr;
  }

  /// T is an interface or any class.
  template <class T>
  Ref<T> GetTagByInterface() const {
    for (Ref<PropTag> tag : _all) {
      if (Ref<T> found = tag.As<T>()) return found;
    }
    return nullptr;
  }

  /// With a filter, only those on that object.
  template <class T>
  List<Ref<T>> GetTagsByInterface(Ref<SceneObject> filter = nullptr) const {
    List<Ref<T>> tags;
    for (Ref<PropTag> tag : _all) {
      if (Ref<T> found = tag.As<T>(); found && IsOn(tag, filter)) tags.Add(found);
    }
    return tags;
  }

 private:
  friend class PropComponent;

  Ref<PropTag> FindById(std::string_view tagId) const;
  /// True without a filter.
  static bool IsOn(Ref<PropTag> tag, Ref<SceneObject> filter);

  List<Ref<PropTag>> _all;
  List<Ref<SurfaceRelativeRendererSortOrderComponent>> _surfaceRelativeRendererSortOrders;
  List<Ref<RelativeRendererSortOrderComponent>> _relativeRendererSortOrders;
  List<Ref<PropParent>> _propParents;
  List<Ref<RaycastTarget>> _raycastTargets;

  FIELDS(Record, _all, _surfaceRelativeRendererSortOrders, _relativeRendererSortOrders, _propParents, _raycastTargets)
};

}  // namespace Corvane::World
