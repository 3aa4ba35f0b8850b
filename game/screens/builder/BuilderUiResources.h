/*
 * Holds the references and the one layout number from which the builder's panel is put together.
 * The panel hands this asset to its tabs and button strips, which pick their templates through the
 * getters and instantiate them. There are no setters: the values come in through the fields listed
 * at the end of the class.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/types/Fields.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Sprite;
}

namespace Corvane::World {

// Declared by name only, which is enough for holding and returning a Ref. Code that calls methods
// on one of them has to include its header.
class BuilderColorOptionElement;
class BuilderIapListRow;
class BuilderIapStaticListRow;
class BuilderOptionsRow;
class BuilderOptionsSeparatorWithIcon;
class BuilderPatternOptionElement;
class BuilderPropOptionElement;
class BuilderReferenceOptionRowLayoutSet;
class BuilderSubcategoryButton;
class BuilderSubcategoryButtonGroup;
class BuilderTabButton;
class BuilderTabUiTheme;
class ButtonUI;
class IapShopCategory;

/// The templates that the builder's panel is made of, and how it is laid out.
class BuilderUiResources : public Asset {
 public:
  // The default for tabs: BuilderTab::GetTabButtonPrefab returns this one, and a derived tab can
  // override that to use another.
  Ref<BuilderTabButton> GetTabButton() const { return _tabButton; }
  Ref<BuilderTabButton> GetIapTabButton() const { return _iapTabButton; }
  Ref<ButtonUI> GetIapStoreButton() const { return _iapStoreButton; }
  Ref<Sprite> GetIapTabIcon() const { return _iapTabIcon; }
  /// With fewer props to choose from, tabs of props show no buttons for their sections.
  int GetSubcategoryButtonsPanelPropOptionCountVisibilityThreshold() const {
    return _subcategoryButtonsPanelPropOptionCountVisibilityThreshold;
  }
  // The template for a whole strip; the one below is instantiated into it once for each section.
  Ref<BuilderSubcategoryButtonGroup> GetSubcategoryButtonGroup() const { return _subcategoryButtonGroup; }
  Ref<BuilderSubcategoryButton> GetSubcategoryButton() const { return _subcategoryButton; }
  Ref<BuilderOptionsRow> GetOptionsRow() const { return _optionsRow; }
  Ref<BuilderReferenceOptionRowLayoutSet> GetReferenceOptionRowLayoutSet() const {
    return _referenceOptionRowLayoutSet;
  }
  Ref<BuilderPropOptionElement> GetPropOptionElement() const { return _propOptionElement; }
  Ref<BuilderColorOptionElement> GetColorOptionElement() const { return _colorOptionElement; }
  Ref<BuilderPatternOptionElement> GetPatternOptionElement() const { return _patternOptionElement; }
  Ref<BuilderOptionsSeparatorWithIcon> GetOptionsSeparatorWithIcon() const { return _optionsSeparatorWithIcon; }
  Ref<BuilderIapListRow> GetIapListRow() const { return _iapListRow; }
  Ref<BuilderIapStaticListRow> GetIapExploreShopListRow() const { return _iapExploreShopListRow; }
  Ref<IapShopCategory> GetIapShopCategory() const { return _iapShopCategory; }
  // Tabs made from a category have their theme in the category's definition, while the theme for
  // the store tab is kept here.
  Ref<BuilderTabUiTheme> GetIapTabTheme() const { return _iapTabTheme; }

 private:
  Ref<BuilderTabButton> _tabButton;
  Ref<BuilderTabButton> _iapTabButton;
  Ref<ButtonUI> _iapStoreButton;
  Ref<Sprite> _iapTabIcon;
  // At 0 no count is below the threshold, so the number of props never hides the section buttons.
  int _subcategoryButtonsPanelPropOptionCountVisibilityThreshold = 0;
  Ref<BuilderSubcategoryButtonGroup> _subcategoryButtonGroup;
  Ref<BuilderSubcategoryButton> _subcategoryButton;
  Ref<BuilderOptionsRow> _optionsRow;
  Ref<BuilderReferenceOptionRowLayoutSet> _referenceOptionRowLayoutSet;
  Ref<BuilderPropOptionElement> _propOptionElement;
  Ref<BuilderColorOptionElement> _colorOptionElement;
  Ref<BuilderPatternOptionElement> _patternOptionElement;
  Ref<BuilderOptionsSeparatorWithIcon> _optionsSeparatorWithIcon;
  Ref<BuilderIapListRow> _iapListRow;
  Ref<BuilderIapStaticListRow> _iapExploreShopListRow;
  Ref<IapShopCategory> _iapShopCategory;
  Ref<BuilderTabUiTheme> _iapTabTheme;

  // Names each member above, in the same order. A new member has to be added here as well, or it
  // stays at its default value.
  FIELDS(Asset, _tabButton, _iapTabButton, _iapStoreButton, _iapTabIcon,
         _subcategoryButtonsPanelPropOptionCountVisibilityThreshold, _subcategoryButtonGroup, _subcategoryButton,
         _optionsRow, _referenceOptionRowLayoutSet, _propOptionElement, _colorOptionElement, _patternOptionElement,
         _optionsSeparatorWithIcon, _iapListRow, _iapExploreShopListRow, _iapShopCategory, _iapTabTheme)
};

}  // namespace Corvane::World
