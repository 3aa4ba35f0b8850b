/*
 * Checks the upkeep that goes on around play: timed saves, the trimming of stored pictures, the
 * reading of an older world and the arrival of a new server configuration. Each test has its own
 * game and works on its live data through DataOf. What was saved is seen by killing the game,
 * since unsaved changes are then lost. Pictures, worlds and configurations are made up in the
 * tests, so their ages, keys and values are known exactly.
 */
#include <fstream>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/StoredWorld.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"
#include "game/states/SceneSM.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"

namespace Testing::RunningGameTest {

Shared<DiskSavedUserData> DataOf(const TestGame& game) {
  return game->GetPersistentDataManager()->GetDiskSavedUserData();
}

TEST("the world is saved every 90 seconds and at every pause") {
  TestGame game;
  // Takes a point on the clock, not a duration. The counter goes up before the time passes, so a
  // save at the end of the stretch includes it.
  const auto playUntil = [&](double seconds) {
    ++DataOf(game)->RecordingStartedCount;
    Clock::Sleep(seconds - Clock::GetRealTime());
    Step();
  };
  int expected = 0;
  SUBCASE("not before") { playUntil(89); }
  SUBCASE("at a pause") {
    playUntil(60);
    game.Pause();
    playUntil(89);
    expected = 1;
  }
  // The pause saves 1 and the regular save at second 90 stores 2; the third change, at 179, is a
  // second too early for the next. Had the pause restarted the interval, a save would have been
  // due at 150 and the result would be 3.
  SUBCASE("a pause doesn't put the next one off") {
    playUntil(60);
    game.Pause();
    playUntil(90);
    playUntil(179);
    expected = 2;
  }
  game.KillAndRestart();
  CHECK(DataOf(game)->RecordingStartedCount == expected);
}

TEST("of the pictures that nobody uses, the oldest make room for new ones; all others stay") {
  using Textures = UserCreatedTexturesManager;
  TestGame game;
  const auto drawings =
      DataOf(game)->FindSavedGame("HouseBackground")->Map->GetSavedProp()->UserGeneratedWardrobeSkinParts;
  // Adding 100 keeps the number at three digits for all ages used here, so every name has 64
  // characters.
  const auto nameOf = [](int age) { return std::string(61, '0') + std::to_string(100 + age); };
  // The two pictures in use are also the oldest, so a trim that went by age alone would remove
  // them first.
  constexpr int isNamed = 202, isShown = 201, isOldest = 200;
  Textures::TrySetupDirectory();
  for (int i = 0; i <= isNamed; ++i) {
    const auto path = Textures::GetBasePath() / nameOf(i);
    std::ofstream(path) << i;
    // Age is set by the time of last writing: picture i was written i hours ago.
    std::filesystem::last_write_time(path, std::filesystem::file_time_type::clock::now() - std::chrono::hours(i));
  }
  drawings.Set("Top", MakeShared<SavedTextureData>(SavedTextureData{1, 1, nameOf(isNamed)}));
  // Stands for a picture in use without being named in the saved world; it has to live through
  // both trims.
  const Textures::Hold hold(nameOf(isShown));

  // Of 203 files, 201 are unused, and 200 of those may stay, so just the oldest one goes. Room for
  // two new ones then leaves 198 unused and the two in use, 200 in all.
  Textures::TryTrim(0);
  CHECK(Textures::GetAllFileNames().Count() == 202);
  CHECK(!Textures::Load(nameOf(isOldest)));
  Textures::TryTrim(2);
  CHECK(Textures::GetAllFileNames().Count() == 200);
  // The extra parentheses are needed because CHECK can't take a bare && apart.
  CHECK((Textures::Load(nameOf(isNamed)) && Textures::Load(nameOf(isShown))));
}

TEST("in an older world, what somebody wears that only a place can have given is known as such") {
  TestGame game;
  const DiskSavedUserData& world = *DataOf(game);
  const auto getSlots = [](const DiskSavedUserData& data) {
    return data.Characters["Zola"]->CharacterCustomization->CharacterRecipe->GroupIdToSlot;
  };
  // Has no skin parts, so if the read crown has them, reading the world added them.
  const auto crown = MakeShared<CharacterCustomizationSlot>(CharacterCustomizationSlot{true, "WornCrown"});
  const Text ownTop = getSlots(world)["Top"]->OptionDefinitionId;
  for (const bool isOlder : {true, false}) {
    CAPTURE(isOlder);
    getSlots(world).Set("Headwear", crown);
    std::string json = ToJson(world);
    const size_t key = json.find("\"pNR\"");
    REQUIRE(key != json.npos);
    // Renaming the key makes the world look as if it came from before that key existed. Both texts
    // are five characters with their quotes.
    if (isOlder) json.replace(key, 5, "\"old\"");

    List<std::string> faults;
    const auto slots = getSlots(*StoredWorld{json}.Read(faults));
    CHECK((slots["Headwear"]->UserGeneratedSkinParts != nullptr) == isOlder);
    // The top is the counterexample: it must come through unmarked, whatever the age of the world.
    CHECK(slots["Top"]->OptionDefinitionId == ownTop);
    CHECK(slots["Top"]->UserGeneratedSkinParts == nullptr);
  }
}

TEST("a fresh configuration waits for a change of state, and inherits all sections but three") {
  TestGame game;
  const auto manager = game->GetGameBackendConfigurationManager();
  const auto authored = manager->GetBackendConfiguration()->_configQ;
  const auto slots = [&] {
    return manager->GetBackendConfiguration()
        ->_configQ->_adCharacterSlotsConfiguration->_maxCharacterSlotsForRewardedVideos;
  };
  const auto send = [](int count) {
    ReceiveConfiguration(
        Format(R"({{"cq":{{"adCharacterSlotsConfiguration":{{"maxCharacterSlotsForRewardedVideos":{0}}}}}}})", count));
  };
  int changes = 0;
  const auto listening = manager->OnBackendConfigurationChanged.Add([&](const auto&) { ++changes; });

  send(71);
  // Replaces the 71 that is still waiting, so the change of state applies 72 alone and reports one
  // change.
  send(72);
  CHECK(!manager->WasBackendConfigurationOverridenByGrid());
  // A blank state in place of the real map, as only the change of state matters here.
  game.Replace(SceneSM::Base::WorldMapState,
               Build(R"({"components": [{"is": "BlankState"}]})")->GetComponent<BaseState>());
  game.Show(SceneSM::Base::WorldMapState);
  CHECK(slots() == 72);
  CHECK(changes == 1);
  CHECK(manager->WasBackendConfigurationOverridenByGrid());
  CHECK(manager->GetBackendConfiguration()->_configQ->_iapConfiguration == authored->_iapConfiguration);
  // The first half makes sure that there was a section to inherit; otherwise its absence would
  // prove nothing.
  CHECK((authored->_rewardedVideoConfiguration &&
         !manager->GetBackendConfiguration()->_configQ->_rewardedVideoConfiguration));

  // Without a "cq" section the configuration is refused: neither attempt changes the one in force
  // or reports a change.
  ReceiveConfiguration(R"({"uH":"no game section"})");
  manager->TryToApplyFreshBackendConfiguration();
  manager->TryToApplyFreshBackendConfiguration();
  ExpectError("new config came as null! Aborting.");
  CHECK(changes == 1);

  // With this flag the sent 73 isn't taken over, yet listeners still hear of a change.
  FeatureFlags::Instance()->SetIgnoreGrid(true);
  send(73);
  manager->TryToApplyFreshBackendConfiguration();
  CHECK(slots() == 72);
  CHECK(changes == 2);
}

}  // namespace Testing::RunningGameTest
