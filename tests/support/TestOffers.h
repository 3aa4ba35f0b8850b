#pragma once

#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "engine/scene/Scene.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/shop/tiles/IapPackView.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"
#include "tests/support/TestShop.h"

namespace Testing {

/// A TestShop for the screens that show offers: every pack has a picture, and a blank screen stands for the world map.
class TestOffers : public TestShop {
 public:
  explicit TestOffers(const Options& options = {}) : TestShop(options) {
    const auto shipped = Assets::Load<IapOfferLocalData>("catalogs/packs/dress-up-offer");
    for (const Ref<WorldIapPack> pack : IapPacks::GetAll())
      pack->_iapOfferLocalData->_iapOfferSpriteData = shipped->_iapOfferSpriteData;
    Map = ReplaceByBlank(SceneSM::Base::WorldMapState);
    Show(SceneSM::Base::WorldMapState);
  }

  Shared<IapOfferData> GetOffer(const Text& suffix) const {
    Shared<IapOfferData> offer;
    REQUIRE(GetPurchases()->TryGetIapOfferData(IapPacks::FindBySuffix(suffix), offer));
    return offer;
  }

  /// Those on the screen in front that have a buy button, or else those that have none.
  List<Ref<IapPackView>> GetTiles(bool forSale = true) const {
    List<Ref<IapPackView>> tiles = GetFront()->GetComponentsInChildren<IapPackView>();
    tiles.RemoveAll([&](Ref<IapPackView> tile) { return forSale != (FindButton(tile, "Buy") != nullptr); });
    return tiles;
  }
  std::string GetTileSuffixes(bool forSale = true) const {
    List<Shared<IapOfferData>> offers;
    for (const Ref<IapPackView> tile : GetTiles(forSale)) offers.Add(tile->GetIapOfferData());
    return SuffixesOf(offers);
  }

  /// Runs the action of the button "Buy" or "Details" of that offer's tile, wherever it is scrolled to, and settles.
  void Press(const Text& suffix, std::string_view button) {
    for (const Ref<IapPackView> tile : GetFront()->GetComponentsInChildren<IapPackView>()) {
      const Ref<ButtonUI> found = FindButton(tile, button);
      if (!found || tile->GetIapOfferData()->_worldIapPack->SuffixId != suffix) continue;
      found->GetStateAction().Invoke(GetFront(), tile->GetIapOfferData());
      return Settle();
    }
    FAIL("No button " << button << " for " << suffix);
  }

  void GoBack() {
    PressBack();
    Settle();
  }

  /// The events of one group since the last look, a line each: its id, then those of p1, p2, p5 and the listing that
  /// it has.
  std::string TakeEvents(std::string_view group = "iap-item") { return Summarize(Events.Take(), group); }
  static std::string Summarize(const std::string& lines, std::string_view group);

  Ref<BaseState> Map;
  PostedEvents Events;

 private:
  static Ref<ButtonUI> FindButton(Ref<IapPackView> tile, std::string_view name) {
    for (const Ref<ButtonUI> button : tile->GetComponentsInChildren<ButtonUI>()) {
      if (button->GetName() == name) return button;
    }
    return nullptr;
  }
};

}  // namespace Testing
