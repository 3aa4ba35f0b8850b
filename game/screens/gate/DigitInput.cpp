/*
 * Collects four digits from buttons or the keyboard and raises them as one number. Both sources
 * end in EnterDigit and DeleteLastDigit, which change _enteredDigits and have Refresh redraw the
 * slots. A full entry stays until it is cleared or shortened, so whoever refuses a year has to
 * clear it, for example in the callback of PlayFailAnimation.
 */
#include "game/screens/gate/DigitInput.h"

#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/widgets/ButtonUI.h"

namespace Corvane::World {

Ref<DigitInput> DigitInput::_shown;

void DigitInput::Created() {
  for (int digit = 0; digit < _digitButtons.Count(); ++digit) {
    _digitButtons[digit]->OnClicked.Add(this, [this, digit] { EnterDigit(digit); }).Keep();
  }
  _deleteLastDigitButton->OnClicked.Add(this, &DigitInput::DeleteLastDigit).Keep();
  ClearEnteredDigits();
}

void DigitInput::Update() {
  for (const char typed : Input::GetTypedText()) {
    if (typed >= '0' && typed <= '9') EnterDigit(typed - '0');
  }
  // Handled after the digits, whatever order they were typed in within the frame.
  if (Input::KeyWasTyped(Key::Backspace)) DeleteLastDigit();
}

void DigitInput::EnterDigit(int digit) {
  if (_failCompleted.IsConnected() || _enteredDigits.size() == DigitsOfYear) return;

  _enteredDigits += std::to_string(digit);
  Refresh();
  // Leading zeros are lost: 0042 is raised as 42.
  if (_enteredDigits.size() == DigitsOfYear) OnValidBirthYearEntered.Raise(std::stoi(_enteredDigits));
}

void DigitInput::DeleteLastDigit() {
  if (!_enteredDigits.empty()) _enteredDigits.pop_back();
  Refresh();
}

void DigitInput::ClearEnteredDigits() {
  _enteredDigits.clear();
  Refresh();
}

void DigitInput::Refresh() {
  size_t place = 0;
  for (const DigitAndDotPair& slot : _enteredDigitsUiList) {
    // With 19 entered, slots 0 and 1 show their digits and those after them show dots.
    const bool isFilled = place < _enteredDigits.size();
    slot._digitText->GetOwner()->SetActive(isFilled);
    slot._dot->SetActive(!isFilled);
    if (isFilled) slot._digitText->SetText(_enteredDigits.substr(place, 1));
    ++place;
  }
}

void DigitInput::PlayFailAnimation(std::function<void()> onComplete) {
  const Shared<ITimelineDirector> player = _parentalGateFailTimeline->GetPlayer();
  player->PlayFromStart();
  // This connection doubles as the lock that EnterDigit checks; it is released before onComplete,
  // so digits are accepted again by the time the callback runs.
  _failCompleted = player->Completed.Add(this, [this, onComplete](auto&&) {
    _failCompleted.Disconnect();
    onComplete();
  });
}

REGISTER(DigitAndDotPair)
REGISTER(DigitInput)

}  // namespace Corvane::World
