/*
 * Tests a scrolling list from its data to its edges: reloading, gliding, locking and fading. The
 * adapter supplies fifty rows and writes down what the list tells it, and the stage puts list,
 * adapter and a test asset manager together. Fifty rows of 100 units in a view of 600 can be
 * scrolled from 0 to 4400, and many expected numbers follow from that.
 */
#include "game/presentation/widgets/ListView.h"

#include "engine/ui/RectMask.h"
#include "game/managers/ManagerSystem.h"
#include "game/presentation/widgets/ScrollRectExtended.h"
#include "game/presentation/widgets/UiUtils.h"
#include "tests/engine/ui/UiStage.h"
#include "tests/game/platform/assets/AssetStage.h"

namespace ListViewTest {

using namespace Testing;
using namespace Corvane::World;

// Initialises itself as soon as it is created, so the stage can hand it data without a further
// call.
class PostcardList : public ListView {
 protected:
  void Created() override { InitializeInternal(); }

  FIELDS(ListView)
};

REGISTER(PostcardList)

/// Fifty rows of 100 units, which load the postcard that the data names.
struct Adapter : IListViewDataAdapter {
  using View = Ref<ListView>;
  int GetNumberOfCells(View, Ref<RecyclingList>) override { return 50; }
  float GetCellViewSize(View, Ref<RecyclingList>, int) override { return 100; }
  Ref<CellView> GetCellView(View view, Ref<RecyclingList> scroller, int) override {
    // The data source must hold exactly a const char*, as the string literals in this file do;
    // with another type the cast throws. Loading goes through the list's own loader, which ties
    // the asset to the list's data.
    view->GetAssetLoader()->Load<Postcard>(AssetReference::To(std::any_cast<const char*>(view->GetDataSource())));
    return ScrollerExtensions::GetCellView(scroller, Original);
  }
  // Remembers the place on behalf of the list and gives it back below, so that a reload can return
  // to it.
  void StoreNormalizedScrollPosition(View view) override { Place = view->GetScroller()->GetNormalizedScrollPosition(); }
  float GetNormalizedScrollPosition(View) override { return Place; }
  void HandleScrollViewPositionChanged(View, Vector2 position) override { LastPosition = position; }
  // Each entry ends with a space, so a test can compare the whole sequence of calls as one string.
  void SetUp(View) override { Told += "set-up "; }
  void TearDown(View) override { Told += "tear-down "; }
  void HandleScrollerDataReloaded(View) override { Told += "reloaded "; }
  void HandleSmoothScrollingAborted(View) override { Told += "aborted "; }
  void HandleSmoothScrollingCompleted(View) override { Told += "arrived "; }

  Ref<CellView> Original = MakeTemplate(R"({"components": [{"is": "CellView"}]})")->GetRoot()->GetComponent<CellView>();
  float Place = 0;
  Vector2 LastPosition;
  std::string Told;
};

struct Stage : AssetStage {
  Stage() : AssetStage({{"summer/card.json", R"({"is": "Postcard"})"}, {"winter/card.json", R"({"is": "Postcard"})"}}) {
    // The asset manager must be set before the list is built and begins to load.
    ManagerSystem::SetAssetManager(Manager);
    BuildCanvas(R"({"name": "List", "from": "templates/widgets/list", "components": [
      {"is": "PostcardList", "add": true, "scrollRect": "#", "scroller": "#"}]})");
    Step();
    View = Named<PostcardList>("List");
    View->SetDataSource("summer/card", Rows);
    // Forgets the calls made by the first data source, so that each test starts with an empty
    // record.
    Rows->Told = "";
  }
  float GetPosition() const { return View->GetScroller()->GetScrollPosition(); }

  Shared<Adapter> Rows = MakeShared<Adapter>();
  Ref<ListView> View;
};

TEST("The same data keeps its place and its pictures; new data gives the old ones up") {
  const Stage stage;
  stage.View->GetScroller()->SetScrollPosition(1100);
  stage.View->PerformDataReload(true);
  Step();
  CHECK(stage.GetPosition() == doctest::Approx(1100));
  // The normalised place counts from the bottom: 1 - 1100 / 4400 = 0.75.
  CHECK(stage.Rows->LastPosition.y == doctest::Approx(0.75));
  CHECK(stage.GetOpen() == Stage::Names{"summer"});
  Ref<CellView> cell;
  // The view shows 1100 to 1700, so row 12 at 1200 has a cell, while row 0 has none.
  CHECK(ScrollerExtensions::TryGetCellViewAtCellIndex(stage.View->GetScroller(), 12, cell));
  CHECK(!ScrollerExtensions::TryGetCellViewAtCellIndex(stage.View->GetScroller(), 0, cell));

  stage.View->SetDataSource("winter/card", stage.Rows);
  Step();
  // The first entry is from the reload above, which neither tears down nor sets up; only new data
  // does both.
  CHECK(stage.Rows->Told == "reloaded tear-down set-up reloaded ");
  CHECK(stage.GetOpen() == Stage::Names{"winter"});

  stage.View->UnloadData();
  // Unloading a second time must do no harm.
  stage.View->UnloadData();
  Step();
  CHECK(stage.GetOpen().empty());
  CHECK(stage.View->GetScrollRect()->GetContent()->GetChildCount() == 0);
}

TEST("A glide ends once: it arrives, or a reload or a finger aborts it") {
  const Stage stage;
  stage.View->ScrollTo(30);
  Wait(0.5);
  // Changing the target on the way is not an abort: only one "arrived" is told, at row 20 * 100 =
  // 2000.
  stage.View->ScrollTo(20);
  Wait(1.1);
  CHECK(stage.GetPosition() == doctest::Approx(2000));

  stage.View->ScrollTo(5);
  Wait(0.5);
  // The reload ends the first glide and the finger ends the second, so each gives one "aborted".
  stage.View->PerformDataReload(true);
  stage.View->ScrollTo(40);
  Slide(Press({500, 200}), {0, 100}, 5);
  // Long enough for a glide to finish, so one that secretly went on would report its arrival.
  Wait(1.1);
  CHECK(stage.Rows->Told == "arrived aborted reloaded aborted ");
  CHECK(!stage.View->IsSmoothScrolling());
}

TEST("A list that is locked under a finger stays, and lets go of it") {
  const Stage stage;
  const int finger = Press({500, 200});
  Slide(finger, {0, 100}, 5);
  const float reached = stage.GetPosition();
  // If the list hadn't moved at all, standing still later would prove nothing.
  REQUIRE(reached > 50);

  stage.View->GetScrollRect()->SetInteractable(false);
  Slide(finger, {0, 100}, 30);
  Lift(finger);
  CHECK(!stage.View->GetScrollRect()->IsDragging());
  // A new finger can't move the locked list either; the small tolerance allows for it settling.
  Slide(Press({500, 200}), {0, 200}, 5);
  CHECK(stage.GetPosition() == doctest::Approx(reached).epsilon(0.02));
}

TEST("Shadows and fades show only at the edges beyond which the list goes on") {
  const Stage stage;
  const Ref<RectMask> mask = Named<RectMask>("List");
  // Within about one unit of an end the list counts as being there. At 0.5 nothing lies above, so
  // the upper fade is pushed 24 units out of view; at 4399.5 the same happens to the lower one.
  const std::pair<float, Padding> cases[] = {
      {0.5f, {0, 0, 0, -24}}, {1.5f, {0, 0, 0, 0}}, {4398.5f, {0, 0, 0, 0}}, {4399.5f, {0, -24, 0, 0}}};
  for (const auto& [position, padding] : cases) {
    stage.View->GetScroller()->SetScrollPosition(position);
    bool top = false, bottom = false;
    UiUtils::GetShouldShowVerticalScrollShadows(stage.View->GetScrollRect(), top, bottom);
    UiUtils::MoveVerticalFalloffOffscreen(mask, top, bottom);
    CHECK(mask->GetPadding() == padding);
  }
  // The list still stands at 4399.5 from the last case, so a stretch up to 4400 just reaches into
  // view and one up to 4399 doesn't.
  CHECK(UiUtils::CheckOverlaps(stage.View->GetScrollRect(), 4300, 4400));
  CHECK(!UiUtils::CheckOverlaps(stage.View->GetScrollRect(), 4300, 4399));
  // Row 44 begins at 4400, the furthest the list can scroll; row 45 would need 4500.
  CHECK(!UiUtils::GetVerticalScrollingToDataIndexRequiresClamping(stage.View->GetScroller(), 44));
  CHECK(UiUtils::GetVerticalScrollingToDataIndexRequiresClamping(stage.View->GetScroller(), 45));
}

}  // namespace ListViewTest
