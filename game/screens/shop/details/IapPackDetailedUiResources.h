/*
 * Holds the templates and measures from which a pack's detailed view is put together. The column
 * data takes its width and its cell template from here without making a view, and the cells take
 * their height and their inner templates from here when they are bound. Measuring and drawing thus
 * rest on the same numbers, and one changed here shifts both. No method changes a field, so one
 * instance can serve several strips at once.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

// Names are enough, as this header only stores and returns references. Including the view headers
// would close a circle, since the view data includes this file and the views include the view
// data.
class BundleInfoViewColumn;
class IapPackDetailedScrollerIapsRow;
class IapPackDetailedScrollerInfoRow;
class IapPackDetailedScrollerSeparateInfoTextRow;
class IapPackDetailedViewBase;
class IapPackUiResources;
class IapShopUiResources;

/// The templates and sizes of a pack's detailed view.
class IapPackDetailedUiResources : public Asset {
 public:
  using View = Ref<IapPackDetailedViewBase>;

  /// Such a screen has the height for the text above the pictures; on others it stands beside them.
  bool IsTabletAspectRatio() const;

  Ref<IapShopUiResources> GetIapShopUiResources() const { return _iapShopUiResources; }
  Ref<IapPackUiResources> GetIapPackUiResources() const;
  float GetAutoScrollSpeed() const { return _autoScrollSpeed; }
  float GetAutoScrollDelay() const { return _autoScrollDelay; }

  int GetInfoRowHeight() const { return _infoRowHeight; }
  int GetIapsRowHeight() const { return _iapsRowHeight; }
  int GetInfoRowElementsHeight() const { return _infoRowElementsHeight; }
  int GetSeparateInfoRowHeight() const { return _separateInfoRowHeight; }
  // The width of a column that doesn't override GetWidth, and the least width of a picture with
  // content infos.
  int GetInfoColumnWidth() const { return _infoColumnWidth; }
  int GetContainingBundleWidth() const { return _containingBundleWidth; }
  int GetSingleSmallIapWidth() const { return _singleSmallIapWidth; }
  int GetSingleBigIapWidth() const { return _singleBigIapWidth; }
  int GetBundleIapsListSingleColumnWidth() const { return _bundleIapsListSingleColumnWidth; }
  int GetBundleIapsListBordersWidth() const { return _bundleIapsListBordersWidth; }
  int GetCreativeImageLeftRightPadding() const { return _creativeImageLeftRightPadding; }
  int GetCreativeImageTopBottomPadding() const { return _creativeImageTopBottomPadding; }

  Ref<IapPackDetailedScrollerInfoRow> GetInfoRow() const { return _infoRow; }
  Ref<IapPackDetailedScrollerIapsRow> GetIapsRow() const { return _iapsRow; }
  Ref<IapPackDetailedScrollerSeparateInfoTextRow> GetSeparateInfoTextRow() const { return _separateInfoTextRow; }
  View GetDetailedViewInfoText() const { return _detailedViewInfoText; }
  View GetDetailedViewImage() const { return _detailedViewImage; }
  View GetDetailedViewCreativePrefabContainer() const { return _detailedViewCreativePrefabContainer; }
  View GetDetailedViewContainingBundle() const { return _detailedViewContainingBundle; }
  View GetDetailedViewRelatedIaps() const { return _detailedViewRelatedIaps; }
  View GetDetailedViewBundleInfo() const { return _detailedViewBundleInfo; }
  View GetDetailedViewLoadingCreative() const { return _detailedViewLoadingCreative; }
  Ref<BundleInfoViewColumn> GetBundleInfoViewColumnPrefab() const { return _bundleInfoViewColumnPrefab; }

 private:
  // Must be set before GetIapPackUiResources is called, which goes through it without a test.
  Ref<IapShopUiResources> _iapShopUiResources;
  // The limit itself still counts as a tablet: 1500 by 1000 passes.
  float _ipadAspectRatioLimit = 1.5f;  // width by height
  float _autoScrollSpeed = 0.5f;       // seconds for 100 units
  float _autoScrollDelay = 1;          // seconds

  int _infoRowHeight = 700;
  int _iapsRowHeight = 700;
  // Creative pictures are scaled down to this height, not to that of the row.
  int _infoRowElementsHeight = 800;
  int _separateInfoRowHeight = 400;
  int _infoColumnWidth = 600;
  int _containingBundleWidth = 1130;
  int _singleSmallIapWidth = 550;
  // Related offers add up by tile size: two small ones and a big one take 550 + 550 + 1105 = 2205.
  int _singleBigIapWidth = 1105;
  int _bundleIapsListSingleColumnWidth = 500;
  // Counted once for the whole list, whatever its number of columns: three columns take 80 + 3 *
  // 500 = 1580.
  int _bundleIapsListBordersWidth = 80;
  int _creativeImageLeftRightPadding = 40;
  // Like the one before, it counts on both sides and only for pictures with content infos: 800 - 2
  // * 80 leaves 640 for the height.
  int _creativeImageTopBottomPadding = 80;

  Ref<IapPackDetailedScrollerInfoRow> _infoRow;
  Ref<IapPackDetailedScrollerIapsRow> _iapsRow;
  Ref<IapPackDetailedScrollerSeparateInfoTextRow> _separateInfoTextRow;
  View _detailedViewInfoText;
  View _detailedViewImage;
  View _detailedViewCreativePrefabContainer;
  View _detailedViewContainingBundle;
  View _detailedViewRelatedIaps;
  View _detailedViewBundleInfo;
  View _detailedViewLoadingCreative;
  Ref<BundleInfoViewColumn> _bundleInfoViewColumnPrefab;

  FIELDS(Asset, _iapShopUiResources, _ipadAspectRatioLimit, _autoScrollSpeed, _autoScrollDelay, _infoRowHeight,
         _iapsRowHeight, _infoRowElementsHeight, _separateInfoRowHeight, _infoColumnWidth, _containingBundleWidth,
         _singleSmallIapWidth, _singleBigIapWidth, _bundleIapsListSingleColumnWidth, _bundleIapsListBordersWidth,
         _creativeImageLeftRightPadding, _creativeImageTopBottomPadding, _infoRow, _iapsRow, _separateInfoTextRow,
         _detailedViewInfoText, _detailedViewImage, _detailedViewCreativePrefabContainer, _detailedViewContainingBundle,
         _detailedViewRelatedIaps, _detailedViewBundleInfo, _detailedViewLoadingCreative, _bundleInfoViewColumnPrefab)
};

}  // namespace Corvane::World
