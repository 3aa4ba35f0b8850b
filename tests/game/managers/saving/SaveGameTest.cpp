/*
 * Runs the saving managers on the records of a SmallWorld and compares what they leave there with
 * trees in its notation. A test builds its own world, fills it through SetDefaults, PutMap and
 * PutCharacter, makes the call, and reads the result back with Map, Who, ComingBack and Clothes. A
 * character's place is kept twice, as a holder in the tree of a map or of another character and as
 * the map id in its own record, so many checks look at both. PutMap and PutCharacter don't align
 * the two, which lets a test start from a contradiction.
 */
#include "game/managers/saving/CharacterCustomizationManager.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/managers/saving/SavedWorldCleaner.h"
#include "game/util/BuildConfig.h"
#include "tests/game/managers/saving/SmallWorld.h"

namespace Testing::SaveGameTest {

// Joins the ids at the top of the tray in their order, so a check covers the order too. Characters
// that others hold don't show up here.
std::string TrayOf(SmallWorld& world, const Text& mapId) {
  std::string ids;
  for (auto holder : SavedPropTree::GetChildren(world.Saves->GetCharacterTray(mapId)))
    ids += "@" + *holder->CharacterId;
  return ids;
}

// The option's id has to be one of those that SmallWorld.cpp puts into the option catalog.
void Wear(const Shared<CharacterRecipe>& recipe, const Text& optionId) {
  recipe->Equip(CharacterRecipe::GetOptionDefinition(optionId), 2);
}

TEST("a map is as authored until it is saved; its locked state is never stored") {
  SmallWorld world;
  // The world begins with an empty record; this brings in Lea and the Farmer, whom the farm's
  // authored tree refers to.
  PersistentDataMigrator(world.Data).SetDefaults();

  const Shared<SavedGame> authored = world.Saves->GetSavedGame("Farm", world.Loader);
  CHECK(authored->DefaultCameraPositionX == 7);
  // The authored farm is Farm[Barn[@Farmer] @Lea], so the last holder is Lea's.
  CHECK(SavedPropTree::GetHolders(authored->Map).Last()->GetSavedProp() == world.Data->Characters["Lea"]);
  CHECK(world.Show(world.Saves->GetLockedMapDemo("Farm", world.Loader)->Map->GetSavedProp()) == "Farm[Fence @Farmer]");
  CHECK(!world.Saves->GetLockedMapDemo(world.Home, world.Loader));
  CHECK(world.Map("Farm") == "none");

  world.Saves->SaveGame("Farm", world.Tree("Farm[Ball @Lea @Farmer]"), 12, world.Loader);
  const Shared<SavedGame> saved = world.Saves->GetSavedGame("Farm", world.Loader);
  CHECK(world.Show(saved->Map->GetSavedProp()) == "Farm[Ball @Lea @Farmer]");
  CHECK(saved->WorldCameraPositionX == 12);
  CHECK(!saved->DefaultCameraPositionX);
  CHECK(saved->AppVersion == BuildConfig::Version);

  // Who has left since isn't there a second time.
  world.Saves->SendCharacterToTray("Lea", world.Loader);
  // Without its stored game the farm is read from its authored file again. Lea is written there
  // too, but her record says tray by now, so her holder has to be left out.
  world.Data->SavedGamePerMap.Remove("Farm");
  CHECK(world.Show(world.Saves->GetSavedGame("Farm", world.Loader)->Map->GetSavedProp()) == "Farm[Barn[@Farmer]]");
}

TEST("a character that is saved in another map leaves the one that it was in, with all that it holds") {
  SmallWorld world;
  PersistentDataMigrator(world.Data).SetDefaults();
  // Park's tree names just Ann. Tim hangs on her own record and has to follow her through that.
  world.PutMap("Park", "Park[Bench[@Ann]]");
  world.PutCharacter("Ann", "Park[Ball @Tim]");
  world.PutCharacter("Tim", "Park", "Baby");

  world.Saves->SaveGame("Shop", world.Tree("Shop[@Ann(1,2)[Ball @Tim] @Lea]"), 0, world.Loader);
  CHECK(world.Map("Park") == "Park[Bench]");
  // The farm had no record before. Lea's leaving stores its authored tree without her, hence not
  // "none".
  CHECK(world.Map("Farm") == "Farm[Barn[@Farmer]]");
  // 3 is the camera position that PutMap gives; taking Ann out must not disturb the rest of the
  // record.
  CHECK(world.Data->FindSavedGame("Park")->WorldCameraPositionX == 3);
  CHECK(world.Who("Ann") == "Shop(1,2)[Ball @Tim]");
  CHECK(world.Who("Tim") == "Shop");
  CHECK(world.TakeReports() == "");
}

TEST("the characters of a map that closes come to the tray with what they hold") {
  SmallWorld world;
  PersistentDataMigrator(world.Data).SetDefaults();
  world.PutMap("Farm", "Farm[Barn[@Ann Ball[Cup]] @Tim]");
  world.PutCharacter("Ann", "Farm[Cup @Bob]");
  world.PutCharacter("Bob", "Farm", "Baby");
  world.PutCharacter("Tim", "Farm");

  world.Saves->SendCharactersToTray("Farm", world.Loader);
  CHECK(world.Map("Farm") == "Farm[Barn[Ball[Cup]]]");
  CHECK(world.Who("Ann") == "tray[Cup @Bob]");
  CHECK(world.Who("Bob") == "tray");
  CHECK(world.Who("Tim") == "tray");
}

TEST("a map whose save has failed is saved again when a character leaves it") {
  SmallWorld world;
  PersistentDataMigrator(world.Data).SetDefaults();
  const auto broken = world.Tree("Farm[@Lea]");
  // Lea is the last holder of this tree. Without her attached record SaveGame has to throw.
  SavedPropTree::GetHolders(broken).Last()->CharacterSavedProp = nullptr;
  CHECK_THROWS_WITH(world.Saves->SaveGame("Farm", broken, 0, world.Loader),
                    "Character Lea doesn't have SavedProp set: ");

  world.Saves->SaveGame("Shop", world.Tree("Shop[@Lea]"), 0, world.Loader);
  // The failed tree had neither barn nor Farmer, so the farm comes from its authored state here,
  // with Lea taken out.
  CHECK(world.Map("Farm") == "Farm[Barn[@Farmer]]");
}

TEST("holders that lead nowhere or in a circle are dropped on loading, and a double on saving") {
  SmallWorld world;
  world.PutMap("Park", "Park[@Gone @Ann]");
  world.PutCharacter("Ann", "Park[Pram[@Bob]]");
  world.PutCharacter("Bob", "Park[@Ann]");
  // Called for what it does to the records: Gone has no character record, and Ann and Bob hold
  // each other. The circle is cut at Bob's holder for Ann, so she keeps her place in the park.
  world.Saves->GetSavedGame("Park", world.Loader);
  CHECK(world.TakeReports() == "Character is a child of itself: Ann\nCharacter not found: Gone");
  CHECK(world.Map("Park") == "Park[@Ann]");
  CHECK(world.Who("Bob") == "Park");

  // Bob's first holder in the tree stays; the bench loses him but remains itself.
  world.Saves->SaveGame("Park", world.Tree("Park[@Bob Bench[@Bob]]"), 0, world.Loader);
  CHECK(world.TakeReports() == "Character found in scene 2 times: Bob");
  CHECK(world.Map("Park") == "Park[@Bob Bench]");
}

TEST("what stands on a transporter goes to its map when the player leaves, and only then") {
  SmallWorld world;
  world.PutMap("Roof", "Roof[lift|Cup]");
  world.PutCharacter("Ann", "tray");
  world.PutCharacter("Tim", "tray");
  // Builds a fresh tree for either save, so nothing that the first does to its tree can reach the
  // second.
  const auto hall = [&] {
    const auto tree = world.Tree("Hall[lift|@Ann[@Tim] Ball][bus|Bag][stairs|Hat][slide|]");
    tree->GetSavedProp()->InterSceneTransporters = List<Shared<SavedInterSceneTransporterTag>>();
    // Pairs a surface's tag with the map it leads to: one with a record, one with just an authored
    // state, the hall itself, and one whose transporter is empty.
    for (const SavedInterSceneTransporterTag& way : std::vector<SavedInterSceneTransporterTag>{
             {"lift", "Roof"}, {"bus", world.Home}, {"stairs", "Hall"}, {"slide", world.Salon}}) {
      tree->GetSavedProp()->InterSceneTransporters.Add(MakeShared<SavedInterSceneTransporterTag>(way));
    }
    return tree;
  };

  world.Saves->SaveGame("Hall", hall(), 0, world.Loader);
  CHECK(world.Map("Roof") == "Roof[lift|Cup]");
  world.Saves->SaveGameForMapExit("Hall", hall(), 0, world.Loader);
  // The stairs lead back to the hall, so the hat stays.
  CHECK(world.Map("Hall") == "Hall[stairs|Hat]");
  CHECK(world.Map("Roof") == "Roof[lift|Cup @Ann Ball]");
  // Home had no record, so the bag joins the authored House[Sofa]. The empty slide, in contrast,
  // creates no record for the salon.
  CHECK(world.Map(world.Home) == "House[Sofa][bus|Bag]");
  CHECK(world.Map(world.Salon) == "none");
  CHECK(world.Who("Tim") == "Roof");
}

TEST("the tray offers who is not here, but no side character of another map, and nobody twice") {
  SmallWorld world;
  PersistentDataMigrator(world.Data).SetDefaults();
  world.PutCharacter("Here", "Park");
  world.PutCharacter("Ann", "Shop[Ball[Cup[@Tim]]]");
  world.PutCharacter("Tim", "Shop[Ball[@Kim]]");
  world.PutCharacter("Kim", "Shop");
  world.PutCharacter("Nanny", "Shop[@Pia]")->CreatedByUser = false;
  world.PutCharacter("Pia", "Shop");
  world.PutCharacter("Guest", "tray")->CreatedByUser = false;
  // Tim and Kim are missing as they come in Ann's load. Nanny is a side character in Shop and
  // isn't offered, so Pia, whom she holds, comes on her own. Guest is one too, but already belongs
  // to the tray.
  CHECK(TrayOf(world, "Park") == "@Lea@Ann@Pia@Guest");

  world.Data->Characters.Clear();
  world.PutCharacter("Held", "tray");
  world.PutCharacter("Ann", "tray[@Bob]");
  world.PutCharacter("Bob", "tray[@Ann @Held]");
  // Held was put first, yet isn't at the top, being held by Bob, whom Ann holds. Asking for the
  // tray also repairs the stored records, as Bob's load shows below.
  CHECK(TrayOf(world, "Park") == "@Ann");
  CHECK(world.TakeReports() == "Character is a child of itself: Ann");
  CHECK(world.Who("Bob") == "tray[@Held]");
}

TEST("saving the tray settles where its characters belong") {
  SmallWorld world;
  world.PutMap("Shop", "Shop[@Ann @Pia @Mum]");
  world.PutCharacter("Ann", "Shop(5,1)");
  world.PutCharacter("Pia", "Shop");
  world.PutCharacter("Mum", "Shop[Ball[@Tim]]");
  world.PutCharacter("Tim", "Shop");
  world.PutCharacter("Bob", "Park");
  world.PutCharacter("Nanny", "Shop[@Eva Cup[@Kim]]")->CreatedByUser = false;  // who isn't in the tray
  world.PutCharacter("Eva", "Shop");
  world.PutCharacter("Kim", "Shop(7,0)");

  world.Saves->SaveCharacterTray(world.Tree("Tray[@Ann(9,9)[Ball] @Bob[@Pia Dog[Cat[@Kim(0,1)[Hat]]]] @Tim @Eva]"),
                                 "Park", world.Loader);
  // Ann still belongs to the shop: her position there outlasts the tray's (9,9), and just her new
  // load is taken over.
  CHECK(world.Who("Ann") == "Shop(5,1)[Ball]");
  CHECK(world.Who("Bob") == "tray[@Pia Dog[Cat[@Kim]]]");
  // Kim is now deep in Bob's load, which takes her out of Nanny's cup and brings the tray's
  // position and hat.
  CHECK(world.Who("Kim") == "tray(0,1)[Hat]");
  CHECK(world.Who("Nanny") == "Shop[@Eva Cup]");
  // A side character's load is offered separately, so Eva on her own is no move. Mum is no side
  // character: Tim on his own has left her ball.
  CHECK(world.Who("Eva") == "Shop");
  CHECK(world.Who("Pia") == "tray");
  CHECK(world.Who("Tim") == "tray");
  CHECK(world.Who("Mum") == "Shop[Ball]");
  CHECK(world.Map("Shop") == "Shop[@Ann @Mum]");
}

TEST("an edited character stays where it is, unless its height changes: then what it held stays behind, once") {
  SmallWorld world;
  world.PutMap("Park", "Park[@Ann]");
  world.PutCharacter("Ann", "Park(4,1)[Ball(1,1) @Tim][Person/Pocket/Spot|Pig]");
  world.PutCharacter("Tim", "Park");
  std::string heard;
  const auto created = world.Saves->OnCharacterCreated.Add([&](const Text& id, const auto&) { heard += "+" + *id; });
  const auto edited = world.Saves->OnCharacterEdited.Add([&](const Text& id, const auto&) { heard += "~" + *id; });
  // Takes the draft out of Data again, so that CreateOrEditCharacter gets a record that no id
  // leads to yet.
  const auto edit = [&](const Text& id, const Text& body) {
    Wear(world.PutCharacter("Draft", "tray", body), "Crown");
    const Shared<SavedProp> draft = world.Data->Characters["Draft"];
    world.Data->Characters.Remove("Draft");
    world.Saves->CreateOrEditCharacter(id, draft, world.Loader);
  };

  edit("New", "Big");
  edit("Ann", "Big");
  CHECK(world.Clothes("Ann") == "BodyHeight=Big Hat=Crown");
  CHECK(world.Who("Ann") == "Park(4,1)[Ball(1,1) @Tim]");  // the recipe brings a companion
  // The last edit took the pig away; it is put back so that the change of height meets a companion
  // too.
  SavedPropTree::AddSurface(world.Data->Characters["Ann"], "Person/Pocket/Spot", {world.Tree("Pig")});
  edit("Ann", "Baby");
  CHECK(world.Who("Ann") == "tray(4,1)");
  CHECK(world.Who("Tim") == "tray");
  // The ball lay at (1,1) with Ann at (4,1), so it is left at (5,2). The pig, a companion, isn't
  // left behind.
  CHECK(world.Map("Park") == "Park[Ball(5,2)]");
  // Tim's move to the tray counts as an edit of him and is heard before Ann's own.
  CHECK(heard == "+New~Ann~Tim~Ann");
}

TEST("a deleted character leaves what it held where it stood, or else at home, unless an open place has taken it") {
  SmallWorld world;
  world.PutMap("Park", "Park[Bench[@Ann] @Eva]");
  world.PutCharacter("Ann", "Park(2,0)[Cat @Tim]");
  world.PutCharacter("Tim", "Park");
  world.PutCharacter("Mum", "tray[@Bob]");
  world.PutCharacter("Bob", "tray[Dog Ball[Dog Cat]]");
  world.PutCharacter("Eva", "Park[Ball @Pia]");
  world.PutCharacter("Pia", "Park");
  std::string deleted;
  const auto listening = world.Saves->OnCharacterDeleted.Add([&](const Text& id, const Shared<SavedProp>& character) {
    deleted += *id;
    // Plays the open place that takes Eva's load. This works because the event comes before the
    // load is handed out.
    if (id == "Eva") character->PropParents.Clear();
  });

  world.Saves->DeleteCharacter("Ann", world.Loader);
  // The cat lay at (0,0) in Ann's load and so gets her (2,0) and her place on the bench. Tim comes
  // 1.2 further on.
  CHECK(world.Map("Park") == "Park[Bench[Cat(2,0) @Tim] @Eva]");
  CHECK(world.Who("Tim") == "Park(3.2,0)");  // beside the cat
  world.Saves->DeleteCharacter("Bob", world.Loader);
  world.Saves->DeleteCharacter("Eva", world.Loader);
  CHECK(world.Map("Park") == "Park[Bench[Cat(2,0) @Tim]]");
  CHECK(world.Who("Pia") == "tray");
  CHECK(world.Who("Mum") == "tray");
  CHECK(world.Who("Bob") == "none");
  CHECK(deleted == "AnnBobEva");
  // Bob was in the tray, with no map to leave things in. Eva's ball is neither here nor in the
  // park, as the listener took it.
  CHECK(world.ComingBack() == "Dog Ball[Dog Cat]");
}

TEST("the repair leaves each character its first holder, and a baby in the arms of one who stood twice") {
  SmallWorld world;
  world.PutCharacter("Ann", "Park[@Tim @Ann]");
  world.PutCharacter("Tim", "Park");
  world.PutCharacter("Bob", "tray[Pram[@Ann] @Pia]");
  world.PutCharacter("Pia", "tray");
  PersistentDataMigrator(world.Data).DeleteDuplicatedCharacters();
  // While no map is stored, the repair leaves the records alone, even Ann's holder for herself.
  CHECK(world.Who("Ann") == "Park[@Tim @Ann]");

  // Ann now has five holders: two here, one in the shop, one in Bob's pram and one in her own
  // load. The one on the bench comes first and stays.
  world.PutMap("Park", "Park[@Gone Bench[@Ann] @Ann]");
  world.PutMap("Shop", "Shop[@Ann @Tim Ball]");
  PersistentDataMigrator(world.Data).DeleteDuplicatedCharacters();
  CHECK(world.Map("Park") == "Park[Bench[@Ann]]");
  CHECK(world.Map("Shop") == "Shop[Ball]");
  CHECK(world.Who("Ann") == "Park[@Tim]");
  CHECK(world.Who("Bob") == "tray[Pram @Pia]");
}

TEST("a recipe loses what its body can't wear") {
  SmallWorld world;
  const struct {
    Text Body;
    List<Text> Worn;
    std::string Left;
  } cases[] = {
      {"Big", {"Pregnant", "Shirt", "Crown"}, "BodyHeight=Big BodyShape=Pregnant Top=Shirt Hat=Crown"},
      {"Baby", {"Pregnant"}, "BodyHeight=Baby BodyShape=Slim"},
      {"Baby", {"Coat", "Crown"}, "BodyHeight=Baby Hat=Crown"},
      {"Big", {"Coat", "Crown"}, "BodyHeight=Big Top=Coat"},  // the crown has no look over a coat
  };
  for (const auto& each : cases) {
    const auto recipe = world.PutCharacter("Ann", "tray", each.Body);
    for (const Text& option : each.Worn) Wear(recipe, option);
    // Pregnant has variants for both rigs, so a baby falls back to Slim because of its height and
    // not for want of a look. Coat has none for the baby rig and goes, slot included; the crown
    // then stays, as its empty override concerns the coat alone.
    CharacterCustomizationManager::EnsureValidOptions(recipe);
    CHECK(world.Clothes("Ann") == each.Left);
  }
}

// Whatever isn't listed counts as available, be it a map, a prop, an option or a paint. The
// predicate owns a copy of the list, because it is called after this function has returned.
SavedWorldCleaner CleanerWithout(SmallWorld& world, List<Text> locked) {
  return {world.Data, world.Saves, world.NewLoader(), world.Templates,
          [locked](const Text& id) { return !locked.Contains(id); }};
}

TEST("a map that is locked again sends its visitors to the tray, and gets its own characters back") {
  SmallWorld world;
  world.PutMap("Farm", "Farm[@Ann]");
  world.PutMap(world.Home, "House[@Farmer @Lea]");
  // This map has no entry in the prop catalog, so there is no authored state to return to and its
  // record has to survive.
  world.PutMap("Unknown", "Unknown[Ball]");
  world.PutCharacter("Ann", "Farm[@Tim]");
  world.PutCharacter("Tim", "Farm");
  world.PutCharacter("Farmer", "HouseBackground[Cup]")->CreatedByUser = false;
  Wear(world.PutCharacter("Lea", "HouseBackground", "Lead"), "Crown");

  CleanerWithout(world, {"Farm", "Unknown"}).ResetLockedScenes();
  CHECK(world.Map("Farm") == "none");
  CHECK(world.Map(world.Home) == "House[Cup]");
  CHECK(world.Map("Unknown") == "Unknown[Ball]");
  CHECK(world.Who("Ann") == "tray[@Tim]");
  CHECK(world.Who("Tim") == "tray");
  // The Farmer gets his default record back, while Lea keeps hers with her crown and just changes
  // maps, without the authored position (4,0).
  CHECK(world.Who("Farmer") == "Farm(6,0)[Fork]");
  CHECK(world.Who("Lea") == "Farm");
  CHECK(world.Clothes("Lea") == "BodyHeight=Lead Hat=Crown");
}

TEST("what was brought to a map that is locked again comes back at home, but for what spawners make") {
  SmallWorld world;
  world.PutMap("Farm", "Farm[Wipes[Cat[Hat]] Wipes Barn Ball[Dog Barn[Cup]] @Ann @Farmer]");
  List<Text> spawned = {"Wipes", "Wipes", "Barn"};
  for (const auto prop : SavedPropTree::GetStoredProps(world.Data->FindSavedGame("Farm")->Map->GetSavedProp())) {
    // Remove uses up one entry per hit, so both wipes and the first barn are marked, and the barn
    // in the ball isn't.
    if (spawned.Remove(prop->PropCatalogEntryId)) prop->SpawnSource = 1;
  }
  world.PutCharacter("Ann", "Farm(1,0)[Ball]");
  world.PutCharacter("Farmer", "Farm[Fork Dog][Person/Pocket/Spot|Pig]")->CreatedByUser = false;

  CleanerWithout(world, {"Farm", "Hat"}).ResetLockedScenes();
  CHECK(world.Map("Farm") == "none");
  CHECK(world.Who("Ann") == "tray(1,0)[Ball]");
  CHECK(world.Who("Farmer") == "Farm(6,0)[Fork]");
  // The Farmer's fork is authored and returns with him, unlike his dog and pig. The unmarked barn
  // is missing because the farm has its own, so its cup comes loose. The locked hat is left to
  // RemoveLockedItems.
  CHECK(world.ComingBack() == "Dog Pig Cat[Hat] Ball[Dog] Cup");
  CleanerWithout(world, {"Farm", "Hat"}).RemoveLockedItems();
  CHECK(world.ComingBack() == "Dog Pig Cat Ball[Dog] Cup");
}

TEST("a map that is locked again begins without those of its toys that are elsewhere, as there is one of each") {
  SmallWorld world;
  world.PutMap("Farm", "Farm[@Farmer @Lea]");
  world.PutMap(world.Home, "House[Sofa Barn(2,0)]");
  world.PutCharacter("Farmer", "Farm")->CreatedByUser = false;
  world.PutCharacter("Lea", "Farm", "Lead");
  world.PutCharacter("Ann", "tray[Fork]");

  // The second pass starts from the farm that the first has stored and must come to the same
  // result.
  for (int refunds = 0; refunds < 2; ++refunds) {
    SavedWorldCleaner cleaner = CleanerWithout(world, {"Farm"});
    cleaner.ResetLockedScenes();
    cleaner.RemoveLockedItems();
    // The barn is at home and the fork with Ann, so the farm begins without them, and the Farmer,
    // authored inside the barn, stands on the ground.
    CHECK(world.Map("Farm") == "Farm[@Lea @Farmer]");
    CHECK(world.Map(world.Home) == "House[Sofa Barn(2,0)]");
    CHECK(world.Who("Farmer") == "Farm(6,0)");
    CHECK(world.Who("Ann") == "tray[Fork]");
  }
  // Once the barn is locked too, the one at home no longer counts, and the farm needs no record.
  CleanerWithout(world, {"Farm", "Barn"}).ResetLockedScenes();
  CHECK(world.Map("Farm") == "none");
}

TEST("nobody is shut in when a map's rental runs out, and nothing that belongs elsewhere") {
  SmallWorld world;
  world.PutMap("Farm", "Farm[Ball(3,0) Barn(12,0)[Cat @Tim] @Ann @Bob]");  // the barn began at 0
  world.PutCharacter("Ann", "Farm(15,0)[Dog @Pia]");
  world.PutCharacter("Bob", "Farm(4,0)");
  world.PutCharacter("Tim", "Farm");
  world.PutCharacter("Pia", "Farm");

  CleanerWithout(world, {}).EmptyLockedPart("Farm");
  CHECK(world.Who("Ann") == "Farm(15,0)[Dog @Pia]");
  CleanerWithout(world, {"Farm"}).EmptyLockedPart("Farm");
  // The ball at 3 and Bob at 4 are within the open part. The barn at 12 returns emptied to its
  // authored place.
  CHECK(world.Map("Farm") == "Farm[Ball(3,0) @Bob Barn]");
  CHECK(world.Who("Ann") == "tray(15,0)[Dog @Pia]");
  CHECK((world.Who("Tim") == "tray" && world.Who("Pia") == "tray"));
  CHECK(world.ComingBack() == "Cat");
}

TEST("a refund takes furniture from under things, clothes off characters, paint off walls, and the newest characters") {
  SmallWorld world;
  world.PutMap("Farm", "Farm[Desk(10,0)[Desk(1,1)[Cup(0,1)] @Ann] Rug]");
  // A handle on the saved record's own map: Set writes into the record, and the checks below see
  // what the cleaner changed.
  const auto paints = world.Data->FindSavedGame("Farm")->Map->GetSavedProp()->PaintableSurfaces;
  for (const auto& [surface, paint] : {std::pair{"wall", "Gold"}, {"roof", "Gold"}, {"floor", "Green"}}) {
    paints.Set(surface, MakeShared<SavedPaintableSurfaceTag>(SavedPaintableSurfaceTag{"Patterns", paint}));
  }
  int age = 0;
  for (const char* id : {"Ann", "Side", "Bob"}) {
    const auto recipe = world.PutCharacter(id, "Farm(2,2)[Desk]");
    recipe->CreatedByUser = Text(id) != "Side";
    recipe->CreatedAt = TimeSpan(++age);
    Wear(recipe, "Coat");
    Wear(recipe, "Crown");
  }

  SavedWorldCleaner cleaner = CleanerWithout(world, {"Desk", "Coat", "Crown", "Gold"});
  // Has to come before the wardrobe is refunded, so that the waiting copy of Bob, the newest by
  // CreatedAt, still has his coat.
  cleaner.LetWait(cleaner.CopyLooksOfNewestCharacters(1));
  cleaner.UnequipRefundedWardrobe();
  cleaner.RemoveLockedItems();
  cleaner.UnequipUnavailablePaints();
  CHECK(world.Who("Bob") == "none");
  CHECK(world.Data->WaitingCharacters->Recipes["Bob"]->GroupIdToSlot["Top"]->OptionDefinitionId == "Coat");
  // Top falls back to its group's default; Hat allows none, so its slot stays but is unequipped.
  // Side isn't the player's creation and keeps both.
  CHECK(world.Clothes("Ann") == "BodyHeight=Big Top=Shirt Hat=");
  CHECK(world.Clothes("Side") == "BodyHeight=Big Top=Coat Hat=Crown");
  // What stood on the desks keeps its place in the room: the cup gets (10+1+0, 0+1+1) = (11,2),
  // and Ann (10+2, 0+2) = (12,2).
  CHECK(world.Map("Farm") == "Farm[Rug @Ann Cup(11,2)]");
  CHECK(world.Who("Ann") == "Farm(12,2)");
  CHECK(paints.Keys().Items() == std::vector<std::string>{"wall", "floor"});
  // The authored farm has a white wall and no paint for the roof, so the wall falls back and the
  // roof's entry goes.
  CHECK(paints["wall"]->OptionId == "White");
  CHECK(paints["floor"]->OptionId == "Green");

  world.PutMap("Park", "Park[@Eva]");
  world.PutCharacter("Eva", "Park(3,0)[Ball(1,1)]")->CreatedByUser = true;
  // Five are asked for, but just Ann and Eva are left of those the player made. Eva's ball stays
  // at (3+1, 0+1).
  cleaner.LetWait(cleaner.CopyLooksOfNewestCharacters(5));
  CHECK(world.Map("Park") == "Park[Ball(4,1)]");
  CHECK(world.Data->Characters.Keys().Items() == std::vector<std::string>{"Side"});
}

}  // namespace Testing::SaveGameTest
