#pragma once

#include "engine/core/Task.h"
#include "engine/ui/lists/RecyclingList.h"
#include "game/screens/shop/details/IapPackDetailedViewData.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::Enterprise {
class DownloadTracker;
}

namespace Corvane::World {

class IapPackView;

/// What the three lists of a pack's detailed view share.
class IapPackDetailedList : public Component, public ICellSource {
 public:
  bool IsInitialized() const { return _uiResources != nullptr; }
  Ref<RecyclingList> GetScroller() const { return _scroller; }

 protected:
  void BecomeSource(Ref<IapPackDetailedUiResources> uiResources, Shared<AssetLoader> assetLoader);
  /// Stays where it was scrolled to.
  void Reload();
  /// The cells that are in view and of that class.
  template <class T>
  List<Ref<T>> GetActiveCells() const {
    List<Ref<T>> cells;
    for (int i = 0; i < _scroller->GetNumberOfCells(); ++i) {
      if (const Ref<T> cell = _scroller->FindCellView(i).template As<T>()) cells.Add(cell);
    }
    return cells;
  }

  Ref<RecyclingList> _scroller;
  int _defaultBottomPadding = 0;

  Ref<IapPackDetailedUiResources> _uiResources;
  Shared<AssetLoader> _assetLoader;

  FIELDS(Component, _scroller, _defaultBottomPadding)
};

/// A list that runs sideways in a row.
class IapPackDetailedStrip : public IapPackDetailedList {
 public:
  ReadOnlyList<Shared<IapPackDetailedViewBaseData>> GetColumns() const { return _scrollerColumns; }

  int GetNumberOfCells(Ref<RecyclingList>) override { return _scrollerColumns.Count(); }
  float GetCellViewSize(Ref<RecyclingList>, int dataIndex) override { return _scrollerColumns[dataIndex]->GetWidth(); }
  Ref<CellView> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 protected:
  template <class Column>
  Shared<Column> AddColumn() {
    const auto column = MakeShared<Column>();
    column->UiResources = _uiResources;
    column->AssetLoader = _assetLoader;
    _scrollerColumns.Add(column);
    return column;
  }

  List<Shared<IapPackDetailedViewBaseData>> _scrollerColumns;

  FIELDS(IapPackDetailedList)
};

/// The words and pictures of an offer. It glides to its end once, unless a finger takes it first.
class IapPackDetailedInfoRowScroller : public IapPackDetailedStrip {
 public:
  /// With the percentage, whenever the strip has come further than ever.
  Event<int> OnMaxViewedInfoChangedAction;

  void Initialize(Ref<IapPackDetailedUiResources> uiResources, Shared<AssetLoader> assetLoader);
  void UpdateData(Shared<IapOfferData> offer);
  /// The first time it waits a moment.
  void QueueAutoScroll();
  int GetMaxVisibleInfoPercentage() const;

 protected:
  void Update() override;

 private:
  using Creatives = List<Shared<IapPackDetailedViewCreativeData>>;

  /// Reports the end also when the strip is gone by then.
  static Task<> WaitForDownloads(Ref<IapPackDetailedInfoRowScroller> strip, Shared<DownloadTracker> tracker,
                                 int dataVersion, Text contentId);

  Ref<IapOfferLocalData> GetLocalData() const;
  /// Those that are there; the others are added to `missing`.
  Creatives LoadCreatives(List<DlcReference>& missing) const;
  void BuildColumns(const Creatives& creatives, bool isLoading);
  void Download(const List<DlcReference>& missing);

  void StartAutoScroll();
  void OnScrolled();

  Shared<IapOfferData> _iapOfferData;
  int _dataVersion = 0;
  float _maxNormalizedScrollPosition = -1;
  bool _isFirstEnter = true;
  bool _autoScrollingStopped = false;
  SimpleTimer _autoScrollDelayTimer;
  Connection _delayEnded;
  Connection _scrolled;
  Connection _grabbed;

  FIELDS(IapPackDetailedStrip)
};

/// The bundle that holds the pack, and the offers that go with it.
class IapPackDetailedIapsRowScroller : public IapPackDetailedStrip {
 public:
  Event<> OnScrollerChanged;

  void Initialize(Ref<IapPackDetailedUiResources> uiResources, Shared<AssetLoader> assetLoader);
  /// The bundle may be none. Tells each offer its place, for its events.
  void UpdateData(const Shared<IapOfferData>& containingBundle, const List<Shared<IapOfferData>>& relatedOffers);
  /// Of the columns in view.
  List<Ref<IapPackView>> GetIapPackViews() const;

 private:
  template <class Column>
  Shared<Column> AddOffersColumn();

  StateAction _packViewClickAction;
  StateAction _buyButtonClickAction;

  Connection _scrolled;

  FIELDS(IapPackDetailedStrip, _packViewClickAction, _buyButtonClickAction)
};

}  // namespace Corvane::World
