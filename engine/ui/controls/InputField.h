#pragma once

#include <string>
#include <string_view>

#include "engine/core/Text.h"
#include "engine/types/AuthoredEvent.h"
#include "engine/ui/controls/Control.h"

namespace Engine {

class Graphic;
class Label;
class RawImage;

ENUM(InputContentType, Standard, Integer, Decimal);

/// One line of text that is edited by the keys, from a tap until Enter, Escape or a finger elsewhere. Its label shows
/// as much as fits around the caret, and never takes it as markup. Ctrl+V pastes; after Ctrl+A, what comes next
/// replaces all.
class InputField : public Control, public IClickHandler {
 public:
  AuthoredEvent<Text> OnValueChanged;
  AuthoredEvent<Text> OnEndEdit;
  /// It was Enter that ended the editing.
  AuthoredEvent<Text> OnSubmit;

  const std::string& GetText() const { return _text; }
  /// Takes the text as it is: limit and content type hold for what is typed.
  void SetText(Text text);
  void SetTextWithoutNotice(Text text);

  /// 0 for none.
  void SetCharacterLimit(int limit) { _characterLimit = limit; }
  void SetContentType(InputContentType type) { _contentType = type; }

  /// The number of characters before the caret; kept within the text.
  void SetCaretPosition(int position);
  /// What comes next replaces the text, as after Ctrl+A.
  void SelectAll() { _isAllSelected = !_text.empty(); }

  bool IsEditing() const { return _editedField == this; }
  /// Whether the keys belong to any field.
  static bool IsAnyEditing() { return bool(_editedField); }
  /// Takes the keys from any other field.
  void BeginEditing();
  void EndEditing();

  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void Enabled() override;
  void Disabled() override;
  void Update() override;
  void LateUpdate() override;
  void FieldsChanged() override { _isShown = false; }

 private:
  bool IsPressedElsewhere() const;
  void ObeyEditingKeys(std::u32string& characters, bool isAdding);
  bool Accepts(char32_t character, const std::u32string& characters) const;
  bool Fits(std::u32string_view characters) const;
  void ShowText();
  void ShowCaret();

  static Ref<InputField> _editedField;

  Ref<Label> _label;
  Ref<Graphic> _placeholder;  // shown while there is no text
  std::string _text;
  int _characterLimit = 0;
  InputContentType _contentType = InputContentType::Standard;

  int _caretPosition = 0;
  double _caretMoveTime = 0;
  bool _isAllSelected = false;
  Ref<RawImage> _caret;  // while editing
  bool _isShown = false;
  float _shownWidth = 0;
  int _firstShown = 0;

  FIELDS(Control, _label, _placeholder, _text, _characterLimit, _contentType, OnValueChanged, OnSubmit, OnEndEdit)
};

}  // namespace Engine
