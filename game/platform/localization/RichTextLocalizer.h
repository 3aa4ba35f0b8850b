#pragma once

#include "engine/core/Shared.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::LocalizationV2 {

class Language;

/// Every text out of the Localizer goes into its label this way, or Arabic would stand backwards.
namespace RichTextExtensions {

void SetLocalizedText(Ref<Label> text, const Text& localizedText, Shared<Language> language);
/// In the selected language.
void SetLocalizedText(Ref<Label> text, const Text& localizedText);

}  // namespace RichTextExtensions

/// Fills a label with the text of a key, once, before its first frame.
class RichTextLocalizer : public Component {
 public:
  void SetLocalizedText(const Text& localizedText, Shared<Language> language);

 protected:
  void Started() override;

 private:
  Ref<Label> _textComponent;  // unless set, the one on this object
  Text _key;

  FIELDS(Component, _textComponent, _key)
};

}  // namespace Corvane::LocalizationV2
