#pragma once

#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/managers/Current.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "tests/support/TestGame.h"

namespace Testing {

/// The real game with packs, gifts, sales and segments that are the tests' own, and a store that sells them.
///
///   farm 4.99 (farm_sale 2.49, farm_b 5.49): the map Farm, tractor     trio 9.99 (trio_1 7.99, trio_sale 6.99): the
///   castle 5.99: the map Castle                                              first three
///   hats 3.99 (hats_sale 2.99): crown, tractor, cap                    pair 7.49: farm and hats
///   toys 1.99: kite                                                    all 11.99: the mega bundle of the four
///   club 2.99: the subscription
///
/// The maps Beach and Moon are free. The daily gifts are cap, then scarf. The welcome offer sells trio_sale, the
/// hesitant players' hats_sale, and "Spring" is there to be scheduled. "MainStore" lists farm, castle, hats, toys,
/// trio, pair and all; the rotation's groups are the sales, "Featured" (castle, toys), and the best of farm, castle,
/// hats and toys. Segments and whale conditions are in TestShop.cpp.
class TestShop : public TestGame {
 public:
  struct Options {
    /// Members of the remote configuration's game section, as JSON.
    std::string Sections;
    bool HasWelcomeOffers = false;
    /// By gradual release.
    List<Text> HeldBackMaps;
    List<Text> HeldBackPacks;
  };

  TestShop() : TestShop(Options()) {}
  /// As after Open.
  explicit TestShop(const Options& options);

  /// After every start: lets the store answer, and takes the steps that come before the first screen.
  void Open();
  void Reopen(double seconds = 0);
  /// A fresh remote configuration, applied. `root` has members beside the game's section.
  void Configure(const std::string& sections, const std::string& root = "");

  /// A screen that notes its confirmations in `Shown`: the suffix, or "restored".
  void ComeToFront();
  /// Starts the purchase on such a screen, and lets the store complete it.
  void Buy(const Text& suffix);

  Shared<GamePurchaseManager> GetPurchases() const { return (*this)->GetGamePurchaseManager(); }
  Shared<InventoryManager> GetInventory() const { return (*this)->GetInventoryManager(); }
  /// Which of the maps and items above can be used, with spaces between them.
  std::string GetAvailable() const;
  /// The suffixes that "MainStore" sells.
  std::string GetListed() const;
  static std::string SuffixesOf(const List<Shared<IapOfferData>>& offers);

  std::string Shown;
  int Refreshes = 0;
};

}  // namespace Testing
