/*
 * Gives tests a shop screen with a small, known set of rows, and the means to drive it. The
 * constructor adds the rows to the default categories, which has to happen before Enter builds the
 * screen from them. The static helpers look the live components up in the scene at every call,
 * move a list or a simulated finger, and then step frames so that a test can read the result with
 * FindTile or Read.
 */
#pragma once

#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/shop/IapShopListingCategory.h"
#include "game/data/shop/IapShopListingCategoryConfig.h"
#include "game/screens/shop/IapShopState.h"
#include "game/screens/shop/lists/IapShopCategoryScroller.h"
#include "game/screens/shop/lists/IapShopNestedScrollers.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Templates.h"
#include "tests/support/TestOffers.h"

namespace Testing {

/// The shop screen over the tests' packs. Its categories are "MainStore", "MainStoreFeatured" and "MainStore" again.
class TestShopScreen : public TestOffers {
 public:
  explicit TestShopScreen(const Options& options = {}) : TestOffers(options) {
    const auto config = CatalogIndex::Instance()->GetIapShopListingCategoryConfig();
    const auto rows = FieldOf<List<Ref<IapShopListingCategory>>>(*config, "defaultShopListingCategories");
    // The text is pasted in behind "iapStoreListingType", so an entry can bring further fields
    // along: the last one closes its own value and then adds isTopRowCategory.
    for (const char* row : {R"("MainStore")", R"("MainStoreFeatured")", R"("Build")", R"("MainStore")",
                            R"("MainStore", "isTopRowCategory": true)"}) {
      rows.Add(ReadAsset<IapShopListingCategory>(Format(
          R"({{ "is": "IapShopListingCategory", "iapShopListingTypeLocalizationKey": "row", "iapStoreListingType": {0} }})",
          row)));
    }
  }

  void Enter(Shared<IapShopStateData> data = MakeShared<IapShopStateData>("test")) {
    Show(SceneSM::Dialog::IapShopState, data);
  }
  // Needs the shop in the scene, since the component that is found is used without a check.
  static void Reload() {
    Scene::FindComponent<IapShopState>()->ReloadIapOffersAndUi();
    Step(3);
  }

  static void SetSubscriptionGroup(const char* group) {
    Current::UserData()->SubscriptionAbTestData->_subscriptionAbTestType = group;
  }
  // The first match wins; null if there is none.
  static Shared<IapOfferConfiguration> GetConfiguration(const Text& suffix) {
    for (const auto& row : Current::Section(&World::ConfigQ::_iapConfiguration)->_iapOfferConfigurations) {
      if (row->_iapSuffixId == suffix) return row;
    }
    return nullptr;
  }

  static Ref<IapShopCategoryScroller> GetList() { return Scene::FindComponent<IapShopCategoryScroller>(); }
  static Ref<IapShopTopRowScroller> GetTopRow() { return Scene::FindComponent<IapShopTopRowScroller>(); }
  /// The list inside a row of the main list that is in sight.
  static Ref<RecyclingList> GetRow(int index) {
    // The index has to be that of a cell in sight, since its view is used without a check.
    return GetList()->GetScroller()->FindCellView(index)->GetComponentInChildren<RecyclingList>();
  }
  static void Scroll(Ref<RecyclingList> list, float position) {
    list->SetScrollPosition(position);
    Step(3);
  }
  /// Until the first category fills the middle of the screen.
  static void ScrollToFirstCategory() { Scroll(GetList()->GetScroller(), 640); }

  /// In shares of the screen. The finger rests before it lifts.
  static void Drag(Vector2 from, Vector2 firstStep, Vector2 to) {
    const int finger = InputFeed::PressFinger(from * Window::GetSize());
    Step();
    // The first step is in pixels, unlike the two ends. On a screen 1000 wide, from 0.5 with a
    // first step of 20 the finger jumps to 520; towards 0.1 it is at 310 when i is 5, and at 100
    // when i is 10.
    for (int i = 0; i <= 10; ++i) {
      const Vector2 start = from * Window::GetSize() + firstStep;
      InputFeed::MoveFinger(finger, start + (to * Window::GetSize() - start) * (i / 10.0f));
      Step();
    }
    Wait(0.5);
    InputFeed::LiftFinger(finger);
    Step(2);
  }

  // Null if no tile below the component shows that pack, which lets a test check that one is
  // absent.
  static Ref<IapPackView> FindTile(Ref<Component> within, const Text& suffix) {
    for (const Ref<IapPackView> tile : within->GetComponentsInChildren<IapPackView>()) {
      if (tile->GetIapOfferData()->_worldIapPack->SuffixId == suffix) return tile;
    }
    return nullptr;
  }
  /// All words that are switched on below it, with bars between them.
  static std::string Read(Ref<SceneElement> element) {
    std::string words;
    for (const Ref<Label> label : element->GetComponentsInChildren<Label>())
      words += (words.empty() ? "" : "|") + label->GetText();
    return words;
  }
};

}  // namespace Testing
