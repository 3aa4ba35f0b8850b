/*
 * Holds the look of a tab as plain authored values: colours for its panels, buttons, options and
 * shop block, and a reference to one icon. The getters return the stored values unchanged, and
 * there are no setters. One flag tells whether the colours of the variations panel are meant to be
 * used, so a reader has to ask for it before taking them.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "engine/math/Color.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The colours of one tab of the character creator.
class CharacterCustomizationTabUiTheme : public Asset {
 public:
  // The three getters that follow don't look at this flag: they return their colours even when it
  // is false, so the test is up to the caller.
  bool DefinesColorVariationsPanelColors() const { return _definesColorVariationsPanelColors; }
  Color GetColorVariationsPanelBackgroundFillColor() const { return _colorVariationsPanelBackgroundFillColor; }
  Color GetColorVariationsPanelScrollShadowColor() const { return _colorVariationsPanelScrollShadowColor; }
  Color GetActiveColorVariationButtonBackgroundFillColor() const {
    return _activeColorVariationButtonBackgroundFillColor;
  }
  Color GetMainPanelBackgroundFillColor() const { return _mainPanelBackgroundFillColor; }
  Color GetSubcategoryPanelBackgroundFillColor() const { return _subcategoryPanelBackgroundFillColor; }
  Color GetActiveSubcategoryButtonBackgroundFillColor() const { return _activeSubcategoryButtonBackgroundFillColor; }
  // An inactive option has this single colour, while an active one has three: fill, pattern and
  // stroke.
  Color GetInactiveOptionBackgroundColor() const { return _inactiveOptionBackgroundColor; }
  Color GetActiveOptionBackgroundFillColor() const { return _activeOptionBackgroundFillColor; }
  Color GetActiveOptionBackgroundPatternColor() const { return _activeOptionBackgroundPatternColor; }
  Color GetActiveOptionBackgroundStrokeColor() const { return _activeOptionBackgroundStrokeColor; }
  // A reference to an asset and not a colour, the only such member of the theme.
  AssetReference GetIapSectionIconReference() const { return _iapSectionIconReference; }
  Color GetIapBlockBackgroundFillColor() const { return _iapBlockBackgroundFillColor; }
  Color GetIapBlockOptionBackgroundColor() const { return _iapBlockOptionBackgroundColor; }
  Color GetIapBlockShadowColor() const { return _iapBlockShadowColor; }
  Color GetGradientColor() const { return _gradientColor; }

 private:
  // False unless the content says otherwise, so a theme that leaves it out doesn't claim to define
  // the panel's colours.
  bool _definesColorVariationsPanelColors = false;  // the next three
  Color _colorVariationsPanelBackgroundFillColor;
  Color _colorVariationsPanelScrollShadowColor;
  Color _activeColorVariationButtonBackgroundFillColor;
  Color _mainPanelBackgroundFillColor;
  Color _subcategoryPanelBackgroundFillColor;
  Color _activeSubcategoryButtonBackgroundFillColor;
  Color _inactiveOptionBackgroundColor;
  Color _activeOptionBackgroundFillColor;
  Color _activeOptionBackgroundPatternColor;
  Color _activeOptionBackgroundStrokeColor;
  AssetReference _iapSectionIconReference;
  Color _iapBlockBackgroundFillColor;
  Color _iapBlockOptionBackgroundColor;
  Color _iapBlockShadowColor;
  Color _gradientColor;

  // Lists the flag, the colours and the icon reference in the order of their declaration. A field
  // added to the class has to be named here as well to be treated like the others.
  FIELDS(Asset, _definesColorVariationsPanelColors, _colorVariationsPanelBackgroundFillColor,
         _colorVariationsPanelScrollShadowColor, _activeColorVariationButtonBackgroundFillColor,
         _mainPanelBackgroundFillColor, _subcategoryPanelBackgroundFillColor,
         _activeSubcategoryButtonBackgroundFillColor, _inactiveOptionBackgroundColor, _activeOptionBackgroundFillColor,
         _activeOptionBackgroundPatternColor, _activeOptionBackgroundStrokeColor, _iapSectionIconReference,
         _iapBlockBackgroundFillColor, _iapBlockOptionBackgroundColor, _iapBlockShadowColor, _gradientColor)
};

}  // namespace Corvane::World
