/*
 * Turns offers, packs and the subscription into what screens and analytics events need: countdown
 * and price texts, lock states, sprites and descriptions. No state is kept here; the answers come
 * from the arguments, the user data, the remote configuration and the managers as they are at the
 * call, so they can change between two calls. What belongs to a pack, such as its rewards or main
 * suffix, is asked of IapPacks.
 */
#include "game/managers/purchases/IapUtils.h"

#include "engine/core/Format.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Label.h"
#include "game/analytics/events/ShopRecords.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/localization/RichTextLocalizer.h"

namespace Corvane::World {
namespace {

// In UTF-8 the no-break space takes two bytes, so its whole length is replaced, not one char. Each
// pass removes one and adds none, so the loop ends.
std::string WithoutNoBreakSpaces(std::string price) {
  constexpr std::string_view NoBreakSpace = "\u00A0";
  for (size_t at; (at = price.find(NoBreakSpace)) != price.npos;) price.replace(at, NoBreakSpace.size(), " ");
  return price;
}

}  // namespace

// Tests the largest unit first and drops what is smaller than the second: 1 day, 0 hours and 45
// minutes gives only 1 day, 3 hours and 20 minutes gives both. Under a minute only the seconds are
// left.
std::string IapUtils::GetFormattedCountdownText(TimeSpan remaining) {
  const int days = remaining.GetDays();
  const int hours = remaining.GetHours();
  const int minutes = remaining.GetMinutes();
  if (days >= 1 && hours == 0) return Localizer::GetText("common.timer.days-short", days);
  if (days >= 1) return Localizer::GetText("common.timer.days-hours-short", days, hours);
  if (hours >= 1 && minutes == 0) return Localizer::GetText("common.timer.hour-short", hours);
  if (hours >= 1) return Localizer::GetText("common.timer.hours-minutes-short", hours, minutes);
  if (minutes >= 1) return Localizer::GetText("common.timer.minutes-seconds-short", minutes, remaining.GetSeconds());
  return Localizer::GetText("common.timer.second-short", remaining.GetSeconds());
}

// Unlike the short form, it keeps a second unit of 0: exactly 2 days gives 2 and 0. Less than a
// minute gives 0 minutes.
std::string IapUtils::GetLongFormattedCountdownWithoutSecondsText(TimeSpan remaining) {
  const int days = remaining.GetDays();
  const int hours = remaining.GetHours();
  if (days >= 1) return Localizer::GetText("common.timer.days-hours-short", days, hours);
  if (hours >= 1) return Localizer::GetText("common.timer.hours-minutes-short", hours, remaining.GetMinutes());
  return Localizer::GetText("common.timer.minute-long", remaining.GetMinutes());
}

// For a full price of 9.99 and a discounted one of 4.99: while the discount runs, 4.99 and true;
// after the timer, 9.99 and false for an offer with a sale's id, but 4.99 and false for one
// without. An offer that isn't discounted gives 9.99 and false.
void IapUtils::GetPriceData(const Shared<IapOfferData>& offer, Text& price, bool& isDiscounted) {
  TimeSpan remaining;
  isDiscounted = offer->_isDiscounted && (!offer->_isTimerEnabled || offer->IsTimerStillValid(remaining));
  // After a sale the regular pack is sold again; a bundle costs what it did, and only isn't compared any more.
  const bool isSale = !offer->_relatedSpecialSaleEventId.IsNullOrEmpty();
  price = isDiscounted || (offer->_isDiscounted && !isSale) ? offer->_formattedDiscountedPrice : offer->_formattedPrice;
}

void IapUtils::SetSubscriptionPriceTexts(Ref<Label> monthlyPriceText, Ref<Label> afterFirstMonthText,
                                         bool useShorterTexts) {
  using RichTextExtensions::SetLocalizedText;
  // Emptied before the prices are asked for, so that the early return leaves no text from an
  // earlier call.
  monthlyPriceText->SetText("");
  if (afterFirstMonthText) afterFirstMonthText->SetText("");

  Text storePrice;
  Text introductoryPrice;
  if (!GameSubscriptionManager::TryGetSubscriptionPrices(storePrice, introductoryPrice)) return;
  const std::string price = WithoutNoBreakSpaces(storePrice.ToString());

  const Text firstMonthPrice = GameSubscriptionManager::FindFirstMonthPrice();
  // Without a first month's price one text says it all, and the second label stays empty. Only
  // this case has a shorter wording.
  if (!firstMonthPrice) {
    const char* key = useShorterTexts ? "subscription.popup.price4" : "subscription.popup.price3";
    return SetLocalizedText(monthlyPriceText, Localizer::GetText(key, price));
  }
  SetLocalizedText(monthlyPriceText, Localizer::GetText("subscription.popup.price1", price, firstMonthPrice));
  if (afterFirstMonthText)
    SetLocalizedText(afterFirstMonthText, Localizer::GetText("subscription.popup.price2", price));
}

bool IapUtils::IsVideoPlaybackEnabled() {
  return Current::Section(&ConfigQ::_videoPlaybackConfiguration)->_videoPlaybackEnabled;
}

bool IapUtils::GetShouldShowIapTab() {
  return ManagerSystem::Instance()->GetGameSubscriptionManager()->CanShowSubscription();
}

bool IapUtils::GetShouldDailyGiftsRowBeAtTheTopOfShop() {
  return ManagerSystem::Instance()->GetDailyGiftsManager()->IsClaimableGiftAvailable();
}

LockConfig IapUtils::GetSceneLockConfig(const Text& iapSuffix) {
  return Current::UserData()->SceneLockConfigs.GetOrDefault(*iapSuffix, LockConfig::Full);
}

// Looks up the main suffix, so that all variants of a pack share one entry. A pack without an
// entry isn't Free, and its map stays locked.
bool IapUtils::IsMapFree(Ref<PropCatalogEntry> map) {
  if (!map->IsLockedWithIapPack()) return true;
  return Current::UserData()->SceneLockConfigs.TryGet(IapPacks::GetMainSuffix(map->GetUnlockingIapPack())) ==
         LockConfig::Free;
}

// Stops at the first pack that has the entry as a reward. Bundles have no rewards of their own, so
// only the packs themselves can match.
bool IapUtils::GetIsPremiumOption(Ref<CatalogEntry> entry) {
  for (Ref<WorldIapPack> pack : IapPacks::GetAll()) {
    if (IapPacks::HasReward(pack, entry->GetId())) return true;
  }
  return false;
}

Ref<Sprite> IapUtils::LoadIapCreativeSprite(const Shared<AssetLoader>& assetLoader,
                                            const Shared<IapOfferSpriteData>& spriteData,
                                            IapCreativeSpriteType spriteType) {
  // Only Flat can have a texture of its own, and without a valid one it falls through to the
  // texture that Big and Small share. The throw is reached only by a value outside the enum.
  switch (spriteType) {
    case IapCreativeSpriteType::Flat:
      if (spriteData->_creativeFlatOverrideTextureReference.RuntimeKeyIsValid()) {
        return assetLoader->Load<Sprite>(spriteData->_creativeFlatOverrideTextureReference);
      }
      [[fallthrough]];
    case IapCreativeSpriteType::Big:
    case IapCreativeSpriteType::Small:
      return assetLoader->Load<Sprite>(spriteData->_creativeTextureReference);
  }
  throw OutOfRangeError(Format("spriteType is out of range: {0}", spriteType));
}

Shared<IapItem::IapDescriptionData> IapAnalyticsUtils::GetIapDescriptionData(const Shared<IapOfferData>& offer,
                                                                             IapStoreListingType storeListingType) {
  return GetIapDescriptionData(offer, ToString(storeListingType));
}

Shared<IapItem::IapDescriptionData> IapAnalyticsUtils::GetIapDescriptionData(const Shared<IapOfferData>& offer,
                                                                             const Text& storeListingType) {
  // The discount is reported by the offer's own flag, whatever its timer says, and -1 stands for
  // no discounted price, since 0 could be read as free. The start is written month first and
  // padded: month 7, day 3 begins with 07/03.
  const DateTime start = offer->_offerStartDate;
  return MakeShared<IapItem::IapDescriptionData>(IapItem::IapDescriptionData{
      .IsOffline = !ManagerSystem::Instance()->IsNetworkAvailable(),
      .Price = offer->_price,
      .DiscountedPrice = offer->_isDiscounted ? offer->_discountedPrice : -1,
      .IsDiscounted = offer->_isDiscounted,
      .OfferBadgeType = {ToString(offer->_offerBadgeType)},
      .IsTimerEnabled = offer->_isTimerEnabled,
      .OfferStartDate = Format("{0:D2}/{1:D2}/{2:D4} {3:D2}:{4:D2}:{5:D2}", start.GetMonth(), start.GetDay(),
                               start.GetYear(), start.GetHour(), start.GetMinute(), start.GetSecond()),
      .OfferDurationInDays = static_cast<double>(offer->_offerDurationInDays),
      .IsVideo = offer->ShowVideo(IapUtils::IsVideoPlaybackEnabled()),
      .TileType = ToString(offer->_tileType),
      .StoreListingType = storeListingType,
      .IapListPosition = offer->_iapListPositionData});
}

}  // namespace Corvane::World
