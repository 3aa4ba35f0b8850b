/*
 * Stands between a recycling list, which asks for counts, sizes and cells, and a replaceable
 * adapter that answers. New data tears down the old adapter, sets up the next and reloads with a
 * fresh asset loader. Scroll positions and the end of a glide are passed on to the adapter.
 */
#include "game/presentation/widgets/ListView.h"

#include "engine/core/WhileAlive.h"
#include "game/managers/ManagerSystem.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/ScrollRectExtended.h"

namespace Corvane::World {

void ListView::InitializeInternal() {
  _scrolled = _scrollRect->OnValueChanged.Add(this, &ListView::OnScrolled);
  _scroller->SetSource(this);
}

void ListView::SetDataSource(std::any dataSource, Shared<IListViewDataAdapter> dataAdapter) {
  // The old adapter is torn down while its data source and loader are still in place.
  if (_dataAdapter) _dataAdapter->TearDown(this);
  _dataSource = std::move(dataSource);
  _dataAdapter = std::move(dataAdapter);
  _dataAdapter->SetUp(this);
  PerformDataReload(false);
}

void ListView::PerformDataReload(bool reloadingSameDataSource) {
  if (reloadingSameDataSource) {
    // Stored first, because the reload below asks the adapter where to start.
    _dataAdapter->StoreNormalizedScrollPosition(this);
  } else {
    UnloadData();
    _assetLoader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  }
  AbortScroll();
  _scroller->ReloadData(_dataAdapter->GetNormalizedScrollPosition(this));
  _dataAdapter->HandleScrollerDataReloaded(this);
}

void ListView::UnloadData() {
  if (!_assetLoader) return;

  // The cells first: they may give their pictures back one by one.
  _scroller->ClearAll();
  // The field is emptied before Dispose runs, so a call that comes back here meanwhile finds no
  // loader and returns.
  if (_assetLoader) std::exchange(_assetLoader, nullptr)->Dispose();
}

void ListView::ScrollTo(int dataIndex) {
  // A glide that this one replaces ends without a word.
  _isSmoothScrolling = false;
  // With the flag already down, EndSmoothScrolling returns early and the adapter hears nothing of
  // the old glide.
  _scroller->StopJump();

  _isSmoothScrolling = true;
  _scroller->JumpToDataIndex(
      dataIndex,
      {.Ease = Easing::InOutExponential, .Seconds = 1, .OnEnded = WhileAlive(this, &ListView::EndSmoothScrolling)});
}

void ListView::AbortScroll() {
  // Here the flag stays up, so an end reported by StopJump does reach the adapter.
  if (_isSmoothScrolling) _scroller->StopJump();
}

void ListView::EndSmoothScrolling(JumpEnd end) {
  // Lowers the flag before the adapter is told, so its handler may call ScrollTo again.
  if (!std::exchange(_isSmoothScrolling, false) || !_dataAdapter) return;

  if (end == JumpEnd::Arrived) return _dataAdapter->HandleSmoothScrollingCompleted(this);
  _dataAdapter->HandleSmoothScrollingAborted(this);
}

void ListView::OnScrolled(Vector2 normalizedPosition) {
  HandleScrollViewPositionChanged();
  if (_dataAdapter) _dataAdapter->HandleScrollViewPositionChanged(this, normalizedPosition);
}

int ListView::GetNumberOfCells(Ref<RecyclingList> scroller) {
  // Without an adapter the list counts as empty, which leaves no index for the two methods below,
  // as they use the adapter unchecked.
  return _dataAdapter ? _dataAdapter->GetNumberOfCells(this, scroller) : 0;
}

float ListView::GetCellViewSize(Ref<RecyclingList> scroller, int dataIndex) {
  return _dataAdapter->GetCellViewSize(this, scroller, dataIndex);
}

Ref<CellView> ListView::GetCellView(Ref<RecyclingList> scroller, int dataIndex) {
  return _dataAdapter->GetCellView(this, scroller, dataIndex);
}

REGISTER(ListView)

}  // namespace Corvane::World
