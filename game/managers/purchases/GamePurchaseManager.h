#pragma once

#include <functional>
#include <optional>
#include <unordered_set>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/data/remote/IapListing.h"

namespace Corvane::Enterprise {
template <class Pack>
class PurchaseManager;
template <class Pack>
struct PurchasePack;
enum class PurchaseFinishStatus : int;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

class IapOfferLocalData;
class WorldIapPack;
struct IapOfferConfiguration;
struct IapOfferData;

/// What the store says of one pack.
struct IapInfo {
  Text FormattedPrice;
  float Price = 0;
  Text FormattedIntroductoryPrice;
  std::optional<float> IntroductoryPrice;
};

/// The game's side of buying: it starts purchases, rewards them, and makes the offers that the shop shows.
/// A pack is valid when both the store and the remote configuration know it, and owned by its offer's main suffix.
class GamePurchaseManager : public SharedObject {
 public:
  /// Its text takes the percentage.
  static constexpr const char* DiscountLocalizationKey = "klww.offers.percentage.label";

  using RefreshAction = std::function<void()>;
  /// With no offer it announces that purchases were restored.
  using WillGetRewardedAction = std::function<void(Shared<IapOfferData>)>;

  /// For every unlocked offer that has rewards; those inside a bundle come before the bundle.
  Event<Ref<IapOfferLocalData>> OnItemsUnlocked;
  Event<> OnPurchasedPacksChanged;

  explicit GamePurchaseManager(Shared<PurchaseManager<WorldIapPack>> purchaseManager);

  // The screen in front. A purchase is rewarded, and confirmed to the store, only while a screen is there that can say
  // so; until then it waits in the framework's queue, and a refresh stays due.
  void SubscribeToUiActions(RefreshAction refreshIapViewsAction, WillGetRewardedAction willGetRewardedUiAction);
  void UnsubscribeFromUiActions(bool exitParentalMode);
  /// With false it only makes up for a refresh that is due.
  void TryRefreshIapUi(bool setDueToRefresh);

  bool GetIapPacksAvailable() const { return !_validPurchasePacksBySuffixId.IsEmpty(); }
  /// Whether none is known so far. Where the store itself takes a subscription, it is never asked for any.
  bool IsWaitingForPrices() const;
  bool IsNonConsumableIapAlreadyPurchased(const Text& iapSuffix) const;
  /// Whether the store still waits for the payment of this offer, which may have begun in an earlier run.
  bool IsIapPurchasePendingConfirmation(Ref<WorldIapPack> pack) const;
  bool IsPaidUser() const;
  /// False, and an empty one, for a pack that isn't valid.
  bool GetIapInfo(Ref<WorldIapPack> iapPack, IapInfo& iapInfo) const;
  /// None for a pack that isn't valid, and for none.
  std::optional<float> FindPrice(Ref<WorldIapPack> pack) const;

  /// Enters parental mode. Throws ArgumentError for a pack that isn't valid or is owned.
  void StartBuying(Ref<WorldIapPack> iapPack, const Text& screenId);
  void RestorePurchasesOniOS();
  /// Gives the pack of this suffix, if there is one, and saves.
  void TryToUnlockRewardsForIapSuffix(const Text& iapSuffix, bool shouldShowNotification);
  void UnlockRewardsForIap(Ref<WorldIapPack> worldIapPack, bool shouldShowNotification, bool save);
  /// Every pack but the subscription, and every limited-time gift.
  void DebugUnlockAllIaps();

  // Offers and listings are made anew at every call. An output is none when the answer is false.

  /// The offer of a tile. The pack gives way to the mega bundle, then to a sale, then to the price test's variant.
  bool TryGetIapOfferData(Ref<WorldIapPack> originalProvidedIapPack, Shared<IapOfferData>& offer) const;
  /// TryGetIapOfferData, for what a list may show: not owned, and the best tier of its bundle.
  bool TryGetValidStoreIapOfferData(const Text& iapSuffix, Shared<IapOfferData>& offer,
                                    bool allowSpecialSaleEventPacks) const;
  /// The packs of the current gradual release come first.
  List<Shared<IapOfferData>> GetStoreIapOfferData(IapStoreListingType iapStoreListingType,
                                                  bool allowSpecialSaleEventPacks) const;
  List<Shared<IapOfferData>> GetStoreIapOfferData(const List<Shared<IapListingEntry>>& entries,
                                                  bool allowSpecialSaleEventPacks) const;
  /// At most three.
  List<Shared<IapOfferData>> GetIapOfferDataForRelatedIaps(const Text& suffixId) const;
  bool TryGetCheapestBundleForIap(Ref<WorldIapPack> iap, Ref<WorldIapPack>& bundle) const;
  /// Without prices, for when the store can't be reached.
  Shared<IapOfferData> GetLocalOfflineIapOfferData(Ref<WorldIapPack> pack) const;
  Shared<IapOfferData> GetDummyIapOfferData() const;

  /// Whether it is valid and has a row among the remote configuration's offers.
  bool IsIapValidOnGridAndStore(Ref<WorldIapPack> pack) const;
  /// Whether the remote configuration has that row.
  bool HasOfferConfiguration(const Text& iapSuffix) const {
    return _iapSuffixIdToIapOfferConfiguration.ContainsKey(iapSuffix);
  }
  /// By gradual release or by progression.
  bool ShouldIapBeHidden(Ref<WorldIapPack> pack) const;

  /// The first of the bundle and its tiers that costs no more than what the player lacks of it, or none. A pack that
  /// is no bundle is its own.
  Ref<WorldIapPack> GetBestTierVariantForBundleIapPack(Ref<WorldIapPack> pack) const;
  bool CanShowBundleMainIap(Ref<WorldIapPack> mainBundleIapPack) const;
  bool CanShowBundleVariantIap(Ref<WorldIapPack> variant) const;

  bool IsMegaBundleAvailable(Ref<WorldIapPack>& megaBundle) const;
  bool IsIapPackCurrentlyAvailableMegaBundle(Ref<WorldIapPack> pack) const;
  bool IsIapPackPartOfAvailableMegaBundleOrExcludedBundle(Ref<WorldIapPack> pack) const;

  bool TryGetCurrentValidDiscountedPackForIap(Ref<WorldIapPack> pack, Ref<WorldIapPack>& discountedPack,
                                              Text& relatedSpecialSaleEventId) const;
  /// Whether both are variants of one offer.
  static bool DoIapPacksBelongTogether(Ref<WorldIapPack> pack1, Ref<WorldIapPack> pack2);
  /// False unless both prices are known.
  bool IsSecondPackCheaper(Ref<WorldIapPack> pack1, Ref<WorldIapPack> pack2) const;
  Ref<WorldIapPack> GetCheaperPack(Ref<WorldIapPack> pack1, Ref<WorldIapPack> pack2) const;

 private:
  using ValidPack = Shared<PurchasePack<WorldIapPack>>;

  void OnIapPacksChanged(const List<ValidPack>& packs);
  void OnBackendConfigurationChanged();
  void OnStoreAnswered(Ref<WorldIapPack> pack, PurchaseFinishStatus status);
  void StartBuyingFeedback(Ref<WorldIapPack> pack, const Text& screenId, PurchaseFinishStatus purchaseFinishStatus);
  bool OnNonConsumablePurchaseBought(Ref<WorldIapPack> pack);
  void AnnounceRestoredPurchase(const Shared<IapOfferData>& offer);
  void ShowReward(const Shared<IapOfferData>& offer) const;
  void UnlockRewardsForIapRecursive(Ref<WorldIapPack> pack, bool shouldShowNotification);

  /// None for a suffix that names no valid pack.
  Ref<WorldIapPack> FindValidPack(const Text& iapSuffix) const;
  /// None, and a report the first time, for an offer without a row.
  Shared<IapOfferConfiguration> FindOfferConfiguration(Ref<IapOfferLocalData> local) const;
  Ref<WorldIapPack> ReplaceByMegaBundle(Ref<WorldIapPack> pack) const;
  bool IsBundleCheaperThanIndividualIaps(Ref<WorldIapPack> bundle) const;
  bool TryGetListableOffer(Ref<WorldIapPack> pack, Shared<IapOfferData>& offer, bool allowSpecialSaleEventPacks) const;
  /// Of the very pack that was bought, whatever a shelf would show in its place by now, or whether it would show any.
  Shared<IapOfferData> GetPurchasedIapOfferData(Ref<WorldIapPack> pack) const;
  Shared<IapOfferData> MakeOfferWithoutPrices(Ref<WorldIapPack> pack) const;
  void SetPrices(IapOfferData& offer, const IapInfo& current) const;
  void ShowAsSavingAgainstContents(IapOfferData& offer, const IapInfo& current) const;

  Shared<PurchaseManager<WorldIapPack>> _purchaseManager;
  OrderedMap<Text, Ref<WorldIapPack>> _iapSuffixIdToWorldIapPack;
  OrderedMap<Text, Shared<IapOfferConfiguration>> _iapSuffixIdToIapOfferConfiguration;
  OrderedMap<Text, ValidPack> _validPurchasePacksBySuffixId;
  List<Ref<WorldIapPack>> _packsPendingPurchaseConfirmation;
  mutable std::unordered_set<Text> _reportedMissingOffers;

  RefreshAction _refreshIapUisAction;
  WillGetRewardedAction _willGetRewardUiAction;
  bool _iapUiDueToRefresh = false;

  Connection _networkReachabilityChanged;
  Connection _storeAnswered;
};

}  // namespace Corvane::World
