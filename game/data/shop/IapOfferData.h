#pragma once

#include "engine/core/DateTime.h"
#include "game/data/remote/IapListing.h"
#include "game/data/shop/IapOfferLocalData.h"

namespace Corvane::World {

struct IapListPositionData;
class WorldIapPack;

/// One offer as the shop shows it now: what is authored, with the answers of the store and the remote configuration.
struct IapOfferData {
  Text _title;  // localized
  List<Text> _detailedOfferDescriptions;
  List<ContentInfo> _contentInfos;
  Ref<WorldIapPack> _worldIapPack;  // the variant that is sold
  Text _formattedPrice;
  Text _formattedDiscountedPrice;
  float _price = 0;
  float _discountedPrice = 0;
  OfferBadgeType _offerBadgeType = OfferBadgeType::None;
  bool _isDiscounted = false;
  TileType _tileType = TileType::Small;
  bool _isTimerEnabled = false;
  DateTime _offerStartDate;  // UTC
  int _offerDurationInDays = 0;
  List<Ref<WorldIapPack>> _bundlePacks;
  Text _videoAssetPath;
  Shared<IapOfferSpriteData> _iapOfferSpriteData;
  Text _discountPercentage;  // as it is shown
  Text _relatedSpecialSaleEventId;

  // Filled in by the shop, for analytics.
  Shared<IapListPositionData> _iapListPositionData;
  Text _openedFromDetailedViewOfPack = "";

  bool ShowVideo(bool videoBackendConfigurationValue) const {
    return videoBackendConfigurationValue && !_videoAssetPath.IsNullOrEmpty();
  }
  bool IsBundle() const { return !_bundlePacks.IsNullOrEmpty(); }
  /// Whether the offer has begun and not yet ended. The time until its end is set either way.
  bool IsTimerStillValid(TimeSpan& remainingTime) const;
};

}  // namespace Corvane::World
