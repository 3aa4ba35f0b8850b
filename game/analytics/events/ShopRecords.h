#pragma once

// The custom data of the shop's events.

#include "engine/json/JsonRecord.h"
#include "game/analytics/events/CoordinatesData.h"

namespace Corvane::World {

/// An offer's place in the lists of the shop, in whole indexes.
struct IapListPositionData {
  double X = 0;  // along its row
  double CategoryStartX = 0;
  double CategoryEndX = 0;
  double XMax = 0;
  bool IsTopRow = false;
  Text ShopCategory;  // in the top row the category's id, else the row's listing type

  template <class Json>
  void Members(Json& json) {
    json("x", X)("categoryStartX", CategoryStartX)("categoryEndX", CategoryEndX)("xMax", XMax)("isTopRow", IsTopRow);
    json("shopCategory", ShopCategory);
  }
};

namespace IapItem {

/// An offer as the player saw it.
struct IapDescriptionData {
  bool IsOffline = false;
  double Price = 0;
  double DiscountedPrice = 0;  // -1 without a discount
  bool IsDiscounted = false;
  List<Text> OfferBadgeType = nullptr;
  bool IsTimerEnabled = false;
  Text OfferStartDate;  // month/day/year and a 24-hour time
  double OfferDurationInDays = 0;
  bool IsVideo = false;
  Text TileType;
  Text StoreListingType;
  Shared<IapListPositionData> IapListPosition;  // none outside a list

  template <class Json>
  void Members(Json& json) {
    json("isOffline", IsOffline)("price", Price)("discountedPrice", DiscountedPrice)("isDiscounted", IsDiscounted);
    json("offerBadgeType", OfferBadgeType)("isTimerEnabled", IsTimerEnabled)("offerStartDate", OfferStartDate);
    json("offerDurationInDays", OfferDurationInDays)("isVideo", IsVideo)("tileType", TileType);
    json("storeListingType", StoreListingType)("iapListPosition", IapListPosition);
  }
};

}  // namespace IapItem

namespace ShopItem {

/// Another description of an offer, with other keys in another order. No event carries it.
struct IapDescriptionData {
  bool IsOffline = false;
  double Price = 0;
  double DiscountedPrice = 0;
  bool IsDiscounted = false;
  List<Text> OfferBadgeType = nullptr;
  bool IsBigTile = false;
  bool IsTimerEnabled = false;
  Text OfferStartDate;
  double OfferDurationInDays = 0;
  bool IsVideo = false;
  bool IsBundle = false;
  Text StoreListingType;
  Text OfferCategory;

  template <class Json>
  void Members(Json& json) {
    json("isOffline", IsOffline)("price", Price)("discountedPrice", DiscountedPrice)("isDiscounted", IsDiscounted);
    json("offerBadgeType", OfferBadgeType)("isBigTile", IsBigTile)("isTimerEnabled", IsTimerEnabled);
    json("offerStartDate", OfferStartDate)("offerDurationInDays", OfferDurationInDays)("isVideo", IsVideo);
    json("isBundle", IsBundle)("storeListingType", StoreListingType)("offerCategory", OfferCategory);
  }
};

}  // namespace ShopItem

/// An offer that the player tapped.
struct IapListData {
  Text ItemId;
  Text OfferCategory;
  bool IsPurchased = false;  // its purchase was waiting for confirmation

  template <class Json>
  void Members(Json& json) {
    json("itemId", ItemId)("offerCategory", OfferCategory)("isPurchased", IsPurchased);
  }
};

/// Custom data of leaving the shop.
struct IapInteractionsData {
  List<Shared<IapListData>> IapInteractionList = nullptr;  // in the order of the taps

  template <class Json>
  void Members(Json& json) {
    json("iapInteractionList", IapInteractionList);
  }
};

/// Custom data of a pack's video that doesn't play.
struct VideoErrorData {
  Text ErrorDescription;

  template <class Json>
  void Members(Json& json) {
    json("errorDescription", ErrorDescription);
  }
};

struct MainShopTapCoordinatesData : CoordinatesData {
  using CoordinatesData::CoordinatesData;
};

/// Where the finger tapped the shop.
struct ShopTapCoordinatesData {
  Shared<MainShopTapCoordinatesData> End;

  template <class Json>
  void Members(Json& json) {
    json("end", End);
  }
};

/// A tap on the shop. No event carries it.
struct ShopTapHeatmapData {
  Shared<ShopTapCoordinatesData> Coordinates;

  template <class Json>
  void Members(Json& json) {
    json("coordinates", Coordinates);
  }
};

}  // namespace Corvane::World
