#include "game/screens/settings/SettingsFooter.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/ui/Label.h"
#include "game/analytics/events/AppEvents.h"
#include "game/managers/LegalTermsUtility.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/platform/support/BuildInfo.h"
#include "game/presentation/dialogs/UrlOpener.h"
#include "game/presentation/widgets/RichTextLinkHelper.h"
#include "game/util/BuildConfig.h"

namespace Corvane::World {

void SettingsFooter::Started() {
  _nameVersionLabel->SetText(Format("{0} {1}", BuildConfig::ProductName, AppVersion::Get()));
  // Guards against a device clock that is behind: a clock in 2019 still gives 2025, while one in
  // 2027 gives 2027.
  const int year = std::max(MinimumYearValue, Clock::GetUtcNow().ToLocalTime().GetYear());
  const std::string copyright = Format("© {0} {1}", year, BuildConfig::MakerName);
  RichTextExtensions::SetLocalizedText(_copyrightInformationLabel,
                                       Localizer::GetText("settings.footer.legal", copyright));
  // The handler answers to this link id, so the localized text must use the same one.
  _copyrightInformationLabelHelper->RegisterLinkPressedHandler(ThirdPartyContentLinkId,
                                                               &SettingsFooter::OpenThirdPartyContent);
}

void SettingsFooter::OpenThirdPartyContent() {
  // Posted first, so the click is reported whether or not the page opens.
  SettingsSettingsClick::Create(SettingsSettingsClick::LinkTypeEnum::ThirdParty).Post();
  UrlOpener::TryOpenUrl(LegalTermsUtility::GetThirdPartyContentUrl(), "third_share_list");
}

REGISTER(SettingsFooter)

}  // namespace Corvane::World
