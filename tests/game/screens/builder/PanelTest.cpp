/*
 * Opens the builder's panel in a running town, drives it with taps on object paths, and compares
 * what the panel, its active tab and its scrolling list report. OpenPanel finishes the tutorial,
 * enters the house and opens the builder while it is constructed, so a test starts with a settled
 * panel. Its getters all go through Panel, which is fetched anew at each opening, so they follow
 * the current visit. Lists glide and sheets slide over time, so the waits decide whether a check
 * sees the middle of a movement or its end.
 */
#include "engine/graphics/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/lists/CellView.h"
#include "game/data/shop/IapOfferData.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/screens/builder/BuilderIapTab.h"
#include "game/screens/builder/BuilderListView.h"
#include "game/screens/builder/BuilderOptionElement.h"
#include "game/screens/builder/BuilderOptionsTab.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/screens/builder/BuilderState.h"
#include "game/screens/builder/BuilderSubcategoryButton.h"
#include "game/screens/builder/DisplayableDataStorage.h"
#include "game/screens/builder/drag/DraggableOptionElement.h"
#include "tests/support/Town.h"

namespace PanelTest {

using namespace Testing;

/// The builder's panel over the child's own house.
struct OpenPanel : Town {
  explicit OpenPanel(Setup setup = {}) : Town(std::move(setup)) {
    (*this)->GetFtueManager()->FinishBuilderTutorial();
    Enter("Scene-OwnHouse-Background");
    Open();
  }

  // Must run again after Close(), because Panel would otherwise still point to the panel of the
  // earlier visit.
  void Open() {
    GetLocation()->OpenBuilder();
    Settle();
    Panel = GetFront().As<BuilderState>()->GetPanel();
    Wait(0.5);
  }
  void Close() {
    PressBack();
    Settle();
  }
  /// Taps, and waits for what slides.
  void Choose(std::string_view path) {
    Tap(path);
    Wait(0.4);
  }

  Ref<RecyclingList> GetScroller() const { return Panel->GetListView()->GetScroller(); }
  Shared<BuilderOptionsTab> GetTab() const { return Panel->GetActiveTab().As<BuilderOptionsTab>(); }
  std::string GetLitSection() const { return *GetTab()->GetSubcategoryButtonGroup()->GetActiveButton()->GetId(); }

  Ref<BuilderPanel> Panel;
};

TEST("each section of a tab lies where its button leads to") {
  OpenPanel open;
  for (const auto tab : open.Panel->GetTabs()) {
    open.Panel->SwitchToSafe(tab, false);
    int sections = 0;
    for (const auto section : open.GetTab()->GetCategory()->GetSubcategories()) {
      if (section->GetOptions().IsEmpty()) continue;
      INFO(section->GetDefinition()->GetId());
      const float begin = open.GetScroller()->GetScrollPositionOf(section->GetMinDataIndex());
      // The counter goes up inside the check, which the count after the loop relies on. The first
      // filled section must start at 0 even if its button leads elsewhere; from the second on, the
      // start must equal the scroll position of the section's first cell.
      CHECK(section->GetMinY() == doctest::Approx(sections++ == 0 ? 0 : begin));
      CHECK(section->GetMaxY() > begin);
    }
    CHECK(sections >= 2);
  }
  // An index far past the data must throw and name itself, instead of giving some default size.
  CHECK_THROWS_WITH(open.Panel->GetListView()->GetCellViewSize(open.GetScroller(), 9999),
                    "Could not find value for index 9999!");
}

TEST("a pressed section stays lit while the list glides there, and tabs keep their places, also over a visit") {
  OpenPanel open;
  CHECK(open.GetLitSection() == "LivingRoomSection");
  open.Choose("Bar/BedroomSection");
  // Comes 0.4 seconds after the first press, while the list still glides, so it must change
  // nothing: the bedroom stays lit now and also a second later.
  open.Choose("Bar/KitchenSection");  // too early
  CHECK(open.GetLitSection() == "BedroomSection");
  Wait(1);
  CHECK(open.GetLitSection() == "BedroomSection");

  const float position = open.GetScroller()->GetScrollPosition();
  CHECK(position > 0);
  open.Choose("Tabs/Painting");
  // Each tab has its own position: this one was not scrolled yet, so it starts at the top and
  // doesn't take over the other's.
  CHECK(open.GetScroller()->GetScrollPosition() == 0);
  open.Choose("Tabs/Furnishing");
  CHECK(open.GetScroller()->GetScrollPosition() == doctest::Approx(position));

  open.Close();
  open.Open();
  CHECK(open.Panel->GetActiveTab()->GetId() == "Furnishing");
  CHECK(open.GetScroller()->GetScrollPosition() == doctest::Approx(position));
  CHECK(open.GetLitSection() == "BedroomSection");
}

TEST("a hidden panel gives nothing out, and a tap at the edge brings it back") {
  OpenPanel open;
  CHECK(open.Panel->GetInteractable());
  open.Tap("Sheet/Toggle");
  // Two steps are too few for the slide to end, so this proves that the panel stops taking input
  // when the hiding begins.
  Step(2);
  CHECK(!open.Panel->GetInteractable());
  Wait(0.5);
  CHECK(open.Panel->GetAnimatedStateManager()->GetIsInactive());
  CHECK(!open.Panel->GetInteractable());
  open.Choose("Panel/Edge");
  CHECK(open.Panel->GetInteractable());
  // The edge is there to be tapped just while the panel is hidden; once it is back, the object
  // can't be found.
  CHECK(!Scene::Find("Panel/Edge"));
}

TEST("a locked option offers its video, or a lock while there is none, and can't be dragged") {
  for (const bool isOnline : {true, false}) {
    SUBCASE(isOnline ? "online" : "offline") {
      OpenPanel open({.IsOnline = isOnline});
      int locked = 0, free = 0;
      for (const auto cell : open.Panel->GetComponentsInChildren<BuilderOptionElement>()) {
        if (!cell->IsVisible()) continue;
        const auto option = open.GetFront()
                                .As<BuilderState>()
                                ->GetDataStorage()
                                ->GetOptionDefinitionIdToOption()[cell->GetDefinition()->GetId()];
        const bool isLocked = !option->IsBought() && !option->IsRented();
        ++(isLocked ? locked : free);
        CHECK(cell->GetDraggableOptionElement()->IsEnabled() == !isLocked);
        CHECK(cell->GetTransform()->Find("Face/Lock")->GetOwner()->IsActive() == (isLocked && !isOnline));
        // Follows the locked state alone, so offline a locked cell has both Lock and Video
        // switched on, and online just Video.
        CHECK(cell->GetTransform()->Find("Face/Video")->GetOwner()->IsActive() == isLocked);
      }
      // Without both kinds among the visible cells, the checks in the loop would prove nothing
      // about one of them.
      CHECK(locked > 0);
      CHECK(free > 0);
    }
  }
}

TEST("a tab of packs lists the builder's offers once somebody adds it") {
  OpenPanel open;
  CHECK(!open.Panel->GetIapTab());
  open.Panel->AddIapTab();
  const Shared<BuilderIapTab> tab = open.Panel->GetIapTab();
  const List<Shared<IapOfferData>> offers =
      open->GetGamePurchaseManager()->GetStoreIapOfferData(IapStoreListingType::MiniStoreBuilder, true);
  tab->RepopulateData(offers);
  const auto getHeight = [&] { return open.GetScroller()->GetTransform().Cast<RectTransform>()->GetSize().y; };
  const float heightBelowSections = getHeight();
  open.Panel->SwitchToSafe(tab, true);
  Wait(0.4);
  CHECK(getHeight() > heightBelowSections + 100);
  // The list holds one cell more than there are offers, so with no offers it still has one.
  CHECK(open.GetScroller()->GetNumberOfCells() == offers.Count() + 1);
  // Compares two truths, so it also holds for an empty store: then row 0 must not count as seen.
  CHECK(tab->GetSeenRows().contains(0) == !offers.IsEmpty());

  open.Choose("Tabs/Furnishing");
  CHECK(open.GetTab());
  CHECK(getHeight() == heightBelowSections);
}

}  // namespace PanelTest
