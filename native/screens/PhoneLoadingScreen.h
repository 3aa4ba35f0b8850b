#pragma once

#include <optional>
#include <string>

#include "engine/core/Task.h"
#include "native/screens/PhoneScreen.h"

namespace Engine {
class Image;
class Label;
class RectTransform;
class Sprite;
}  // namespace Engine

namespace Native {

/// A house that wakes up while the game loads, and then the dialog whose button, `PhoneStart`, lets the play begin.
class PhoneLoadingScreen : public PhoneScreen {
 public:
  /// 0 to 1.
  void SetProgress(float progress);
  /// The colour is 0xAARRGGBB.
  void SetText(const std::string& text, int color);
  /// Ends when the dialog is tapped or hidden with the screen, or after so many seconds if they are given.
  Task<> ShowDialog(std::optional<float> seconds);

 private:
  void CloseDialog();

  Ref<Image> _house;
  List<Ref<Sprite>> _wakingHouse;
  Ref<SceneObject> _bar;
  Ref<RectTransform> _barFill;
  Ref<Label> _text;
  Ref<SceneObject> _dialog;

  FIELDS(PhoneScreen, _house, _wakingHouse, _bar, _barFill, _text, _dialog)
};

}  // namespace Native
