/*
 * Holds the prefabs, heights, colours and categories of the shop in one asset, and answers which
 * of them fit a given row or offer. Simple getters hand out a field as it is; the others choose by
 * the class of the row, the size of the offer's tile or the category. The prefab and height of a
 * row both come from the private FindRowLook, its colours from GetEdgeColors. Nothing is cached,
 * so answers that depend on the state of a row or of the subscription are worked out anew on each
 * call.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/math/Color.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class IapPackUiResources;
class IapPackView;
class IapShopCategory;
class IapShopCategoryTabButton;
class IapShopScrollerRowBase;
class IapShopScrollerRowData;
struct IapOfferData;
struct IapShopTopRowPacksRowData;

/// The templates, sizes and colours of the shop. A row's "height" is its size along its list, whichever way that runs.
class IapShopUiResources : public Asset {
 public:
  using RowData = Shared<IapShopScrollerRowData>;

  Ref<IapPackUiResources> GetIapPackUiResources() const { return _iapPackUiResources; }
  Color GetScrollerBackgroundColor() const { return _scrollerBackgroundColor; }
  float GetScrollerAutoScrollOffset() const { return _scrollerAutoScrollOffset; }

  // Rows, by the very class of their data. The first two throw OutOfRangeError for any other.
  Ref<IapShopScrollerRowBase> GetIapShopScrollerRowPrefab(const RowData& rowData) const;
  // Not a constant for each class: a pack row goes by its first offer, a top row of boxes by all
  // of its offers, and a gift row by whether it is expanded.
  float GetDefaultRowHeight(const RowData& rowData) const;
  // GetDefaultRowHeight gives the same value for such a row; this one is for callers that already
  // hold the concrete type.
  float GetTopRowPacksRowHeight(const IapShopTopRowPacksRowData& rowData) const;
  /// False, and all zero, for a row that has none.
  bool GetBackgroundTopEdgeColorForRow(const RowData& rowData, Color& color) const;
  // True means that a colour was chosen, not that it stands out: it may be the list's own
  // background.
  bool GetBackgroundBottomEdgeColorForRow(const RowData& rowData, Color& color) const;
  float GetDailyGiftPodiumHeight(bool unclaimed) const;

  // Tiles.
  Ref<IapPackView> GetIapFullWidthPackPrefab() const { return _iapFullWidthPackPrefab; }
  Ref<IapPackView> GetIapMiniPackPrefab() const { return _iapMiniPackPrefab; }
  Ref<IapPackView> GetIapSmallBoxPackPrefab() const { return _iapSmallBoxPackPrefab; }
  Ref<IapPackView> GetIapBigBoxPackPrefab() const { return _iapBigBoxPackPrefab; }
  // The four video prefabs are handed out only by these getters. The methods that choose by size
  // don't return them, so a caller that wants a film has to pick the size itself.
  Ref<IapPackView> GetIapFullWidthVidePackPrefab() const { return _iapFullWidthVidePackPrefab; }
  Ref<IapPackView> GetIapMiniVideoPackPrefab() const { return _iapMiniVideoPackPrefab; }
  Ref<IapPackView> GetIapSmallBoxVideoPackPrefab() const { return _iapSmallBoxVideoPackPrefab; }
  Ref<IapPackView> GetIapBigBoxVideoPackPrefab() const { return _iapBigBoxVideoPackPrefab; }
  /// A card, or a box, of the offer's size and without a film.
  Ref<IapPackView> GetCorrectViewSizePrefabForOfferData(const Shared<IapOfferData>& offer) const;
  Ref<IapPackView> GetCorrectBoxViewSizePrefabForOfferData(const Shared<IapOfferData>& offer) const;

  // Categories.
  ReadOnlyList<Ref<IapShopCategory>> GetSortedShopCategories() const { return _sortedShopCategories; }
  // GetShopCategoryFromOffer has no case that leads to this field or to the daily gift one.
  Ref<IapShopCategory> GetFeaturedShopCategory() const { return _featuredShopCategory; }
  Ref<IapShopCategory> GetDailyGiftShopCategory() const { return _dailyGiftShopCategory; }
  // The offer, its pack and the pack's local data must all be set. Throws OutOfRangeError for an
  // offer category that it has no case for.
  Ref<IapShopCategory> GetShopCategoryFromOffer(const Shared<IapOfferData>& offer) const;
  Ref<IapShopCategoryTabButton> GetCategoryTabButtonPrefab(Ref<IapShopCategory> category) const;

 private:
  using RowPrefab = Ref<IapShopScrollerRowBase>;
  // Keeps the two together, so a row can't get the template of one class with the size of another.
  struct RowLook {
    RowPrefab Prefab;
    float Height = 0;
  };
  // Filled by position, top first. Both members have the same type, so swapping them would still
  // compile and would turn the edges round. An empty one means no colour, which differs from a
  // colour that happens to be clear.
  struct EdgeColors {
    std::optional<Color> Top;
    std::optional<Color> Bottom;
  };

  // Empty for a class it doesn't know. A new kind of row has to be added here before it can be
  // shown, and to GetEdgeColors only if it has edge colours.
  std::optional<RowLook> FindRowLook(const IapShopScrollerRowData& row) const;
  RowLook GetPackRowLook(const List<Shared<IapOfferData>>& offers) const;
  EdgeColors GetEdgeColors(const IapShopScrollerRowData& row) const;

  Ref<IapPackUiResources> _iapPackUiResources;
  float _scrollerAutoScrollOffset = 0;  // of a jump that lands on the divider before a category
  Color _scrollerBackgroundColor;

  // The main list.
  RowPrefab _iapShopTopRowPrefab;
  float _iapShopTopRowHeight = 0;
  RowPrefab _iapShopCategoryRowPrefab;
  float _iapShopCategoryRowHeight = 0;
  RowPrefab _iapShopScrollerGiftCodesAndRestoreRowPrefab;
  float _iapShopScrollerGiftCodesAndRestoreRowHeight = 0;
  RowPrefab _iapScrollerNoOffersRowPrefab;
  float _iapScrollerNoOffersRowHeight = 0;
  // These two apply only while a subscription is active; otherwise the row uses
  // _scrollerBackgroundColor for both edges.
  Color _subscribedNoOffersTopColor;
  Color _subscribedNoOffersBottomColor;

  // The cells of a category.
  RowPrefab _iapScrollerSinglePackRowPrefab;
  // For two or more offers, even if the first of them has a film.
  RowPrefab _iapScrollerDoublePackRowPrefab;
  RowPrefab _iapScrollerVideoPackRowPrefab;
  // The first offer's tile type decides between this and the big height, whichever of the three
  // prefabs is used.
  float _iapScrollerSmallPackRowHeight = 0;
  float _iapScrollerBigPackRowHeight = 0;

  // The top row.
  RowPrefab _iapShopTopScrollerDividerRowPrefab;
  // Goes with the divider prefab above, though the names differ.
  float _categoryDividerRowHeight = 0;
  RowPrefab _iapTopRowPacksRowPrefab;
  // Added up over the offers of the row, on top of a fixed 100.
  float _iapScrollerSmallBoxPackRowHeight = 0;  // of each box
  float _iapScrollerBigBoxPackRowHeight = 0;
  RowPrefab _iapShopTopRowSpecialSaleEventRowPrefab;
  float _iapShopTopRowSpecialSaleEventRowHeight = 0;
  // Takes the place of the special sale prefab and height when the row's category is listed as
  // UltimateBundleOffer.
  RowPrefab _iapShopTopRowUltimateBundleRowPrefab;
  float _iapShopTopRowUltimateBundleRowHeight = 0;
  RowPrefab _iapShopTopRowSubscriptionRowPrefab;
  float _iapScrollerSubscriptionRowHeight = 0;
  Color _subscriptionRowTopColor;
  Color _subscriptionRowBottomColor;
  RowPrefab _iapShopScrollerDailyGiftsRowPrefab;
  float _iapScrollerDailyGiftsRowHeight = 0;
  float _iapScrollerDailyGiftsRowExpandedHeight = 0;
  Color _dailyGiftsRowTopColor;
  Color _dailyGiftsRowBottomColor;
  float _unclaimedGiftPodiumHeight = 0;
  float _claimedGiftPodiumHeight = 0;

  // It has no height field beside it, because the height comes with the row's data.
  RowPrefab _iapSHopScrollerSpecialSaleEventRowPrefab;  // only the single list has it

  // For Big tiles, with the mini prefab for all other sizes. The two box prefabs are split in the
  // same way.
  Ref<IapPackView> _iapFullWidthPackPrefab;
  Ref<IapPackView> _iapMiniPackPrefab;
  Ref<IapPackView> _iapSmallBoxPackPrefab;
  Ref<IapPackView> _iapBigBoxPackPrefab;
  Ref<IapPackView> _iapFullWidthVidePackPrefab;
  Ref<IapPackView> _iapMiniVideoPackPrefab;
  Ref<IapPackView> _iapSmallBoxVideoPackPrefab;
  Ref<IapPackView> _iapBigBoxVideoPackPrefab;

  Ref<IapShopCategoryTabButton> _offersCategoryTabButtonPrefab;
  Ref<IapShopCategoryTabButton> _dailyGiftsCategoryTabButtonPrefab;
  Ref<IapShopCategory> _featuredShopCategory;
  // This and the next three are what GetShopCategoryFromOffer returns, as they are and without a
  // check that they are set.
  Ref<IapShopCategory> _narrativeShopCategory;
  Ref<IapShopCategory> _builderShopCategory;
  Ref<IapShopCategory> _characterCreatorShopCategory;
  Ref<IapShopCategory> _bundlesShopCategory;
  Ref<IapShopCategory> _dailyGiftShopCategory;
  // Stored as a list of its own. Nothing here sorts it or builds it from the single categories, so
  // its order is the order that callers get.
  List<Ref<IapShopCategory>> _sortedShopCategories;

  // Names every data member above once more, so renaming or removing one means changing this list
  // too.
  FIELDS(Asset, _iapPackUiResources, _scrollerAutoScrollOffset, _scrollerBackgroundColor, _iapShopTopRowPrefab,
         _iapShopTopRowHeight, _iapShopCategoryRowPrefab, _iapShopCategoryRowHeight,
         _iapShopScrollerGiftCodesAndRestoreRowPrefab, _iapShopScrollerGiftCodesAndRestoreRowHeight,
         _iapScrollerNoOffersRowPrefab, _iapScrollerNoOffersRowHeight, _subscribedNoOffersTopColor,
         _subscribedNoOffersBottomColor, _iapScrollerSinglePackRowPrefab, _iapScrollerDoublePackRowPrefab,
         _iapScrollerVideoPackRowPrefab, _iapScrollerSmallPackRowHeight, _iapScrollerBigPackRowHeight,
         _iapShopTopScrollerDividerRowPrefab, _categoryDividerRowHeight, _iapTopRowPacksRowPrefab,
         _iapScrollerSmallBoxPackRowHeight, _iapScrollerBigBoxPackRowHeight, _iapShopTopRowSpecialSaleEventRowPrefab,
         _iapShopTopRowSpecialSaleEventRowHeight, _iapShopTopRowUltimateBundleRowPrefab,
         _iapShopTopRowUltimateBundleRowHeight, _iapShopTopRowSubscriptionRowPrefab, _iapScrollerSubscriptionRowHeight,
         _subscriptionRowTopColor, _subscriptionRowBottomColor, _iapShopScrollerDailyGiftsRowPrefab,
         _iapScrollerDailyGiftsRowHeight, _iapScrollerDailyGiftsRowExpandedHeight, _dailyGiftsRowTopColor,
         _dailyGiftsRowBottomColor, _unclaimedGiftPodiumHeight, _claimedGiftPodiumHeight,
         _iapSHopScrollerSpecialSaleEventRowPrefab, _iapFullWidthPackPrefab, _iapMiniPackPrefab, _iapSmallBoxPackPrefab,
         _iapBigBoxPackPrefab, _iapFullWidthVidePackPrefab, _iapMiniVideoPackPrefab, _iapSmallBoxVideoPackPrefab,
         _iapBigBoxVideoPackPrefab, _offersCategoryTabButtonPrefab, _dailyGiftsCategoryTabButtonPrefab,
         _featuredShopCategory, _narrativeShopCategory, _builderShopCategory, _characterCreatorShopCategory,
         _bundlesShopCategory, _dailyGiftShopCategory, _sortedShopCategories)
};

}  // namespace Corvane::World
