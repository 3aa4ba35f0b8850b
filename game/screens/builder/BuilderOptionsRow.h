#pragma once

// The cells of an options tab.

#include "game/screens/builder/BuilderReferenceOptionRowLayoutSet.h"
#include "game/screens/options/ScrollerCellViewWithHeight.h"

namespace Engine {
class Image;
class Sprite;
}  // namespace Engine

namespace Corvane::World {

namespace Builder {
class DisplayableSubcategory;
}

class BuilderListView;
class BuilderOptionElement;

/// One row of a section's options. It keeps its elements while they are of the same kind, and hides those that a last
/// row doesn't need.
class BuilderOptionsRow : public CellView {
 public:
  /// The layout is that of the section's rows, the index that of the row in the section.
  void Initialize(Ref<BuilderListView> listView, Shared<Builder::DisplayableSubcategory> subcategory,
                  const LayoutData& layout, int subcategoryRowIndex, float roomAbove);
  void RefreshCellView() override;

 private:
  void ResizeOptionElements(const LayoutData& layout);
  void InitializeOptionElement(Ref<BuilderOptionElement> element, int optionIndex);

  Ref<RectTransform> _contentTransform;

  Ref<BuilderListView> _listView;
  Shared<Builder::DisplayableSubcategory> _subcategory;
  List<Ref<BuilderOptionElement>> _optionElements;

  FIELDS(CellView, _contentTransform)
};

/// Before each section but the first.
class BuilderOptionsSeparatorWithIcon : public ScrollerCellViewWithHeight {
 public:
  void Initialize(Ref<Sprite> icon, float availableRowWidth);

 private:
  Ref<RectTransform> _containerTransform;
  Ref<Image> _icon;

  FIELDS(ScrollerCellViewWithHeight, _containerTransform, _icon)
};

}  // namespace Corvane::World
