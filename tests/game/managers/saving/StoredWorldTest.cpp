/*
 * Stores a world as text under a version, starts from it and compares what comes out: maps,
 * characters, clothes, reports and files. Worlds are written in a short notation: square brackets
 * hold what a prop carries, @ marks a character and round brackets give a position. A test first
 * fills the data or stores raw text, then starts, because loading, upgrade steps and cleaning up
 * happen during the start. Pictures are separate files named by a hash of their content, so text
 * and files are checked together.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <regex>

#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "engine/json/Json.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"
#include "game/util/BuildConfig.h"
#include "native/desktop/DesktopPreferences.h"
#include "tests/game/managers/saving/SmallWorld.h"

namespace Testing::StoredWorldTest {

using Textures = UserCreatedTexturesManager;

Shared<SavedTextureData> Draw(std::string_view picture) {
  return MakeShared<SavedTextureData>(SavedTextureData{1, 1, Textures::Save(picture)});
}

bool HasPicture(std::string_view picture) { return Textures::Load(Textures::ComputeHashString(picture)) == picture; }

// Index 0 is the root of the map and index 1 the first prop in it, so "House[Egg Rug]" gives Egg.
// The map must be stored and hold at least one prop, as neither is checked here.
Shared<SavedProp> FirstPropOf(const SmallWorld& world, const Text& mapId) {
  return SavedPropTree::GetStoredProps(world.Data->FindSavedGame(mapId)->Map->GetSavedProp())[1];
}

/// Empty when nothing was kept aside.
std::filesystem::path FindKeptAside() {
  // With an error code, a folder that doesn't exist gives an empty iteration instead of an
  // exception. The first entry is taken whatever its name.
  std::error_code none;
  for (const auto& folder : std::filesystem::directory_iterator(StoredWorld::GetKeptAsidePath(), none)) return folder;
  return {};
}

TEST("a fresh install runs all steps and saves; the next start runs none and writes nothing") {
  SmallWorld world;
  world.Start();
  CHECK(world.Data->ShouldHandleRefund);
  CHECK(world.Map(world.Home) == "House[Sofa]");
  CHECK(world.Clothes("Lea") == "BodyHeight=Lead BodyShape=Slim Top=Shirt Hat= Costume= Companion=");
  CHECK(world.Data->NewBadgeIds.IsEmpty());
  CHECK(world.GetStored(PersistentDataManager::AppVersionOfSavedGame) == BuildConfig::Version);
  CHECK(FromJson<DiskSavedUserData>(*world.GetStored()).Characters.Count() == 2);

  // Spaced by hand, with keys missing and objects null, this is no text that a save would write.
  // It must load anyway, and a save would change it, so the comparison below shows that nothing
  // was written.
  const char* stored = R"({"rSC":4, "ftueD":null, "sCRD":null, "pRS":["Dog", "Cat"],
                           "wC":{"r":{"Ann":null, "Bob":{"cIdToS":null}, "Cas":{"cIdToS":{"Top":null}}}}})";
  world.Store(stored, BuildConfig::Version);
  world.Start();
  CHECK(!world.Data->ShouldHandleRefund);
  CHECK(world.Data->RecordingStartedCount == 4);
  CHECK(!world.Data->FtueData->_worldMapTutorialComplete);
  CHECK(world.ComingBack() == "Dog Cat");
  CHECK(world.Data->WaitingCharacters->Recipes.Keys().Items() == std::vector<std::string>{"Bob", "Cas"});
  CHECK(world.GetStored() == stored);
  CHECK(FindKeptAside().empty());
  CHECK(world.TakeReports() == "");
}

TEST("a stored world takes the steps after its version, and no others") {
  // FirstStep is the lowest step still due; the step of the stored version itself counts as done.
  // A world of 1.0.50 begins with 60, so the change of step 50 must stay out. For 1.3.0 the 140
  // lies above each step asked about below, so none of their changes may show.
  const struct {
    Text Version;
    int FirstStep;  // 50 for 1.0.50, 110 for 1.1.0
  } cases[] = {{"1.0.30", 50}, {"1.0.50", 60}, {"1.1.0", 112}, {"1.2.1", 122}, {"1.2.3", 130}, {"1.3.0", 140}};
  const std::string upper = "f4f8d962da6f24247933186836a834ef";
  const std::string shelf = "Salon[Scene-HairSalon-Shelf01[" + upper + "|Comb(1,-2.02) Soap(1,-2)]]";
  SmallWorld world;

  for (const auto& each : cases) {
    CAPTURE(each.Version);
    const auto took = [&](int step) { return step >= each.FirstStep; };
    world.Data = MakeShared<DiskSavedUserData>();
    world.PutMap(world.Home, "House[Pig Scene-Home-Sun Rug[Toilet] @Farmland-Character03 @Ann]");
    world.PutMap(world.Salon, shelf);
    world.PutMap(world.Mall, "Mall[Till(5,1) Till(8,1)]");
    world.PutMap("CoolSchoolBackground", "School[Scene-CoolSchool-AtlasMap]");
    world.PutMap("Scene-BoutiqueLane-Background", "Lane[Shop-FashionStreet-TrafficLight]");
    world.PutMap("Scene-SnowValley-Background", "Valley[Lodge[LodgeDoor Skis]]");
    world.PutMap("Scene-Train-Background", "Train[TrainFacingSeat[TrainFacingSeat/Seat:SnapLine|Bag]]");
    world.PutCharacter("Farmland-Character03", world.Home);
    world.PutCharacter("Tuvo", "Scene-Farmland-Background");
    world.PutCharacter("Lost", world.Mall);
    const auto slots = world.PutCharacter("Ann", world.Home, "CharacterOldOption")->GroupIdToSlot;
    slots.Set("Shoes", MakeShared<CharacterCustomizationSlot>(CharacterCustomizationSlot{true, "Shoe06Option"}));
    slots.Set("Costume", MakeShared<CharacterCustomizationSlot>());
    world.Data->Characters["Ann"]->LiquidIds.Set("cup", "TrainBottleLiquid");
    FirstPropOf(world, world.Home)->VfxHolder = MakeShared<SavedVfxHolder>(SavedVfxHolder{"Mud"});
    world.Data->SerializedCompletedNonConsumableIapSuffixes.Set("narrative.schoolyard", true);
    world.Data->SceneLockConfigs.Set("schoolyard", {});
    world.Data->WelcomeGiftData->WelcomeGiftClaimed = true;
    world.Data->NewBadgeIds.Set("Old", true);
    world.StartFrom(each.Version);

    // Placeholder 1 brings its own trailing space, so leaving the character out leaves no double
    // space. From 1.1.0, step 50 is past and 121 still due: the sun stays and the character goes.
    CHECK(world.Map(world.Home) == Format("House[Pig {0} {1}@Ann]",
                                          took(50) ? "Rug[Scene-Home-Toilet]" : "Scene-Home-Sun Rug[Toilet]",
                                          took(121) ? "" : "@Farmland-Character03 "));
    CHECK(world.Data->ShouldHandleRefund == took(60));
    CHECK(world.Map(world.Salon) == (took(60) ? "Salon[Scene-HairSalon-Shelf01[" + upper +
                                                    "|Soap(1,-2)][a384cb4b881f14d2c8c22d5ab1ef37c7|Comb(1,0)]]"
                                              : shelf));
    CHECK((world.Map("CoolSchoolBackground") == "School") == took(60));
    CHECK(world.Clothes("Ann") ==
          (took(60) ? "BodyHeight=Big Shoes=Basic-GreenSneakersOption Costume= BodyShape=Slim Hat= Companion="
                    : "BodyHeight=Big Shoes=Shoe06Option Costume="));
    CHECK(world.Map(world.Mall) ==
          (took(110) ? "Mall[Till(8,1)][5b4719abc6b3b934d9f8125ba3277124|Till(5,1)]" : "Mall[Till(5,1) Till(8,1)]"));
    CHECK(world.Data->Characters["Tuvo"]->LocalPosition.x == (took(110) ? 58.52103f : 0));
    CHECK((world.Data->Characters["Ann"]->LiquidIds["cup"] == "WaterDark") == took(112));
    // Without its step, the save finds the lost one, and reports it.
    CHECK(world.Who("Lost") == "tray");
    CHECK(world.TakeReports().empty() == took(122));
    CHECK((world.Map("Scene-BoutiqueLane-Background") == "Lane") == took(123));
    CHECK(world.Data->SerializedCompletedNonConsumableIapSuffixes.Keys().Last() ==
          (took(123) ? "narrative.school_yard" : "narrative.schoolyard"));
    CHECK(world.Data->SceneLockConfigs.ContainsKey("school_yard") == took(123));

    CHECK((FirstPropOf(world, world.Home)->VfxHolder == nullptr) == took(130));
    CHECK(world.Data->LimitedTimeGiftData->ClaimedLimitedTimeGifts.ContainsKey("WelcomeGift") == took(130));
    CHECK(world.Map("Scene-SnowValley-Background") == "Valley[Lodge[Skis]]");
    CHECK(world.Map("Scene-Train-Background") == "Train[TrainSeat[TrainSeat/Seat:SnapLine|Bag]]");
    CHECK(FirstPropOf(world, "Scene-Train-Background")->IsMirrored);
    CHECK(world.Data->NewBadgeIds.Keys().Items() == std::vector<std::string>{"Farm"});
    CHECK(world.Data->FtueData->_enableNewBuildingsWorldMapTutorial);
    CHECK(world.Who("Farmer") == "Farm(6,0)[Fork]");
    CHECK((world.GetStored()->find("Pig-mud") != std::string::npos) == took(130));
    CHECK(FindKeptAside().empty());
  }
}

TEST("whatever is about to replace the only copy of a world, its text and pictures are kept aside first") {
  SmallWorld world;
  world.PutMap(world.Home, "House[Egg Scene-Home-Sun]");
  FirstPropOf(world, world.Home)->UserGeneratedTexture = Draw("spots");
  // The defaults expect the stored world to give way to a fresh one, whose home is "House[Sofa]",
  // without a report. The body runs anew for each subcase, which changes just what differs; "?"
  // stands for a report of whatever wording.
  Text json = ToJson(world.Data);
  Text version = BuildConfig::Version;
  std::string home = "House[Sofa]";
  std::string reported;

  SUBCASE("it is cut off") {
    json = json->substr(0, 100);
    home = "none";
    reported = "?";
  }
  SUBCASE("it can't be read") {
    json = "damaged";
    reported = "?";
  }
  SUBCASE("it is gone, and its pictures are not") { json = nullptr; }
  SUBCASE("it has no version") { version = nullptr; }
  SUBCASE("it is of a newer build") {
    version = "99.0.0";
    home = "none";
  }
  SUBCASE("a character of 1.2.1 is in two pairs of hands") {
    world.PutCharacter("Ann", "tray[@Tim]");
    world.PutCharacter("Bob", "tray[@Tim]");
    world.PutCharacter("Tim", "tray");
    // The text was made before these characters were added, so it has to be made again, or the
    // stored world would hold none of them.
    json = ToJson(world.Data);
    version = "1.2.1";
    home = "none";
  }
  SUBCASE("its version can't be read") {
    version = "one";
    home = "House[Egg Scene-Home-Sun]";
    reported = "?";
  }
  SUBCASE("one of its characters is damaged") {
    world.Data->Characters.Set("Ann", MakeShared<SavedProp>());
    json = ToJson(world.Data);
    home = "House[Egg Scene-Home-Sun]";
    reported = "The saved world is damaged: Ann";
  }

  world.Store(json, version);
  world.Start();
  CHECK(world.Map(world.Home) == home);
  const std::string reports = world.TakeReports();
  CHECK((reported == "?" ? !reports.empty() : reports == reported));
  // The picture stays in the live folder as long as the egg that names it. Where the home comes
  // out fresh or missing, the copy kept aside is the one that is left.
  CHECK(HasPicture("spots") == home.starts_with("House[Egg"));
  CHECK(TryReadFile(FindKeptAside() / "world.json").value_or("") == json.ToString());
  CHECK(TryReadFile(FindKeptAside() / "ManagedFiles" / *Textures::ComputeHashString("spots")) == "spots");
}

TEST("of the phone's file and its copy, the sounder world counts") {
  // The world's JSON is itself a string inside the file, so its quotes carry a backslash, which
  // the last pair has to match. Each pair alters the first match; 99 put in front of a version
  // 1.3.0, for example, makes 991.3.0.
  const std::pair<const char*, const char*> damages[] = {
      {"\"_localUserData", "\"_localUserDat"},                 // no world at all
      {"_savedGameVersion\":\"", "_savedGameVersion\":\"99"},  // of a newer build
      {"sGPM", "sGPN"},                                        // no maps
      {"false", "fa1se"},                                      // no JSON
      {"{\\\"iME", "x\\\"iME"},                                // no record
  };
  SmallWorld world;
  world.PutMap(world.Home, "House[Egg]");
  FirstPropOf(world, world.Home)->UserGeneratedTexture = Draw("spots");
  const std::filesystem::path folder = Paths::GetPersistent() / "preferences";
  for (const auto& [right, wrong] : damages) {
    CAPTURE(std::string(wrong));
    {
      const Native::DesktopPreferences disk(Native::Phone::Get(), folder);
      world.StartFrom(BuildConfig::Version);
    }
    std::string text = ReadFile(folder / "game.json");
    REQUIRE(text.find(right) != text.npos);
    // Without the digest there is no sum to compare, so the damage has to be found in the content
    // itself.
    text = std::regex_replace(text, std::regex(R"("#digest":"\w+",)"), "");  // older versions wrote none
    WriteFile(folder / "game.json", text.replace(text.find(right), std::strlen(right), wrong));

    Native::DesktopPreferences disk(Native::Phone::Get(), folder);
    world.Start();
    CHECK(world.Map(world.Home) == "House[Egg]");
    CHECK(HasPicture("spots"));
    CHECK(world.TakeReports() == "");
    CHECK(!FindKeptAside().empty());
    std::filesystem::remove_all(StoredWorld::GetKeptAsidePath());
  }
}

TEST("what is damaged in a world is left out or as new, and costs nobody a home or a friend") {
  // The defaults are what an undamaged world gives, so a row names just what its damage costs.
  // Where an object or a list is hit, its old content moves under the key x and the text stays
  // valid JSON. A rug whose ID becomes {} loses its name but not its ball.
  const struct {
    const char* Right;
    const char* Wrong;
    const char* Home = "House[Egg Rug[Ball] @Ann]";
    const char* Ann = "HouseBackground[Cup]";
    const char* Clothes = "BodyHeight=Baby";
  } cases[] = {
      {R"("sGPM":{)", R"("sGPM":7,"x":{)", "none", "tray[Cup]"},
      {R"("ID":"Rug")", R"("ID":{})", "House[Egg [Ball] @Ann]"},
      {R"("ID":"House")", R"("ID":7)", "[Egg Rug[Ball] @Ann]"},
      {R"("pP":[{"ID":"top")", R"("pP":7,"x":[{"ID":"top")", "none", "tray[Cup]"},
      {R"("cMID":"HouseBackground")", R"("cMID":[])"},
      {R"("cR":{)", R"("cR":true,"x":{)", "House[Egg Rug[Ball] @Ann]", "HouseBackground[Cup]", "BodyHeight=Big"},
      {R"("oI":"Baby")", R"("oI":5)", "House[Egg Rug[Ball] @Ann]", "HouseBackground[Cup]", "BodyHeight=Big"},
  };
  for (const auto& each : cases) {
    CAPTURE(std::string(each.Wrong));
    SmallWorld world;
    world.PutMap(world.Home, "House[Egg Rug[Ball] @Ann]");
    world.PutCharacter("Ann", "HouseBackground[Cup]", "Baby");
    std::string json = ToJson(world.Data);
    REQUIRE(json.find(each.Right) != json.npos);
    json.replace(json.find(each.Right), std::strlen(each.Right), each.Wrong);
    world.Store(json, BuildConfig::Version);
    world.Start();
    // A save sends a character whose map is lost to the tray, so Ann is looked up after one, for
    // the rows that cost her the home.
    world.Persistent->Save();

    CHECK(world.Map(world.Home) == each.Home);
    CHECK(world.Who("Ann") == each.Ann);
    CHECK(world.Clothes("Ann") == each.Clothes);
    CHECK(world.Who("Lea") != "none");
    CHECK(world.TakeReports().starts_with("The saved world is damaged: Expected "));
    CHECK(TryReadFile(FindKeptAside() / "world.json") == json);
    std::filesystem::remove_all(StoredWorld::GetKeptAsidePath());
  }
}

TEST("whoever has a body that nobody knows gets the usual one, before the tray asks for it") {
  SmallWorld world;
  world.PutCharacter("Ann", "tray", "Nobody");
  world.StartFrom(BuildConfig::Version);
  CHECK(world.Clothes("Ann") == "BodyHeight=Big");
}

TEST("people whom content has brought since are in their places, or in the tray when those are saved") {
  SmallWorld world;
  std::string lea;
  SUBCASE("nobody has been there") { lea = "Farm(4,0)"; }
  SUBCASE("the child has") {
    // A saved Farm stays as the child left it, so Lea keeps her coordinates (4,0) but waits in the
    // tray. Recorded on the Farm, she would be missing from its map, which a save treats as lost.
    world.PutMap("Farm", "Farm[Fence]");
    lea = "tray(4,0)";
  }
  world.StartFrom(BuildConfig::Version);
  CHECK(world.Who("Lea") == lea);
  CHECK(world.Persistent->Save());
  CHECK(world.TakeReports() == "");
}

TEST("after a failed step play goes on with the world as it was, and the next start tries again") {
  SmallWorld world;
  world.PutMap(world.Home, "House[Ball Scene-Home-Sun]");  // the ball has no template
  FirstPropOf(world, world.Home)->VfxHolder = MakeShared<SavedVfxHolder>(SavedVfxHolder{"Mud"});
  world.StartFrom("1.0.30");
  CHECK(world.TakeReports() == "Upgrade step 1.3.0 failed");
  // Step 50 would have removed the sun. It is still there, so the failure of 1.3.0 undoes the
  // earlier steps too and leaves no world halfway between two versions.
  CHECK(world.Map(world.Home) == "House[Ball Scene-Home-Sun]");

  // An id outside the catalog lets the step pass. The save must keep the old version beside the
  // world, or the next start would take no steps and the sun would survive.
  FirstPropOf(world, world.Home)->PropCatalogEntryId = "NoLongerInTheCatalog";
  world.Persistent->Save();
  world.Start();
  CHECK(world.TakeReports() == "");
  CHECK(world.Map(world.Home) == "House[NoLongerInTheCatalog]");
  CHECK(world.GetStored(PersistentDataManager::AppVersionOfSavedGame) == BuildConfig::Version);
  CHECK(FindKeptAside().empty());
}

TEST("a world that the disk refuses to keep aside is not saved over until it does") {
  SmallWorld world;
  // Nothing in the world names this picture, so a start would normally delete it. It has to
  // survive until the damaged text, which may name it, is kept aside.
  Draw("spots");
  // A plain file where the folder should be makes it impossible to create anything inside.
  WriteFile(StoredWorld::GetKeptAsidePath(), "in the way");
  world.Store("{damaged", BuildConfig::Version);
  world.Start();
  // Saving now would replace the last copy of the damaged text, so the save refuses and tells so
  // by its result. It succeeds below once the path is free, without another start.
  CHECK(!world.Persistent->Save());
  CHECK(world.GetStored() == "{damaged");
  CHECK(HasPicture("spots"));
  CHECK(world.TakeReports().find("Could not write") != std::string::npos);

  std::filesystem::remove(StoredWorld::GetKeptAsidePath());
  CHECK(world.Persistent->Save());
  CHECK(TryReadFile(FindKeptAside() / "world.json") == "{damaged");
}

TEST("a picture that can't be read holds no save up, and the damaged world is kept aside without it") {
  SmallWorld world;
  Draw("spots");
  Draw("stripes");
  std::filesystem::resize_file(Textures::GetBasePath() / *Textures::ComputeHashString("spots"),
                               Textures::MaxFileSize + 1);
  world.Store("{damaged", BuildConfig::Version);
  world.Start();
  CHECK(world.Persistent->Save());
  CHECK(TryReadFile(FindKeptAside() / "world.json") == "{damaged");
  const std::filesystem::path pictures = FindKeptAside() / "ManagedFiles";
  CHECK(TryReadFile(pictures / *Textures::ComputeHashString("stripes")) == "stripes");
  CHECK(std::distance(std::filesystem::directory_iterator(pictures), {}) == 1);
  CHECK(world.TakeReports().find("too large for a picture") != std::string::npos);
}

TEST("a save sends a lost character to the tray, and reports one that is in two places") {
  SmallWorld world;
  world.StartFrom(BuildConfig::Version);
  world.PutMap("Park", "Park[Bench[@Bob] @Mum]");
  world.PutCharacter("Lost", "Park");
  world.PutCharacter("Away", "Farm");
  world.PutCharacter("Bob", "Park");
  // Bob is on the bench and on both of Ann's lines; the report names each holder once. Tim is held
  // by Mum, who is herself in Park, so his record is right and nothing is reported.
  world.PutCharacter("Ann", "tray[left|@Bob][right|@Bob]");
  world.PutCharacter("Mum", "Park[Pram[@Tim]]");
  world.PutCharacter("Tim", "Park");
  world.Saves->GetSavedGame("Park", world.Loader);

  world.Persistent->Save();
  CHECK(world.TakeReports() ==
        "Character Lost not found in the map where he should be: Park\n"
        "Character Bob found in more than one place:  Bench Park,Ann Person ");
  CHECK(world.Who("Lost") == "tray");
  CHECK(world.Who("Away") == "Farm");
}

TEST("resets: the world keeps the player's characters, clothes are as authored, and after all is gone nothing saves") {
  SmallWorld world;
  world.Start();
  world.PutCharacter("Ann", "HouseBackground(3,3)[Ball]", "Baby");
  world.PutCharacter("Lea", "HouseBackground", "Baby");
  world.Persistent->ResetKLWCharactersClothes({"Lea"});
  CHECK(world.Clothes("Lea") == "BodyHeight=Lead");

  world.Data->PropsThatNeedRespawning.Add(world.Tree("Cat"));
  const Shared<CharacterRecipe> recipe = world.Data->Characters["Ann"]->CharacterCustomization->CharacterRecipe;
  recipe->Equip(CharacterRecipe::GetOptionDefinition("Crown"), UserGeneratedSkinPartMap());  // out of a place
  recipe->Equip(CharacterRecipe::GetOptionDefinition("Coat"), {{"arm", Draw("arm")}});
  world.Persistent->ResetWorldData();
  CHECK(world.ComingBack() == "");
  CHECK(world.Map(world.Home) == "none");
  CHECK(world.Who("Lea") == "Farm(4,0)");
  CHECK(world.Who("Ann") == "tray");
  CHECK(world.Clothes("Ann") == "BodyHeight=Baby Hat= Top=Coat");

  world.Persistent->ResetAllPreferences();
  // A save after this would write the world in memory back and undo the deletion, so it must
  // refuse.
  CHECK(!world.Persistent->Save());
  CHECK(!world.GetStored());
}

TEST("a start deletes the pictures that nothing names, and a name never leads out of their folder") {
  SmallWorld world;
  world.PutMap("Park", "Park[Egg]");
  FirstPropOf(world, "Park")->UserGeneratedTexture = Draw("egg");
  world.PutCharacter("Ann", "tray[Shirt]")->GroupIdToSlot["BodyHeight"]->UserGeneratedSkinParts = {
      {"face", Draw("paint")}};
  SavedPropTree::GetStoredProps(world.Data->Characters["Ann"])
      .Last()
      ->UserGeneratedWardrobeSkinParts.Set("arm", Draw("arm"));
  world.Data->PropsThatNeedRespawning.Add(world.Tree("Cat[Hat]"));
  SavedPropTree::GetStoredProps(world.Data->PropsThatNeedRespawning[0]->PersistentSavedProp)
      .Last()
      ->UserGeneratedWardrobeSkinParts.Set("brim", Draw("brim"));
  const auto painted = MakeShared<CharacterRecipe>();
  painted->Equip(CharacterRecipe::GetOptionDefinition("Coat"), {{"arm", Draw("stripes")}});
  world.Data->WaitingCharacters->Recipes.Set("Zoe", painted);
  Draw("scribble");
  WriteFile(Textures::GetBasePath() / "half.pending-123456", "ha");
  world.StartFrom(BuildConfig::Version);
  CHECK((HasPicture("egg") && HasPicture("paint") && HasPicture("arm") && HasPicture("brim")));
  CHECK(HasPicture("stripes"));
  // Five places name a picture: a prop in a map, a character's skin, a shirt that a character has,
  // a hat on something waiting to come back, and a waiting recipe. A search that missed one would
  // delete a picture in use. The scribble and the pending file are not counted, so they are gone.
  CHECK(std::distance(std::filesystem::directory_iterator(Textures::GetBasePath()), {}) == 5);

  WriteFile(Paths::GetPersistent() / "diary", "secret");
  CHECK(!Textures::Load("../diary"));
  // An empty name joined to the folder's path is the folder itself, and "../diary" lies beside it,
  // so neither may reach the disk as a path to delete.
  Textures::DeleteFiles({"../diary", "", nullptr});
  CHECK(ReadFile(Paths::GetPersistent() / "diary") == "secret");
  CHECK(!Textures::Save(""));
}

TEST("a process that is killed at any moment leaves the last saved world, with its picture") {
  SmallWorld world;
  const std::filesystem::path folder = Paths::GetPersistent() / "preferences";

  int lastSaved = 0;
  for (int round = 0; round < 10; ++round) {
    Native::DesktopPreferences disk(Native::Phone::Get(), folder);
    world.Start();
    const int found = world.Data->RecordingStartedCount;
    // The child may be killed after a save but before telling of it, so the count found is the
    // last one told or one more. After 7 was told, 7 and 8 are right; 6 would be a lost save.
    CHECK((found == lastSaved || found == lastSaved + 1));
    CHECK((found == 0 || HasPicture(std::to_string(found))));
    // Whatever the parent still had to write must be out before the fork, as it could otherwise
    // land over what the child saves.
    disk.WriteNow();

    int saves[2];  // the child tells of each save that has returned
    REQUIRE(pipe(saves) == 0);
    const pid_t child = fork();
    REQUIRE(child >= 0);
    if (child == 0) {
      alarm(60);
      // An exception leaving this loop would carry the child back into the test runner, and two
      // processes would go on with the tests. With noexcept it ends the child instead.
      [&]() noexcept {
        while (true) {
          const int count = ++world.Data->RecordingStartedCount;
          FirstPropOf(world, world.Home)->UserGeneratedTexture = Draw(std::to_string(count));
          world.Persistent->Save();
          disk.WriteNow();
          // The number is sent after the write to disk, so whatever is in the pipe must survive
          // the kill. _exit leaves without running the destructors that the child inherited from
          // the parent.
          if (write(saves[1], &count, sizeof count) < 0) _exit(1);
        }
      }();
    }
    // If the parent kept this end open, the draining loop below would never see the end of the
    // pipe.
    close(saves[1]);
    // Waits for the first save of this round, so each round adds at least one; ten rounds
    // therefore give a final count of 10 or more.
    CHECK(read(saves[0], &lastSaved, sizeof lastSaved) > 0);
    usleep(round * 900);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    // Once the child is dead, the rest of the pipe is read out. At its end read returns 0 and
    // leaves the last number told in place for the next round.
    while (read(saves[0], &lastSaved, sizeof lastSaved) > 0) {
    }
    close(saves[0]);
  }
  CHECK(lastSaved >= 10);
  CHECK(FindKeptAside().empty());
}

}  // namespace Testing::StoredWorldTest
