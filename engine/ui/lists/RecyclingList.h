#pragma once

#include <functional>
#include <map>
#include <optional>

#include "engine/core/Event.h"
#include "engine/ui/Easing.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/lists/CellSpans.h"
#include "engine/ui/lists/CellView.h"

namespace Engine {

class RecyclingList;
class ScrollView;

/// A component that knows what a RecyclingList shows.
class ICellSource {
 public:
  virtual int GetNumberOfCells(Ref<RecyclingList> list) = 0;
  /// Along the list; across it a cell takes all the room.
  virtual float GetCellViewSize(Ref<RecyclingList> list, int dataIndex) = 0;
  /// Takes a cell from the list's `GetCellView`, and fills it. None leaves a gap.
  virtual Ref<CellView> GetCellView(Ref<RecyclingList> list, int dataIndex) = 0;

 protected:
  ~ICellSource() = default;
};

enum class JumpEnd { Arrived, Interrupted };

/// How a list goes to a cell: until a point of the cell lies on a point of the view, or the list is at its end.
struct Jump {
  float ViewOffset = 0;  // 0 is the edge of the view where the list begins, 1 the other
  float CellOffset = 0;  // 0 is the edge of the cell where the list begins, 1 the other
  bool IncludesSpacing = true;
  Easing Ease = Easing::InOutExponential;
  float Seconds = 0;
  /// Called once in every case. A finger, the wheel, another jump, a new position, a reload and switching the list off
  /// all interrupt.
  std::function<void(JumpEnd)> OnEnded;
};

/// Fills the content of the ScrollView on its object with cells, of which only the visible ones exist.
class RecyclingList : public LayoutController {
 public:
  /// A cell has been filled and is shown, or is about to be put away.
  Event<Ref<CellView>> OnCellVisibilityChanged;

  /// Takes effect with the next reload.
  void SetSource(Ref<ICellSource> source) { _source = source; }
  Ref<ScrollView> GetScrollView() const;
  Axis GetAxis() const;

  Padding GetPadding() const { return _padding; }
  void SetPadding(Padding padding);
  float GetSpacing() const { return _spacing; }
  /// For languages that are written so. A sideways list then begins at its right edge, and positions count from there.
  /// Takes effect with the next reload.
  void SetRunsFromRight(bool runsFromRight) { _runsFromRight = runsFromRight; }

  /// Asks the source for everything anew, and stands at that share of the way from the first cell to the last.
  void ReloadData(float normalizedPosition = 0);
  /// Destroys all cells, also the waiting ones, and is empty until the next reload.
  void ClearAll();
  void RefreshActiveCellViews();

  /// For the source: a waiting copy of the original, or a new one. It is active and has its place.
  Ref<CellView> GetCellView(Ref<CellView> original);

  int GetNumberOfCells() const { return _spans.GetCount(); }
  CellRange GetActiveRange() const { return _activeRange; }
  /// None unless it is visible.
  Ref<CellView> FindCellView(int dataIndex) const;
  /// The scroll position at which the cell begins at the view's edge, whether or not the list can go so far.
  float GetScrollPositionOf(int dataIndex) const;

  /// In units from the beginning.
  float GetScrollPosition() const;
  void SetScrollPosition(float position);
  /// The greatest position.
  float GetScrollRange() const;
  float GetNormalizedScrollPosition() const;

  /// An index beyond either end means that end.
  void JumpToDataIndex(int dataIndex, Jump jump = {});
  bool IsJumping() const { return _jump.has_value(); }
  void StopJump();

  void Arrange(Axis axis) override;

 protected:
  void Created() override;
  void Update() override;
  void Disabled() override { StopJump(); }

 private:
  struct RunningJump {
    Jump How;
    int DataIndex;
    float From;
    float Elapsed = 0;
  };

  void ForgetData();
  void MeasureCells();
  /// By the distance between the beginnings of the rectangle and its parent.
  void PlaceAlong(RectTransform& rect, float start, float size) const;
  void PlaceCell(const CellView& cell) const;
  void ShowVisibleCells();
  void ShowCell(int dataIndex);
  void PutAwayCellsOutside(CellRange kept);
  void ScrollTo(float position);
  bool RunsFromRight() const { return _runsFromRight && GetAxis() == Axis::Horizontal; }

  float GetTargetOf(const RunningJump& jump) const;
  void AdvanceJump(float deltaTime);
  static void Report(const std::optional<RunningJump>& jump, JumpEnd end);

  Padding _padding;
  float _spacing = 0;

  bool _runsFromRight = false;
  Ref<ICellSource> _source;
  std::vector<float> _sizes;
  CellSpans _spans;
  CellRange _activeRange;
  std::map<int, Ref<CellView>> _activeCells;  // by data index
  std::vector<Ref<CellView>> _waitingCells;
  std::optional<int> _indexBeingFilled;
  bool _isChangingCells = false;
  std::optional<RunningJump> _jump;
  Connection _scrolled;
  Connection _grabbed;

  FIELDS(LayoutController, _padding, _spacing)
};

}  // namespace Engine
