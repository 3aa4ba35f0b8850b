/*
 * Runs a list of a thousand numbered cells and checks which ones exist, where they lie and how
 * jumps end. The list asks its source for the count, the sizes and the cells, and the source takes
 * cells back from the list by template, so cells are reused rather than made anew.
 * BuildNumberedList connects the two and reloads, which fills the view. The later tests interfere
 * from within those calls, where the list is in the middle of its own work. Ranges of cells
 * exclude their end.
 */
#include "engine/ui/lists/RecyclingList.h"

#include "engine/core/Format.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/lists/ScrollView.h"
#include "tests/engine/ui/UiStage.h"

using namespace Engine;
using namespace Testing;

namespace Testing {

/// Cells of 90 and 190 units in turn, each named by its index.
class NumberedCells : public Component, public ICellSource {
 public:
  int Count = 1000;
  // These two hooks let a test act while the list is waiting for its source's answer.
  std::function<void()> WhileCounting;
  std::function<void(int dataIndex)> WhileFilling;

  int GetNumberOfCells(Ref<RecyclingList>) override {
    if (WhileCounting) WhileCounting();
    return Count;
  }
  float GetCellViewSize(Ref<RecyclingList>, int dataIndex) override { return dataIndex % 2 ? 190 : 90; }
  Ref<CellView> GetCellView(Ref<RecyclingList> list, int dataIndex) override {
    const Ref<CellView> cell = list->GetCellView(dataIndex % 2 ? _large : _small);
    // The large template is on layer 1 and the small one on 0, so the layer tells whether a reused
    // cell came from the right template.
    CHECK(cell->GetOwner()->GetLayer() == dataIndex % 2);
    cell->GetOwner()->SetName(Format("Cell{0}", dataIndex));
    // Runs last, when the cell is already taken and named, so a hook that throws leaves the list
    // with a cell it never received.
    if (WhileFilling) WhileFilling(dataIndex);
    return cell;
  }

 private:
  Ref<CellView> _small;
  Ref<CellView> _large;

  FIELDS(Component, _small, _large)
};

REGISTER(NumberedCells)

}  // namespace Testing

namespace {

/// Fills the screen. Cell 2n begins at 20 + 300n.
Ref<RecyclingList> BuildNumberedList(std::string_view axes = "Vertical") {
  // Doubled braces are literal ones for Format, and only {0} is replaced. The two templates are
  // inactive siblings of the list, not its children, so CountCellsOf doesn't count them.
  BuildCanvas(Format(R"({{"name": "Small", "active": false, "components": [{{"is": "CellView"}}]}},
    {{"name": "Large", "active": false, "layer": 1, "components": [{{"is": "CellView"}}]}},
    {{"name": "List", "from": "templates/ui/list", "components": [
      {{"is": "ScrollView", "axes": "{0}"}},
      {{"is": "RecyclingList", "padding": [5, 30, 15, 20], "spacing": 10}},
      {{"add": true, "is": "NumberedCells", "small": "#Small", "large": "#Large"}}]}})",
                     axes));
  const Ref<RecyclingList> list = Named<RecyclingList>("List");
  list->SetSource(Named<NumberedCells>("List"));
  // The source is set before the reload, which is what asks it for cells.
  list->ReloadData();
  return list;
}

int CountCellsOf(Ref<RecyclingList> list, Inactive inactive) {
  // Inactive::Include also counts the cells kept for reuse, Inactive::Skip only those on show.
  return list->GetComponentsInChildren<CellView>(inactive).Count();
}

}  // namespace

TEST("a list makes only the cells in view, and uses them again") {
  const Ref<RecyclingList> list = BuildNumberedList();
  // Cell 3 begins at 420 and cell 4 at 620, beyond the 600 units in view, so the cells are 0 to 3.
  CHECK(list->GetActiveRange() == CellRange{0, 4});
  // The padding leaves 1000 - 5 - 15 = 980 across, and the top one puts the cell at 600 - 20 - 90
  // = 490.
  CHECK(PlaceOf("Cell0") == "5 490 980 90");
  CHECK(PlaceOf("Cell1") == "5 290 980 190");

  std::string changes;
  Connection watching = list->OnCellVisibilityChanged.Add(
      [&](Ref<CellView> cell) { changes += Format("{0}{1} ", cell->IsShown() ? '+' : '-', cell->GetDataIndex()); });
  list->SetScrollPosition(115);
  // Cell 0 ends at 110, before 115, and cell 4 begins at 620, before 715. Cell 5 begins at 720 and
  // isn't made yet.
  CHECK(changes == "-0 +4 ");
  CHECK_FALSE(list->FindCellView(0));
  watching.Disconnect();

  // Steps of 170 pass through many different sets of cells. If cells weren't reused, the count
  // below would far exceed 6.
  for (float position = 0; position < 20000; position += 170) list->SetScrollPosition(position);
  list->ReloadData(1);
  // A reload at 1 goes to the very end, where the bottom padding of 30 remains below the last
  // cell.
  CHECK(PlaceOf("Cell999") == "5 30 980 190");
  CHECK(list->GetNormalizedScrollPosition() == 1);
  CHECK(CountCellsOf(list, Inactive::Include) <= 6);

  Named<NumberedCells>("List")->Count = 2;
  // Two cells with their padding take 340 units, less than the view, so the list stays at its
  // beginning whatever position is asked for.
  list->ReloadData(0.5f);
  CHECK(PlaceOf("Cell0") == "5 490 980 90");
  CHECK(CountCellsOf(list, Inactive::Skip) == 2);

  list->ClearAll();
  Step();
  CHECK(CountCellsOf(list, Inactive::Include) == 0);
}

TEST("a list follows a new size and a new padding before the frame is drawn") {
  const Ref<RecyclingList> list = BuildNumberedList();
  // The lower edge rises to 400, which leaves a view of 200 units. Cell 0 spans 150 to 240 under
  // the new padding, and cell 1 would begin at 250.
  list->GetRectTransform()->SetOffsetMin({0, 400});
  list->SetPadding({0, 0, 0, 150});
  Step();
  CHECK(list->GetActiveRange() == CellRange{0, 1});
  CHECK(PlaceOf("Cell0") == "0 360 1000 90");
}

TEST("a sideways list can run from the right") {
  const Ref<RecyclingList> list = BuildNumberedList("Horizontal");
  CHECK(PlaceOf("Cell1") == "105 30 190 550");

  list->SetRunsFromRight(true);
  list->ReloadData();
  // The layout is mirrored, padding included: the 5 now lies on the right, so cell 1 begins 105
  // from there and ends at 895.
  CHECK(PlaceOf("Cell1") == "705 30 190 550");
  list->JumpToDataIndex(200, {.IncludesSpacing = false});
  // Without the spacing the cell touches the right edge, 910 + 90 = 1000. It keeps that place when
  // the view then narrows from the left.
  CHECK(PlaceOf("Cell200") == "910 30 90 550");
  CHECK(list->GetActiveRange().First == 200);
  list->GetRectTransform()->SetOffsetMin({400, 0});
  Step();
  CHECK(PlaceOf("Cell200") == "910 30 90 550");
}

TEST("a jump eases to its cell") {
  const Ref<RecyclingList> list = BuildNumberedList();
  list->JumpToDataIndex(200, {.Seconds = 1});
  Wait(0.25);
  CHECK(list->GetScrollPosition() > 0);
  // The target is near 30000, so being below 1000 after a quarter of the time shows that the
  // movement starts slowly.
  CHECK(list->GetScrollPosition() < 1000);
  Wait(0.8);
  // A jump includes the spacing by default, so the cell stops 10 below the top: 600 - 10 - 90 =
  // 500.
  CHECK(PlaceOf("Cell200") == "5 500 980 90");

  list->JumpToDataIndex(501, {.ViewOffset = 0.5f, .CellOffset = 0.5f});
  // The middle of the cell meets the middle of the view: 300 - 95 = 205.
  CHECK(PlaceOf("Cell501") == "5 205 980 190");
  // There are only 1000 cells, so an index beyond them goes to the end of the range.
  list->JumpToDataIndex(5000);
  CHECK(list->GetScrollPosition() == list->GetScrollRange());
}

TEST("every jump reports its end once, however it ends") {
  const std::tuple<const char*, void (*)(Ref<RecyclingList>), JumpEnd> cases[] = {
      {"left alone", [](Ref<RecyclingList>) {}, JumpEnd::Arrived},
      {"stopped", [](Ref<RecyclingList> list) { list->StopJump(); }, JumpEnd::Interrupted},
      {"another jump", [](Ref<RecyclingList> list) { list->JumpToDataIndex(3, {.Seconds = 1}); }, JumpEnd::Interrupted},
      {"a position", [](Ref<RecyclingList> list) { list->SetScrollPosition(0); }, JumpEnd::Interrupted},
      {"a reload", [](Ref<RecyclingList> list) { list->ReloadData(); }, JumpEnd::Interrupted},
      {"a finger",
       [](Ref<RecyclingList>) {
         Slide(Press({500, 100}), {0, 100}, 2);
       },
       JumpEnd::Interrupted},
      {"a listener fails",
       [](Ref<RecyclingList> list) {
         list->GetScrollView()
             ->OnScrolled
             .Add([list] {
               // Throws only once the jump counts as over, which is at its last scroll. The end
               // must be reported as Arrived all the same.
               if (!list->IsJumping()) throw InvalidOperationError("no arrow");
             })
             .Keep();
         Wait(0.5);
         ExpectError("no arrow");
       },
       JumpEnd::Arrived},
      {"switched off", [](Ref<RecyclingList> list) { list->GetOwner()->SetActive(false); }, JumpEnd::Interrupted},
      {"destroyed", [](Ref<RecyclingList> list) { Destroy(list->GetOwner()); }, JumpEnd::Interrupted},
  };
  for (const auto& [name, disturb, expected] : cases) {
    CAPTURE(std::string(name));
    const Ref<RecyclingList> list = BuildNumberedList();
    std::vector<JumpEnd> ends;
    list->JumpToDataIndex(100, {.Seconds = 0.5f, .OnEnded = [&](JumpEnd end) { ends.push_back(end); }});
    Wait(0.2);
    disturb(list);
    Wait(0.5);
    // Closing comes before the check, so that an end reported a second time while the scene goes
    // would be counted too.
    Scene::Close();
    CHECK(ends == std::vector{expected});
  }
}

TEST("a source that fails, reloads or destroys the list while it fills a cell harms nobody") {
  const Ref<RecyclingList> list = BuildNumberedList();
  const Ref<NumberedCells> source = Named<NumberedCells>("List");
  const auto scrollInto = [&](std::function<void()> mischief) {
    // The hook keeps its own copy of the mischief, since it can run after scrollInto has returned.
    source->WhileFilling = [mischief](int dataIndex) {
      if (dataIndex == 21) mischief();
    };
    // Cell 20 begins at exactly 3020, so cells 20 to 23 come into view and 21 fails with others
    // still to be filled.
    list->SetScrollPosition(3020);
    Step();
  };

  SUBCASE("fails") {
    scrollInto([] { throw InvalidOperationError("no picture"); });
    ExpectError("no picture");
    // The cells after the failed one are filled nonetheless, and the count of 4 after scrolling
    // back shows that no stray cell stays active.
    CHECK(list->FindCellView(23));
    list->SetScrollPosition(0);
    CHECK(CountCellsOf(list, Inactive::Skip) == 4);
  }
  SUBCASE("reloads") {
    scrollInto([&] {
      source->Count = 3;
      list->ReloadData();
    });
    // The reload from within wins: the outer fill must not go on with the cells it had planned.
    CHECK(list->GetActiveRange() == CellRange{0, 3});
    CHECK(CountCellsOf(list, Inactive::Skip) == 3);
  }
  SUBCASE("destroys") {
    scrollInto([] { DestroyNow(Scene::Find("Screen")); });
    CHECK_FALSE(list);
  }
}

TEST("a source may settle the layout while the list reloads to fewer cells") {
  const Ref<RecyclingList> list = BuildNumberedList();
  const Ref<NumberedCells> source = Named<NumberedCells>("List");
  list->SetScrollPosition(3020);
  source->Count = 2;
  // Settling the layout here reaches the list again while it still stands at cell 20 but has only
  // two cells. The hook below checks that none of the old indices is asked for.
  source->WhileCounting = &Layout::SettleAll;
  source->WhileFilling = [](int dataIndex) { CHECK(dataIndex < 2); };
  list->ReloadData();
  CHECK(CountCellsOf(list, Inactive::Skip) == 2);
}

TEST("a position that is no number counts as the beginning") {
  const Ref<RecyclingList> list = BuildNumberedList();
  list->ReloadData(NAN);
  CHECK(list->GetActiveRange() == CellRange{0, 4});
}
