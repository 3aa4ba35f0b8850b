#pragma once

#include <string>

#include "engine/core/Task.h"
#include "native/screens/PhoneScreen.h"

namespace Engine {
class Label;
}

namespace Native {

/// A question or a notice of the phone. Scripts answer it by `tap PhoneYes` and `tap PhoneNo`.
class PhoneDialog : public PhoneScreen {
 public:
  /// Ends with whether the user said yes.
  static Task<bool> Ask(const std::string& title, const std::string& question);
  /// Shows a notice with one button.
  static void Tell(const std::string& title, const std::string& notice);

 protected:
  void BackPressed() override { Close(false); }

 private:
  static Ref<PhoneDialog> Show(const std::string& title, const std::string& text);

  void Close(bool isYes);

  Ref<Label> _title;
  Ref<Label> _text;
  Ref<SceneObject> _noButton;

  TaskSource<bool> _answer;

  FIELDS(PhoneScreen, _title, _text, _noButton)
};

}  // namespace Native
