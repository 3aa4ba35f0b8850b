#pragma once

#include "engine/ui/lists/ScrollView.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A scroll view that can be kept from following fingers and the wheel. A drag that is under way still ends.
class ScrollRectExtended : public ScrollView {
 public:
  void SetInteractable(bool interactable) { _interactable = interactable; }

  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnWheel(const PointerEvent& event) override;

 private:
  bool _interactable = true;

  FIELDS(ScrollView, _interactable)
};

}  // namespace Corvane::World
