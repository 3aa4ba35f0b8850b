/*
 * Follows character slots through refunds, repairs and new purchases, with the saved user data as
 * the common ground. A refund message lowers the number of slots at once, while the characters
 * above that number stay until TryHandleRefunds has run. Those who lose their slot are kept aside
 * and return when a pack or an award gives slots. Restarts by KillAndRestart come between the
 * steps to show what had reached the disk.
 */
#include "engine/core/Format.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/data/shop/IapConfig.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestPhone.h"

namespace Testing::RefundTest {

// Fetched anew for each use instead of being kept, because the tests restart the game in between.
Shared<DiskSavedUserData> DataOf(const TestGame& game) {
  return game->GetPersistentDataManager()->GetDiskSavedUserData();
}

// The message carries the store's full id, so the suffix is looked up first and has to belong to a
// configured pack.
void Refund(const Text& suffix) {
  Receive("_OnIapRefundReceived",
          *ApplicationConfig::Instance()->_iapConfig->GetIapPacksGroup()->GetIapPackByIdSuffix(suffix)->Id);
}

// A higher age means created later: Made0 is the oldest character and the last to lose its slot.
Shared<CharacterRecipe> MakePerson(const TestGame& game, int age) {
  const auto recipe = MakeShared<CharacterRecipe>();
  recipe->CreatedByUser = true;
  recipe->CreatedAt = TimeSpan(age);
  DataOf(game)->Characters.Add(Format("Made{0}", age), SavedPropTree::MakeCharacter(recipe));
  return recipe;
}

TEST("a refund takes slots back at once, and the newest characters at the next repair, also when the battery dies") {
  TestGame game;
  const auto slots = [&] { return game->GetCharacterSlotsManager(); };
  const int free = slots()->GetAmountOfUnlockedCharacterSlots();
  game->GetRefundManager()->TryHandleRefunds();
  CHECK_THROWS_WITH(slots()->GetFirstUserCreatedCharacter(), "No custom characters found");

  for (const char* suffix : {"dress_up", "starter_bundle"}) {
    // Written straight into the saved data, with no purchase behind it, so the slots appear only
    // after RecalculateItems below.
    DataOf(game)->SerializedCompletedNonConsumableIapSuffixes.Set(suffix, true);
  }
  game->GetInventoryManager()->RecalculateItems();
  REQUIRE(slots()->GetAmountOfUnlockedCharacterSlots() > free);
  // Fills all slots, so that any slot lost later leaves somebody without one.
  for (int i = 0; slots()->EmptySlotExists(); ++i) MakePerson(game, i);

  int refunds = 0;
  // Counts messages, not packs taken back: the unknown id raises OnRefund as well, which makes
  // three.
  const auto listening = game->GetRefundManager()->OnRefund.Add([&] { ++refunds; });
  Receive("_OnIapRefundReceived", "no.such.pack");
  Refund("starter_bundle");
  CHECK(slots()->GetAmountOfUnlockedCharacterSlots() > free);  // the pack was also bought alone
  // The refund names the sale variant, yet it takes back what was recorded under "dress_up".
  Refund("dress_up_sale");
  CHECK(refunds == 3);
  CHECK(slots()->GetAmountOfUnlockedCharacterSlots() == free);

  // The first kill falls between refund and repair: the slots are already fewer, but all
  // characters are still there. The second comes right after the repair, whose result must already
  // be saved by then.
  game.KillAndRestart();
  CHECK(slots()->GetAmountOfUnlockedCharacterSlots() == free);
  CHECK(slots()->GetAmountOfPopulatedCharacterSlots() > free);
  game->GetRefundManager()->TryHandleRefunds();
  game.KillAndRestart();
  CHECK(slots()->GetAmountOfPopulatedCharacterSlots() == free);
  CHECK(slots()->GetFirstUserCreatedCharacter().first == "Made0");
  CHECK(!DataOf(game)->ShouldHandleRefund);
}

// Ends with the same people in the same order, apart from Made0, whom the player deleted in the
// meantime.
TEST("whom a refund leaves no slot for waits until a pack gives slots again") {
  TestGame game;
  const auto slots = [&] { return game->GetCharacterSlotsManager(); };
  const auto give = [&](const char* pack) {
    game->GetGamePurchaseManager()->TryToUnlockRewardsForIapSuffix(pack, /*shouldShowNotification=*/false);
  };
  give("dress_up");
  give("winter_wear");
  // The waiting characters refer to this picture by its hash, so it has to outlast their absence;
  // the end of the test loads it again.
  const auto tiger = MakeShared<SavedTextureData>(SavedTextureData{1, 1, UserCreatedTexturesManager::Save("tiger")});
  // The drawings tell three cases apart: nullptr for a plain item, a filled map for one with a
  // drawing, and an empty map for one taken out of a place.
  const auto equip = [](const auto& recipe, const char* option, const UserGeneratedSkinPartMap& drawings) {
    recipe->Equip(CharacterRecipe::GetOptionDefinition(option), drawings);
  };
  for (int i = 0; slots()->EmptySlotExists(); ++i) {
    const Shared<CharacterRecipe> recipe = MakePerson(game, i);
    equip(recipe, "SnowCoat", nullptr);
    equip(recipe, "FacePaint", {{"Face", tiger}});
    equip(recipe, "WornCrown", {});  // out of a place
  }
  const List<std::string> everybody = DataOf(game)->Characters.Keys();

  Refund("dress_up");
  Refund("winter_wear");
  game->GetRefundManager()->TryHandleRefunds();
  game.KillAndRestart();
  const int left = DataOf(game)->Characters.Count();
  const int gone = everybody.Count() - left;
  // At least two must wait, or the comparison of their order at the end would show little.
  CHECK(gone > 1);
  CHECK(DataOf(game)->PropsThatNeedRespawning.Count() == gone);  // the crowns

  // Neither the slot freed by this deletion nor one won by a video calls anybody back, so the
  // count just drops by one.
  game->GetSaveGameManager()->DeleteCharacter("Made0", nullptr);
  game->GetInventoryManager()->AddCharacterSlotFromRewardedVideo();
  game->GetInventoryManager()->RecalculateItems();
  CHECK(DataOf(game)->Characters.Count() == left - 1);

  // Holds the count at the last change event. It matches only if the people are back before
  // listeners are told, and stays 0 if no event comes.
  int heard = 0;  // by a screen, of people
  const auto listening =
      game->GetInventoryManager()->OnInventoryChanged.Add([&] { heard = DataOf(game)->Characters.Count(); });
  const char* top = "SnowCoat";
  SUBCASE("with their coats") {
    // With both packs back the coat can be worn again, so the expected top stays as it is.
    give("winter_wear");
    give("dress_up");
  }
  SUBCASE("without them, by a gift code") {
    // The award brings slots but no coat, so they return in a shirt instead.
    top = "Tshirt";
    game->GetInventoryManager()->OnItemsAwarded({"DressUpCharacterSlots"});
  }
  everybody.Remove("Made0");
  CHECK(heard == everybody.Count());
  game.KillAndRestart();
  CHECK(DataOf(game)->Characters.Keys().Items() == everybody.Items());
  // The last one is the newest, and therefore one of those who had to wait.
  const auto look = DataOf(game)->Characters.Values().Last()->CharacterCustomization->CharacterRecipe->GroupIdToSlot;
  CHECK(look["Top"]->OptionDefinitionId == top);
  CHECK(UserCreatedTexturesManager::Load(look["FacePaint"]->UserGeneratedSkinParts["Face"]->Hash) == "tiger");
  // The crown was listed for respawning in its place, so its wearer must not bring back a second
  // one.
  CHECK(!look["Headwear"]->Equipped);
}

// The saved number is 4 in both cases. With videos all four count and the limit is reached;
// without them they add nothing, and no more can be won.
TEST("slots that were won by videos count only where there are videos, and up to the configured number") {
  bool hasVideos = true;
  SUBCASE("with videos") {}
  SUBCASE("without") { hasVideos = false; }

  TestGame game({.StoreGroup = hasVideos ? "googleplay" : "amazon"});
  const auto slots = game->GetCharacterSlotsManager();
  const int free = slots->GetAmountOfUnlockedCharacterSlots();
  CHECK(slots->CanUnlockCharacterWithRewardedVideo() == hasVideos);
  DataOf(game)->RewardedVideoCharacterSlots = 4;
  CHECK(slots->GetAmountOfUnlockedCharacterSlots() == free + (hasVideos ? 4 : 0));
  CHECK(!slots->CanUnlockCharacterWithRewardedVideo());
}

}  // namespace Testing::RefundTest
