#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::World {

class ButtonUI;
class TimelineDirector;

/// The place of one digit; the dot shows while it is empty.
struct DigitAndDotPair : Record {
  Ref<Label> _digitText;
  Ref<SceneObject> _dot;

  FIELDS(Record, _digitText, _dot)
};

/// A keypad for a year. The keyboard's digits count, too.
class DigitInput : public Component {
 public:
  /// With any four digits.
  Event<int> OnValidBirthYearEntered;

  /// Not while the fail animation plays.
  void EnterDigit(int digit);
  void DeleteLastDigit();
  void ClearEnteredDigits();
  void PlayFailAnimation(std::function<void()> onComplete);

  /// The keyboard belongs to it then.
  static bool IsAnyShown() { return bool(_shown); }

 protected:
  void Created() override;
  void Enabled() override { _shown = this; }
  void Disabled() override { _shown = nullptr; }
  void Update() override;

 private:
  static constexpr size_t DigitsOfYear = 4;

  void Refresh();

  List<DigitAndDotPair> _enteredDigitsUiList;
  List<Ref<ButtonUI>> _digitButtons;  // 0 to 9
  Ref<ButtonUI> _deleteLastDigitButton;
  Ref<TimelineDirector> _parentalGateFailTimeline;

  static Ref<DigitInput> _shown;

  std::string _enteredDigits;
  Connection _failCompleted;

  FIELDS(Component, _enteredDigitsUiList, _digitButtons, _deleteLastDigitButton, _parentalGateFailTimeline)
};

}  // namespace Corvane::World
