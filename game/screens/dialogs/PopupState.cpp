/*
 * Shows one popup layout in several forms, chosen by the type in its data. The data's actions are
 * attached to the accept and cancel events, which the buttons raise before they close the dialog.
 * Without popup data, the layout stays as it was built.
 */
#include "game/screens/dialogs/PopupState.h"

#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/localization/RichTextLocalizer.h"

namespace Corvane::World {

void PopupState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
  if (const auto data = stateData.As<PopupStateData>()) Show(*data);
}

void PopupState::Show(const PopupStateData& data) {
  if (data.AcceptAction) OnAccept.Add(data.AcceptAction).Keep();
  if (data.CancelAction) OnCancel.Add(data.CancelAction).Keep();

  const Text accept =
      data.AcceptButtonText.IsNullOrEmpty() ? Localizer::GetText("common.button.ok") : data.AcceptButtonText;
  RichTextExtensions::SetLocalizedText(_description, data.DescriptionText);
  // Both accept buttons get the text, since the type decides only further down which one is seen,
  // if any.
  RichTextExtensions::SetLocalizedText(_greenAcceptButtonText, accept);
  RichTextExtensions::SetLocalizedText(_orangeAcceptButtonText, accept);

  const bool isWarning = data.PopupType == PopupStateType::Warning;
  _greenAcceptButton->SetActive(data.PopupType == PopupStateType::InfoOneButton);
  _orangeAcceptButton->SetActive(isWarning);
  if (isWarning) _warningImage->SetActive(true);

  if (data.PopupType == PopupStateType::InfoNoButton) {
    // The text takes the button's place too.
    const auto words = _description->GetTransform().As<RectTransform>();
    // Mirrors the upper right margins to the lower left: a maximum offset of (-40, -30) gives a
    // minimum of (40, 30).
    words->SetOffsetMin(-words->GetOffsetMax());
  }
}

void PopupState::OnAcceptButtonPressed() {
  // Raised first, so the handlers run before the dialog is told to close.
  OnAccept.Raise();
  CloseDialog4();
}

void PopupState::OnCancelButtonPressed() {
  OnCancel.Raise();
  CloseDialog4();
}

REGISTER(PopupState, &PopupState::OnAcceptButtonPressed, &PopupState::OnCancelButtonPressed)

}  // namespace Corvane::World
