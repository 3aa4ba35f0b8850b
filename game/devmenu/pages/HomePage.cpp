/*
 * Puts together the first page of the developer menu: a button that sends the logs, followed by
 * the pages for the separate areas. Each page object is created here and handed to the menu, in
 * the order in which the calls stand.
 */
#include "game/devmenu/pages/HomePage.h"

#include "game/devmenu/pages/AdsPage.h"
#include "game/devmenu/pages/AppPages.h"
#include "game/devmenu/pages/DisplayPages.h"
#include "game/devmenu/pages/FeaturesPage.h"
#include "game/devmenu/pages/FilmPages.h"
#include "game/devmenu/pages/GameplayPage.h"
#include "game/devmenu/pages/QaPages.h"
#include "game/devmenu/pages/ShopPages.h"
#include "game/managers/ads/GameAdManager.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/platform/support/MailSender.h"

namespace Corvane::World {

void HomePage::Build() {
  AddButton("Send Logs", &MailSender::SendLogs);
  AddPage(MakeShared<GeneralPage>());
  AddPage(MakeShared<QaPage>());
  // Both kinds of ads must be enabled for the page to appear; the test runs when this page is
  // built, so a later change shows only after another build.
  if (GameAdManager::AreInterstitialsEnabled() && GameVideoAdManager::AreVideoAdsEnabled()) {
    AddPage(MakeShared<AdsPage>("Ads"));
  }
  AddPage(MakeShared<ScenesPage>());
  AddPage(MakeShared<GameplayPage>());
  AddPage(MakeShared<VideoContentPage>());
  AddPage(MakeShared<IapPage>());
  AddPage(MakeShared<LanguagePage>());
  AddPage(MakeShared<FeaturesPage>());
  AddPage(MakeShared<AbTestPage>());
  AddPage(MakeShared<DeepLinkPage>());
  AddPage(MakeShared<CharactersPage>());
  AddPage(MakeShared<UxTweaksPage>());
}

}  // namespace Corvane::World
