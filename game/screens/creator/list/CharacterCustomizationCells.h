#pragma once

// The cells of an options tab.

#include "engine/ui/Image.h"
#include "game/screens/options/ScrollerCellViewWithHeight.h"

namespace Corvane::World {

class CharacterCustomizationOptionsTab;
class CharacterCustomizationState;
class CharacterCustomizationUiResources;
class DisplayableGroup;
class OptionButton;

/// Between two groups of one subcategory.
class CharacterCustomizationRecolorableContentsSeparator : public ScrollerCellViewWithHeight {
 public:
  void Initialize(Color color) { _image->SetColor(color); }

 private:
  Ref<Image> _image;

  FIELDS(ScrollerCellViewWithHeight, _image)
};

/// Before a subcategory, and before the packs.
class CharacterCustomizationContentsSeparatorWithIcon : public ScrollerCellViewWithHeight {
 public:
  void Initialize(Ref<Sprite> icon) { _icon->SetSprite(icon); }

 private:
  Ref<Image> _icon;

  FIELDS(ScrollerCellViewWithHeight, _icon)
};

/// One row of a group's cells. It keeps its buttons for life, and hides those that a last row doesn't need.
class CharacterCustomizationOptionsRow : public CellView {
 public:
  void Initialize(Ref<CharacterCustomizationUiResources> uiResources, Ref<CharacterCustomizationState> state,
                  Shared<CharacterCustomizationOptionsTab> tab, Shared<DisplayableGroup> group, int rowIndex);
  void RefreshCellView() override;

  int GetColumnCount() const { return _columnCount; }
  Shared<DisplayableGroup> GetGroup() const { return _group; }

 private:
  void InitializeOptionAtIndex(int column, Ref<CharacterCustomizationState> state,
                               Shared<CharacterCustomizationOptionsTab> tab);

  int _columnCount = 1;
  Ref<Transform> _optionButtonContent;

  List<Ref<OptionButton>> _optionButtons;
  Ref<CharacterCustomizationUiResources> _uiResources;
  Shared<DisplayableGroup> _group;
  int _rowIndex = 0;

  FIELDS(CellView, _columnCount, _optionButtonContent)
};

}  // namespace Corvane::World
