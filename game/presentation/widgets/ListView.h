#pragma once

#include <any>

#include "engine/core/Shared.h"
#include "engine/ui/lists/RecyclingList.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class ListView;
class ScrollRectExtended;

/// Knows one kind of data of a ListView, and builds its cells.
class IListViewDataAdapter : public SharedObject {
 public:
  virtual void SetUp(Ref<ListView>) {}
  virtual int GetNumberOfCells(Ref<ListView> listView, Ref<RecyclingList> scroller) = 0;
  virtual float GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) = 0;
  virtual Ref<CellView> GetCellView(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) = 0;

  /// Before the same data is loaded again.
  virtual void StoreNormalizedScrollPosition(Ref<ListView> listView) = 0;
  /// Where the list stands after a reload, from 0 to 1.
  virtual float GetNormalizedScrollPosition(Ref<ListView> listView) = 0;
  virtual void HandleScrollerDataReloaded(Ref<ListView>) {}

  virtual void HandleScrollViewPositionChanged(Ref<ListView> listView, Vector2 normalizedPosition) = 0;
  /// One of these two follows every ScrollTo that no other has replaced.
  virtual void HandleSmoothScrollingAborted(Ref<ListView>) {}
  virtual void HandleSmoothScrollingCompleted(Ref<ListView>) {}
  virtual void TearDown(Ref<ListView>) {}
};

/// The base of the long lists of thumbnails. Its adapter builds the cells, which load their pictures through the list's
/// loader: new data gives up all pictures of the old at once.
class ListView : public Component, public ICellSource {
 public:
  Ref<ScrollRectExtended> GetScrollRect() const { return _scrollRect; }
  Ref<RecyclingList> GetScroller() const { return _scroller; }
  /// None while no data is loaded.
  Shared<AssetLoader> GetAssetLoader() const { return _assetLoader; }
  /// Whatever the adapter understands.
  const std::any& GetDataSource() const { return _dataSource; }
  Shared<IListViewDataAdapter> GetDataAdapter() const { return _dataAdapter; }
  bool IsSmoothScrolling() const { return _isSmoothScrolling; }

  void SetDataSource(std::any dataSource, Shared<IListViewDataAdapter> dataAdapter);
  /// The same data keeps its loader and its place.
  void PerformDataReload(bool reloadingSameDataSource);
  void RefreshActiveCellViews() { _scroller->RefreshActiveCellViews(); }
  void UnloadData();
  void SetPadding(Padding padding) { _scroller->SetPadding(padding); }

  /// Glides there in a second. A finger on the list aborts it.
  void ScrollTo(int dataIndex);
  void AbortScroll();

  int GetNumberOfCells(Ref<RecyclingList> scroller) override;
  float GetCellViewSize(Ref<RecyclingList> scroller, int dataIndex) override;
  Ref<CellView> GetCellView(Ref<RecyclingList> scroller, int dataIndex) override;

 protected:
  /// Once, before any data.
  void InitializeInternal();
  /// Before the adapter hears of it.
  virtual void HandleScrollViewPositionChanged() {}

 private:
  void OnScrolled(Vector2 normalizedPosition);
  void EndSmoothScrolling(JumpEnd end);

  Ref<ScrollRectExtended> _scrollRect;
  Ref<RecyclingList> _scroller;

  Shared<AssetLoader> _assetLoader;
  std::any _dataSource;
  Shared<IListViewDataAdapter> _dataAdapter;
  bool _isSmoothScrolling = false;
  Connection _scrolled;

  FIELDS(Component, _scrollRect, _scroller)
};

/// A list's cells by their classes.
namespace ScrollerExtensions {

template <class T>
Ref<T> GetCellView(Ref<RecyclingList> scroller, Ref<T> cellTemplate) {
  return scroller->GetCellView(cellTemplate).template Cast<T>();
}

/// False unless the cell is visible and a T. These lists don't loop, so a cell's index is that of its data.
template <class T>
bool TryGetCellViewAtCellIndex(Ref<RecyclingList> scroller, int cellIndex, Ref<T>& cellView) {
  cellView = scroller->FindCellView(cellIndex).template As<T>();
  return cellView != nullptr;
}

}  // namespace ScrollerExtensions

}  // namespace Corvane::World
