/*
 * Checks that the count of a child's belongings names what has disappeared, and keeps silent when
 * nothing has. The first test builds a world with one example of each kind, counts it, takes one
 * thing away and counts again. The second refunds a purchase and expects no loss as long as the
 * characters without a slot are kept waiting. Both work directly on the current user's saved data,
 * and the first count has to come before anything is removed.
 */
#include "game/scripts/Belongings.h"

#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "tests/support/TestPhone.h"
#include "tests/support/Town.h"

namespace BelongingsTest {

using namespace Testing;

/// What the child has put on the home's floor, and somebody whom it has made, dressed and painted.
constexpr const char* OnTheFloor = R"([
  { "sP": { "ID": "FoldedPaintedTshirt", "uGWSP": { "Front": { "w": 4, "h": 4, "b": "flower" } } } },
  { "sP": { "ID": "FoldedPaintedTshirt", "uGWSP": { "Front": { "w": 4, "h": 4, "b": "fish" } } } },
  { "sP": { "ID": "EasterEgg", "uGT": { "w": 4, "h": 4, "b": "dots" } } },
  { "sP": { "ID": "GiftCapsule", "sS": 1, "pP": [{ "ID": "GiftCapsule/Inside:Surface", "c": [
    { "sP": { "ID": "FoldedHatCornflowers", "sS": 1 } }] }] } }])";
// These are laid over the recipe of the copied character: a garment that it wears, and a painted
// face.
constexpr const char* Slots = R"({
  "Top": { "e": true, "oI": "Raincoat", "uGSP": {} },
  "FacePaint": { "e": true, "oI": "FacePaint", "uGSP": { "Face": { "w": 4, "h": 4, "b": "tiger" } } } })";

/// The first thing that passes, in any place.
template <class Test>
Shared<SavedProp> Find(Test test) {
  // Goes through the saved maps and the props stored in each, and gives null when nothing passes.
  for (const auto& [id, game] : Current::UserData()->SavedGamePerMap) {
    for (const auto prop : SavedPropTree::GetStoredProps(game->Map->GetSavedProp())) {
      if (test(prop)) return prop;
    }
  }
  return nullptr;
}

// Takes away just the first prop that passes, and fails the test if there is none. The holder is
// recognised by the identity of its prop, so a second one with the same content stays.
template <class Test>
void Lose(Test test) {
  const Shared<SavedProp> lost = Find(test);
  REQUIRE(lost);
  for (const auto& [id, game] : Current::UserData()->SavedGamePerMap) {
    SavedPropTree::RemoveAll(game->Map->GetSavedProp(),
                             [&](const auto& holder) { return holder->PersistentSavedProp == lost; });
  }
}

// Only one prop of that id goes, even if there are several.
void Lose(const char* id) {
  Lose([&](const Shared<SavedProp>& prop) { return prop->PropCatalogEntryId == id; });
}

// Tells painted garments by their skin parts. A painted egg keeps its picture in another field and
// doesn't pass.
bool IsPainted(const Shared<SavedProp>& prop) { return !prop->UserGeneratedWardrobeSkinParts.IsNullOrEmpty(); }

TEST("whatever a child has lost is missing at the next count") {
  Town town;
  // Visiting the places gives them saved games, in which the props to be lost are then found.
  for (const char* place : {Town::Home, "Scene-Park-Background", "Scene-Farmland-Background"}) {
    town.Enter(place);
    town.Leave();
  }
  // The painted egg on the floor and the rabbit that waits for its respawn take the places of
  // these two.
  for (const char* ofPlaces : {"EasterEgg", "Rabbit"}) Lose(ofPlaces);  // or there would be one too many
  const Shared<DiskSavedUserData> world = Current::UserData();
  const Shared<SavedProp> home = world->SavedGamePerMap[Town::Home]->Map->GetSavedProp();
  SavedPropTree::GetOccupiedSurfaces(home).First()->Children.AddRange(
      FromJson<List<Shared<SavedPropHolder>>>(OnTheFloor));
  // Going through JSON makes a separate copy, so that dressing the friend leaves Osvald as he was.
  const auto friendOfMine = FromJson<Shared<SavedProp>>(ToJson(world->Characters["Osvald"]));
  const Shared<CharacterRecipe> recipe = friendOfMine->CharacterCustomization->CharacterRecipe;
  for (const auto& [group, slot] : FromJson<GroupIdToSlotMap>(Slots)) recipe->GroupIdToSlot.Set(group, slot);
  world->Characters.Set("Friend", friendOfMine);
  const auto rabbit = FromJson<Shared<SavedPropHolder>>(R"({ "sP": { "ID": "Rabbit" } })");
  world->PropsThatNeedRespawning.Add(rabbit);
  // The full world must count as complete before a subcase takes something from it.
  REQUIRE_FALSE(Belongings::FindMissing());

  const char* missing = nullptr;
  // The assignment inside the argument notes the expected name while it removes the thing.
  SUBCASE("somebody") { world->Characters.Remove(missing = "Friend"); }
  SUBCASE("a pet") { Lose(missing = "Cat"); }
  SUBCASE("a pet that was about to come back") {
    missing = "Rabbit";
    world->PropsThatNeedRespawning.Clear();
  }
  SUBCASE("a toy") { Lose(missing = "Football"); }
  SUBCASE("a garment") { Lose(missing = "Crown"); }
  SUBCASE("a garment that somebody wore") {
    missing = "FoldedRaincoat";
    recipe->GroupIdToSlot.Remove("Top");
  }
  SUBCASE("a painted garment") {
    missing = "FoldedPaintedTshirt flower";
    // Two painted shirts lie on the floor. The first that is found goes, so the report has to say
    // flower and not fish.
    Lose(&IsPainted);
  }
  SUBCASE("only its picture") {
    missing = "FoldedPaintedTshirt flower";
    // The shirt itself stays where it is; losing its picture is reported like losing the shirt.
    Find(&IsPainted)->UserGeneratedWardrobeSkinParts.Clear();
  }
  SUBCASE("a painted egg") {
    missing = "EasterEgg";
    Lose([](const Shared<SavedProp>& prop) { return prop->UserGeneratedTexture != nullptr; });
  }
  SUBCASE("a painted face") {
    missing = "Friend gone, last with a painted face";
    // The character is still there, so the report has to speak of the face.
    recipe->GroupIdToSlot.Remove("FacePaint");
  }
  // The hat lies on a surface inside the capsule, so props within props have to be counted as
  // well.
  SUBCASE("a gift in its capsule") { Lose(missing = "FoldedHatCornflowers"); }
  const Text found = Belongings::FindMissing();
  REQUIRE(found);
  CHECK_MESSAGE(found->find(missing) != found->npos, *found);
}

TEST("whom a refund leaves no room for is not lost, nor is a toy that the creator gives no more") {
  Town town;
  const Shared<DiskSavedUserData> world = Current::UserData();
  world->SerializedCompletedNonConsumableIapSuffixes.Set("dress_up", true);
  town->GetInventoryManager()->RecalculateItems();
  // Done before the copies are made, so that each of them carries the companion too.
  world->Characters["Osvald"]->CharacterCustomization->CharacterRecipe->GroupIdToSlot.Set(
      "Companion", FromJson<Shared<CharacterCustomizationSlot>>(R"({ "e": true, "oI": "CompanionBunny" })"));
  // Fills every free slot with a copy of Osvald that counts as made by the user. The counter gives
  // each its own name and time of creation.
  for (int i = 0; town->GetCharacterSlotsManager()->EmptySlotExists(); ++i) {
    const auto made = FromJson<Shared<SavedProp>>(ToJson(world->Characters["Osvald"]));
    made->CharacterCustomization->CharacterRecipe->CreatedByUser = true;
    made->CharacterCustomization->CharacterRecipe->CreatedAt = TimeSpan(i);
    world->Characters.Set(Format("Made{0}", i), made);
  }
  town.Enter(Town::Home);
  REQUIRE_FALSE(Belongings::FindMissing());
  const int people = world->Characters.Count();

  Receive("_OnIapRefundReceived", "com.corvane.klwworld.dress_up");
  CHECK_FALSE(Belongings::FindMissing());
  // The refund doesn't remove anybody at once; the characters go while the game settles, and
  // neither moment may count as a loss.
  CHECK(world->Characters.Count() == people);
  town.Settle();
  CHECK(world->Characters.Count() < people);
  CHECK_FALSE(Belongings::FindMissing());
  town.Enter(Town::Home);
  town.Leave();
  CHECK_FALSE(Belongings::FindMissing());
  // With the waiting recipes gone the same characters are missing, which shows that the count had
  // included them there.
  world->WaitingCharacters->Recipes.Clear();
  CHECK(Belongings::FindMissing());
}

}  // namespace BelongingsTest
