#pragma once

// The sections of the remote configuration that steer the shop, sales, gifts and releases.

#include "engine/json/JsonRecord.h"
#include "game/data/remote/IapListing.h"
#include "game/data/remote/LockConfig.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// How one pack's offer is shown.
struct IapOfferConfiguration {
  Text _iapSuffixId;
  OfferBadgeType _offerBadgeType = OfferBadgeType::None;
  bool _showVideo = false;
  bool _isTimerEnabled = false;
  Text _offerStartDate = "";  // "2026-03-01T09:30:00.000Z"
  int _offerDurationInDays = 0;

  /// False, and the minimum date, without a timer or with a date in any other form.
  bool GetOfferStartDateTimeUtc(DateTime& start) const;

  template <class Json>
  void Members(Json& json) {
    json("_iapSuffixId", _iapSuffixId)("_offerBadgeType", _offerBadgeType)("_showVideo", _showVideo);
    json("_isTimerEnabled", _isTimerEnabled)("_offerStartDate", _offerStartDate);
    json("_offerDurationInDays", _offerDurationInDays);
  }
};

/// The offers and listings of the shop.
struct IapConfiguration {
  List<Shared<IapOfferConfiguration>> _iapOfferConfigurations = nullptr;
  List<Shared<StoreIapListing>> _storeIapListings = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("_iapOfferConfigurations", _iapOfferConfigurations)("_storeIapListings", _storeIapListings);
  }
};

/// How each location is locked.
struct SceneLockingConfigurations {
  struct SceneLockConfiguration {
    Text _sceneIapSuffix;
    LockConfig _lockConfig = LockConfig::Full;

    template <class Json>
    void Members(Json& json) {
      json("_sceneIapSuffix", _sceneIapSuffix)("_lockConfig", _lockConfig);
    }
  };

  List<Shared<SceneLockConfiguration>> _lockedSceneIapConfigurations = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("_lockedSceneIapConfigurations", _lockedSceneIapConfigurations);
  }
};

/// The packs that take turns: so many of the first that can be offered.
struct IapRotationConfiguration {
  int _amountOfIapsInRotation = 10;
  List<Text> _shopRotationIapSuffixes = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("amountOfIapsInRotation", _amountOfIapsInRotation)("rotationIapSuffixes", _shopRotationIapSuffixes);
  }
};

/// A sale that the server schedules.
struct SpecialSaleEventConfiguration {
  Text _eventId;                 // names an authored sale category
  int64_t _startTimeMillis = 0;  // Unix milliseconds
  int64_t _endTimeMillis = 0;    // the first at which it is over
  List<Shared<IapListingEntry>> _iapListingEntries = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("eventId", _eventId)("sT", _startTimeMillis)("eT", _endTimeMillis)("iapListingEntries", _iapListingEntries);
  }
};

/// Packs and maps that are held back until an instant.
struct GradualReleaseConfiguration {
  int64_t _startTimeMillis = 0;  // Unix milliseconds
  List<Text> _lockedIapsSuffixes = nullptr;
  List<Text> _lockedMapsCatalogEntryIds = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("sT", _startTimeMillis)("lockedIapsSuffixes", _lockedIapsSuffixes);
    json("lockedMapsCatalogEntryIds", _lockedMapsCatalogEntryIds);
  }
};

/// What the server schedules.
struct LiveOpsConfiguration {
  List<Shared<SpecialSaleEventConfiguration>> _specialSaleEventConfiguration = nullptr;
  List<Shared<GradualReleaseConfiguration>> _gradualReleaseConfiguration = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("specialSaleEventConfiguration", _specialSaleEventConfiguration);
    json("gradualReleaseConfiguration", _gradualReleaseConfiguration);
  }
};

/// The pack that is offered as the mega bundle, if any.
struct MegaBundleConfiguration {
  Text _megaBundleIapPackSuffix;

  template <class Json>
  void Members(Json& json) {
    json("megaBundleIapPackSuffix", _megaBundleIapPackSuffix);
  }
};

/// Whether the sales of the first and of the sixth day may run.
struct WelcomeAndHesitantOfferConfiguration {
  bool _welcomeOfferEnabled = true;
  bool _hesitantPlayersOfferEnabled = true;

  template <class Json>
  void Members(Json& json) {
    json("welcomeOfferEnabled", _welcomeOfferEnabled)("hesitantPlayersOfferEnabled", _hesitantPlayersOfferEnabled);
  }
};

/// The ids of the limited-time gifts that can be claimed now.
struct LimitedTimeGiftConfiguration {
  List<Text> _availableLimitedTimeGifts;

  template <class Json>
  void Members(Json& json) {
    json("_availableLimitedTimeGifts", _availableLimitedTimeGifts);
  }
};

/// Whether the shop takes gift codes.
struct GiftCodesConfiguration {
  bool _giftCodesEnabled = false;

  template <class Json>
  void Members(Json& json) {
    json("giftCodesEnabled", _giftCodesEnabled);
  }
};

}  // namespace Corvane::World
