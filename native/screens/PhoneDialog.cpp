#include "native/screens/PhoneDialog.h"

#include "engine/ui/Label.h"

namespace Native {

Task<bool> PhoneDialog::Ask(const std::string& title, const std::string& question) {
  return Show(title, question)->_answer.GetTask();
}

void PhoneDialog::Tell(const std::string& title, const std::string& notice) {
  Show(title, notice)->_noButton->SetActive(false);
}

Ref<PhoneDialog> PhoneDialog::Show(const std::string& title, const std::string& text) {
  Ref<PhoneDialog> dialog = Open<PhoneDialog>("phone/dialog");
  dialog->_title->SetText(title);
  dialog->_text->SetText(text);
  return dialog;
}

void PhoneDialog::Close(bool isYes) {
  Destroy(GetOwner());
  _answer.TrySetResult(isYes);
}

REGISTER(PhoneDialog, &PhoneDialog::Close)

}  // namespace Native
