#pragma once

// The rows of a pack's detailed view, and the list that holds them.

#include "game/screens/shop/details/IapPackDetailedStrips.h"

namespace Engine {
class Camera;
}

namespace Corvane::World {

class IapPackDetailedScrollerBaseRow;
class NestedGridScrollerHelper;

struct IapPackDetailedScrollerBaseRowData {
  virtual ~IapPackDetailedScrollerBaseRowData() = default;

  virtual int GetHeight() const = 0;
  virtual Ref<IapPackDetailedScrollerBaseRow> GetPrefab() const = 0;

  Ref<IapPackDetailedUiResources> UiResources;
  Shared<Enterprise::AssetLoader> AssetLoader;
  Ref<ScrollView> ParentScroller;  // takes the upright drags that begin in a strip
};

struct IapPackDetailedScrollerInfoRowData : IapPackDetailedScrollerBaseRowData {
  int GetHeight() const override { return UiResources->GetInfoRowHeight(); }
  Ref<IapPackDetailedScrollerBaseRow> GetPrefab() const override;

  Shared<World::IapOfferData> IapOfferData;
};

struct IapPackDetailedScrollerIapsRowData : IapPackDetailedScrollerBaseRowData {
  int GetHeight() const override { return UiResources->GetIapsRowHeight(); }
  Ref<IapPackDetailedScrollerBaseRow> GetPrefab() const override;

  Shared<IapOfferData> ContainingBundleIapOfferData;  // may be none
  List<Shared<IapOfferData>> RelatedIapsOfferData;
};

struct IapPackDetailedScrollerSeparateInfoTextRowData : IapPackDetailedScrollerBaseRowData {
  int GetHeight() const override { return UiResources->GetSeparateInfoRowHeight(); }
  Ref<IapPackDetailedScrollerBaseRow> GetPrefab() const override;

  Shared<World::IapOfferData> IapOfferData;
};

class IapPackDetailedScrollerBaseRow : public CellView {
 public:
  using Data = Shared<IapPackDetailedScrollerBaseRowData>;

  virtual void SetData(const Data& /*data*/) {}

  FIELDS(CellView)
};

/// The offer's own tile, and beside it the strip of its words and pictures.
class IapPackDetailedScrollerInfoRow : public IapPackDetailedScrollerBaseRow {
 public:
  /// The action hears how far, in per cent, the strip has been looked along.
  void Initialize(std::function<void(int)> onMaxViewedInfoChanged);
  bool GetInitialized() const { return _initialized; }
  void SetData(const Data& data) override;
  void StartAutoScroll() { _iapPackDetailedInfoRowScroller->QueueAutoScroll(); }

 private:
  Ref<IapPackView> _iapPackView;
  Ref<IapPackDetailedInfoRowScroller> _iapPackDetailedInfoRowScroller;
  Ref<NestedGridScrollerHelper> _nestedGridScrollerHelper;
  StateAction _packViewClickAction;
  StateAction _buyButtonClickAction;

  bool _initialized = false;
  Connection _viewedInfoChanged;

  FIELDS(IapPackDetailedScrollerBaseRow, _iapPackView, _iapPackDetailedInfoRowScroller, _nestedGridScrollerHelper,
         _packViewClickAction, _buyButtonClickAction)
};

/// The strip of other offers.
class IapPackDetailedScrollerIapsRow : public IapPackDetailedScrollerBaseRow {
 public:
  void Initialize(std::function<void()> onScrollerChanged);
  bool GetInitialized() const { return _initialized; }
  void SetData(const Data& data) override;
  Ref<IapPackDetailedIapsRowScroller> GetIapPackDetailedIapsRowScroller() const {
    return _iapPackDetailedIapsRowScroller;
  }

 private:
  Ref<IapPackDetailedIapsRowScroller> _iapPackDetailedIapsRowScroller;
  Ref<NestedGridScrollerHelper> _nestedGridScrollerHelper;

  bool _initialized = false;
  Connection _scrollerChanged;

  FIELDS(IapPackDetailedScrollerBaseRow, _iapPackDetailedIapsRowScroller, _nestedGridScrollerHelper)
};

/// The offer's words, on a tablet.
class IapPackDetailedScrollerSeparateInfoTextRow : public IapPackDetailedScrollerBaseRow {
 public:
  void SetData(const Data& data) override;

 private:
  Ref<IapPackView> _iapPackView;
  Ref<SceneObject> _familyShareTag;  // no store of this build shares purchases

  FIELDS(IapPackDetailedScrollerBaseRow, _iapPackView, _familyShareTag)
};

/// The upright list of these rows.
class IapPackDetailedScroller : public IapPackDetailedList {
 public:
  /// Once for each of the other offers, when its tile is first wholly on the screen.
  Event<Shared<IapOfferData>> OnIapFirstSeen;

  void Initialize(Ref<IapPackDetailedUiResources> uiResources, Ref<Camera> uiCamera, Shared<AssetLoader> assetLoader,
                  std::function<void(int)> onInfoViewedPercentageChanged);
  /// The bundle may be none.
  void UpdateData(const Shared<IapOfferData>& offer, const Shared<IapOfferData>& containingBundle,
                  const List<Shared<IapOfferData>>& relatedOffers);
  void StartInfoRowAutoScroll();

  int GetNumberOfCells(Ref<RecyclingList>) override { return _scrollerRows.Count(); }
  float GetCellViewSize(Ref<RecyclingList> list, int dataIndex) override;
  Ref<CellView> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 private:
  template <class Row>
  Shared<Row> AddRow();
  void ListRowVisibilityCheck();

  Ref<Camera> _uiCamera;
  std::function<void(int)> _onInfoViewedPercentageChangedAction;
  List<Shared<IapPackDetailedScrollerBaseRowData>> _scrollerRows;
  Ref<IapPackDetailedScrollerInfoRow> _infoRowCellView;  // the last that was handed out
  List<Shared<IapOfferData>> _seenIapPackOfferData;
  Connection _scrolled;

  FIELDS(IapPackDetailedList)
};

}  // namespace Corvane::World
