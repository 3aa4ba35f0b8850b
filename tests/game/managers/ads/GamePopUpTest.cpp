/*
 * Runs the game on a test phone to check when an interstitial may come between a location and the
 * map, and when the question for a rating may be asked. Receive plays the phone's events into the
 * game, TakeTold reads what the game asked of the phone, and PostedEvents reads what was reported.
 * Both features depend on the session and on elapsed time, so the order of pauses, play and visits
 * in each test matters.
 */
#include "engine/core/Clock.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/states/SceneSM.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestPhone.h"

namespace GamePopUpTest {

using namespace Testing;

constexpr uint32_t Map = SceneSM::Base::WorldMapState;
constexpr uint32_t Location = SceneSM::Base::GameplayState;

/// The game with its shipped rules and dialogs, for a user who sees ads. Map and location are blank.
struct Stage : TestGame {
  explicit Stage(const char* storeGroup = "googleplay")
      : TestGame({.Configuration = R"({"activeEventGroups": ["ads"], "cq": {}})",
                  .StoreGroup = storeGroup,
                  .Prepare = [](auto& phone) { phone.Provide("getAdManager").DefineConstant("isAdsEnabled", true); }}) {
    // Both states must be replaced before the map is shown. The blank ones let a visit consist of
    // nothing but the change of state, which is what brings the ad.
    for (const uint32_t state : {Map, Location}) {
      Replace(state, Build(R"({"components": [{"is": "BlankState"}]})")->GetComponent<BaseState>());
    }
    Show(Map);
  }
  /// Time that counts as play.
  static void Play(double seconds) {
    // The clock moves on without a pause, and the single step lets the game notice it, so the
    // session goes on.
    Clock::Sleep(seconds);
    Step();
  }
  void BeginNextSession() { Pause(600); }
  /// Whether an ad came on the way back.
  bool VisitLocation() {
    Show(Location);
    // Without this a location that failed to open would look like a visit without an ad. The extra
    // frames after the return give a dialog time to reach the front.
    REQUIRE(GetFrontName() == "GameplayState");
    Show(Map);
    Step(3);
    return GetFrontName() == "InterstitialNativeDialogState";
  }
};

TEST("The interstitial comes on the way back to the map: not in the first session, and not again at once") {
  Stage stage;
  // However long the first session is, no ad is requested in it, and one that arrives anyway isn't
  // shown.
  Stage::Play(1000);
  CHECK(TakeTold("loadInterstitialAd") == "");
  Receive("_OnInterstitialAdLoaded");
  CHECK(!stage.VisitLocation());

  // A new session isn't enough by itself: the same visit fails at its start and succeeds after 120
  // seconds of play.
  stage.BeginNextSession();
  CHECK(!stage.VisitLocation());
  Stage::Play(120);
  PostedEvents events;
  REQUIRE(stage.VisitLocation());
  CHECK(TakeTold("InterstitialAd") == "getAdManager.showInterstitialAd()");
  CHECK(events.Take().find(R"("eid":"interstitial-transition","p1":"GameplayState","p2":"WorldMapState")") !=
        std::string::npos);
  // While the ad is in front, other pop-ups are held back.
  CHECK(!stage->GetGamePopUpManager()->CanShowPopUps());

  stage.Pause(5);
  Receive("_OnInterstitialAdClosed");
  stage.Settle();
  CHECK(stage.GetFrontName() == "WorldMapState");
  // The wait is counted from the last ad. At about 260 seconds no new one has been requested, at
  // 275 it has, but a visit then still brings nothing although the ad is loaded. At about 305 it
  // is shown, so loading runs ahead of need.
  Stage::Play(260);
  CHECK(TakeTold("loadInterstitialAd") == "");
  Stage::Play(15);
  Step(5);
  CHECK(TakeTold("loadInterstitialAd") == "getAdManager.loadInterstitialAd()");
  Receive("_OnInterstitialAdLoaded");
  CHECK(!stage.VisitLocation());
  Stage::Play(30);
  CHECK(stage.VisitLocation());
}

TEST("A missed interstitial is reported with its reason, and one that the phone drops gives the screen back") {
  Stage stage;
  stage.BeginNextSession();
  Stage::Play(120);
  PostedEvents events;
  // Session and play time are sufficient here, and the phone has reported no loaded ad, which
  // leaves "not-ready" as the reason.
  CHECK(!stage.VisitLocation());
  CHECK(events.Take().find(R"("p1":"GameplayState_WorldMapState","p2":"not-ready")") != std::string::npos);

  Receive("_OnInterstitialAdLoaded");
  // For a user without ads a visit that brings none isn't a miss, so nothing about it may be
  // posted.
  Receive("_OnAdsEnabled", "false");
  CHECK(!stage.VisitLocation());
  CHECK(events.Take().find("interstitial") == std::string::npos);

  // The ad loaded before the switch is still good, and the earlier visits didn't restart the wait,
  // since no time is played in between.
  Receive("_OnAdsEnabled", "true");
  REQUIRE(stage.VisitLocation());
  // When the phone cancels, no closing event follows. The game has to leave the dialog on its own
  // and let pop-ups through again.
  Receive("_NativeDialogCancelled");
  stage.Settle();
  CHECK(events.Take().find(R"("p1":"GameplayState_WorldMapState","p2":"canceled-by-native")") != std::string::npos);
  CHECK(stage.GetFrontName() == "WorldMapState");
  CHECK(stage->GetGamePopUpManager()->CanShowPopUps());
}

TEST("A store without advertising has no such managers, and never an interstitial") {
  Stage stage("amazon");
  stage.BeginNextSession();
  // The same session and play time bring an ad under the default store group, so the group alone
  // makes the difference.
  Stage::Play(120);
  Receive("_OnInterstitialAdLoaded");
  CHECK(!stage.VisitLocation());
  CHECK(!(GameVideoAdManager::AreVideoAdsEnabled() || stage->GetGameVideoAdManager() || stage->GetGameAdManager()));
}

TEST("The question for a rating waits until nothing else wants attention") {
  Stage stage;
  const Shared<GamePopUpManager> popUps = stage->GetGamePopUpManager();
  const Shared<DiskSavedUserData> saved = stage->GetPersistentDataManager()->GetDiskSavedUserData();
  // Each entry spoils one condition. As everything is reset before the next, a refusal can be put
  // down to that one.
  const std::function<void()> obstacles[] = {
      [&] { saved->FtueData->_worldMapTutorialComplete = false; },
      [&] { saved->FtueData->_enableNewBuildingsWorldMapTutorial = true; },
      [&] { saved->ProgressionData->NewUnlockedMapsToAnimate.Set("Farm", true); },
      [&] { saved->GradualReleaseData->NewUnlockedMapsToAnimate.Set("Farm", true); },
      [&] { saved->RateUsPopUpData->LastTimeShown = Clock::GetUtcNow().AddHours(-23.9); },
      [&] { saved->RateUsPopUpData->PopUpShowCount = 3; },
      [&] { stage->SetIsVideoRecorderManagerIdle(false); },
  };
  // These values sit just inside the limits: 2 earlier showings pass where 3 don't, and 24 hours
  // since the last pass where 23.9 don't.
  const auto clearTheWay = [&] {
    *saved->FtueData = {._worldMapTutorialComplete = true};
    saved->ProgressionData->NewUnlockedMapsToAnimate = nullptr;
    saved->GradualReleaseData->NewUnlockedMapsToAnimate = nullptr;
    *saved->RateUsPopUpData = {2, Clock::GetUtcNow().AddHours(-24)};
    stage->SetIsVideoRecorderManagerIdle(true);
  };
  for (const auto& obstacle : obstacles) {
    clearTheWay();
    // The reset leaves both of these null, so they are made empty for the obstacles that set an
    // entry in them.
    saved->ProgressionData->NewUnlockedMapsToAnimate = {};
    saved->GradualReleaseData->NewUnlockedMapsToAnimate = {};
    obstacle();
    CHECK(!popUps->CanShowRateThisApp("GameplayState", false));
  }

  clearTheWay();
  const auto base = stage.GetMachine()->GetLayerState(0);
  const auto ask = [&](bool alsoFromMap) {
    return popUps->TryShowRateUsPopUp(base->GetCurrentState(), base->GetCurrentState(), base, alsoFromMap);
  };
  // Each refusal lacks one thing that the final call has: first a later session, then leave to ask
  // from the map, then a connection.
  CHECK(!ask(true));
  stage.BeginNextSession();
  CHECK(!ask(false));
  stage.SetIsOnline(false);
  CHECK(!ask(true));
  stage.SetIsOnline(true);
  CHECK(ask(true));
  // Success means that the dialog is queued. It needn't be in front yet.
  CHECK(stage.GetMachine()->IsStateQueued(SceneSM::NativeDialog::RateThisAppNativeDialogState));
}

}  // namespace GamePopUpTest
