/*
 * Declares the list cell that advertises one purchasable pack in an options tab, along with the
 * smaller pieces that the cell is built from. The cell keeps a list of option rows and a list of
 * content counts, and each row keeps a list of option elements. The pieces take the same shared
 * block when they are initialized, plus an index that tells them which part of it is theirs. Sizes
 * are asked for with the block as an argument, so a list can plan its layout apart from filling a
 * cell.
 */
#pragma once

#include "engine/ui/lists/CellView.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
class Label;
class LayoutElement;
class VerticalLayout;
}  // namespace Engine

namespace Corvane::World {

class ButtonUI;
class CharacterCustomizationState;
class CharacterCustomizationTabUiTheme;
class CharacterCustomizationUiResources;
class DisplayableIapBlock;
class IapPackUiResources;
class OptionThumbnail;

/// One option that a block's pack would give, in its first colour.
class CharacterCustomizationIapBlockOptionElement : public Component {
 public:
  void Initialize(Ref<CharacterCustomizationUiResources> uiResources, Ref<CharacterCustomizationTabUiTheme> uiTheme,
                  Ref<CharacterCustomizationState> state, Shared<DisplayableIapBlock> block, int optionIndex);
  void Show() { SetVisibility(true); }
  void Hide() { SetVisibility(false); }
  void SetVisibility(bool visible);
  float GetHeight() const { return _height; }

 private:
  // Starts at zero, and GetHeight returns it as it stands without measuring _content.
  float _height = 0;
  Ref<SceneObject> _content;
  Ref<Image> _background;
  Ref<OptionThumbnail> _thumbnail;

  FIELDS(Component, _height, _content, _background, _thumbnail)
};

/// A row of those.
class CharacterCustomizationIapBlockOptionsRow : public Component {
 public:
  void Initialize(Ref<CharacterCustomizationUiResources> uiResources, Ref<CharacterCustomizationTabUiTheme> uiTheme,
                  Ref<CharacterCustomizationState> state, Shared<DisplayableIapBlock> block, int rowIndex);
  int GetColumnCount() const { return _columnCount; }

 private:
  // Starts at 1 rather than 0, so a row with no value set still has a column to put options in.
  int _columnCount = 1;
  Ref<RectTransform> _content;

  List<Ref<CharacterCustomizationIapBlockOptionElement>> _optionElements;

  FIELDS(Component, _columnCount, _content)
};

/// How many things of one kind a block's pack holds.
class CharacterCustomizationIapBlockContentCountElement : public Component {
 public:
  void Initialize(Ref<IapPackUiResources> packUiResources, Shared<DisplayableIapBlock> block, int entryIndex);

 private:
  Ref<Image> _icon;
  Ref<Label> _amountLabel;

  FIELDS(Component, _icon, _amountLabel)
};

/// A pack at the end of an options tab. Its button hands the screen the block, as a Shared.
class CharacterCustomizationIapBlockElement : public CellView {
 public:
  // Static and given the row prefab, so the count can be had before a cell or a row exists. The
  // prefab is where the number of columns can be read.
  static int GetRowCount(Shared<DisplayableIapBlock> block, Ref<CharacterCustomizationIapBlockOptionsRow> rowPrefab);
  /// Also of the template.
  float GetHeight(Shared<DisplayableIapBlock> block, Ref<CharacterCustomizationUiResources> uiResources) const;

  void Initialize(Ref<IapPackUiResources> packUiResources, Ref<CharacterCustomizationUiResources> uiResources,
                  Ref<CharacterCustomizationTabUiTheme> uiTheme, Ref<CharacterCustomizationState> state,
                  Shared<DisplayableIapBlock> block);

 private:
  Ref<ButtonUI> _button;
  Ref<VerticalLayout> _containerLayoutGroup;
  Ref<VerticalLayout> _optionsRowsLayoutGroup;
  Ref<Image> _backgroundFill;
  Ref<Label> _titleLabel;
  Ref<RectTransform> _optionsRowsTransform;
  Ref<LayoutElement> _footerLayoutElement;
  Ref<RectTransform> _contentCountElementsContainerTransform;
  Ref<Label> _priceLabel;
  Ref<Image> _shadow;

  // Neither this list nor the next is named in FIELDS below, unlike the references above them.
  List<Ref<CharacterCustomizationIapBlockOptionsRow>> _optionsRows;
  List<Ref<CharacterCustomizationIapBlockContentCountElement>> _contentCountElements;

  FIELDS(CellView, _button, _containerLayoutGroup, _optionsRowsLayoutGroup, _backgroundFill, _titleLabel,
         _optionsRowsTransform, _footerLayoutElement, _contentCountElementsContainerTransform, _priceLabel, _shadow)
};

}  // namespace Corvane::World
