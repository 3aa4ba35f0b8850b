/*
 * Fills the developer menu pages for language, screen shape, screen edges, camera speed, deep
 * links and the cover page. Each Build reads the present setting to place its controls, and their
 * callbacks write the new one straight back to the object that holds it. Pages whose look depends
 * on the setting then request a rebuild, which runs Build again with the new value. The deep link
 * and cover page actions close the menu instead, to make way for the game.
 */
#include "game/devmenu/pages/DisplayPages.h"

#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/FeatureFlags.h"
#include "game/devmenu/DeveloperMenuInitializer.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/platform/localization/LocalizationSettings.h"
#include "game/platform/localization/Localizer.h"
#include "game/presentation/widgets/SafeAreaComponent.h"
#include "game/screens/shop/CoverPageStateData.h"
#include "game/startup/DeepLinkManager.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {
namespace {

struct DeepLinkEvent {
  const char* DisplayName;
  Text EventId;
};

// An entry's place here is also its place in the dropdown, and SetSelectedEventIndex looks it up
// by that number. "None" has to stay first, because index 0 is what the page selects when no entry
// matches.
const DeepLinkEvent deepLinkEvents[] = {
    {"None", nullptr},
    {"Home", "map-HouseBackground"},
    {"Winter Wear", "create-character-com.corvane.klwworld.winter_wear"},
    {"Spooky Costumes", "create-character-com.corvane.klwworld.spooky_costumes"},
    {"Dream Castle", "map-Scene-DreamCastle-Background"},
};

Shared<DeepLinkManager> GetDeepLinks() { return DeepLinkManager::Instance(); }

}  // namespace

// Language

LanguagePage::LanguagePage() : DeveloperMenuPage("Language") {
  for (const auto& language : ApplicationConfig::Instance()->GetLocalizationSettings()->GetLanguages()) {
    _supportedLanguageCodes.Add(language->GetLanguageCode());
  }
}

void LanguagePage::Build() {
  // The list holds the codes themselves, so the callback can use the chosen text and ignore the
  // index.
  AddDropdown("Language", _supportedLanguageCodes.IndexOf(Localizer::GetSelectedLanguage()->GetLanguageCode()),
              _supportedLanguageCodes,
              [this](int, const Text& languageCode) { OnDropdownLanguageSelect(languageCode); });
}

// Takes the code by value on purpose: the coroutine outlives the dropdown's callback, and a
// reference could dangle after the first suspension.
Task<> LanguagePage::OnDropdownLanguageSelect(Text languageCode) {
  const Task<> loading = Localizer::SetSelectedLanguageAsync(languageCode);
  // The page and the menu's texts are renewed only after loading has finished; earlier they would
  // still be made from the former language.
  co_await loading;
  RequestRebuild();
  DeveloperMenuInitializer::Instance()->UpdateL10NText();
}

// The screens' room

void UIAspectRatioPage::Build() {
  AddButton("Default", [] { SimulatedSafeArea::Current.reset(); });
  for (const SimulatedSafeArea& area : SimulatedSafeArea::GetAll()) {
    // Copies the area, so the button doesn't depend on the list that the loop walks through.
    AddButton(area.GetName(), [area] { SimulatedSafeArea::Current = area; });
  }
}

void UIOffsetPage::Build() {
  // Pointers to members let one loop serve all four edges: the same pointer reads the start value
  // and later writes the slider's value.
  const struct {
    const char* Label;
    float UIOffset::*Edge;
  } sliders[] = {
      {"Left", &UIOffset::Left}, {"Right", &UIOffset::Right}, {"Top", &UIOffset::Top}, {"Bottom", &UIOffset::Bottom}};
  for (const auto& [label, edge] : sliders) {
    AddFloatSlider(label, UIOffset::Current.*edge, -250, 250, 2, SliderCallbackMode::OnChange,
                   [edge = edge](float pixels) { UIOffset::Current.*edge = pixels; });
  }
  AddSpacing();
  AddButton("Reset ALL", [this] {
    // The sliders took their positions during Build, so clearing the offset alone would leave them
    // where they were.
    UIOffset::Current = {};
    RequestRebuild();
  });
}

// Tweaks

void UxTweaksPage::Build() {
  const Shared<FeatureFlags> flags = FeatureFlags::Instance();
  AddHeader("Partially Locked Scene Camera Animation Speed");
  AddToggle("Override", flags->GetOverridePartiallyLockedSceneCameraAnimationSpeed(), [this, flags](bool isOn) {
    flags->SetOverridePartiallyLockedSceneCameraAnimationSpeed(isOn);
    RequestRebuild();
  });
  // The speed slider exists only while the override is on; the toggle's rebuild makes it come and
  // go.
  if (!flags->GetOverridePartiallyLockedSceneCameraAnimationSpeed()) return;
  AddFloatSlider("Speed", flags->GetPartiallyLockedSceneCameraAnimationSpeed(), 1, 100, 1,
                 SliderCallbackMode::OnRelease,
                 [flags](float speed) { flags->SetPartiallyLockedSceneCameraAnimationSpeed(speed); });
}

// Ways into the game

void DeepLinkPage::Build() {
  List<Text> names;
  int selected = 0;
  for (const DeepLinkEvent& event : deepLinkEvents) {
    // Counted before the name is added, so the count equals the entry's index: at "Winter Wear"
    // two names are in the list, and selected becomes 2.
    if (event.EventId == GetDeepLinks()->GetEventIdDbg()) selected = names.Count();
    names.Add(event.DisplayName);
  }
  AddDropdown("Event", selected, names, [](int index, const Text&) { SetSelectedEventIndex(index); });
  AddFooter("After you select the deep link event to test, go out of the app and re-open it (pause/resume).");
}

// The index must come from the dropdown, as it isn't checked against the table. Index 0 stores a
// null id, which takes back an earlier choice.
void DeepLinkPage::SetSelectedEventIndex(int selectedIndex) {
  GetDeepLinks()->SetEventIdDbg(deepLinkEvents[selectedIndex].EventId);
  DeveloperMenuComponent::Instance()->Close();
}

void CoverPagePage::Build() { AddButton("Show Cover Page", &CoverPagePage::ShowCoverPage); }

void CoverPagePage::ShowCoverPage() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  // The change is only queued here. Whether there is an offer is asked at the press, not when the
  // page is built.
  managers->GetStateMachineManager()->QueueStateChange(
      SceneSM::Base::CoverPageState,
      MakeShared<CoverPageStateData>(managers->GetGameSubscriptionManager()->IsOnOffer()));
  DeveloperMenuComponent::Instance()->Close();
}

}  // namespace Corvane::World
