#pragma once

#include "engine/graphics/SortingGroup.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/ITouchHandler.h"
#include "game/places/beauty-studio/clothes/DrawableItemGroup.h"

namespace Corvane::World {

/// Does something to the garment on the drawing board with the fingers there, for as long as it is enabled.
class FashionEditorBaseHandler : public PropTag, public ITouchHandler {
 public:
  /// Orders all that is drawn below its object.
  Ref<SortingGroup> GetSortingGroup() const { return _sortingGroup; }
  /// May be none.
  Ref<DrawableItemGroup> GetTargetDrawableItemGroup() const { return _targetDrawableItemGroup; }
  virtual void SetTargetDrawableItemGroup(Ref<DrawableItemGroup> group) { _targetDrawableItemGroup = group; }

 protected:
  void Enabled() override { _interactionCollider->SetEnabled(true); }
  void Disabled() override {
    if (_interactionCollider) _interactionCollider->SetEnabled(false);
  }

 private:
  Ref<SortingGroup> _sortingGroup;
  Ref<Collider> _interactionCollider;

  Ref<DrawableItemGroup> _targetDrawableItemGroup;

  FIELDS(PropTag, _sortingGroup, _interactionCollider)
};

}  // namespace Corvane::World
