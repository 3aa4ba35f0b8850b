#include "engine/core/Format.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/data/shop/IapConfig.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestPhone.h"

namespace Testing::RefundTest {

Shared<DiskSavedUserData> DataOf(const TestGame& game) {
  return game->GetPersistentDataManager()->GetDiskSavedUserData();
}

void Refund(const Text& suffix) {
  Receive("_OnIapRefundReceived",
          *ApplicationConfig::Instance()->_iapConfig->GetIapPacksGroup()->GetIapPackByIdSuffix(suffix)->Id);
}

TEST("a refund takes slots back at once, and the newest characters at the next repair, also when the battery dies") {
  TestGame game;
  const auto slots = [&] { return game->GetCharacterSlotsManager(); };
  const int free = slots()->GetAmountOfUnlockedCharacterSlots();
  game->GetRefundManager()->TryHandleRefunds();
  CHECK_THROWS_WITH(slots()->GetFirstUserCreatedCharacter(), "No custom characters found");

  for (const char* suffix : {"dress_up", "starter_bundle"}) {
    DataOf(game)->SerializedCompletedNonConsumableIapSuffixes.Set(suffix, true);
  }
  game->GetInventoryManager()->RecalculateItems();
  REQUIRE(slots()->GetAmountOfUnlockedCharacterSlots() > free);
  for (int i = 0; slots()->EmptySlotExists(); ++i) {
    const auto character = MakeShared<SavedProp>();
    character->CharacterCustomization = MakeShared<SavedCharacterCustomizationTag>();
    character->CharacterCustomization->CharacterRecipe = MakeShared<CharacterRecipe>();
    character->CharacterCustomization->CharacterRecipe->CreatedByUser = true;
    character->CharacterCustomization->CharacterRecipe->CreatedAt = TimeSpan(i);
    DataOf(game)->Characters.Add(Format("Made{0}", i), character);
  }

  int refunds = 0;
  const auto listening = game->GetRefundManager()->OnRefund.Add([&] { ++refunds; });
  Receive("_OnIapRefundReceived", "no.such.pack");
  Refund("starter_bundle");
  CHECK(slots()->GetAmountOfUnlockedCharacterSlots() > free);  // the pack was also bought alone
  Refund("dress_up_sale");
  CHECK(refunds == 3);
  CHECK(slots()->GetAmountOfUnlockedCharacterSlots() == free);

  game.KillAndRestart();
  CHECK(slots()->GetAmountOfUnlockedCharacterSlots() == free);
  CHECK(slots()->GetAmountOfPopulatedCharacterSlots() > free);
  game->GetRefundManager()->TryHandleRefunds();
  game.KillAndRestart();
  CHECK(slots()->GetAmountOfPopulatedCharacterSlots() == free);
  CHECK(slots()->GetFirstUserCreatedCharacter().first == "Made0");
  CHECK(!DataOf(game)->ShouldHandleRefund);
}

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
