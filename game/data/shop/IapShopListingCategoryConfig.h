/*
 * Holds the shop's rows by their use: default rows, top rows, sales and rotating groups. The two
 * offers for certain days are kept apart from the list of sales, though they are of the same
 * class, so code that walks the list doesn't meet them unless they are entered there too. The
 * getters give out what is authored, without filtering by date or by whether a sale is running.
 * That choice is left to the callers.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

// Declared only, since refs are all that is held. Code that uses the members of a row includes the
// row's own header.
class IapShopListingCategory;
class IapShopRotationListingCategoryGroup;
class IapShopSpecialSaleListingCategory;

/// Every row that the shop can show.
class IapShopListingCategoryConfig : public Asset {
 public:
  ReadOnlyList<Ref<IapShopListingCategory>> GetDefaultShopListingCategories() const {
    return _defaultShopListingCategories;
  }
  ReadOnlyList<Ref<IapShopListingCategory>> GetTopRowShopListingCategories() const {
    return _topRowShopListingCategories;
  }
  ReadOnlyList<Ref<IapShopSpecialSaleListingCategory>> GetSpecialSaleEventListingCategories() const {
    return _specialSaleEventListingCategories;
  }
  Ref<IapShopSpecialSaleListingCategory> GetWelcomeOffer() const { return _welcomeOffer; }
  Ref<IapShopSpecialSaleListingCategory> GetHesitantPlayersOffer() const { return _hesitantPlayersOffer; }
  ReadOnlyList<Ref<IapShopRotationListingCategoryGroup>> GetRotationListingCategoryGroups() const {
    return _rotationListingCategoryGroups;
  }
  // Kept beside the list of groups, and not looked up in it.
  Ref<IapShopRotationListingCategoryGroup> GetBestRotatingListingCategoryGroup() const {
    return _bestRotatingListingCategoryGroup;
  }

 private:
  List<Ref<IapShopListingCategory>> _defaultShopListingCategories;
  List<Ref<IapShopListingCategory>> _topRowShopListingCategories;
  List<Ref<IapShopSpecialSaleListingCategory>> _specialSaleEventListingCategories;  // their ids are the events'
  Ref<IapShopSpecialSaleListingCategory> _welcomeOffer;                             // of the first day
  Ref<IapShopSpecialSaleListingCategory> _hesitantPlayersOffer;                     // of the sixth
  List<Ref<IapShopRotationListingCategoryGroup>> _rotationListingCategoryGroups;
  Ref<IapShopRotationListingCategoryGroup> _bestRotatingListingCategoryGroup;

  FIELDS(Asset, _defaultShopListingCategories, _topRowShopListingCategories, _specialSaleEventListingCategories,
         _welcomeOffer, _hesitantPlayersOffer, _rotationListingCategoryGroups, _bestRotatingListingCategoryGroup)
};

}  // namespace Corvane::World
