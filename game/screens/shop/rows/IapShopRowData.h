#pragma once

// What the lists of the shop are made of. They are built anew at every reload.

#include "engine/math/Color.h"
#include "game/data/shop/IapShopCategory.h"
#include "game/managers/purchases/IapRotationManager.h"

namespace Engine {
class Camera;
class ScrollView;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

class IapPackViewPrefabPool;
class IapShopUiResources;

/// Describes one row. Its class decides the cell that shows it.
class IapShopScrollerRowData : public SharedObject {
 public:
  Color GetTopEdgeColor() const { return _topEdgeColor; }
  void SetTopEdgeColor(Color color) { _topEdgeColor = color; }
  virtual Color GetBottomEdgeColor() const { return _bottomEdgeColor; }
  void SetBottomEdgeColor(Color color) { _bottomEdgeColor = color; }
  virtual Ref<IapShopCategory> GetShopCategory() const { return nullptr; }

 private:
  Color _topEdgeColor = Color::Clear;
  Color _bottomEdgeColor = Color::Clear;
};

/// What a list hands down to its cells, and they to the lists inside them.
struct IapShopListContext {
  Ref<IapShopUiResources> UiResources;
  Shared<IapPackViewPrefabPool> PackViewPrefabPool;
  Ref<Camera> UiCamera;
  Ref<ScrollView> ParentScroller;
  Shared<Enterprise::AssetLoader> AssetLoader;
};

// The main list.

/// A row that runs sideways.
struct IapShopNestedRowData : IapShopScrollerRowData {
  float ScrollPosition = 0;  // where it was left
};

struct IapShopTopRowData : IapShopNestedRowData {
  explicit IapShopTopRowData(List<ListingCategoryOffers> packs) : PacksByListingCategory(std::move(packs)) {}

  const List<ListingCategoryOffers> PacksByListingCategory;
};

struct IapShopCategoryRowData : IapShopNestedRowData {
  IapShopCategoryRowData(int categoryRowIndex, const ListingCategoryOffers& packs)
      : CategoryRowIndex(categoryRowIndex), ShopListingCategory(packs.Category), IapOfferDataList(packs.Offers) {}

  const int CategoryRowIndex;  // from 1
  const Ref<IapShopListingCategory> ShopListingCategory;
  const List<Shared<IapOfferData>> IapOfferDataList;
};

/// It has one colour, that of its top edge.
struct IapShopScrollerGiftCodesAndRestoreRowData : IapShopScrollerRowData {
  IapShopScrollerGiftCodesAndRestoreRowData(bool showsRestorePurchases, bool showsGiftCodes)
      : ShouldShowRestorePurchasesButton(showsRestorePurchases), ShouldShowGiftCodesButton(showsGiftCodes) {}

  Color GetBottomEdgeColor() const override { return GetTopEdgeColor(); }

  const bool ShouldShowRestorePurchasesButton;
  const bool ShouldShowGiftCodesButton;
};

struct IapShopScrollerNoOffersRowData : IapShopScrollerRowData {};

/// The offers that stand side by side in one cell.
struct IapShopScrollerPackRowData : IapShopScrollerRowData {
  IapShopScrollerPackRowData(int offerRowIndex, Ref<IapShopListingCategory> category, List<Shared<IapOfferData>> offers)
      : OfferRowIndex(offerRowIndex), ShopListingCategory(category), IapOfferDataList(std::move(offers)) {}

  const int OfferRowIndex;
  const Ref<IapShopListingCategory> ShopListingCategory;
  const List<Shared<IapOfferData>> IapOfferDataList;
};

// The top row. The colours of its first and last cell reach beyond its ends.

struct IapShopTopScrollerDividerRowData : IapShopScrollerRowData {};

struct IapShopTopRowPacksRowData : IapShopScrollerRowData {
  IapShopTopRowPacksRowData(Ref<IapShopListingCategory> category, List<Shared<IapOfferData>> offers, bool isFirstRow,
                            bool isLastRow)
      : ShopListingCategory(category),
        IapOfferDataList(std::move(offers)),
        IsFirstRow(isFirstRow),
        IsLastRow(isLastRow) {}

  const Ref<IapShopListingCategory> ShopListingCategory;
  const List<Shared<IapOfferData>> IapOfferDataList;
  const bool IsFirstRow;
  const bool IsLastRow;
};

struct IapShopTopRowSpecialSaleEventRowData : IapShopScrollerRowData {
  IapShopTopRowSpecialSaleEventRowData(Ref<IapShopListingCategory> category, Shared<World::IapOfferData> offer,
                                       bool isFirstRow, bool isLastRow)
      : ShopListingCategory(category), IapOfferData(std::move(offer)), IsFirstRow(isFirstRow), IsLastRow(isLastRow) {}

  const Ref<IapShopListingCategory> ShopListingCategory;
  const Shared<World::IapOfferData> IapOfferData;
  const bool IsFirstRow;
  const bool IsLastRow;
};

struct IapShopTopRowSubscriptionRowData : IapShopScrollerRowData {
  IapShopTopRowSubscriptionRowData(bool isFirst, bool isLast) : IsFirst(isFirst), IsLast(isLast) {}

  const bool IsFirst;
  const bool IsLast;
};

struct IapShopScrollerDailyGiftsRowData : IapShopScrollerRowData {
  IapShopScrollerDailyGiftsRowData(Ref<IapShopCategory> category, bool isExpanded, int rowIndex, bool isLastRow)
      : ShopCategory(category), IsExpanded(isExpanded), RowIndex(rowIndex), IsLastRow(isLastRow) {}

  Ref<IapShopCategory> GetShopCategory() const override { return ShopCategory; }

  const Ref<IapShopCategory> ShopCategory;
  bool IsExpanded;
  const int RowIndex;
  const bool IsLastRow;
};

/// The heading of a sale in the single list.
struct IapShopScrollerSpecialSaleEventRowData : IapShopScrollerRowData {
  explicit IapShopScrollerSpecialSaleEventRowData(Ref<IapShopSpecialSaleCategory> category)
      : ShopCategory(category),
        SpecialSaleEventId(category->GetId()),
        IapScrollerRowHeight(category->GetIapScrollerRowHeight()) {}

  Ref<IapShopCategory> GetShopCategory() const override { return ShopCategory; }

  const Ref<IapShopCategory> ShopCategory;
  const Text SpecialSaleEventId;
  const float IapScrollerRowHeight;
};

}  // namespace Corvane::World
