/*
 * Fills the page that switches game features and links to the pages of single features, and the
 * page that chooses test groups. The feature toggles read and write shared flags directly, so a
 * change is stored as soon as a toggle is flipped. The test group page has separate places for
 * reading and writing: its dropdowns start from the groups in the saved user data, while a choice
 * goes into the configuration sections.
 */
#include "game/devmenu/pages/FeaturesPage.h"

#include "game/data/config/FeatureFlags.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/devmenu/pages/DisplayPages.h"
#include "game/devmenu/pages/FilmPages.h"
#include "game/devmenu/pages/QaPages.h"
#include "game/devmenu/pages/ShopPages.h"
#include "game/devmenu/pages/TimePages.h"
#include "game/managers/Current.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/managers/progression/AbTestManager.h"

namespace Corvane::World {

void FeaturesPage::Build() {
  // The callbacks below hold their own copies of this shared pointer, so the flags stay alive for
  // as long as the controls do.
  const Shared<FeatureFlags> flags = FeatureFlags::Instance();
  AddHeader("Enabled Features");
  // This switch belongs to the pop-up manager and not to the flags. Its setter is static, so it
  // can be handed over without a lambda.
  AddToggle("Force disable rate us pop up", GamePopUpManager::GetDeveloperMenuForceDisableRateUsPopup(),
            &GamePopUpManager::SetDeveloperMenuForceDisableRateUsPopup);
  AddToggle("Parental Gate", flags->IsParentalGateEnabled(),
            [flags](bool isOn) { flags->SetIsParentalGateEnabled(isOn); });
  AddToggle("Video Playback", flags->IsVideoPlaybackEnabled(),
            [flags](bool isOn) { flags->SetIsVideoPlaybackEnabled(isOn); });
  AddToggle("Actions & Emojis", flags->AreActionsAndEmojisEnabled(),
            [flags](bool isOn) { flags->SetAreActionsAndEmojisEnabled(isOn); });
  AddToggle("Ignore Grid", flags->GetIgnoreGrid(), [flags](bool isOn) { flags->SetIgnoreGrid(isOn); });

  AddHeader("Features");
  // The feature pages are made together with this one, so their constructors run whether or not
  // anybody opens them.
  AddPage(MakeShared<RateUsPopupPage>());
  AddPage(MakeShared<ProgressionPage>());
  AddPage(MakeShared<GradualReleasePage>());
  AddPage(MakeShared<SubscriptionPage>());
  AddPage(MakeShared<RefundsPage>());
  AddPage(MakeShared<ActionsPage>());
  AddPage(MakeShared<DailyGiftsPage>());
  AddPage(MakeShared<CoverPagePage>());
  AddPage(MakeShared<TalkbackPage>());
  AddPage(MakeShared<SpecialOffersPage>());
  AddPage(MakeShared<IapRotationPage>());
}

void AbTestPage::Build() {
  const List<Text> all{"A", "B", "C", "D"};
  const List<Text> three{"A", "B", "C"};
  const Shared<DiskSavedUserData> saved = Current::UserData();
  AddDropdown("Iap Exposure Test Group - REQUIRES APP RESTART!",
              all.IndexOf(saved->SharedAbTestData->_iapExposureAbTestType), all, [](int, const Text& group) {
                Current::Section(&ConfigQ::_iapExposureAbTestConfiguration)->_iapExposureTest = group;
              });
  AddDropdown("Subscriptions Test Group - REQUIRES APP RESTART!",
              all.IndexOf(saved->SubscriptionAbTestData->_subscriptionAbTestType), three, [](int, const Text& group) {
                // The group is written first because the call after it takes no argument and so
                // can't be told the choice directly. The progression dropdown below keeps the same
                // order.
                Current::Section(&ConfigQ::_subscriptionAbTestConfiguration)->_subscriptionAbTestType = group;
                AbTestManager::ApplySubscriptionAbTestGroup();
              });
  AddDropdown("Progression Test Group - REQUIRES APP RESTART!",
              all.IndexOf(saved->ProgressionTestData->_progressionAbTestType), three, [](int, const Text& group) {
                Current::Section(&ConfigQ::_progressionAbTestConfiguration)->_progressionAbTestType = group;
                AbTestManager::ApplyProgressionAbTestGroup();
              });
}

}  // namespace Corvane::World
