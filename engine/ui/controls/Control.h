#pragma once

#include <vector>

#include "engine/types/AuthoredEvent.h"
#include "engine/ui/UiComponent.h"
#include "engine/ui/controls/PointerHandlers.h"

namespace Engine {

class Image;
class Sprite;

/// What buttons, toggles, sliders and input fields share: they can be locked, and show that a finger holds them.
/// Their image changes to the pressed or the disabled sprite, or without that sprite gets darker.
class Control : public UiComponent, public IPressHandler {
 public:
  /// A finger went down on it: the moment for a sound.
  AuthoredEvent<> OnPressed;

  bool IsInteractable() const { return _isInteractable; }
  void SetIsInteractable(bool isInteractable);
  /// Enabled and interactable, and no canvas group above says otherwise.
  bool AnswersFingers() const;
  /// A finger that went down on it is still down, and over it.
  bool IsPressed() const;

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerMove(const PointerEvent& event) override { SetIsInside(event.FingerId, true); }
  void OnPointerExit(const PointerEvent& event) override { SetIsInside(event.FingerId, false); }

 protected:
  void Enabled() override { ShowState(); }
  void Disabled() override;

 private:
  struct Hold {
    int FingerId;
    bool IsInside;
  };

  void SetIsInside(int fingerId, bool isInside);
  void ShowState();
  void ShowOn(Image& image) const;

  bool _isInteractable = true;
  Ref<Image> _image;  // unless set, the one on this object
  Ref<Sprite> _pressedSprite;
  Ref<Sprite> _disabledSprite;
  Ref<RectTransform> _face;  // what lies on the control and sinks with it
  Vector2 _faceShift{0, -8};

  std::vector<Hold> _holds;
  bool _isFaceShifted = false;

  FIELDS(UiComponent, _isInteractable, _image, _pressedSprite, _disabledSprite, _face, _faceShift, OnPressed)
};

}  // namespace Engine
