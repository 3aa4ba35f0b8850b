/*
 * Sets up the developer menu and fills the small texts around its button. Created makes the menu
 * from its template and hands it the home page, so OpenDeveloperMenu works only after that. The
 * version is written once at the start, the language's code at creation and on each call of
 * UpdateL10NText, and the clock and the session's length about once a second in Update.
 */
#include "game/devmenu/DeveloperMenuInitializer.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/devmenu/framework/DeveloperMenuUiElementSettings.h"
#include "game/devmenu/pages/HomePage.h"
#include "game/managers/ManagerSystem.h"
#include "game/platform/localization/LocalizationSettings.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/timing/AppSession.h"
#include "game/presentation/widgets/FpsCounterPanel.h"
#include "game/presentation/widgets/ToggleableComponent.h"
#include "game/util/BuildConfig.h"
#include "game/util/TextBuilder.h"

namespace Corvane::World {

void DeveloperMenuInitializer::Created() {
  _instance = this;
  // Initialize uses an object that the menu makes in its own Created, so that has to have run by
  // the time Instantiate returns.
  Instantiate(_developerMenuComponent, GetTransform())->Initialize(MakeShared<HomePage>());
  if (FpsCounterPanel::Instance()) FpsCounterPanel::Instance()->SetVisible(true);
  UpdateL10NText();
}

void DeveloperMenuInitializer::Started() {
  _versionText->SetText(AppPlugin::GetAppVersion().ToString() + (BuildConfig::IsProd ? " prod" : " devel"));
}

void DeveloperMenuInitializer::Update() {
  // As the last time begins at -1, the first frame later than 0 already writes the texts. After a
  // writing at 5.0 the next one comes in the first frame past 6.0.
  if (Clock::GetTime() <= _lastDurationUpdateTime + 1) return;
  _lastDurationUpdateTime = Clock::GetTime();

  const DateTime now = Clock::GetUtcNow().ToLocalTime();
  // The month stands before the day, and all but the year are padded to two digits.
  _timestampText->SetText(Format("{0:D2}/{1:D2}/{2} {3:D2}:{4:D2}:{5:D2}", now.GetMonth(), now.GetDay(), now.GetYear(),
                                 now.GetHour(), now.GetMinute(), now.GetSecond()));
  const TimeSpan session = ManagerSystem::Instance()->GetAppSession()->GetCurrentSessionRunningDuration();
  // The minutes are those of the whole session and don't roll over into hours: after an hour and a
  // quarter the first number is 75.
  TextBuilder::Instance()
      ->SetStringToFormat("{0}:{1}")
      .SetParam(0, session.GetTicks() / TimeSpan::TicksPerMinute)
      .SetParam(1, session.GetSeconds())
      .Flush(_sessionTimeText);
}

bool DeveloperMenuInitializer::GetVisible() const { return _toggleableComponent->GetVisible(); }

void DeveloperMenuInitializer::SetVisible(bool visible) { _toggleableComponent->SetVisible(visible); }

bool DeveloperMenuInitializer::GetL10NVisible() const { return _localizationText->GetOwner()->IsActive(); }

void DeveloperMenuInitializer::EnableL10NText(bool visible) { _localizationText->GetOwner()->SetActive(visible); }

void DeveloperMenuInitializer::UpdateL10NText() {
  // A copy, so the language keeps its own code as it is. Only a to z are changed, whatever the
  // device's locale: "en-us" becomes "EN-US".
  std::string code = Localizer::GetSelectedLanguage()->GetLanguageCode();
  for (char& letter : code) {
    if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
  }
  _localizationText->SetText(code);
}

void DeveloperMenuInitializer::OpenDeveloperMenu() {
  DeveloperMenu::DeveloperMenuComponent::Instance()->OpenActiveOrRoot();
}

REGISTER(DeveloperMenuInitializer, &DeveloperMenuInitializer::OpenDeveloperMenu)

}  // namespace Corvane::World
