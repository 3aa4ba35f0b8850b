/*
 * Turns packs into the offers that the shop shows, with texts, prices and discounts.
 * TryGetIapOfferData may swap the requested pack for the mega bundle, a sale pack or a price test
 * pack, then builds the offer with MakeOfferWithoutPrices and fills it with SetPrices. An offer
 * can therefore carry another pack than the one asked for. The list methods first settle which
 * tier of a bundle is worth its price, then let TryGetListableOffer drop what is owned, hidden or
 * covered by the mega bundle. Of the manager's own fields, only the set of reported missing
 * configurations changes here.
 */
#include "game/managers/purchases/GamePurchaseManager.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapConfig.h"
#include "game/data/shop/IapOfferData.h"
#include "game/log/CvLog.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/progression/GradualReleaseManager.h"
#include "game/managers/progression/ProgressionManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/purchases/Prices.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/platform/localization/Localizer.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {
namespace {

constexpr int MostRelatedOffers = 3;

/// The things to build with, in whole tens: "more than 50".
int GetRoundedContentCount(const List<ContentInfo>& contentInfos) {
  int count = 0;
  for (const ContentInfo& content : contentInfos) {
    if (content._type == OfferContentType::Builder || content._type == OfferContentType::Furniture) {
      count += content._amount;
    }
  }
  // Integer division drops the last digit: 57 becomes 50, and 9 becomes 0.
  return count / 10 * 10;
}

/// An offer's own timer may end before the sale.
bool IsTimerOver(const IapOfferConfiguration& configuration) {
  const DateTime now = Clock::GetUtcNow();
  // Also true before the start. With a start on the 1st and 3 days, the timer runs after that
  // moment and is over again from the 4th. A configuration without a start date has no timer and
  // is never over.
  DateTime start;
  return configuration.GetOfferStartDateTimeUtc(start) &&
         (now <= start || now >= start.AddDays(configuration._offerDurationInDays));
}

Text GetMegaBundleSuffix() { return Current::Section(&ConfigQ::_megaBundleConfiguration)->_megaBundleIapPackSuffix; }

}  // namespace

// One offer

bool GamePurchaseManager::TryGetIapOfferData(Ref<WorldIapPack> originalProvidedIapPack,
                                             Shared<IapOfferData>& offer) const {
  offer = nullptr;
  // Asked of the pack as requested, before any replacement, so a hidden pack does not turn up as
  // the mega bundle either.
  if (ShouldIapBeHidden(originalProvidedIapPack)) return false;

  const Shared<DiskSavedUserData> saved = Current::UserData();
  // The order counts: the sale is looked up for the pack that is left after the mega bundle has
  // stepped in.
  Ref<WorldIapPack> pack = ReplaceByMegaBundle(originalProvidedIapPack);
  Ref<WorldIapPack> salePack;
  Text saleEventId;
  if (TryGetCurrentValidDiscountedPackForIap(pack, salePack, saleEventId)) pack = salePack;

  IapInfo current;
  Ref<WorldIapPack> ofPriceGroup;
  pack->TryGetAbTestPackForGroup(saved->IapPricesTestData->_iapPricesAbTestType, ofPriceGroup);
  // The pack of the price group is taken only if it has a price, otherwise the one chosen so far
  // stays.
  if (FindPrice(ofPriceGroup)) pack = ofPriceGroup;
  if (!GetIapInfo(pack, current)) return false;

  // Here a missing configuration means no offer, whereas MakeOfferWithoutPrices would go on with
  // default values.
  if (!FindOfferConfiguration(pack->_iapOfferLocalData)) return false;
  // Players whose test group is not shown packs can still get subscriptions.
  if (!pack->_iapOfferLocalData->IsSubscription() && !saved->SubscriptionAbTestData->GetShowIaps()) return false;

  offer = MakeOfferWithoutPrices(pack);
  // Must be set before SetPrices, which treats the price as a sale only if there is an event id.
  offer->_relatedSpecialSaleEventId = saleEventId;
  SetPrices(*offer, current);
  // A real sale discount takes precedence. SetPrices has to run first, as the price it sets is
  // moved to the discounted price here.
  if (offer->IsBundle() && !offer->_isDiscounted) ShowAsSavingAgainstContents(*offer, current);
  return true;
}

Shared<IapOfferData> GamePurchaseManager::GetPurchasedIapOfferData(Ref<WorldIapPack> pack) const {
  Shared<IapOfferData> offer;
  // The offer found may be for a replacement, but a purchase has to show exactly the pack that was
  // bought. It must also work for a pack that is hidden and so gets no offer.
  if (TryGetIapOfferData(pack, offer) && offer->_worldIapPack == pack) return offer;

  offer = MakeOfferWithoutPrices(pack);
  // The empty info is never read: this offer has no sale event, so SetPrices returns after the
  // regular price.
  if (FindPrice(pack)) SetPrices(*offer, {});
  return offer;
}

Shared<IapOfferData> GamePurchaseManager::MakeOfferWithoutPrices(Ref<WorldIapPack> pack) const {
  const Ref<IapOfferLocalData> local = pack->_iapOfferLocalData;
  const Shared<IapOfferConfiguration> found = FindOfferConfiguration(local);
  // Default values stand in for a missing configuration, so that there is an offer in any case.
  const IapOfferConfiguration configuration = found ? *found : IapOfferConfiguration();
  const auto offer = MakeShared<IapOfferData>();
  offer->_worldIapPack = pack;
  offer->_title = Localizer::GetText(local->_titleLocalizationKey);
  for (const Text& key : local->_detailedOfferDescriptionLocalizationKeys) {
    offer->_detailedOfferDescriptions.Add(Localizer::GetText(key, GetRoundedContentCount(local->_contentInfos)));
  }
  offer->_contentInfos = local->_contentInfos;
  offer->_bundlePacks = local->_bundlePacks;
  offer->_tileType = local->GetTileType();
  offer->_iapOfferSpriteData = local->_iapOfferSpriteData;
  // Below 0 means no price. TryGetCheapestBundleForIap relies on this to tell whether there is a
  // discounted one.
  offer->_price = offer->_discountedPrice = -1;

  offer->_offerBadgeType = configuration._offerBadgeType;
  // One call does both: it fills in the start date and tells whether there is one, and without one
  // the timer stays off.
  offer->_isTimerEnabled = configuration.GetOfferStartDateTimeUtc(offer->_offerStartDate);
  offer->_offerDurationInDays = configuration._offerDurationInDays;
  if (configuration._showVideo && FeatureFlags::Instance()->IsVideoPlaybackEnabled()) {
    offer->_videoAssetPath = local->GetVideoAssetPath();
  }
  return offer;
}

void GamePurchaseManager::SetPrices(IapOfferData& offer, const IapInfo& current) const {
  const Ref<WorldIapPack> pack = offer._worldIapPack;
  IapInfo full;
  // The full price is that of the regular pack, even when the offer carries a sale pack. With 10
  // regular and 7 in the sale, _price is 10 and _discountedPrice is 7.
  GetIapInfo(IapPacks::GetRegular(pack), full);
  offer._price = full.Price;
  offer._formattedPrice = full.FormattedPrice;
  if (!offer._relatedSpecialSaleEventId) return;

  offer._discountedPrice = current.Price;
  offer._formattedDiscountedPrice = current.FormattedPrice;
  const int percentage = Prices::GetDiscountPercentage(full.Price, current.Price);
  // No percentage is written for less than 1 percent.
  if (percentage >= 1) offer._discountPercentage = Localizer::GetText(DiscountLocalizationKey, percentage);

  offer._isDiscounted = current.Price < full.Price;
  if (offer._isDiscounted) return;
  // The sale pack is no cheaper than the regular one, so its own price is shown as the plain
  // price. With 10 regular and 12 in the sale, _price becomes 12.
  offer._price = current.Price;
  offer._formattedPrice = current.FormattedPrice;
}

// Presents the bundle's price as a reduction of what its packs cost one by one. With packs of 5, 5
// and 4 and a bundle of 10, _price becomes 14 and _discountedPrice 10. A pack without a price adds
// 0, and owned packs count too.
void GamePurchaseManager::ShowAsSavingAgainstContents(IapOfferData& offer, const IapInfo& current) const {
  float sum = 0;
  for (Ref<WorldIapPack> inside : offer._bundlePacks) sum += FindPrice(inside).value_or(0);

  offer._isDiscounted = true;
  offer._discountedPrice = std::exchange(offer._price, sum);
  // Has to come before the next assignment, which overwrites the text being kept here.
  offer._formattedDiscountedPrice = offer._formattedPrice;
  offer._formattedPrice =
      Prices::FormatPriceWithGivenFormattedPricePattern(current.FormattedPrice.OrEmpty(), current.Price, sum);
}

Shared<IapOfferData> GamePurchaseManager::GetLocalOfflineIapOfferData(Ref<WorldIapPack> pack) const {
  // Leaves out the hiding, sale and price steps of TryGetIapOfferData, so both prices stay at -1.
  return MakeOfferWithoutPrices(ReplaceByMegaBundle(pack));
}

Shared<IapOfferData> GamePurchaseManager::GetDummyIapOfferData() const {
  // The configured suffix must belong to a known pack, because ReplaceByMegaBundle dereferences it
  // without a test.
  return GetLocalOfflineIapOfferData(
      _iapSuffixIdToWorldIapPack[ApplicationConfig::Instance()->_iapConfig->_dummyIapSuffixId]);
}

Shared<IapOfferConfiguration> GamePurchaseManager::FindOfferConfiguration(Ref<IapOfferLocalData> local) const {
  const Text suffix = local->GetMainSuffixId();
  const Shared<IapOfferConfiguration> configuration = _iapSuffixIdToIapOfferConfiguration.GetOrDefault(suffix);
  // The insertion succeeds only the first time, so each missing suffix is reported once, however
  // often the lists are built.
  if (!configuration && _reportedMissingOffers.insert(suffix).second) {
    CvLog::Report.NotifyException(KeyNotFoundError(Format("There is no offer configuration of {0}.", suffix)));
  }
  return configuration;
}

bool GamePurchaseManager::IsIapValidOnGridAndStore(Ref<WorldIapPack> pack) const {
  // Looks for the pack's own suffix in both places, not for the main suffix as
  // FindOfferConfiguration does.
  return FindValidPack(pack->SuffixId) && _iapSuffixIdToIapOfferConfiguration.ContainsKey(pack->SuffixId);
}

bool GamePurchaseManager::ShouldIapBeHidden(Ref<WorldIapPack> pack) const {
  const auto managers = ManagerSystem::Instance();
  return managers->GetGradualReleaseManager()->IsIapHiddenByGradualRelease(pack) ||
         managers->GetProgressionManager()->IsIapHiddenByProgression(pack);
}

// Lists

bool GamePurchaseManager::TryGetValidStoreIapOfferData(const Text& iapSuffix, Shared<IapOfferData>& offer,
                                                       bool allowSpecialSaleEventPacks) const {
  offer = nullptr;
  Ref<WorldIapPack> pack = FindValidPack(iapSuffix);
  if (!pack) return false;

  // The variant of a sale or of the price test stands for the regular pack, whose offer leads back to it.
  const Ref<WorldIapPack> main = pack->_iapOfferLocalData->_mainPack;
  // Tier packs are left as they are and judged below. Any other variant gives way to whichever of
  // the main pack and its tiers is worth its price now.
  if (pack != main && !pack->IsTierPack()) pack = GetBestTierVariantForBundleIapPack(main);
  // A bundle passes only as the variant that is best at the moment. If the main pack costs more
  // than its contents and tier 1 does not, asking for the main pack fails and asking for tier 1
  // succeeds.
  return CanShowBundleVariantIap(pack) && TryGetListableOffer(pack, offer, allowSpecialSaleEventPacks);
}

bool GamePurchaseManager::TryGetListableOffer(Ref<WorldIapPack> pack, Shared<IapOfferData>& offer,
                                              bool allowSpecialSaleEventPacks) const {
  // Of the mega bundles only the configured one is listed. Other packs are passed over if the mega
  // bundle covers them, since TryGetIapOfferData would return the mega bundle for each and list it
  // several times.
  const bool isPassedOver = pack->_iapOfferLocalData->_isMegaBundle
                                ? !IsIapPackCurrentlyAvailableMegaBundle(pack)
                                : IsIapPackPartOfAvailableMegaBundleOrExcludedBundle(pack);
  if (isPassedOver || IapPacks::IsOwned(pack) || !TryGetIapOfferData(pack, offer)) return false;

  // Where sales are not wanted, the pack is left out altogether and not offered at its regular
  // price.
  if (offer->_relatedSpecialSaleEventId && !allowSpecialSaleEventPacks) offer = nullptr;
  return offer != nullptr;
}

List<Shared<IapOfferData>> GamePurchaseManager::GetStoreIapOfferData(IapStoreListingType iapStoreListingType,
                                                                     bool allowSpecialSaleEventPacks) const {
  for (auto listing : PresentItems(Current::Section(&ConfigQ::_iapConfiguration)->_storeIapListings)) {
    if (listing->_iapStoreListingType != iapStoreListingType) continue;
    // The first listing of the type decides. Without one the result is empty.
    return GetStoreIapOfferData(listing->_iapListingEntries, allowSpecialSaleEventPacks);
  }
  return {};
}

List<Shared<IapOfferData>> GamePurchaseManager::GetStoreIapOfferData(const List<Shared<IapListingEntry>>& entries,
                                                                     bool allowSpecialSaleEventPacks) const {
  std::vector<Ref<WorldIapPack>> packs;
  for (Shared<IapListingEntry> entry : PresentItems(entries)) {
    if (const Ref<WorldIapPack> pack = FindValidPack(entry->_iapSuffix)) packs.push_back(pack);
  }
  // Packs of the current gradual release move to the front, and both groups keep their order: A,
  // B, C with C in the release becomes C, A, B.
  std::ranges::stable_partition(packs, [](Ref<WorldIapPack> pack) {
    return ManagerSystem::Instance()->GetGradualReleaseManager()->IsIapPartOfCurrentGradualRelease(
        IapPacks::GetMainSuffix(pack));
  });

  List<Shared<IapOfferData>> offers;
  for (Ref<WorldIapPack> pack : packs) {
    // A listed bundle is swapped for its worthwhile tier here, and dropped if there is none.
    const Ref<WorldIapPack> variant = GetBestTierVariantForBundleIapPack(pack);
    Shared<IapOfferData> offer;
    if (variant && TryGetListableOffer(variant, offer, allowSpecialSaleEventPacks)) offers.Add(offer);
  }
  return offers;
}

List<Shared<IapOfferData>> GamePurchaseManager::GetIapOfferDataForRelatedIaps(const Text& suffixId) const {
  const Ref<IapConfig> config = ApplicationConfig::Instance()->_iapConfig;
  const Ref<WorldIapPack> pack = _iapSuffixIdToWorldIapPack.GetOrDefault(suffixId);
  // The defaults apply if the pack is unknown or has no entry of its own. An entry replaces them
  // and does not add to them.
  List<Text> suffixes = config->_defaultRelatedIaps;
  for (Shared<IapConfig::RelatedIaps> related : config->_relatedIaps) {
    if (!pack || related->_iapSuffixId != IapPacks::GetMainSuffix(pack)) continue;
    suffixes = related->_relatedIapsSuffixIds;
    break;
  }

  List<Shared<IapOfferData>> offers;
  for (const Text& suffix : suffixes) {
    Shared<IapOfferData> offer;
    // A suffix without a valid offer takes up no place, so later ones can still fill the three.
    if (offers.Count() < MostRelatedOffers && TryGetValidStoreIapOfferData(suffix, offer, true)) offers.Add(offer);
  }
  return offers;
}

// Bundles

bool GamePurchaseManager::TryGetCheapestBundleForIap(Ref<WorldIapPack> iap, Ref<WorldIapPack>& bundle) const {
  bundle = nullptr;
  if (!iap) return false;

  float lowestPrice = 0;
  for (Ref<WorldIapPack> pack : IapPacks::GetAll()) {
    // Tiers are skipped because they are reached through their main pack on the next line.
    if (!IapPacks::IsInBundle(iap, pack) || !IsIapValidOnGridAndStore(pack) || pack->IsTierPack()) continue;
    const Ref<WorldIapPack> variant = GetBestTierVariantForBundleIapPack(pack);
    Shared<IapOfferData> offer;
    if (!variant || !TryGetValidStoreIapOfferData(variant->SuffixId, offer, true)) continue;

    // The price to be paid is the discounted one if there is any. For a bundle of 10 with contents
    // of 14, _price holds 14 and the comparison needs the 10.
    const float price = offer->_discountedPrice >= 0 ? offer->_discountedPrice : offer->_price;
    // The first bundle has to pass without a comparison, as lowestPrice still is 0. At equal
    // prices the earlier one stays.
    if (bundle && price >= lowestPrice) continue;
    bundle = variant;
    lowestPrice = price;
  }
  return bundle != nullptr;
}

Ref<WorldIapPack> GamePurchaseManager::GetBestTierVariantForBundleIapPack(Ref<WorldIapPack> pack) const {
  // Packs that are no bundles are always their own best variant.
  if (!pack->_iapOfferLocalData->IsBundle() || IsBundleCheaperThanIndividualIaps(pack)) return pack;
  // A tier that is not worth its price has no further variants to fall back on.
  if (pack != pack->_iapOfferLocalData->_mainPack) return nullptr;

  // The first tier that fits wins. With 12 left to buy, a main pack of 20, tier 1 at 15 and tier 2
  // at 11, it is tier 2.
  for (Ref<WorldIapPack> tier : {pack->GetTier1Pack(), pack->GetTier2Pack(), pack->GetTier3Pack()}) {
    if (tier && IsBundleCheaperThanIndividualIaps(tier)) return tier;
  }
  return nullptr;
}

bool GamePurchaseManager::IsBundleCheaperThanIndividualIaps(Ref<WorldIapPack> bundle) const {
  const std::optional<float> bundlePrice = FindPrice(bundle);
  if (!bundlePrice) return false;

  float sum = 0;
  for (Ref<WorldIapPack> inside : bundle->_iapOfferLocalData->_bundlePacks) {
    // Only what the player still lacks counts. With contents of 5, 5 and 4 and one 5 owned, 9 are
    // left, and a bundle of 10 is no longer worth it.
    if (IapPacks::IsOwned(inside)) continue;
    const std::optional<float> price = FindPrice(inside);
    // Without every price the comparison would be too low, so the bundle is turned down.
    if (!price) return false;
    sum += *price;
  }
  // An equal price is good enough.
  return *bundlePrice <= sum;
}

bool GamePurchaseManager::CanShowBundleMainIap(Ref<WorldIapPack> mainBundleIapPack) const {
  return GetBestTierVariantForBundleIapPack(mainBundleIapPack) != nullptr;
}

bool GamePurchaseManager::CanShowBundleVariantIap(Ref<WorldIapPack> variant) const {
  // Lets through at most one of a bundle's main pack and its tiers at a time.
  return variant && variant == GetBestTierVariantForBundleIapPack(variant->_iapOfferLocalData->_mainPack);
}

// The mega bundle

bool GamePurchaseManager::IsIapPackCurrentlyAvailableMegaBundle(Ref<WorldIapPack> pack) const {
  return GetMegaBundleSuffix() == IapPacks::GetMainSuffix(pack);
}

bool GamePurchaseManager::IsMegaBundleAvailable(Ref<WorldIapPack>& megaBundle) const {
  const Ref<WorldIapPack> pack = FindValidPack(GetMegaBundleSuffix());
  // The configured pack must itself be the best variant at the moment. If it is not, there is no
  // mega bundle, even if another tier would be worth its price.
  const bool isAvailable =
      pack && pack->_iapOfferLocalData->_isMegaBundle && !IapPacks::IsOwned(pack) && CanShowBundleVariantIap(pack);
  megaBundle = isAvailable ? pack : nullptr;
  return isAvailable;
}

bool GamePurchaseManager::IsIapPackPartOfAvailableMegaBundleOrExcludedBundle(Ref<WorldIapPack> pack) const {
  Ref<WorldIapPack> mega;
  if (!IsMegaBundleAvailable(mega)) return false;

  const bool isAllowed = CollectionExtensions::Contains(
      mega->_iapOfferLocalData->_allowedBundlesMainIapPacksToShowInShop,
      [&](Ref<WorldIapPack> allowed) { return DoIapPacksBelongTogether(allowed, pack); });
  // Being allowed helps only against the first reason: a bundle that is inside the mega bundle is
  // covered in any case. Callers test _isMegaBundle beforehand, as the mega bundle could otherwise
  // count as an excluded bundle itself.
  return (pack->_iapOfferLocalData->IsBundle() && !isAllowed) || IapPacks::IsInBundle(pack, mega);
}

Ref<WorldIapPack> GamePurchaseManager::ReplaceByMegaBundle(Ref<WorldIapPack> pack) const {
  Ref<WorldIapPack> mega;
  if (pack->_iapOfferLocalData->_isMegaBundle || !IsMegaBundleAvailable(mega)) return pack;
  return IsIapPackPartOfAvailableMegaBundleOrExcludedBundle(pack) ? mega : pack;
}

// Sales

bool GamePurchaseManager::TryGetCurrentValidDiscountedPackForIap(Ref<WorldIapPack> pack,
                                                                 Ref<WorldIapPack>& discountedPack,
                                                                 Text& relatedSpecialSaleEventId) const {
  discountedPack = nullptr;
  relatedSpecialSaleEventId = nullptr;
  // Players of the price test get no sales, so their test prices stay unmixed with sale prices.
  if (Current::UserData()->IapPricesTestData->IsPartOfIapPricesAbTest()) return false;
  // Looked up directly and not through FindOfferConfiguration, so a missing one is not reported
  // here and simply sets no time limit.
  const Shared<IapOfferConfiguration> configuration =
      _iapSuffixIdToIapOfferConfiguration.GetOrDefault(pack->_iapOfferLocalData->GetMainSuffixId());
  if (configuration && IsTimerOver(*configuration)) return false;
  return ManagerSystem::Instance()->GetSpecialSaleEventManager()->TryGetCheapestActiveEventDiscountForPack(
      pack, discountedPack, relatedSpecialSaleEventId);
}

bool GamePurchaseManager::DoIapPacksBelongTogether(Ref<WorldIapPack> pack1, Ref<WorldIapPack> pack2) {
  // The variants of a pack share one local data object, so comparing the references is enough.
  return pack1 && pack2 && pack1->_iapOfferLocalData == pack2->_iapOfferLocalData;
}

bool GamePurchaseManager::IsSecondPackCheaper(Ref<WorldIapPack> pack1, Ref<WorldIapPack> pack2) const {
  const std::optional<float> price1 = FindPrice(pack1);
  const std::optional<float> price2 = FindPrice(pack2);
  // An unknown price on either side gives false, as does an equal one.
  return price1 && price2 && *price2 < *price1;
}

Ref<WorldIapPack> GamePurchaseManager::GetCheaperPack(Ref<WorldIapPack> pack1, Ref<WorldIapPack> pack2) const {
  // Can run over a list starting from no pack: the first one is taken as it is, and later the
  // present one stays unless the other is known to be cheaper.
  return !pack1 || IsSecondPackCheaper(pack1, pack2) ? pack2 : pack1;
}

}  // namespace Corvane::World
