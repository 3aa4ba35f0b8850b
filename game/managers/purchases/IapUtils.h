#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Ref.h"
#include "game/data/remote/IapListing.h"
#include "game/data/remote/LockConfig.h"

namespace Engine {
class Sprite;
class Label;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class CatalogEntry;
class PropCatalogEntry;
struct IapOfferData;
struct IapOfferSpriteData;

namespace IapItem {
struct IapDescriptionData;
}

ENUM(IapCreativeSpriteType, Big, Small, Flat);

/// The rules that several screens apply to an offer or to the subscription.
class IapUtils {
 public:
  /// In the two largest units that it has, localized.
  static std::string GetFormattedCountdownText(TimeSpan remaining);
  static std::string GetLongFormattedCountdownWithoutSecondsText(TimeSpan remaining);

  /// The price that the store takes. A discount ends with the offer's timer.
  static void GetPriceData(const Shared<IapOfferData>& offer, Text& price, bool& isDiscounted);
  /// Both stay empty until the store has told the prices. The second may be none.
  static void SetSubscriptionPriceTexts(Ref<Label> monthlyPriceText, Ref<Label> afterFirstMonthText,
                                        bool useShorterTexts);

  /// The remote switch of all the shop's films, as it stands now.
  static bool IsVideoPlaybackEnabled();
  /// Whether there is anything left to offer.
  static bool GetShouldShowIapTab();
  static bool GetShouldDailyGiftsRowBeAtTheTopOfShop();

  /// Full for a pack that is newer than the server's configuration.
  static LockConfig GetSceneLockConfig(const Text& iapSuffix);
  static bool IsMapFree(Ref<PropCatalogEntry> map);
  /// Whether any pack sells it, owned or not.
  static bool GetIsPremiumOption(Ref<CatalogEntry> entry);

  static Ref<Sprite> LoadIapCreativeSprite(const Shared<AssetLoader>& assetLoader,
                                           const Shared<IapOfferSpriteData>& spriteData,
                                           IapCreativeSpriteType spriteType);
};

/// Describes an offer for the events of the shop.
class IapAnalyticsUtils {
 public:
  static Shared<IapItem::IapDescriptionData> GetIapDescriptionData(const Shared<IapOfferData>& offer,
                                                                   IapStoreListingType storeListingType);
  static Shared<IapItem::IapDescriptionData> GetIapDescriptionData(const Shared<IapOfferData>& offer,
                                                                   const Text& storeListingType);
};

}  // namespace Corvane::World
