/*
 * Turns an offer, its bundle and its related offers into row data, and serves that data to a
 * recycling list as cells. UpdateData builds the rows and reloads; the list then asks for sizes
 * and cells by index, and each row's data names the prefab that can show it. A cell is initialized
 * once and given data as often as it is reused. Scrolling the list or its strip of other offers
 * leads to the same visibility check, which reports offers as they are first seen. Initialize has
 * to run before UpdateData, because the rows copy the resources and the loader from the list.
 */
#include "game/screens/shop/details/IapPackDetailedRows.h"

#include "engine/core/WhileAlive.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/shop/rows/NestedGridScrollerHelper.h"
#include "game/screens/shop/tiles/IapPackView.h"

namespace Corvane::World {

Ref<IapPackDetailedScrollerBaseRow> IapPackDetailedScrollerInfoRowData::GetPrefab() const {
  return UiResources->GetInfoRow();
}

Ref<IapPackDetailedScrollerBaseRow> IapPackDetailedScrollerIapsRowData::GetPrefab() const {
  return UiResources->GetIapsRow();
}

Ref<IapPackDetailedScrollerBaseRow> IapPackDetailedScrollerSeparateInfoTextRowData::GetPrefab() const {
  return UiResources->GetSeparateInfoTextRow();
}

// Rows

void IapPackDetailedScrollerInfoRow::Initialize(std::function<void(int)> onMaxViewedInfoChanged) {
  // Cells are recycled, so GetCellView asks for this flag and subscribes once per cell, however
  // often the cell gets new data.
  _initialized = true;
  _viewedInfoChanged =
      _iapPackDetailedInfoRowScroller->OnMaxViewedInfoChangedAction.Add(std::move(onMaxViewedInfoChanged));
}

void IapPackDetailedScrollerInfoRow::SetData(const Data& data) {
  const Shared<IapOfferData> offer = data.As<IapPackDetailedScrollerInfoRowData>()->IapOfferData;
  const Ref<IapPackDetailedInfoRowScroller> strip = _iapPackDetailedInfoRowScroller;
  // The strip gets its resources with the first data, and needs them before UpdateData, which
  // builds its columns from them.
  if (!strip->IsInitialized()) strip->Initialize(data->UiResources, data->AssetLoader);
  _nestedGridScrollerHelper->SetParentScroller(data->ParentScroller);
  strip->UpdateData(offer);
  _iapPackView->Initialize(data->UiResources->GetIapPackUiResources(), offer, _packViewClickAction,
                           _buyButtonClickAction, data->AssetLoader, /*isContextualShop=*/false);
}

void IapPackDetailedScrollerIapsRow::Initialize(std::function<void()> onScrollerChanged) {
  _initialized = true;
  _scrollerChanged = _iapPackDetailedIapsRowScroller->OnScrollerChanged.Add(std::move(onScrollerChanged));
}

void IapPackDetailedScrollerIapsRow::SetData(const Data& data) {
  const auto offers = data.As<IapPackDetailedScrollerIapsRowData>();
  const Ref<IapPackDetailedIapsRowScroller> strip = _iapPackDetailedIapsRowScroller;
  if (!strip->IsInitialized()) strip->Initialize(data->UiResources, data->AssetLoader);
  _nestedGridScrollerHelper->SetParentScroller(data->ParentScroller);
  strip->UpdateData(offers->ContainingBundleIapOfferData, offers->RelatedIapsOfferData);
}

void IapPackDetailedScrollerSeparateInfoTextRow::SetData(const Data& data) {
  _familyShareTag->SetActive(false);
  _iapPackView->InitializeStaticView(data->UiResources->GetIapPackUiResources(),
                                     data.As<IapPackDetailedScrollerSeparateInfoTextRowData>()->IapOfferData, {},
                                     data->AssetLoader);
}

// The list

void IapPackDetailedScroller::Initialize(Ref<IapPackDetailedUiResources> uiResources, Ref<Camera> uiCamera,
                                         Shared<AssetLoader> assetLoader,
                                         std::function<void(int)> onInfoViewedPercentageChanged) {
  BecomeSource(uiResources, std::move(assetLoader));
  _uiCamera = uiCamera;
  _onInfoViewedPercentageChangedAction = std::move(onInfoViewedPercentageChanged);
  _scrolled = _scroller->GetScrollView()->OnValueChanged.Add(this, [this](Vector2) { ListRowVisibilityCheck(); });
}

// Fills in what all rows share. GetHeight and GetPrefab read UiResources, so a row made without
// this could not answer the list. The returned pointer is shared with the list, which lets the
// caller add the row's own offers afterwards.
template <class Row>
Shared<Row> IapPackDetailedScroller::AddRow() {
  const auto row = MakeShared<Row>();
  row->UiResources = _uiResources;
  row->AssetLoader = _assetLoader;
  row->ParentScroller = _scroller->GetScrollView();
  _scrollerRows.Add(row);
  return row;
}

void IapPackDetailedScroller::UpdateData(const Shared<IapOfferData>& offer,
                                         const Shared<IapOfferData>& containingBundle,
                                         const List<Shared<IapOfferData>>& relatedOffers) {
  _scrollerRows = {};
  // On a tablet the words get a row of their own, and the info strip leaves out its words column.
  // That makes three rows there and two elsewhere.
  if (_uiResources->IsTabletAspectRatio())
    AddRow<IapPackDetailedScrollerSeparateInfoTextRowData>()->IapOfferData = offer;
  AddRow<IapPackDetailedScrollerInfoRowData>()->IapOfferData = offer;

  // Added even when there is neither a bundle nor a related offer; its strip then has no columns.
  const auto others = AddRow<IapPackDetailedScrollerIapsRowData>();
  others->ContainingBundleIapOfferData = containingBundle;
  others->RelatedIapsOfferData = relatedOffers;
  Reload();
}

void IapPackDetailedScroller::StartInfoRowAutoScroll() {
  // Before the list has handed out an info row there is nothing to scroll, and the call does
  // nothing.
  if (_infoRowCellView) _infoRowCellView->StartAutoScroll();
}

float IapPackDetailedScroller::GetCellViewSize(Ref<RecyclingList>, int dataIndex) {
  return static_cast<float>(_scrollerRows[dataIndex]->GetHeight());
}

Ref<CellView> IapPackDetailedScroller::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  const Shared<IapPackDetailedScrollerBaseRowData> data = _scrollerRows[dataIndex];
  const auto row = list->GetCellView(data->GetPrefab()).Cast<IapPackDetailedScrollerBaseRow>();

  if (const auto info = row.As<IapPackDetailedScrollerInfoRow>()) {
    // Both kinds of row are connected before SetData below, so a scroll change caused by filling
    // the strip is heard too.
    if (!info->GetInitialized()) info->Initialize(_onInfoViewedPercentageChangedAction);
    // A reload may hand out a different cell, so the latest one is kept for
    // StartInfoRowAutoScroll.
    _infoRowCellView = info;
  }
  if (const auto others = row.As<IapPackDetailedScrollerIapsRow>(); others && !others->GetInitialized())
    others->Initialize(WhileAlive(this, &IapPackDetailedScroller::ListRowVisibilityCheck));

  row->SetData(data);
  return row;
}

// Looks through the tiles of the active cells at each scroll change. A tile that is not yet wholly
// in view is not recorded, so it is tested again at the next change.
void IapPackDetailedScroller::ListRowVisibilityCheck() {
  for (const auto row : GetActiveCells<IapPackDetailedScrollerIapsRow>()) {
    for (const Ref<IapPackView> tile : row->GetIapPackDetailedIapsRowScroller()->GetIapPackViews()) {
      if (!tile || !tile->GetOwner()->IsActiveInHierarchy()) continue;

      const Shared<IapOfferData> offer = tile->GetIapOfferData();
      const Ref<RectTransform> area = tile->GetAnalyticsVisibilityRect();
      if (_seenIapPackOfferData.Contains(offer) || !area || !UiUtils::IsFullyVisibleFrom(area, _uiCamera)) continue;
      // Recorded before the event is raised, so a listener that sets off another check does not
      // get the same offer twice.
      _seenIapPackOfferData.Add(offer);
      OnIapFirstSeen.Raise(offer);
    }
  }
}

REGISTER(IapPackDetailedScrollerBaseRow)
REGISTER(IapPackDetailedScrollerInfoRow)
REGISTER(IapPackDetailedScrollerIapsRow)
REGISTER(IapPackDetailedScrollerSeparateInfoTextRow)
REGISTER(IapPackDetailedScroller)

}  // namespace Corvane::World
