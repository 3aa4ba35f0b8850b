#pragma once

#include "engine/types/AuthoredEvent.h"
#include "engine/ui/UiComponent.h"
#include "engine/ui/controls/PointerHandlers.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The button that opens the developer menu. A finger may drag it anywhere within the safe area, and there it is again
/// in the next run.
class DevMenuButtonDragger : public UiComponent, public IClickHandler, public IDragHandler {
 public:
  void OnPointerClick(const PointerEvent&) override { _buttonClickEvent.Raise(); }
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;

  /// In pixels: where the finger holds it, by its middle.
  void MoveButtonToScreenPosition(Vector2 position);

 protected:
  void Started() override;

 private:
  static constexpr const char* KeyPosX = "dev_menu_button_x";
  static constexpr const char* KeyPosY = "dev_menu_button_y";

  Ref<RectTransform> _safeArea;  // its parent; it is anchored to the bottom left there
  AuthoredEvent<> _buttonClickEvent;

  FIELDS(UiComponent, _safeArea, _buttonClickEvent)
};

}  // namespace Corvane::World
