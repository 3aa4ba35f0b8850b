/*
 * Declares the cell that shows one option of a row, or its "none" choice. The same object serves
 * one option after another: an Initialize call replaces what belonged to the last one, Show and
 * Hide switch it, and RefreshCellView applies later changes. The base class supplies the display
 * of lock and badge, and the hook for a rental.
 */
#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/core/Event.h"
#include "game/screens/options/OptionCell.h"

namespace Engine {
class Image;
class Sprite;
}  // namespace Engine

namespace Corvane::World {

class AssetLoadThrottler;
class AnimatedBistateUiElement;
class ButtonUI;
class CharacterCustomizationOptionsRow;
class CharacterCustomizationOptionsTab;
class CharacterCustomizationState;
class CharacterCustomizationUiResources;
class DisplayableOption;
class OptionThumbnail;

/// One cell of the options: its picture, whether it is worn, its badge, and the video that rents it while it is locked.
/// A shown one is named as its option, or "No" and its group.
class OptionButton : public OptionCell {
 public:
  static bool GetIsPremiumOption(Shared<DisplayableOption> option);

  // The row must already have its group. effectiveCellIndex must count as the group counts its
  // active option, since the two are compared to find whether the cell is worn.
  void InitializeRegularOption(Ref<CharacterCustomizationUiResources> uiResources,
                               Ref<CharacterCustomizationOptionsRow> row, Ref<CharacterCustomizationState> state,
                               Shared<CharacterCustomizationOptionsTab> tab, Shared<DisplayableOption> option,
                               int effectiveCellIndex, Shared<AssetLoadThrottler> throttler);
  void InitializeNoneOption(Ref<CharacterCustomizationUiResources> uiResources,
                            Ref<CharacterCustomizationOptionsRow> row, Ref<Sprite> icon, AssetReference iconReference,
                            Ref<CharacterCustomizationState> state, Shared<CharacterCustomizationOptionsTab> tab,
                            Shared<AssetLoadThrottler> throttler);
  /// Shows what its group and its option have marked as changed.
  void RefreshCellView();

  void Show() { SetVisibility(true); }
  void Hide() { SetVisibility(false); }
  void SetVisibility(bool visible);
  // Needed when an item's status changes after initialisation, as RefreshCellView leaves the badge
  // alone.
  void UpdateNotificationBadgeVisibility();

  float GetHeight() const { return _height; }
  Ref<OptionThumbnail> GetThumbnail() const { return _thumbnail; }
  Ref<CharacterCustomizationOptionsRow> GetRow() const { return _row; }
  /// None for the "none" cell.
  Shared<DisplayableOption> GetOption() const { return _option; }
  int GetEffectiveCellIndex() const { return _effectiveCellIndex; }
  bool IsRecolorable() const { return _recolorable; }
  bool IsVisible() const { return _visible; }

 protected:
  void Created() override;
  // A rental can change the lock, so it is worked out again; a cell that is hidden or inactive in
  // the scene has it forced off instead.
  void HandleOptionRented() override { UpdateAdButtonVisibility(!_visible || !GetOwner()->IsActiveInHierarchy()); }

 private:
  void InitializeInternal(Ref<CharacterCustomizationOptionsRow> row, Shared<CharacterCustomizationOptionsTab> tab,
                          Shared<DisplayableOption> option, int effectiveCellIndex);
  std::function<void(bool)> GetLoadingHandler();
  void ApplyColorTheme();
  bool GetIsSelected() const;
  bool GetShouldShowNotificationBadge() const;
  // With forceDisable the lock goes and the button becomes interactable, whatever the state of the
  // option.
  void UpdateAdButtonVisibility(bool forceDisable);
  void HandleLoadingStateChanged(bool isLoading);
  void HandleClicked();

  float _height = 0;
  Ref<ButtonUI> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;
  Ref<SceneObject> _content;
  Ref<Image> _inactiveStateBackground;
  Ref<Image> _activeStateBackgroundFill;
  Ref<Image> _activeStateBackgroundPattern;
  Ref<Image> _activeStateBackgroundStroke;
  Ref<OptionThumbnail> _thumbnail;
  Ref<SceneObject> _loadingIndicator;  // may be none

  Ref<CharacterCustomizationOptionsRow> _row;
  // Weak, so that a cell kept for reuse does not hold its tab alive. The tab has to exist whenever
  // the theme is applied or a click is handled.
  Weak<CharacterCustomizationOptionsTab> _optionsTab;
  Shared<DisplayableOption> _option;
  int _effectiveCellIndex = 0;
  // True implies that _option is set.
  bool _recolorable = false;
  bool _visible = false;
  // What was last shown; it may lag behind the inventory until the next update.
  bool _notificationBadgeVisible = false;
  Connection _clicked;

  FIELDS(OptionCell, _height, _button, _animatedStateManager, _content, _inactiveStateBackground,
         _activeStateBackgroundFill, _activeStateBackgroundPattern, _activeStateBackgroundStroke, _thumbnail,
         _loadingIndicator)
};

}  // namespace Corvane::World
