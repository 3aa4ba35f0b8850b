/*
 * Edits one line of text in the single field that _editedField names. Update applies the frame's
 * keys to a copy of the text and stores it through SetText; LateUpdate then fits the text into the
 * label and places the caret. The text is kept as UTF-8, while the caret and _firstShown count
 * decoded characters. Clearing _isShown asks for the label to be filled again.
 */
#include "engine/ui/controls/InputField.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Utf8.h"
#include "engine/device/Clipboard.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/text/RightToLeft.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Label.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/controls/PointerEvents.h"

namespace Engine {
namespace {

bool WasAnyTyped(std::initializer_list<Key> keys) { return std::ranges::any_of(keys, &Input::KeyWasTyped); }

bool WasTypedWithControl(Key key) { return Input::IsKeyHeld(Key::Control) && Input::KeyWasTyped(key); }

/// With Control held a letter is a command, though keyboards without Latin letters type it all the same.
std::string ReadAddedText() {
  if (WasTypedWithControl(Key::V)) return Clipboard::GetText();
  return Input::IsKeyHeld(Key::Control) ? "" : Input::GetTypedText();
}

}  // namespace

Ref<InputField> InputField::_editedField;

void InputField::SetText(Text text) {
  // Update calls this every frame while editing, so an equal text must raise no event.
  if (_text == text.OrEmpty()) return;
  SetTextWithoutNotice(text);
  OnValueChanged.Raise(_text);
}

void InputField::SetTextWithoutNotice(Text text) {
  _text = text.OrEmpty();
  // Brings the caret back within a text that may be shorter, drops the selection and has the label
  // refilled.
  SetCaretPosition(_caretPosition);
}

void InputField::SetCaretPosition(int position) {
  _caretPosition = std::clamp<int>(position, 0, FromUtf8(_text).size());
  _isAllSelected = false;
  // Blinking starts anew from here, so a caret that has just moved is visible.
  _caretMoveTime = Clock::GetUnscaledTime();
  _isShown = false;
}

void InputField::BeginEditing() {
  if (IsEditing() || !AnswersFingers()) return;
  // Raises the other field's OnEndEdit before this one takes over.
  if (_editedField) _editedField->EndEditing();
  if (!IsActiveAndEnabled()) return;  // the other field's handlers may have closed this one's screen

  _editedField = this;
  // Sets the same position for the sake of what comes with it: no selection, a fresh blink and a
  // refilled label.
  SetCaretPosition(_caretPosition);
  if (!_label) return;
  _caret = SceneObject::Create("Caret", _label->GetTransform())->AddComponent<RawImage>();
  // The caret lies over the text and would otherwise catch taps meant for the field.
  _caret->SetTakesTouches(false);
}

void InputField::EndEditing() {
  if (!IsEditing()) return;
  // Cleared before the event, so that handlers find the editing over and may begin it in another
  // field.
  _editedField = nullptr;
  _firstShown = 0;
  _isShown = false;
  if (_caret) Destroy(std::exchange(_caret, nullptr)->GetOwner());
  OnEndEdit.Raise(_text);
}

void InputField::OnPointerClick(const PointerEvent& event) {
  BeginEditing();
  if (!IsEditing() || !_label) return;

  const Vector2 point = ScreenToLocalPoint(_label->GetTransform(), event.Position, event.PressCamera);
  // The layout knows just the shown part: if that begins at character 5, a tap at its gap 3 puts
  // the caret at 8.
  SetCaretPosition(_firstShown + _label->GetLayout().FindGapAt(point));
}

void InputField::Enabled() {
  Control::Enabled();
  _isShown = false;
}

void InputField::Disabled() {
  Control::Disabled();
  EndEditing();
}

void InputField::Update() {
  if (!IsEditing()) return;
  // Escape ends the editing like a press elsewhere: what was typed stays in the text.
  if (!AnswersFingers() || IsPressedElsewhere() || Input::KeyWentDown(Key::Escape)) return EndEditing();

  // All keys of the frame work on this copy, so that OnValueChanged is raised once for them
  // together.
  std::u32string characters = FromUtf8(_text);
  const int caretBefore = _caretPosition;
  const std::u32string added = FromUtf8(ReadAddedText());
  // Keyboards leave a space by themselves, which must not replace what is selected.
  ObeyEditingKeys(characters, added.find_first_not_of(U' ') != added.npos);
  for (const char32_t character : added) {
    // Each character is checked against the copy with those before it, so the limit also cuts a
    // long paste.
    if (Accepts(character, characters)) characters.insert(_caretPosition++, 1, character);
  }
  const bool hasMoved = _caretPosition != caretBefore;
  SetText(ToUtf8(characters));
  // SetText returns early when the text is the same; an arrow key still has to restart the blink
  // and refill the label.
  if (hasMoved) SetCaretPosition(_caretPosition);

  // A handler of OnValueChanged may have ended the editing already. Otherwise OnEndEdit comes
  // before OnSubmit, whose handlers may begin editing again.
  if (!IsEditing() || !Input::KeyWentDown(Key::Enter)) return;
  EndEditing();
  OnSubmit.Raise(_text);
}

bool InputField::IsPressedElsewhere() const {
  return std::ranges::any_of(Input::GetTouches(), [this](const Touch& touch) {
    if (touch.Phase != TouchPhase::Began) return false;
    const Ref<SceneObject> pressed = PointerEvents::FindTopmost(touch.Position);
    // Pressing nothing at all counts as elsewhere too.
    return !pressed || pressed->GetComponentInParent<InputField>() != this;
  });
}

void InputField::ObeyEditingKeys(std::u32string& characters, bool isAdding) {
  if (WasAnyTyped({Key::Left, Key::Right, Key::Home, Key::End})) _isAllSelected = false;
  if (WasTypedWithControl(Key::A)) SelectAll();
  // With "12" selected, typing 7 empties the copy here, the clamp below moves the caret to 0, and
  // Update inserts the 7.
  if (_isAllSelected && (isAdding || WasAnyTyped({Key::Backspace, Key::Delete}))) {
    characters.clear();
    _isAllSelected = false;
  }

  // In right-to-left text the following character lies to the left, so the arrows swap their
  // directions.
  const int onwards = BeginsRightToLeft(characters) ? -1 : 1;
  int caret = _caretPosition + (Input::KeyWasTyped(Key::Right) - Input::KeyWasTyped(Key::Left)) * onwards;
  if (Input::KeyWasTyped(Key::Home)) caret = 0;
  if (Input::KeyWasTyped(Key::End)) caret = characters.size();
  // Must precede the erasing and the inserting, which use the caret as an index into the copy.
  _caretPosition = std::clamp<int>(caret, 0, characters.size());

  if (Input::KeyWasTyped(Key::Backspace) && _caretPosition > 0) characters.erase(--_caretPosition, 1);
  // At the end of the text this erases nothing, as the index may equal the length.
  if (Input::KeyWasTyped(Key::Delete)) characters.erase(_caretPosition, 1);
}

bool InputField::Accepts(char32_t character, const std::u32string& characters) const {
  // Line breaks and tabs lie below the space and are refused, which keeps a paste on one line.
  if (character < ' ' || (_characterLimit > 0 && std::ssize(characters) >= _characterLimit)) return false;
  if (_contentType == InputContentType::Standard) return true;

  // Nothing goes in front of a minus sign, not even a second one. Together with the next checks
  // this lets Decimal take "-12.5" but neither "1-2" nor "1.2.5".
  if (_caretPosition == 0 && characters.starts_with('-')) return false;
  if (character == '-') return _caretPosition == 0;
  if (character == '.') return _contentType == InputContentType::Decimal && characters.find('.') == characters.npos;
  return character >= '0' && character <= '9';
}

void InputField::LateUpdate() {
  if (!_label) return;
  // A new width changes how much fits, even when the text is the same.
  if (!_isShown || _shownWidth != _label->GetRect().Width) ShowText();
  if (_caret) ShowCaret();
}

bool InputField::Fits(std::u32string_view characters) const {
  // Spaces at the end of a line take no room, but the caret stands behind them.
  std::u32string unbroken(characters);
  std::ranges::replace(unbroken, U' ', U'\u00A0');
  return _label->MakeLayout(ToUtf8(unbroken)).Measure(INFINITY).x <= _shownWidth;
}

void InputField::ShowText() {
  _isShown = true;
  _shownWidth = _label->GetRect().Width;
  _label->SetWraps(false);
  // Tags would vanish from the label, and its gaps would no longer match the characters of the
  // text.
  _label->SetHasMarkup(false);
  _label->SetIsShapedHere(true);
  if (_placeholder) _placeholder->SetEnabled(_text.empty());

  // From the caret: back to where the shown part began, on to the end, then further back if room is left.
  const std::u32string characters = FromUtf8(_text);
  const auto between = [&](int first, int end) { return std::u32string_view(characters).substr(first, end - first); };
  const int count = characters.size();
  // With room for four equally wide characters out of ten, _firstShown 3 and the caret at 5, first
  // goes back to 3 and end on to 7. With the caret at 9, first stops at 5, so the caret stays in
  // view at the right. Without editing the text is shown from its beginning.
  int first = IsEditing() ? std::min(_caretPosition, count) : 0;
  int end = first;
  while (first > _firstShown && Fits(between(first - 1, end))) --first;
  while (end < count && Fits(between(first, end + 1))) ++end;
  while (end == count && first > 0 && Fits(between(first - 1, end))) --first;

  // Kept so that the shown part moves no more than the caret demands, and so that taps can be
  // counted from it.
  _firstShown = first;
  _label->SetText(ToUtf8(between(first, end)));
}

void InputField::ShowCaret() {
  constexpr float blinkTime = 1;      // seconds, once on and off
  constexpr float thickness = 0.07f;  // of the text's size
  constexpr float selectionOpacity = 0.3f;

  const TextLayout& layout = _label->GetLayout();
  const int count = layout.GetCharacterCount();
  // The caret counts from the start of the whole text, the layout's gaps from the start of the
  // shown part.
  const Rect gap = layout.GetGap(std::min(_caretPosition - _firstShown, count));
  Color color = _label->GetColor();
  float width = layout.GetSize() * thickness;
  Vector2 center = gap.GetCenter();
  if (_isAllSelected) {
    const Vector2 begin = layout.GetGap(0).GetCenter(), end = layout.GetGap(count).GetCenter();
    // In right-to-left text the last gap can lie left of the first. Gaps at 10 and 110 make the
    // mark 100 wide plus the caret's thickness, centered at 60.
    width += std::abs(end.x - begin.x);
    center = (begin + end) / 2.0f;
    color.A *= selectionOpacity;
  }
  _caret->GetRectTransform()->SetSize({width, gap.Height});
  // The caret is a child of the label, so the layout's coordinates serve as its local position.
  _caret->GetTransform()->SetLocalPosition(Vector3(center, 0));
  _caret->SetColor(color);
  // A selection stays lit; a caret shows for the first half of each second since it last moved.
  _caret->SetEnabled(_isAllSelected || std::fmod(Clock::GetUnscaledTime() - _caretMoveTime, blinkTime) < blinkTime / 2);
}

REGISTER(InputField, &InputField::SetText, &InputField::BeginEditing, &InputField::EndEditing)

}  // namespace Engine
