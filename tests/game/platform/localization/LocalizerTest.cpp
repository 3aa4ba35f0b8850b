/*
 * Follows texts from their authored files through the bake to the Localizer and onto a label. The
 * Localizer is shared state: Initialize gives it the assets and settings, and a language must then
 * be selected before a text can be read. Selecting loads that language's texts, so the tests run
 * frames until the loading ends. Mistakes that can be seen in the files are expected to stop the
 * bake, while a key missing at run time shows as the key itself and logs an error.
 */
#include "engine/core/Utf8.h"
#include "engine/text/RightToLeft.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Label.h"
#include "game/platform/localization/LanguageCode.h"
#include "game/platform/localization/LocalizationManager.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "tests/engine/ui/UiStage.h"
#include "tests/game/platform/assets/AssetStage.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Texts.h"
#include "tools/bake/BakeError.h"

namespace LocalizerTest {

using namespace Testing;
using namespace Corvane::LocalizationV2;

// The texts are written by key with all languages side by side, in different folders. The settings
// name one asset per language, and none of those is among these files: the bake builds them from
// the texts.
const BakedContent::Files TwoLanguages = {
    {"config/languages.json", R"({"is": "LocalizationSettings", "keysAsset": "texts/keys/all", "languages": [
      {"languageCode": "en", "translationAsset": "texts/en/all"},
      {"languageCode": "es", "translationAsset": "texts/es/all"}]})"},
    {"texts/shop.json", R"({"packs": {"en": "{0} of {1}", "es": "{0} de {1}"}})"},
    {"farm/texts.json", R"({"cow": {"en": "Cow", "es": "Vaca"}})"},
};

Task<> Select(const char* code) {
  const Task<> loading = Localizer::SetSelectedLanguageAsync(code);
  while (!loading.IsDone()) Step();
  // Hands back the finished task, so a failure stays inside it for the caller to look at.
  return loading;
}

TEST("A device's language code finds the nearest language of the game") {
  const auto settings = ReadAsset<LocalizationSettings>(R"({"is": "LocalizationSettings", "languages": [
    {"languageCode": "en"}, {"languageCode": "zh"}, {"languageCode": "zh-hant"}, {"languageCode": "pt"}]})");
  // Case and surrounding blanks don't matter. A code is shortened from its end until a language
  // fits, so "zh-Hans-HK" ends at "zh". "zh-TW" names no script but still finds "zh-hant". Unknown
  // and null codes give "en", the first in the list.
  const std::pair<const char*, const char*> cases[] = {
      {"ZH-Hant-TW", "zh-hant"}, {"zh-Hans-HK", "zh"}, {"zh-TW", "zh-hant"}, {"zh-CN", "zh"},
      {"pt-BR", "pt"},           {" PT ", "pt"},       {"xx", "en"},         {nullptr, "en"}};
  for (const auto& [device, game] : cases) CHECK(LanguageCode::Parse(device, settings) == game);

  // Takes out "zh-hant". "zh-TW" then goes to "en" and not to "zh", which is still in the list.
  FieldOf<List<Shared<Language>>>(*settings, "languages").RemoveAt(2);
  CHECK(LanguageCode::Parse("zh-TW", settings) == "en");
}

TEST("Texts of many files come in the selected language, and only that one is loaded") {
  const AssetStage stage(TwoLanguages);
  Localizer::Initialize(stage.Manager, Assets::Load<LocalizationSettings>("config/languages"));
  CHECK_THROWS_AS(Localizer::GetText("cow"), ArgumentError);
  std::string changes;
  const Connection changed = LocalizationManager::Instance()->OnSelectedLanguageChanged.Add([&](auto from, auto to) {
    // At the first selection there is no earlier language, so from is null and the text begins
    // with ">en".
    changes += (from ? from->GetLanguageCode() : "") + ">" + to->GetLanguageCode() + " ";
  });

  // The game has no German, so this selects "en".
  Select("de");
  CHECK(Localizer::GetText("packs", 2, "x") == "2 of x");
  // An argument the text has no place for is ignored. For a missing key, as below, the arguments
  // are shown in brackets after it.
  CHECK(Localizer::GetText("cow", 5) == "Cow");
  CHECK(Localizer::GetText("a.b") == "a.b");
  ExpectError("'a.b'");
  CHECK(Localizer::GetText("a.b", 1, 2) == "a.b (1, 2)");
  ExpectError("'a.b'");

  Select("es-MX");
  // "es-MX" has already selected "es", so this task is finished without a Step and no further
  // change is announced.
  CHECK(Localizer::SetSelectedLanguageAsync("es").IsSucceeded());
  CHECK(Localizer::GetText("cow") == "Vaca");
  CHECK(changes == ">en en>es ");
  CHECK(stage.Manager->GetLoadedBundles().Contains("texts-es"));
  // Loading the new language also lets go of the old one's bundle.
  CHECK(!stage.Manager->GetLoadedBundles().Contains("texts-en"));
}

TEST("A language whose texts don't fit the keys fails, and the one before can be selected again") {
  // Here the finished assets are written by hand. A text belongs to the key at the same place in
  // its list, so lists of different lengths can't be matched.
  const AssetStage stage({
      {"config/languages.json", TwoLanguages.at("config/languages.json")},
      {"texts/keys/all.json", R"({"is": "LocalizationAsset", "values": ["cow", "hen"]})"},
      {"texts/en/all.json", R"({"is": "LocalizationAsset", "values": ["Cow", ""]})"},
      {"texts/es/all.json", R"({"is": "LocalizationAsset", "values": ["Vaca"]})"},
  });
  Localizer::Initialize(stage.Manager, Assets::Load<LocalizationSettings>("config/languages"));
  Select("en");
  CHECK(Localizer::GetText("hen", 3) == "hen (3)");

  CHECK(ErrorOf(Select("es")) == "Number of keys does not match number of translations!\nKey: 2, es: 1");
  CHECK(Localizer::GetSelectedLanguage()->GetLanguageCode() == "en");
  // The failed change leaves "en" selected but without its texts, so the key is shown. Selecting
  // "en" again must therefore load it anew, although it already counts as selected.
  CHECK(Localizer::GetText("cow") == "cow");
  Select("en");
  CHECK(Localizer::GetText("cow") == "Cow");
}

TEST("The bake refuses texts that would show as keys or fail in one language") {
  // In turn: a language without a text, a key that another file already has, and two languages
  // that use different arguments, of which one could not be filled in from the same call.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"hen": {"en": "Hen"}})", "texts/more.json: hen: a text in \"es\" is needed"},
      {R"({"cow": {"en": "Ox", "es": "Buey"}})", "texts/more.json: cow: farm/texts.json has it too"},
      {R"({"hen": {"en": "{0}", "es": "{1}"}})", "texts/more.json: hen: \"en\" and \"es\" have different arguments"},
  };
  BakedContent content(TwoLanguages);
  for (const auto& [file, message] : cases) {
    const BakedContent::Files change = {{"texts/more.json", file}};
    CHECK_THROWS_WITH_AS(content.Change(change), message, Bake::BakeError);
  }

  // Empties texts/more.json, so that the refused text of the last case can't be what stops this
  // bake. What remains is a component with an unknown key.
  const BakedContent::Files sign = {{"texts/more.json", "{}"},
                                    {"sign.json", R"({"components": [{"is": "RichTextLocalizer", "key": "cwo"}]})"}};
  CHECK_THROWS_WITH_AS(content.Change(sign), "sign.json: there is no text 'cwo'", Bake::BakeError);
}

TEST("A label's Arabic text runs from the right, and the numbers in it from the left") {
  StartLocalizer("ar");
  BuildCanvas(R"({"name": "Words", "size": [900, 200], "components": [
    {"is": "Label"}, {"is": "RichTextLocalizer", "key": "shop.sale.banner"}]})");
  Step();
  const Ref<Label> label = Named<Label>("Words");
  // The label holds the letters already shaped for display, so the plain word has to be shaped
  // before they can be compared.
  CHECK(label->GetText() == ShapeRightToLeft("تخفيضات"));

  RichTextExtensions::SetLocalizedText(label, Localizer::GetText("common.timer.days-hours-short", 12, 5));
  // Layout places count characters, not bytes, so the text is widened before a digit is looked up.
  const std::u32string letters = FromUtf8(label->GetText());
  const auto placeOf = [&](char32_t digit) { return label->GetLayout().GetCharacterBox(letters.find(digit)).X; };
  // With 12 days and 5 hours, the hours stand to the left of the days because the line runs from
  // the right. Within 12 the 1 still comes before the 2.
  CHECK(placeOf('5') < placeOf('1'));
  CHECK(placeOf('1') < placeOf('2'));

  // A price stays as the store writes it.
  RichTextExtensions::SetLocalizedText(label, Localizer::GetText("subscription.popup.price2", "$3"));
  const std::u32string price = FromUtf8(label->GetText());
  CHECK(label->GetLayout().GetCharacterBox(price.find('$')).X < label->GetLayout().GetCharacterBox(price.find('3')).X);
  CHECK(Localizer::GetText("no.such.key", 12) == "no.such.key (12)");
  ExpectError("'no.such.key'");
}

}  // namespace LocalizerTest
