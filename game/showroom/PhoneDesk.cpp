/*
 * Connects buttons and tiles to the phone's plug-ins and turns their answers into one line of
 * news. Requests go out through the plug-ins, and the answers come back later as events, mostly as
 * JSON, to the handlers connected at the start. Purchases and stars are kept in the "showroom"
 * preferences, and SetStage keeps the tiles and the stored ownership in step. Handlers must be
 * connected before the store is asked to load and before messages start, or an early answer would
 * find no one listening.
 */
#include "game/showroom/PhoneDesk.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "engine/json/JsonValue.h"
#include "engine/ui/Label.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/plugins/AdPlugin.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/plugins/CompliancePlugin.h"
#include "game/platform/plugins/DialogsPlugin.h"
#include "game/platform/plugins/LoadingScreenPlugin.h"
#include "game/platform/plugins/PermissionPlugin.h"
#include "game/platform/plugins/Publishing.h"
#include "game/platform/plugins/StorePlugin.h"
#include "game/platform/plugins/VideoAdPlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "game/serialization/StoreRecords.h"
#include "game/shell/log/CvLog.h"
#include "native/Told.h"

namespace Corvane::Showroom {

using Enterprise::NativePlatformContext;

void PhoneDesk::Started() {
  NativePlatformContext::Init();
  // Needed before OpenStore, which reads from it which packs are owned.
  _preferences = MakeShared<Enterprise::Preferences>("showroom");
  OpenStore();
  ListenToOthers();
  NativePlatformContext::StartSendingMessages();
}

void PhoneDesk::OpenStore() {
  auto store = NativePlatformContext::GetStorePlugin();
  _connections.push_back(store->OnStoreDataLoad.Add(this, &PhoneDesk::OnStoreDataLoad));
  _connections.push_back(store->OnBuyComplete.Add(this, &PhoneDesk::OnBuyComplete));
  _connections.push_back(store->OnBuyPending.Add(this, &PhoneDesk::OnBuyPending));
  _connections.push_back(store->OnBuyFail.Add(this, &PhoneDesk::OnBuyFail));
  _connections.push_back(store->OnIapRefundReceived.Add(this, &PhoneDesk::OnRefund));

  List<Enterprise::StoreLoadingIapPack> packs;
  for (Ref<PackTile> tile : GetComponentsInChildren<PackTile>()) {
    packs.Add({tile->GetPackId(), Enterprise::StoreLoadingIapPack::NonConsumable});
    // Ownership is shown from the preferences at once, without waiting for the store. A pack that
    // was pending is stored as false, so its tile keeps the look it has in the scene.
    if (_preferences->GetBool(tile->GetPackId(), false)) tile->SetStage(PackTile::Stage::Owned);
  }
  // Without a store the owned packs are still marked, but no prices are asked for.
  if (Enterprise::Publishing::IsSubscriptionBasedGroup() || !store->IsStoreAvailable())
    return Say("There is no store.");
  store->StartLoadingStoreData(ToJson(packs));
}

void PhoneDesk::ListenToOthers() {
  auto listen = [this](auto& event, auto handler) { _connections.push_back(event.Add(this, handler)); };

  listen(NativePlatformContext::GetVideoAdPlugin()->OnRewardedAdClosed, &PhoneDesk::OnVideoClosed);
  // The event reports both directions; a status of true is passed over, and the news appears when
  // the ad is no longer loaded.
  listen(NativePlatformContext::GetAdPlugin()->OnInterstitialAdStatusChanged, [this](bool isLoaded) {
    if (!isLoaded) Say("The ad is over.");
  });
  listen(NativePlatformContext::GetDialogsPlugin()->OnNativeDialogCanceled,
         [this] { Say("The phone had nothing to show."); });
  listen(NativePlatformContext::GetPermissionPlugin()->OnRequestedPermissionResult, [this](const Text& json) {
    // The key is the name that AskForMicrophone sends, and the number is read as a
    // PermissionState. Whatever isn't Granted counts as off.
    auto state = static_cast<Enterprise::PermissionState>(JsonValue::Parse(*json).At("Microphone").AsInt());
    Say(state == Enterprise::PermissionState::Granted ? "The microphone may be used." : "The microphone stays off.");
  });
  // This ends what PlayLoadingScreen began: the loading screen stays up behind the dialog until
  // the dialog closes.
  listen(NativePlatformContext::GetLoadingScreenPlugin()->OnPostLoadingDialogClosed, [this] {
    NativePlatformContext::GetLoadingScreenPlugin()->HideLoadingScreen();
    Say("Good morning!");
  });
}

void PhoneDesk::Update() {
  constexpr size_t shownLines = 5;
  constexpr size_t shownLength = 110;

  std::string lines;
  for (const std::string& line : Native::Told::GetLast(shownLines)) {
    // A line of 110 characters is shown whole; one of 120 keeps its first 110 and gets three dots.
    lines += line.size() > shownLength ? line.substr(0, shownLength) + "...\n" : line + "\n";
  }
  _told->SetText(lines);
}

void PhoneDesk::ApplicationPaused(bool isPaused) { CvLog::Report.LeaveBreadcrumb(isPaused ? "Paused" : "Resumed"); }

void PhoneDesk::Say(const std::string& news) { _news->SetText(news); }

void PhoneDesk::SetStage(const Text& packId, PackTile::Stage stage) {
  // Just Owned is stored as true, so a refund or a failed purchase also clears an earlier
  // ownership.
  _preferences->Set(packId, stage == PackTile::Stage::Owned);
  for (Ref<PackTile> tile : GetComponentsInChildren<PackTile>()) {
    // The search doesn't stop at the first match, so several tiles of the same pack change
    // together.
    if (tile->GetPackId() == *packId) tile->SetStage(stage);
  }
}

void PhoneDesk::OnStoreDataLoad(const Text& json) {
  for (const auto& pack : FromJson<List<Enterprise::StoreIapPack>>(*json)) {
    for (Ref<PackTile> tile : GetComponentsInChildren<PackTile>()) {
      if (tile->GetPackId() == *pack.Id) tile->SetPrice(*pack.FormattedPrice);
    }
  }
}

void PhoneDesk::OnBuyComplete(const Text& json) {
  auto purchase = FromJson<Enterprise::StoreManagerBuyCompleteData>(*json);
  // Ownership is written before the store hears that the purchase was processed, so a confirmed
  // purchase has already been recorded.
  SetStage(purchase.Id, PackTile::Stage::Owned);
  NativePlatformContext::GetStorePlugin()->ConfirmPurchaseProcessed(purchase.Id, purchase.TransactionId);
  Say(Format("{0} is yours.", purchase.Id));
}

void PhoneDesk::OnBuyPending(const Text& json) {
  // The pack id is the first value of the object and its key is ignored, unlike in OnBuyFail,
  // where the keys are the pack ids.
  std::string packId = FromJson<OrderedMap<std::string, std::string>>(*json).Values().First();
  SetStage(packId, PackTile::Stage::Pending);
  Say(Format("{0} waits for its payment.", packId));
}

void PhoneDesk::OnBuyFail(const Text& json) {
  // For example, {"hats": "CANCELED"} gives "hats was not bought."; any other error id blames the
  // store. With several packs, the news of the last one remains.
  for (const auto& [packId, errorId] : FromJson<OrderedMap<std::string, std::string>>(*json)) {
    SetStage(packId, PackTile::Stage::ForSale);
    Say(Format(errorId == "CANCELED" ? "{0} was not bought." : "The store could not sell {0}.", packId));
  }
}

void PhoneDesk::OnRefund(const Text& packId) {
  SetStage(packId, PackTile::Stage::ForSale);
  Say(Format("{0} was given back.", packId));
}

void PhoneDesk::OnVideoClosed(const Text& json) {
  if (!JsonValue::Parse(*json).At("reward").AsBool()) return Say("Half a video earns no star.");
  // A missing count is read as 0, so the first full video stores 1.
  int stars = _preferences->GetInt("stars", 0) + 1;
  _preferences->Set("stars", stars);
  Say(Format("A star for the video! You have {0}.", stars));
}

Task<> PhoneDesk::PlayLoadingScreen() {
  // Held in a local, so that the screen can still be hidden after the desk is gone.
  auto screen = NativePlatformContext::GetLoadingScreenPlugin();
  // The desk may be destroyed during the wait for a frame, so IsAlive is asked before the fields
  // are read again. With 2 seconds to fill, half a second reports 0.25; the loop ends before it
  // reports 1. A length of 0 skips the loop and with it the division.
  for (float seconds = 0; IsAlive() && seconds < _loadingSeconds; seconds += Clock::GetDeltaTime()) {
    screen->SetLoadingScreenProgress(seconds / _loadingSeconds);
    co_await NextFrame();
  }
  // A desk that is gone can't be relied on to answer the closing of the dialog, so the screen is
  // hidden here instead.
  if (!IsAlive()) co_return screen->HideLoadingScreen();
  screen->ShowPostLoadingDialog();
}

void PhoneDesk::WatchVideo() {
  // Stars are not counted here but in OnVideoClosed, once the answer tells whether the video
  // earned its reward.
  NativePlatformContext::GetVideoAdPlugin()->LoadRewardedAd();
  NativePlatformContext::GetVideoAdPlugin()->ShowRewardedAd();
}

void PhoneDesk::WatchAd() {
  NativePlatformContext::GetAdPlugin()->LoadInterstitialAd();
  NativePlatformContext::GetAdPlugin()->ShowInterstitialAd();
}

void PhoneDesk::AskForMicrophone() {
  NativePlatformContext::GetPermissionPlugin()->RequestCrucialPermission("Microphone", false, true);
}

void PhoneDesk::AskForReview() { Enterprise::RateThisAppPlugin::OpenSystemRateThisAppDialog(); }

void PhoneDesk::AskForConsent() {
  NativePlatformContext::GetCompliancePlugin().Cast<Enterprise::CompliancePlugin>()->ShowComplianceSettings();
}

REGISTER(PhoneDesk, &PhoneDesk::PlayLoadingScreen, &PhoneDesk::WatchVideo, &PhoneDesk::WatchAd,
         &PhoneDesk::AskForMicrophone, &PhoneDesk::AskForReview, &PhoneDesk::AskForConsent)

}  // namespace Corvane::Showroom
