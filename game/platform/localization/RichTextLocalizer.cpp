/*
 * Puts a text into a label together with the direction and font features of its language. The
 * component does so with its own key when it starts, and the free functions serve code that
 * already has a text.
 */
#include "game/platform/localization/RichTextLocalizer.h"

#include "engine/ui/Label.h"
#include "game/platform/localization/LocalizationSettings.h"
#include "game/platform/localization/Localizer.h"

namespace Corvane::LocalizationV2 {

void RichTextExtensions::SetLocalizedText(Ref<Label> text, const Text& localizedText, Shared<Language> language) {
  text->SetText(localizedText);
  text->SetIsRightToLeft(language->IsRightToLeftLanguage());
  text->SetFontFeatures(language->GetFontFeatures());
}

// The text must come from the language selected now, since direction and font features are taken
// from that.
void RichTextExtensions::SetLocalizedText(Ref<Label> text, const Text& localizedText) {
  SetLocalizedText(text, localizedText, Localizer::GetSelectedLanguage());
}

// A language must have loaded by now, as GetText throws before that.
void RichTextLocalizer::Started() { SetLocalizedText(Localizer::GetText(_key), Localizer::GetSelectedLanguage()); }

void RichTextLocalizer::SetLocalizedText(const Text& localizedText, Shared<Language> language) {
  RichTextExtensions::SetLocalizedText(_textComponent ? _textComponent : RequireComponent<Label>(), localizedText,
                                       language);
}

REGISTER(RichTextLocalizer)

}  // namespace Corvane::LocalizationV2
