#pragma once

#include <vector>

namespace Engine {

/// The cells from `First` up to, but without, `End`.
struct CellRange {
  int First = 0;
  int End = 0;

  bool Contains(int index) const { return index >= First && index < End; }
  bool operator==(const CellRange&) const = default;
};

/// Where the cells of a list begin and end along it.
class CellSpans {
 public:
  CellSpans() = default;
  CellSpans(const std::vector<float>& sizes, float paddingBefore, float spacing, float paddingAfter);

  int GetCount() const { return static_cast<int>(_starts.size()); }
  float GetStart(int index) const { return _starts[index]; }
  float GetEnd(int index) const { return _ends[index]; }
  /// Of the whole list, with its padding.
  float GetLength() const { return _length; }

  /// The cells of which something lies between the two positions.
  CellRange Between(float from, float to) const;

 private:
  std::vector<float> _starts;
  std::vector<float> _ends;
  float _length = 0;
};

}  // namespace Engine
