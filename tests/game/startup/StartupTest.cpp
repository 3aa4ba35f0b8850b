/*
 * Follows the game from its loading screen to the first real screen, and through pauses, resumes,
 * links and failures. Most tests blank the base screens first, let the game choose one, and
 * compare the name of what is in front. What the phone was told and which errors were logged is
 * collected and taken out, so a check sees only what is new. Several tests throw on purpose from a
 * listener or lifecycle action, to show that the others still run.
 */
#include "engine/core/Clock.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/screens/gameplay/GameplayStateData.h"
#include "game/screens/selector/CharacterSelectorStateData.h"
#include "game/screens/shop/CoverPageStateData.h"
#include "game/screens/worldmap/WorldMapStateData.h"
#include "game/startup/DeepLinkManager.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestPhone.h"

namespace StartupTest {

using namespace Testing;

int CountIn(const std::string& text, std::string_view part) {
  int count = 0;
  // Goes on one character after each match, so overlapping ones count as well: "aa" is in "aaa"
  // twice.
  for (size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1)) ++count;
  return count;
}

// Puts blank screens in place of those that can come first, so that the choice is tested without
// their contents.
void BlankTheBase(TestGame& game) {
  for (const uint32_t id : {SceneSM::Base::WorldMapState, SceneSM::Base::GameplayState, SceneSM::Base::CoverPageState})
    game.ReplaceByBlank(id);
}

// Puts the front screen and its target into one text. A place gives its map's id, a map with a
// link gives "map, then" and the state to enter, and a screen without such data gives its own
// name. A character selector adds its pack, as in "map, then CharacterSelectorState dress_up".
std::string DescribeFront(TestGame& game) {
  const Ref<BaseState> front = game.GetFront();
  if (const auto location = front->GetStateData<GameplayStateData>()) return *location->Map->GetId();
  const auto map = front->GetStateData<WorldMapStateData>();
  if (!map) return game.GetFrontName();
  const auto selector = map->DeepLinkStateToEnterData.As<CharacterSelectorStateData>();
  return "map, then " + game.GetMachine()->GetLayerAndState(map->DeepLinkStateToEnter).second->GetName() +
         (selector ? " " + *selector->IapId : "");
}

TEST("the loading screen runs two seconds, asks for its dialog once, and goes two frames after the first screen came") {
  TestGame game;
  BlankTheBase(game);
  const std::string start = TakeTold();
  // The phone may send messages only from the point at which it is told so, which has to lie
  // between these two steps.
  CHECK(start.find("Step6") < start.find("readyToReceiveMessages"));
  CHECK(start.find("readyToReceiveMessages") < start.find("Step7"));
  CHECK(CountIn(start, "Step2") == 0);

  // At 1.8 seconds the two are not over yet; at 2.8 the dialog must have been asked for exactly
  // once.
  Wait(1.8);
  CHECK(TakeTold("showPostLoadingDialog") == "");
  Wait(1);
  CHECK(CountIn(TakeTold(), "showPostLoadingDialog") == 1);

  Receive("_OnPostLoadingDialogClosed");
  CHECK(game.GetFrontName() == "WorldMapState");
  // The first screen is already in front, but the loading screen stays for this frame and goes in
  // the next.
  Step();
  CHECK(TakeTold("getLoadingScreen.hide") == "");
  Step();
  CHECK(TakeTold("getLoadingScreen.hide") != "");
}

TEST("whatever the store's link says, there is a first screen") {
  // Besides the links that work, these are an unknown map, two that can't be opened by a link, a
  // wrong capital and broken JSON. All of those have to end on the plain map.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"event-id":"map-HouseBackground"})", "HouseBackground"},
      {R"({"event-id":"shop"})", "map, then IapShopState"},
      {R"({"event-id":"create-character-dress_up"})", "map, then CharacterSelectorState dress_up"},
      {R"({"event-id":"map-Atlantis"})", "WorldMapState"},
      {R"({"event-id":"map-Ball"})", "WorldMapState"},
      {R"({"event-id":"map-WorldMap"})", "WorldMapState"},
      {R"({"event-id":"Shop"})", "WorldMapState"},
      {R"({"event-id":)", "WorldMapState"}};
  TestGame game;
  for (const auto& [link, expected] : cases) {
    CAPTURE(link);
    // Needed in each round, since the game is killed and started anew at its end.
    BlankTheBase(game);
    game.ReplaceByBlank(SceneSM::Dialog::IapShopState);
    game.ReplaceByBlank(SceneSM::Dialog::CharacterSelectorState);
    // The link has to be in place before the first screen is chosen.
    Native::Phone::Get().GetActivity()->DefineConstant("getInAppEventData", link);
    game.ShowFirstScreen();
    CHECK(DescribeFront(game) == expected);
    game.KillAndRestart();
  }
}

TEST("a resume follows a link, but not during the start or under a dialog") {
  TestGame game;
  BlankTheBase(game);
  const auto links = DeepLinkManager::Instance();
  const auto resume = [&] {
    game.Pause();
    game.Settle();
    return DescribeFront(game);
  };
  links->SetEventIdDbg("map-HouseBackground");
  CHECK(resume() == "StartupState");

  // Drops the link that the start left unused, so that the first screen comes without one.
  links->SetEventIdDbg(nullptr);
  game.ShowFirstScreen();
  links->SetEventIdDbg("map-HouseBackground");
  game.Show(SceneSM::Dialog4::NoInternetState);
  CHECK(resume() == "NoInternetState");
  // Clears the dialog's layer. The link has been kept meanwhile, and this resume follows it.
  game.Show(SceneSM::Dialog4::DefaultState);
  CHECK(resume() == "HouseBackground");
  // A link is used up once followed, or each later resume would lead there again.
  CHECK(links->GetEventId().IsNullOrEmpty());
  // One that leads nowhere doesn't stay in the way of the next.
  links->SetEventIdDbg("map-Nowhere");
  CHECK(resume() == "HouseBackground");
  CHECK(links->GetEventId().IsNullOrEmpty());
}

TEST("the cover page comes first for its test group") {
  TestGame game({.Configuration = R"({"cq":{"coverPageAbTestConfiguration":{"coverPageGroup":"B"}}})"});
  BlankTheBase(game);
  game.ShowFirstScreen();
  CHECK(game.GetFrontName() == "CoverPageState");
  CHECK(game.GetFront()->GetStateData<CoverPageStateData>());

  // As shipped, with or without that page, the group gets a screen.
  game.KillAndRestart();
  game.ShowFirstScreen();
  CHECK(game.GetFront());
  CHECK(game.GetFrontName() != "StartupState");

  // Who owns all that is sold is shown no advertisement for it.
  game.Phone.Configuration = R"({"cq":{"coverPageAbTestConfiguration":{"coverPageGroup":"B"}},
    "ext":{"sIts":[{"iId":"com.corvane.klwworld.dress_up"}]}})";
  // The configuration lists this pack alone, so unlocking it leaves nothing to advertise.
  game->GetGamePurchaseManager()->TryToUnlockRewardsForIapSuffix("dress_up", false);
  game.Restart();
  game.LetStoreAnswer();
  game.ShowFirstScreen();
  CHECK(game.GetFrontName() == "WorldMapState");
}

TEST("what fails before the first screen holds up neither the rest nor that screen") {
  TestGame game;
  BlankTheBase(game);
  int heard = 0;
  const auto configurations = game->GetGameBackendConfigurationManager();
  // Connected before the one that listens, so a count of 1 shows that the second is still called
  // after the first has thrown.
  const Connection failing =
      configurations->OnBackendConfigurationChanged.Add([](const auto&) { throw InvalidOperationError("It fails."); });
  const Connection hearing = configurations->OnBackendConfigurationChanged.Add([&](const auto&) { ++heard; });
  // The start also has to cope with these two records being absent.
  Current::UserData()->CoverPageData = nullptr;
  Current::UserData()->IapRotationData = nullptr;
  ReceiveConfiguration(R"({"cq":{}})");
  game.ShowFirstScreen();
  CHECK(game.GetFrontName() == "WorldMapState");
  CHECK(heard == 1);
  CHECK(!TakeErrors().empty());
}

TEST("a pause saves the world although an action before it fails, and the next start has its switches") {
  TestGame game;
  // This action throws during the pause, and the switch for music below must be saved all the
  // same.
  LifecycleEventHandler::RegisterOnPause(game.GetMachine().Get(), [] { throw InvalidOperationError("It fails."); });
  Current::UserData()->IsMusicEnabled = false;
  game.Pause();
  ExpectError("It fails.");

  game.KillAndRestart();
  CHECK(!PresentationSystem::Instance()->GetWorldAudioManager()->GetMusicEnabled());
  // Only the music was switched off, so the sounds have to be on still.
  CHECK(PresentationSystem::Instance()->GetWorldAudioManager()->GetSfxEnabled());
}

TEST("a service that fails in every frame and at a resume holds up neither the managers nor the screens") {
  TestGame game;
  BlankTheBase(game);
  game.ShowFirstScreen();
  const auto fail = [] { throw InvalidOperationError("It fails."); };
  // From here on each frame throws, so the checks of network and link run under constant failure.
  LifecycleEventHandler::RegisterOnUpdate(game.GetMachine().Get(), fail);
  LifecycleEventHandler::RegisterOnResume(game.GetMachine().Get(), fail);

  game.SetIsOnline(false);
  // A little more than a second, so that one poll is sure to fall into it.
  Wait(1.1);
  CHECK(!game->IsNetworkAvailable());

  game.SetIsOnline(true);
  Wait(1.1);
  DeepLinkManager::Instance()->SetEventIdDbg("map-HouseBackground");
  game.Pause();
  game.Settle();
  CHECK(DescribeFront(game) == "HouseBackground");
  CHECK(!TakeErrors().empty());
}

TEST("the network is polled once a second, also while game time stands still") {
  TestGame game;
  std::string heard;
  const Connection hearing = game->OnNetworkReachabilityChange.Add([&](bool isUp) { heard += isUp ? "up " : "down "; });
  Clock::SetTimeScale(0);
  // Offline for a single frame and back before the next poll, which therefore notices no change.
  game.SetIsOnline(false);
  Step();
  game.SetIsOnline(true);
  Wait(1.5);
  CHECK(heard == "");
  game.SetIsOnline(false);
  // Long enough for two polls, yet "down" is heard once, as only a change is told.
  Wait(2.1);
  CHECK(heard == "down ");
  CHECK(!game->IsNetworkAvailable());
}

TEST("the frame rate follows the display") {
  // The rate is a whole number, so 59.94 becomes 60. Of 60 and 90 the higher is taken, but of 60
  // and 120 the lower, and a display that reports 0 gets 75 for the 70 passed beside it.
  CHECK(ManagerSystem::ChooseFrameRate({59.94f}, 0) == 60);
  CHECK(ManagerSystem::ChooseFrameRate({60, 90}, 60) == 90);
  CHECK(ManagerSystem::ChooseFrameRate({60, 120}, 60) == 60);
  CHECK(ManagerSystem::ChooseFrameRate({0}, 70) == 75);
}

TEST("a main object that lacks references says which, in the log, and publishes nothing") {
  // The object refers to its own manager system and lacks the other references, so the log has to
  // say False for that one alone.
  Build(R"({ "components": [{ "is": "Main", "managerSystem": "#" }, { "is": "ManagerSystem" }] })");
  Step();
  ExpectError(
      "AppConfig null: True, ManagerSystem null: False, PresentationSystem null: True, VideoRecorderManager null: "
      "True");
  // The manager system is there as a component, but must not be reachable as the instance.
  CHECK(!ManagerSystem::Instance());
}

}  // namespace StartupTest
