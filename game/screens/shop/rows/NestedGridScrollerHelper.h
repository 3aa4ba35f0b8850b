#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/controls/PointerHandlers.h"
#include "game/util/Namespaces.h"

namespace Engine {
class ScrollView;
}  // namespace Engine

namespace Corvane::World {

class ScrollRectExtended;

/// Stands before the scroll view of a row that lies in an upright list. A finger moves the one or the other, as its
/// first movement says, and a tie goes to the list.
class NestedGridScrollerHelper : public Component, public IDragHandler {
 public:
  /// Without one, upright drags move nothing.
  void SetParentScroller(Ref<ScrollView> parentScroller) { _parentScroller = parentScroller; }

  bool WantsDrag(const PointerEvent& event) const override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;

 private:
  Ref<ScrollRectExtended> _myScrollRect;

  Ref<ScrollView> _parentScroller;
  bool _isHorizontalDrag = false;

  FIELDS(Component, _myScrollRect)
};

}  // namespace Corvane::World
