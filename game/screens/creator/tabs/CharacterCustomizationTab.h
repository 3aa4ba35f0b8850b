#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Image;
class Sprite;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class AnimatedBistateUiElement;
class ButtonUI;
class CharacterCustomizationState;
class CharacterCustomizationTabButton;
class CharacterCustomizationTabUiTheme;
class IListViewDataAdapter;

/// One page of the creator's list, with its button in the bar. Buttons stand in the order in which tabs are made.
class CharacterCustomizationTab : public SharedObject {
 public:
  virtual void Initialize(Shared<AssetLoader> assetLoader);
  virtual Ref<CharacterCustomizationTabButton> GetTabButtonPrefab() const;
  virtual void Show(bool animate);
  virtual void Hide(bool animate);
  virtual Text GetId() const = 0;
  virtual Ref<Sprite> GetIcon(Shared<AssetLoader> assetLoader) const = 0;
  virtual bool GetIsAvailable() const = 0;
  virtual bool GetShouldShowSubcategoryButtonsPanel() const { return false; }

  Ref<CharacterCustomizationState> GetState() const { return _state; }
  Shared<IListViewDataAdapter> GetDataAdapter() const { return _dataAdapter; }
  Ref<CharacterCustomizationTabUiTheme> GetUiTheme() const { return _uiTheme; }
  Ref<CharacterCustomizationTabButton> GetButton() const { return _button; }
  /// Where its list stood when it was last shown.
  float GetNormalizedScrollPosition() const { return _normalizedScrollPosition; }
  void SetNormalizedScrollPosition(float position) { _normalizedScrollPosition = position; }

  /// Whether the list shows it now.
  bool GetIsActive() const;
  void UpdateButtonVisibility();
  void UpdateSubcategoryButtonsPanelVisibility();

 protected:
  CharacterCustomizationTab(Ref<CharacterCustomizationState> state, Shared<IListViewDataAdapter> dataAdapter,
                            Ref<CharacterCustomizationTabUiTheme> uiTheme)
      : _state(state), _dataAdapter(std::move(dataAdapter)), _uiTheme(uiTheme) {}

 private:
  void AddTabButton(Shared<AssetLoader> assetLoader);

  Ref<CharacterCustomizationState> _state;
  Shared<IListViewDataAdapter> _dataAdapter;
  Ref<CharacterCustomizationTabUiTheme> _uiTheme;
  float _normalizedScrollPosition = 0;
  Ref<CharacterCustomizationTabButton> _button;
};

/// Switches the creator to its tab.
class CharacterCustomizationTabButton : public Component {
 public:
  void Initialize(Shared<CharacterCustomizationTab> tab, Ref<Sprite> icon);
  void SetSelected(bool selected, bool animate, bool force);
  void SetVisible(bool visible);
  void SetNotificationBadgeVisible(bool visible);

 private:
  void HandleClicked();

  Ref<ButtonUI> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;
  Ref<Image> _inactiveStateIcon;
  Ref<Image> _activeStateIcon;
  Ref<SceneObject> _notificationBadge;

  Weak<CharacterCustomizationTab> _tab;
  Connection _clicked;

  FIELDS(Component, _button, _animatedStateManager, _inactiveStateIcon, _activeStateIcon, _notificationBadge)
};

}  // namespace Corvane::World
