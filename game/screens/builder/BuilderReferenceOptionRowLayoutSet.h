#pragma once

#include "engine/assets/Asset.h"
#include "game/Gameplay/props/SerializedType.h"

namespace Corvane::World {

class BuilderOptionElement;

/// How one row of cells is laid out, in points of the UI.
struct LayoutData : Record {
  LayoutData() = default;
  LayoutData(int itemCount, float itemWidth, float itemHeight, float itemSpacing, float padderHeight)
      : _itemCount(itemCount),
        _itemWidth(itemWidth),
        _itemHeight(itemHeight),
        _itemSpacing(itemSpacing),
        _padderHeight(padderHeight) {}

  int GetItemCount() const { return _itemCount; }
  float GetItemWidth() const { return _itemWidth; }
  float GetItemHeight() const { return _itemHeight; }
  float GetItemSpacing() const { return _itemSpacing; }
  float GetPadderHeight() const { return _padderHeight; }

 private:
  int _itemCount = 0;
  float _itemWidth = 0;
  float _itemHeight = 0;
  float _itemSpacing = 0;
  float _padderHeight = 0;

  FIELDS(Record, _itemCount, _itemWidth, _itemHeight, _itemSpacing, _padderHeight)
};

/// The authored layout of one kind of cell, for one number of them.
struct BuilderOptionElementTypeLayoutDataPair : Record {
  const Type& GetType() const { return _type.GetType(); }
  const LayoutData& GetLayout() const { return _layout; }

 private:
  SerializedType<BuilderOptionElement> _type;
  LayoutData _layout;

  FIELDS(Record, _type, _layout)
};

/// The rows that authors have laid out, from which all others are scaled.
class BuilderReferenceOptionRowLayoutSet : public Asset {
 public:
  /// That of the kind and the number of cells; without one, any of the kind, which is not an exact match.
  LayoutData GetReferenceLayout(const Type& optionElementType, int elementCount, bool& exactMatch) const;
  LayoutData GetReferenceLayout(Ref<BuilderOptionElement> optionElement, int elementCount, bool& exactMatch) const;

 private:
  List<BuilderOptionElementTypeLayoutDataPair> _referenceLayouts;

  FIELDS(Asset, _referenceLayouts)
};

}  // namespace Corvane::World
