#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/screens/ads/WatchAdButtonUi.h"
#include "tests/game/screens/locks/Resort.h"

namespace VideoLockTest {

using namespace Testing;
using Spinner = WatchAdButtonUi::SpinnerState;

/// Before the salon's hood dryer.
struct Dryer : Resort {
  explicit Dryer(const Options& options = Options()) : Resort(options) {
    Enter(Salon);
    LookAt(34);
    Events.Take();
  }

  bool Blows() {
    Lift(Press(Scene::Find("HoodDryer")->GetTransform()->GetPosition() + Vector3(0, 2.6f, 0)));
    Wait(0.1);
    return Shows("HoodDryer/On");
  }
  static Ref<WatchAdButtonUi> GetButton() { return Scene::Find("VideoLock/Watch")->GetComponent<WatchAdButtonUi>(); }
  static bool Says(const char* bubble) { return GetRect(Format("Message/{0}", bubble))->GetLocalScale().x > 0.5f; }
};

TEST("a whole video unlocks the toy until the game ends, and half a video doesn't") {
  Dryer dryer;
  CHECK(!dryer.Blows());
  dryer.Click("VideoLock/Watch");
  dryer.EndVideo(false);
  CHECK(dryer.TakeCount(R"("eid":"fail")") == 1);
  CHECK(dryer.GetButton()->GetSpinnerState() == Spinner::Hidden);
  CHECK(!dryer.Blows());

  dryer.Click("VideoLock/Watch");
  dryer.EndVideo(true);
  CHECK(dryer.TakeCount(R"("eid":"complete")") == 1);
  CHECK(!dryer.Shows("VideoLock/Watch"));
  CHECK(dryer.Blows());

  // Left on, it goes off with the loan, when no tap could do that any more.
  dryer.Pause(6 * 60);
  CHECK(dryer.Shows("VideoLock/Watch"));
  CHECK(!dryer.Shows("HoodDryer/On"));
}

TEST("a video that never answers leaves a way out") {
  Dryer dryer;
  dryer.Click("VideoLock/Watch");
  dryer.PressBack();
  Wait(61);
  dryer.Click("Buttons/Exit");
  CHECK(dryer.GetFrontName() == "WorldMapState");
}

TEST("the toy is free with its pack, and where there are no videos") {
  SUBCASE("owned") {
    Dryer dryer;
    dryer->GetGamePurchaseManager()->UnlockRewardsForIap(IapPacks::FindBySuffix("dress_up"), false, true);
    CHECK(!dryer.Shows("VideoLock/Watch"));
    CHECK(dryer.Blows());
  }
  SUBCASE("no videos") {
    Dryer dryer(Resort::Options{.StoreGroup = "amazon", .HasVideo = false});
    CHECK(!dryer.Shows("VideoLock/Watch"));
    CHECK(dryer.Blows());
  }
}

TEST("without a video the button waits, and says later or again") {
  Dryer dryer(Resort::Options{.HasVideo = false});
  dryer.Click("VideoLock/Watch");
  CHECK(dryer.Shows("Watch/Look/Spinner"));
  Wait(2);
  dryer.Click("VideoLock/Watch");
  CHECK(dryer.TakeCount(R"("eid":"click")") == 1);
  Wait(2);
  CHECK(dryer.Shows("Watch/Look/Spinner"));
  Wait(1.4);
  CHECK(!dryer.Shows("Watch/Look/Spinner"));
  CHECK(dryer.Says("Later"));

  dryer.Click("VideoLock/Watch");
  CHECK(!dryer.Says("Later"));
  Receive("_OnRewardedAdLoaded");
  Wait(0.4);
  CHECK(dryer.Says("Again"));
  CHECK(!dryer.Shows("Watch/Look/Spinner"));
  CHECK(dryer.GetFrontName() == "GameplayState");
  Wait(3);
  CHECK(!dryer.Says("Later"));
}

TEST("offline the button is a padlock, which tells why") {
  Dryer dryer;
  dryer.SetIsOnline(false);
  Wait(1.1);
  CHECK(dryer.Shows("Watch/Offline"));
  CHECK(!dryer.Shows("VideoLock/Watch/Look"));
  dryer.Click("VideoLock/Watch");
  CHECK(dryer.GetFrontName() == "NoInternetState");

  dryer.SetIsOnline(true);
  Wait(1.1);
  CHECK(!dryer.Shows("Watch/Offline"));
  CHECK(dryer.Shows("VideoLock/Watch/Look"));
}

TEST("where the server has switched these videos off, the button is a padlock that does nothing") {
  Dryer dryer(Resort::Options{.Sections = R"("rvc": {"sc": {"dC": 0, "pUCa": 0}})"});
  CHECK(dryer.Shows("Watch/Offline"));
  CHECK(!dryer.Shows("VideoLock/Watch/Look"));
  dryer.Click("VideoLock/Watch");
  CHECK(!dryer.GetButton()->IsRegistered());
  CHECK(dryer.GetFrontName() == "GameplayState");
  CHECK(dryer.TakeCount(R"("eid":"click")") == 0);
}

TEST("of two buttons pressed at once the first is rewarded, and the second stays usable") {
  Dryer dryer;
  const Ref<WatchAdButtonUi> first = dryer.GetButton();
  const Ref<WatchAdButtonUi> second = Instantiate(first, first->GetTransform()->GetParent());
  int heard = 0;
  second->Init(dryer->GetGameVideoAdManager(), dryer.GetMachine());
  second->Register(
      VideoAdPlacementId::Scene, [&](bool) { ++heard; }, nullptr, "", "");

  first->TryToManuallyTriggerButtonOrFallback();
  second->TryToManuallyTriggerButtonOrFallback();
  dryer.Settle();
  dryer.EndVideo(true);
  CHECK(heard == 0);
  CHECK(!first->IsRegistered());
  CHECK(second->GetSpinnerState() == Spinner::Hidden);
}

}  // namespace VideoLockTest
