/*
 * Holds the menu's palette as an asset, with one colour for each role that a text, icon or
 * background can play. Views fetch it through GetMenuColors and read the getters when they are
 * bound, so a changed colour shows up once a view is bound again. The getters return copies, and
 * the class offers no way to set a colour.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/math/Color.h"
#include "game/util/Namespaces.h"

namespace Corvane::DeveloperMenu {

/// The colours of the whole menu. They multiply those of the pictures.
class DeveloperMenuUiElementSettings : public Asset {
 public:
  Color GetTextColor() const { return _textColor; }
  Color GetSelectedTextColor() const { return _selectedTextColor; }
  Color GetDeselectedTextColor() const { return _deselectedTextColor; }
  // For buttons that are not interactable, and for links to pages that can't be built.
  Color GetDisabledTextColor() const { return _disabledTextColor; }
  Color GetInfoTextColor() const { return _infoTextColor; }
  Color GetInfoTextDescriptionColor() const { return _infoTextDescriptionColor; }
  Color GetLabelDescriptionColor() const { return _labelDescriptionColor; }
  // Slider captions use this one too, while their numbers use the text colour.
  Color GetHeaderTextColor() const { return _headerTextColor; }
  Color GetIconColor() const { return _iconColor; }
  Color GetSelectedIconColor() const { return _selectedIconColor; }
  Color GetDeselectedIconColor() const { return _deselectedIconColor; }
  Color GetDisabledIconColor() const { return _disabledIconColor; }
  // Behind the menu's header and body, whereas the background colour lies behind single rows.
  Color GetCanvasColor() const { return _canvasColor; }
  Color GetBackgroundColor() const { return _backgroundColor; }
  Color GetSelectedBackgroundColor() const { return _selectedBackgroundColor; }
  Color GetDeselectedBackgroundColor() const { return _deselectedBackgroundColor; }
  Color GetActionButtonColor() const { return _actionButtonColor; }
  Color GetFinalActionButtonColor() const { return _finalActionButtonColor; }
  Color GetDisabledButtonColor() const { return _disabledButtonColor; }
  Color GetActiveToggleBackgroundColor() const { return _activeToggleBackgroundColor; }
  Color GetInactiveToggleBackgroundColor() const { return _inactiveToggleBackgroundColor; }

 private:
  // Multiplied channel by channel: 0.5 over a picture's 0.8 gives 0.4, and white leaves the
  // picture as it is.
  Color _textColor;
  Color _selectedTextColor;
  Color _deselectedTextColor;
  Color _disabledTextColor;
  Color _infoTextColor;
  Color _infoTextDescriptionColor;
  Color _labelDescriptionColor;
  Color _headerTextColor;
  Color _iconColor;
  Color _selectedIconColor;
  Color _deselectedIconColor;
  Color _disabledIconColor;
  Color _canvasColor;
  Color _backgroundColor;
  Color _selectedBackgroundColor;
  Color _deselectedBackgroundColor;
  Color _actionButtonColor;       // leads to a page, or removes a row
  Color _finalActionButtonColor;  // does something at once
  Color _disabledButtonColor;
  Color _activeToggleBackgroundColor;
  Color _inactiveToggleBackgroundColor;

  // Names the base class first, then each colour declared above; a new colour belongs in both
  // places.
  FIELDS(Asset, _textColor, _selectedTextColor, _deselectedTextColor, _disabledTextColor, _infoTextColor,
         _infoTextDescriptionColor, _labelDescriptionColor, _headerTextColor, _iconColor, _selectedIconColor,
         _deselectedIconColor, _disabledIconColor, _canvasColor, _backgroundColor, _selectedBackgroundColor,
         _deselectedBackgroundColor, _actionButtonColor, _finalActionButtonColor, _disabledButtonColor,
         _activeToggleBackgroundColor, _inactiveToggleBackgroundColor)
};

/// Those of the menu that there is.
Ref<DeveloperMenuUiElementSettings> GetMenuColors();

}  // namespace Corvane::DeveloperMenu
