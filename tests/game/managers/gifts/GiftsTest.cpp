/*
 * Checks daily and limited-time gifts through the whole game, from the claim to the item in the
 * inventory. The time of the last claim and the ids of claimed gifts are in the saved data, so
 * most tests restart the game and look again. Waiting times are moved with the test clock or by
 * writing the saved claim time directly.
 */
#include "engine/core/Clock.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/managers/gifts/LimitedTimeGiftManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"

namespace Testing::GiftsTest {

// Asks the inventory and not the gift managers, so a claim that was recorded without giving its
// item is noticed. The gift needs at least one reward.
bool Has(const TestGame& game, Ref<GiftDefinition> gift) {
  return game->GetInventoryManager()->GetItemStatus(gift->GetGiftRewards().First()).IsAvailable;
}

TEST("a gift comes 24 hours after the last claim, over restarts, while they last") {
  // Local time is five hours behind UTC, so mixing the two in the claim time would shift the wait
  // and fail the checks below.
  Clock::UseVirtual(Clock::GetUtcNow(), 1.0 / 60, TimeSpan::FromHours(-5));
  TestGame game;
  // Fetched on each call, because a restart brings a new game with new managers.
  const auto gifts = [&] { return game->GetDailyGiftsManager(); };
  const int count = gifts()->GetValidGifts().Count();
  Ref<GiftDefinition> gift;
  // An update has withdrawn it since; that costs no other.
  game->GetPersistentDataManager()->GetDiskSavedUserData()->DailyGiftsData->ClaimedDailyGiftIds.Add("Withdrawn");

  REQUIRE(gifts()->TryGetNextUnclaimedGiftDefinition(gift));
  CHECK(!Has(game, gift));
  PostedEvents posted;
  gifts()->ClaimNextGift();
  CHECK(Has(game, gift));
  CHECK(posted.Take().find("\"p1\":\"" + *gift->GetId() + "\",\"p3\":1") != std::string::npos);

  game.Restart(24 * 3600 - 60);
  // One minute is missing from the day. The expected 55 with its tolerance leaves room for the
  // seconds that the start takes.
  CHECK(gifts()->GetNextGiftClaimRemainingTime().GetTotalSeconds() == doctest::Approx(55).epsilon(0.1));
  CHECK(!gifts()->IsClaimableGiftAvailable());
  CHECK_THROWS_WITH(gifts()->ClaimNextGift(), "Time for next gift hasn't came!");
  Clock::Sleep(60);
  // Each pass claims one gift, checks that a second is refused on the same day, and moves the
  // manager's own time on by a day. It ends when no gift is left.
  while (gifts()->IsClaimableGiftAvailable()) {
    gifts()->ClaimNextGift();
    CHECK(!gifts()->IsClaimableGiftAvailable());
    gifts()->DebugIncrementMockedTimeDelta(TimeSpan::FromDays(1));
  }
  CHECK(gifts()->GetClaimedGiftCount() == count);
  // A day was added after the last claim, so the refusal is for want of a gift and not for time.
  // The saved id without a gift isn't in the claimed count either.
  CHECK_THROWS_WITH(gifts()->ClaimNextGift(), "Next gift is not defined!");
  CHECK(gifts()->GetLastClaimedGifts(2).Items() ==
        std::vector{gifts()->GetValidGifts()[count - 2], gifts()->GetValidGifts()[count - 1]});
}

TEST("a gift that was taken while the clock was ahead counts as taken when it is right again, once") {
  TestGame game;
  const auto secondsLeft = [&] {
    return game->GetDailyGiftsManager()->GetNextGiftClaimRemainingTime().GetTotalSeconds();
  };
  const auto takeTenYearsAhead = [&] {
    game->GetPersistentDataManager()->GetDiskSavedUserData()->DailyGiftsData->LastDailyGiftClaimTime =
        Clock::GetUtcNow().ToLocalTime() + TimeSpan::FromDays(3652);
  };
  constexpr double day = 24 * 3600;

  takeTenYearsAhead();
  game.Restart();
  // The future claim time is replaced by the present one at the start, so a full day is left and
  // not ten years.
  CHECK(secondsLeft() == doctest::Approx(day).epsilon(0.001));
  game.KillAndRestart(day / 2);
  // Half a day later half is left. The corrected time was therefore saved, and the correction
  // isn't made a second time.
  CHECK(secondsLeft() == doctest::Approx(day / 2).epsilon(0.001));

  takeTenYearsAhead();
  // Coming back from a pause makes the same correction as a start.
  game.Pause();
  CHECK(secondsLeft() == doctest::Approx(day).epsilon(0.001));
}

TEST("a gift that was claimed out of turn is not given again") {
  TestGame game;
  const Text first = game->GetDailyGiftsManager()->GetValidGifts()[0]->GetId();
  const Text third = game->GetDailyGiftsManager()->GetValidGifts()[2]->GetId();
  game->GetDailyGiftsManager()->DebugSetNextUnclaimedGiftDefinition(game->GetDailyGiftsManager()->GetValidGifts()[2]);
  game->GetDailyGiftsManager()->ClaimNextGift();

  game.Restart();
  // Three are asked for but one has been claimed, so the list is shorter. The claimed gift has
  // moved ahead in the order, which pushes the former first from index 0 to 1.
  CHECK(game->GetDailyGiftsManager()->GetLastClaimedGifts(3).Last()->GetId() == third);
  CHECK(game->GetDailyGiftsManager()->GetValidGifts()[1]->GetId() == first);
}

TEST("a limited-time gift is claimed once, and only while it is offered or by its code") {
  TestGame game;
  const auto gifts = game->GetLimitedTimeGiftManager();
  const auto welcome = gifts->GetGiftDefinitions()[0];
  const auto notOffered = gifts->GetGiftDefinitions()[1];

  CHECK(gifts->ClaimFirstAvailableGift() == welcome);
  CHECK(Has(game, welcome->GetGiftDefinition()));
  CHECK(!gifts->ClaimFirstAvailableGift());
  CHECK(!Has(game, notOffered->GetGiftDefinition()));
  // Claiming a given gift doesn't ask whether it is on offer, which ClaimFirstAvailableGift does.
  gifts->ClaimGift(notOffered);
  CHECK(Has(game, notOffered->GetGiftDefinition()));

  game.Restart();
  CHECK(!game->GetLimitedTimeGiftManager()->CanClaimAnyLimitedTimeGift());
}

}  // namespace Testing::GiftsTest
