/*
 * Checks how the world map shows buildings that are new to the player: on the first tour, after a
 * release, a purchase or progress, and after an update. What is to be shown waits as marks in the
 * saved data, and the map takes them when it comes to the front. CoveredTown therefore keeps a
 * dialog over the map while a test writes its marks; Uncover then starts the reveal and WaitForEnd
 * measures it. A reveal uses up its marks, so covering and uncovering again shows nothing.
 */
#include "engine/core/Clock.h"
#include "engine/ui/CanvasGroup.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/progression/ProgressionManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/monetization/subscriptions/SubscriptionManager.h"
#include "game/platform/preferences/Preferences.h"
#include "game/util/BuildConfig.h"
#include "tests/support/TestOffers.h"
#include "tests/support/Town.h"

namespace RevealTest {

using namespace Testing;

// These are the ids of maps, as the saved marks use them. Purchases go by another name, such as
// "snow_valley" for this one.
constexpr const char* Valley = "Scene-SnowValley-Background";
constexpr const char* School = "Scene-KitchenLab-Background";

bool Stands(Ref<BuildingComponent> building) {
  const Ref<Transform> look = building->GetTransform()->Find("Press/Hop/Look");
  // More than half of the full height counts as standing, so a building passes while it is still
  // springing up, provided that its building site is gone.
  return look->GetOwner()->IsActiveInHierarchy() && look->GetLocalScale().y > 0.5f &&
         !look->Find("Site")->GetOwner()->IsActiveInHierarchy();
}

/// The map behind a dialog, with the camera at its right end.
struct CoveredTown : Town {
  // The same object that the game reads, so a mark written here is there when the map comes to the
  // front.
  Shared<DiskSavedUserData> Saved = Current::UserData();
  PostedEvents Events;

  CoveredTown() {
    // 100 is far past the map, so the camera stops at the right end.
    GetWorldMap()->GetWorldMapComponent()->GetCameraDragComponent()->ScrollTo(100);
    // Has to come before Cover, which queues this very state.
    ReplaceByBlank(SceneSM::Dialog::SettingsState);
    Cover();
  }
  void Cover() {
    GetFront()->QueueStateChange(SceneSM::Dialog::SettingsState);
    Settle();
  }
  void Uncover() {
    // Returns in the first frame in which the map is in front, so the waits in the tests count
    // from the start of the reveal.
    GetFront()->CloseDialog();
    while (!GetWorldMap()->IsInFront()) Step();
  }
  /// Answers the seconds until the map takes fingers again.
  float WaitForEnd() {
    const float start = Clock::GetTime();
    Settle();
    const float seconds = Clock::GetTime() - start;
    // Not part of the seconds answered. It gives the buttons time to fade in again, which the
    // check then confirms.
    Wait(0.6);
    CHECK(Scene::Find("WorldMapScreen/Canvas/Safe")->GetComponent<CanvasGroup>()->GetAlpha() == 1);
    return seconds;
  }
};

TEST("on the first tour every building springs up within the picture, and the gift waits until the map was left") {
  TestGame game({.IsNewcomer = true});
  Receive("_OnPostLoadingDialogClosed");
  while (!game.GetFront().As<WorldMapState>()) Step();
  const Ref<WorldMapState> map = game.GetFront().As<WorldMapState>();
  const Ref<Camera> camera = map->GetGameplaySession()->GetWorldCamera();
  // A copy, since buildings are struck off it below and the map's own list must stay whole.
  List<Ref<BuildingComponent>> waiting = map->GetWorldMapComponent()->GetBuildings().Clone();

  while (map->IsInTransition()) {
    // Goes backwards so that removing a building doesn't make the loop skip the next one.
    for (const Ref<BuildingComponent> building : waiting.Backwards()) {
      if (!Stands(building)) continue;
      const float x = camera->WorldToViewportPoint(building->GetTransform()->GetPosition()).x;
      // Checked in the first frame in which the building stands, so it can't have sprung up
      // outside the picture and been scrolled to later.
      CHECK_MESSAGE((x > 0 && x < 1), building->GetName());
      waiting.Remove(building);
    }
    Step();
  }
  // The tour leaves out just one building, the character creator's, which comes up only after the
  // player has been to the shop and back.
  REQUIRE(waiting.Count() == 1);
  CHECK(waiting.First() == map->GetWorldMapComponent()->GetCharacterCreatorBuilding());
  CHECK(game.GetFrontName() == "WorldMapState");

  // A child is quicker than the tour's own tap, which then does nothing behind the shop.
  Step(2);
  game.Tap("Safe/Shop");
  Wait(6);
  // Six seconds behind the shop the gift is still pending: its screen must not open until the
  // player is back on the map.
  CHECK(map->GetWorldMapComponent()->GetHomeBuilding()->GetShowGiftBuilding());
  game.PressBack();
  game.Settle();
  CHECK(game.GetFrontName() == "WelcomeGiftClaimState");
  CHECK(Stands(waiting.First()));
}

TEST("places that were released are shown from left to right, once") {
  CoveredTown town;
  // The order here isn't the order on the map, and Atlantis has no building there, so it must be
  // neither shown nor reported.
  for (const char* id : {Town::Home, "Atlantis", Valley})
    town.Saved->GradualReleaseData->NewUnlockedMapsToAnimate.Set(id, true);
  town.Saved->NewlyBoughtScene = Town::Salon;
  town.Uncover();
  // The marks are gone as soon as the reveal starts, not when it ends. The purchase is dropped as
  // well, without a reveal of its own.
  CHECK(town.Saved->GradualReleaseData->NewUnlockedMapsToAnimate.IsEmpty());
  CHECK(town.Saved->NewlyBoughtScene == "");
  CHECK(TestOffers::Summarize(town.Events.Take(), "new-content") ==
        Format("release {0} unlocked\nrelease {1} unlocked\n", Town::Home, Valley));

  const Ref<BuildingComponent> lodge = town.GetBuilding(Valley), home = town.GetBuilding(Town::Home);
  // The first building has its turn two seconds in: still locked at 1.9, open at 2.2, while the
  // one further right has to wait.
  Wait(1.9);
  CHECK(lodge->IsLockedByGradualRelease());
  Wait(0.3);
  CHECK(!lodge->IsLockedByGradualRelease());
  CHECK(home->IsLockedByGradualRelease());
  // The camera has 15.9 - 2.35 = 13.55 to go at 6 a second, which takes 2.26 seconds. 0.2 of them
  // have passed already, so about 2.06 remain.
  CHECK(town.WaitForEnd() == doctest::Approx((15.9 - 2.35) / 6 - 0.2).epsilon(0.03));
  // The map takes fingers again before the last building has fully grown, hence the extra second.
  Wait(1);
  CHECK((Stands(lodge) && Stands(home)));
  CHECK(town.GetCameraX() == doctest::Approx(15.9));
}

TEST("a single building has its turn as soon as the camera has come") {
  CoveredTown town;
  const Ref<BuildingComponent> salon = town.GetBuilding(Town::Salon);
  // A release raises dust and a purchase confetti; otherwise both cases must run alike.
  const char* effect = "Dust";
  SUBCASE("released") { town.Saved->GradualReleaseData->NewUnlockedMapsToAnimate.Set(Town::Salon, true); }
  SUBCASE("bought") {
    town.Saved->NewlyBoughtScene = Town::Salon;
    effect = "Confetti";
  }
  town.Uncover();
  // The effect must be off at 1.9 seconds and on at 2.4, with the camera right at the building by
  // then.
  Wait(1.9);
  CHECK(!salon->GetTransform()->Find(effect)->GetOwner()->IsActiveInHierarchy());
  Wait(0.5);
  CHECK(salon->GetTransform()->Find(effect)->GetOwner()->IsActiveInHierarchy());
  CHECK(town.GetCameraX() == doctest::Approx(salon->GetTransform()->GetPosition().x));
  CHECK(town.WaitForEnd() == doctest::Approx(1.1).epsilon(0.05));
  CHECK(Stands(salon));

  town.Cover();
  town.Uncover();
  // With the mark used up there is nothing left to show, so the map is free almost at once.
  CHECK(town.WaitForEnd() < 0.1f);
}

TEST(
    "whoever played the last version is shown the new buildings, and finds all that was left in a place that changed") {
  // The lodge's door has gone since, and the skis that leant in it have not.
  const char* world = R"({"cNCIS": {"snow_valley": true}, "sGPM": {"Scene-SnowValley-Background": {"m": {"sP": {
    "ID": "Scene-SnowValley-Background", "pP": [{"ID": "Scene-SnowValley-Background/Ground:Surface", "c": [{"sP": {
      "ID": "Lodge", "lP": {"x": 5.2, "y": -2.54, "z": 0}, "pP": [
        {"ID": "Lodge/Doorway:SnapPoint", "c": [{"sP": {"ID": "LodgeDoor"}}]},
        {"ID": "Lodge/Porch/Line:SnapLine", "c": [{"sP": {"ID": "Skis"}}]}]}}]}]}}}}})";
  // The save has to be in the phone's preferences before the game starts, because it is read then.
  // The older app version stored next to it is what makes this start an update.
  Town town({.Prepare = [world](Native::Phone&) {
    Preferences preferences(std::string(BuildConfig::ApplicationIdentifier) + ".game");
    preferences.Set(PersistentDataManager::LocalUserDataKey, world);
    preferences.Set(PersistentDataManager::AppVersionOfSavedGame, "1.3.0");
  }});
  const auto isNew = [&](const char* mapId) {
    return town.GetBuilding(mapId)->GetTransform()->Find("Press/Hop/Look/House/New")->GetOwner()->IsActive();
  };
  CHECK(Stands(town.GetBuilding("Scene-Farmland-Background")));
  // Both places are marked as new, though the save says that the valley was already unlocked.
  CHECK((isNew("Scene-DreamCastle-Background") && isNew(Valley)));

  town.Enter(Valley);
  // The door saved next to the skis no longer exists, and restoring must go on past it instead of
  // giving up the rest of the lodge.
  CHECK(Scene::Find("Lodge/Porch/Line/Skis"));
  town.Leave();
  // A visit clears the mark of that one place only.
  CHECK((isNew("Scene-DreamCastle-Background") && !isNew(Valley)));
}

TEST("a reveal without buildings leaves nothing waiting") {
  CoveredTown town;
  const float x = town.GetCameraX();
  town.Saved->GradualReleaseData->NewUnlockedMapsToAnimate.Set("Atlantis", true);
  town.Uncover();
  CHECK(town.WaitForEnd() < 0.1f);
  // A mark without a building is used up too; if it stayed, it would come back each time the map
  // is uncovered.
  CHECK(town.Saved->GradualReleaseData->NewUnlockedMapsToAnimate.IsEmpty());
  CHECK(town.GetCameraX() == x);
}

TEST("a place that the player has reached goes before a released one, which is then simply there") {
  CoveredTown town;
  town.Saved->ProgressionTestData->_progressionAbTestType = "B";
  town->GetProgressionManager()->UnlockAll();
  town->GetProgressionManager()->CheckNewUnlockedMaps();
  // Unlocking everything may leave marks of its own, so they are cleared before the only one that
  // this test wants.
  town.Saved->ProgressionData->NewUnlockedMapsToAnimate.Clear();
  town.Saved->ProgressionData->NewUnlockedMapsToAnimate.Set(Town::Salon, true);
  town.Saved->GradualReleaseData->NewUnlockedMapsToAnimate.Set(School, true);
  town.Uncover();
  // Checked before any time has passed: the released school stands without a show, while the salon
  // still waits for its turn.
  CHECK(Stands(town.GetBuilding(School)));
  CHECK(!Stands(town.GetBuilding(Town::Salon)));

  town.WaitForEnd();
  Wait(1);
  CHECK(Stands(town.GetBuilding(Town::Salon)));
  CHECK(town.Saved->ProgressionData->NewUnlockedMapsToAnimate.IsEmpty());
  CHECK(!town->GetProgressionManager()->CanPlayProgressionBuildingsAnimation());
}

TEST("a town that grows stands whole for a member of the club, and for whoever has come to its last part") {
  CoveredTown town;
  town.Saved->ProgressionTestData->_progressionAbTestType = "C";
  // Counts the buildings that are both active and standing; it also works while the dialog covers
  // the map.
  const auto count = [&] {
    int standing = 0;
    for (const Ref<BuildingComponent> building : town.GetWorldMap()->GetWorldMapComponent()->GetBuildings())
      standing += building->GetOwner()->IsActiveInHierarchy() && Stands(building);
    return standing;
  };
  // Expects the map to be covered and covers it again, so the state can be changed before the next
  // look.
  const auto look = [&] {
    town.Uncover();
    town.WaitForEnd();
    Wait(1);
    const int standing = count();
    town.Cover();
    return standing;
  };
  // Taken before the map is uncovered for the first time, while every building still stands, so it
  // serves as the full number.
  const int all = count();
  const int atFirst = look();
  CHECK(atFirst < all / 2);

  town.CompletePurchase("club");
  town.GetFront()->CloseDialog();
  town.Settle();
  REQUIRE(town.GetFrontName() == "SubscriptionActivatedState");
  town.PressBack();
  town.Settle();
  CHECK(count() == all);
  town.Cover();
  // The end of the membership takes the town back to its earlier size, even while the map is
  // covered.
  town->GetSubscriptionManager()->DeactivateSubscription();
  town.Settle();
  CHECK(count() == atFirst);

  // Owning this place counts as having come to the last part, so the whole town appears without
  // the club.
  town.CompletePurchase("snow_valley");
  town.Settle();
  town.PressBack();
  town.WaitForEnd();
  Wait(1);
  CHECK(count() == all);
}

TEST("Zib greets once a run, goes along with the camera, and makes way for a reveal") {
  CoveredTown town;
  // Makes the greeting due again; otherwise Zib wouldn't come in either case.
  town->GetFtueManager()->SetWasWelcomeCharacterShown(false);
  SUBCASE("nothing else to show, since the last purchase was given back") {
    // The valley is named as newly bought but isn't owned, so no reveal takes the place of the
    // greeting.
    town.Saved->NewlyBoughtScene = Valley;
    town.Uncover();
    town.GetWorldMap()->GetWorldMapComponent()->GetCameraDragComponent()->ScrollTo(20);
    Wait(1);
    REQUIRE(Scene::Find("Zib"));
    // The camera was sent to 20 after the greeting began, and Zib has to be there too.
    CHECK(Scene::Find("Zib")->GetTransform()->GetPosition().x == doctest::Approx(20));
    Wait(4);
  }
  SUBCASE("a purchase to celebrate") {
    town.Saved->NewlyBoughtScene = Town::Salon;
    town.Uncover();
  }
  // After five seconds Zib has gone by himself; with a purchase to celebrate he never came.
  CHECK(!Scene::Find("Zib"));
  town.Settle();
  town.Cover();
  town.Uncover();
  // The second uncovering has no reveal to show, and still he doesn't come again in the same run.
  CHECK(!Scene::Find("Zib"));
}

}  // namespace RevealTest
