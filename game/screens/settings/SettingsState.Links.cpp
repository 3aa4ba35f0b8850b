// What leads out of the game.

#include "game/screens/settings/SettingsState.h"

#include "engine/device/Clipboard.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/platform/bridge/AndroidPluginManager.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/urls/UrlManager.h"
#include "game/presentation/dialogs/UrlOpener.h"
#include "game/screens/settings/Toast.h"
#include "game/util/BuildConfig.h"

namespace Corvane::World {

// The shared path for links with a web address: the click is posted first, then the address is
// opened along with the name of a native page. The website, contact and seal links name no such
// page.
void SettingsState::OpenLink(Link link, const Text& url, const Text& nativePage) {
  SettingsSettingsClick::Create(link).Post();
  UrlOpener::TryOpenUrl(url, nativePage);
}

void SettingsState::OnEulaButtonClicked() {
  OpenLink(Link::EULA, ManagerSystem::Instance()->GetUrlManager()->GetEula(), "eula");
}

void SettingsState::OnPrivacyPolicyButtonClicked() {
  OpenLink(Link::PrivacyPolicy, ManagerSystem::Instance()->GetUrlManager()->GetPrivacyPolicy(), "privacy_policy");
}

void SettingsState::OnAboutUsLinkClicked() {
  OpenLink(Link::Website, ManagerSystem::Instance()->GetUrlManager()->GetCorvaneHomepage());
}

void SettingsState::OnContactUsLinkClicked() {
  OpenLink(Link::Contact, ManagerSystem::Instance()->GetUrlManager()->GetGameSupport());
}

void SettingsState::OnPrivoSealClicked() {
  const Shared<UrlManager> urls = ManagerSystem::Instance()->GetUrlManager();
  // The COPPA address takes precedence, and the GDPR one is used when the first is null or empty.
  OpenLink(Link::Privo, urls->GetPrivoCoppa().IsNullOrEmpty() ? urls->GetPrivoGdpr() : urls->GetPrivoCoppa());
}

void SettingsState::OnManageSubscriptionButtonClicked() {
  // Posts the click itself, because the subscription manager opens the page and there's no address
  // to give to OpenLink.
  SettingsSettingsClick::Create(Link::ManageSubscription).Post();
  ManagerSystem::Instance()->GetGameSubscriptionManager()->OpenSubscriptionCenter();
}

void SettingsState::RestorePurchases() {
  // Offline, the player gets the no-internet state instead, with neither a restore nor a toast.
  if (!AppPlugin::IsNetworkAvailable()) return OpenNoInternetState();
  // The world map tells of the purchases that come back, once it is in front.
  ManagerSystem::Instance()->GetGamePurchaseManager()->RestorePurchasesOniOS();
  _toastManager->ShowToast(Localizer::GetText("settings.game_options.restored"));
}

void SettingsState::OnFaqButtonClicked() {
  // The support screen is queued only with a network; otherwise the no-internet state takes its
  // place.
  if (!ManagerSystem::Instance()->IsNetworkAvailable()) return OpenNoInternetState();
  QueueStateChange(SceneSM::NativeDialog::UserSupportState);
}

void SettingsState::OnUidButtonPressed() {
  // Turned into text once, so that the toast shows exactly what was copied.
  const std::string uid = AppPlugin::GetUid().ToString();
  Clipboard::SetText(uid);
  _toastManager->ShowToast(Localizer::GetText("settings.help_support.uid_copied", uid));
}

void SettingsState::OnPersonalInfoButtonClicked() { AppPlugin::ShowNativeHtml("personal_info"); }

// The same page name that SettingsFooter passes along with its third-party link.
void SettingsState::OnThirdPartyListButtonClicked() { AppPlugin::ShowNativeHtml("third_share_list"); }

void SettingsState::OnPermissionManagementButtonClicked() {
  // Goes through the Android activity, so it has a meaning on that platform only.
  AndroidPluginManager::Instance().ActivityCall("openAppInfoDialog");
}

// Only starts the flow; the steps that follow belong to the plugin.
void SettingsState::OnCleanUserDataButtonClicked() { AppPlugin::BeginClearUserDataFlow(); }

// Opens a fixed address from the build configuration, where the legal links above ask the
// UrlManager for theirs.
void SettingsState::OnFilingTextButtonClicked() { AppPlugin::ResolveAndOpenUrl(BuildConfig::FilingRegistryUrl); }

}  // namespace Corvane::World
