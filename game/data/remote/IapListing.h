#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

ENUM(OfferBadgeType, None, New);
ENUM(TileType, Small, Big);

/// The places of the shop that a listing can fill.
ENUM(IapStoreListingType, MainStore, MainStoreFeatured, MiniStoreCharacterCreator, MiniStoreBuilder,
     MiniStoreCharacterSelector, LockedSceneOverlay, CoverPage, NewInGame, PlayAndCare, AdventureCollection, FoodFun,
     ExplorerTraveler, Build, KLWCollector, CreateAndStyle, Outlet, DetailedView, WelcomeOffer,
     PurchaseConfirmationPopup, UltimateBundleOffer, BestRotating, DetailedViewOftenBoughtTogether,
     DetailedViewCheaperInBundle);

/// One pack of a listing or a sale.
struct IapListingEntry {
  Text _iapSuffix;

  template <class Json>
  void Members(Json& json) {
    json("_iapSuffix", _iapSuffix);
  }
};

/// The packs of one place of the shop, in their order.
struct StoreIapListing {
  IapStoreListingType _iapStoreListingType = IapStoreListingType::MainStore;
  List<Shared<IapListingEntry>> _iapListingEntries = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("_iapStoreListingType", _iapStoreListingType)("_iapListingEntries", _iapListingEntries);
  }
};

}  // namespace Corvane::World
