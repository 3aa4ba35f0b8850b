/*
 * Checks that the framework's event classes put their arguments into the right slots, by comparing
 * the JSON line each one produces. Events sent on demand give an empty line unless their group is
 * active, so the active groups are set before such an event is created.
 */
#include "game/platform/events/AdEvents.h"
#include "game/platform/events/PerformanceEvents.h"
#include "game/platform/events/PurchaseEvents.h"
#include "game/platform/events/ServiceEvents.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Test.h"

namespace Corvane::Enterprise::FrameworkEventsTest {

using namespace Testing;

/// Ids and slots: the line up to its stamp.
std::string HeadOf(const IBqEvent& event) {
  // The stamp starts at "wifi" and changes with clock and network, so it is cut off. An event that
  // isn't sent has no such mark: find then gives npos, and the empty line comes back whole.
  const std::string line = LineOf(event);
  return line.substr(0, line.find(R"(,"wifi")"));
}

TEST("The framework's events fill their slots") {
  // The session, user-state, adjust-info and error events below appear although their groups are
  // not listed here.
  BigQueryEventBuilder::SetActiveGroupIds({"mpl-events", "performance"});

  CHECK(HeadOf(SessionNewSessionFirstRun::Create(0)) == R"({"gid":"session","eid":"new-session","res":0)");
  CHECK(HeadOf(SessionNewSessionConsecutiveRun::Create(900, 2, 700)) ==
        R"({"gid":"session","eid":"new-session","res":900,"p3":2,"p4":700)");
  CHECK(HeadOf(UserStateRestore::Create(UserStateRestore::RestoreTypeEnum::NewRemote, 5)) ==
        R"({"gid":"user-state","eid":"restore","p2":"new-remote","p4":5)");
  CHECK(HeadOf(AdjustInfoRewardsAdjust::Create("[]")) == R"({"gid":"adjust-info","eid":"rewards-adjust","data":"[]")");
  // Null data leaves the slot out here, whereas the error event below writes it as the text
  // "null".
  CHECK(HeadOf(AdjustInfoAdjustFailed::Create(nullptr)) == R"({"gid":"adjust-info","eid":"adjust-failed")");
  CHECK(HeadOf(ErrorError::Create(nullptr)) == R"({"gid":"error","eid":"error","data":"null")");

  const auto resolution = MplEventsPopupResolution::ResolutionEnum::NotAllowedTransition;
  // The data is an object turned into text inside the line, hence the escaped quotes. The state
  // that was not given is still written, as null.
  CHECK(
      HeadOf(MplEventsPopupResolution::Create(PopupIdEnum::GameSpecific, resolution, "x", MakeShared<MplData>("A"))) ==
      R"({"gid":"mpl-events","eid":"popup-resolution","p1":"gameSpecific","p2":"notAllowedTransition","p5":"x",)"
      R"("data":"{\"fromStateName\":\"A\",\"toStateName\":null}")");

  // Fields left unset are written too, numbers as 0 and texts as null, and "bT" is filled in
  // without being set here. Small fractions such as 0.0001 keep their plain decimal form.
  auto loading = MakeShared<AppLoadingPerformanceData>();
  loading->A = 16.5;
  loading->SD = 0.0001;
  loading->IFl = true;
  CHECK(
      HeadOf(PerformanceAppLoadingTime::Create("Map", loading)) ==
      R"({"gid":"performance","eid":"app-loading-time","p1":"Map","data":"{\"bT\":\"Release\",\"a\":16.5,\"sC\":0,)"
      R"(\"m\":0,\"hLc30\":0,\"hLc70\":0,\"sD\":0.0001,\"qS\":null,\"oV\":null,\"bN\":null,\"dM\":null,\"iFl\":true}")");
}

TEST("The outcome of a purchase is always sent, its click only on demand") {
  CHECK(HeadOf(ShopItemItemComplete::Create("Shop", "farm", TriggerEnum::Auto)) ==
        R"({"gid":"shop-item","eid":"item-complete","p1":"Shop","p2":"farm","p5":"auto")");
  // The shop-item group isn't active yet, so a line from these two shows that they don't depend on
  // it. The click needs the group, and is created anew after the group is activated because the
  // choice is made at creation.
  CHECK(LineOf(ShopItemItemFail()) != "");
  CHECK(LineOf(ShopItemItemPending()) != "");
  CHECK(LineOf(ShopItemItemClick()) == "");

  BigQueryEventBuilder::SetActiveGroupIds({"shop-item"});
  CHECK(LineOf(ShopItemItemClick()) != "");
}

}  // namespace Corvane::Enterprise::FrameworkEventsTest
