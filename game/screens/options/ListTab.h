#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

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
class IListViewDataAdapter;
class ListTabButton;
class SectionButtonGroup;

/// One page of a TabbedListView, with its button in the bar. Buttons stand in the order in which tabs are initialized.
class ListTab : public SharedObject {
 public:
  virtual void Initialize(Shared<AssetLoader> assetLoader);
  virtual Ref<ListTabButton> GetTabButtonPrefab() const = 0;
  virtual void Show(bool animate);
  virtual void Hide(bool animate);
  virtual Text GetId() const = 0;
  virtual Ref<Sprite> GetIcon(Shared<AssetLoader> assetLoader) const = 0;
  virtual bool GetIsAvailable() const = 0;
  virtual bool GetShouldShowSubcategoryButtonsPanel() const { return false; }
  /// None for a list without sections.
  virtual Ref<SectionButtonGroup> GetSectionButtons() const;

  Shared<IListViewDataAdapter> GetDataAdapter() const { return _dataAdapter; }
  Ref<ListTabButton> GetButton() const { return _button; }
  /// Where its list stood when it was last shown.
  float GetNormalizedScrollPosition() const { return _normalizedScrollPosition; }
  void SetNormalizedScrollPosition(float position) { _normalizedScrollPosition = position; }

  void UpdateButtonVisibility();
  void UpdateSubcategoryButtonsPanelVisibility();

 protected:
  /// All tabs of a list have one bar, and one panel for the buttons of their sections.
  ListTab(Shared<IListViewDataAdapter> dataAdapter, Ref<Transform> categoryTabButtonsContent,
          Ref<SceneObject> subcategoryButtonsPanelObject)
      : _dataAdapter(std::move(dataAdapter)),
        _categoryTabButtonsContent(categoryTabButtonsContent),
        _subcategoryButtonsPanelObject(subcategoryButtonsPanelObject) {}

 private:
  Shared<IListViewDataAdapter> _dataAdapter;
  Ref<Transform> _categoryTabButtonsContent;
  Ref<SceneObject> _subcategoryButtonsPanelObject;
  float _normalizedScrollPosition = 0;
  Ref<ListTabButton> _button;
};

/// Switches to its tab.
class ListTabButton : public Component {
 public:
  virtual void Initialize(Shared<ListTab> tab, Ref<Sprite> icon);
  void SetSelected(bool selected, bool animate, bool force);
  void SetVisible(bool visible);
  void SetInteractable(bool interactable);
  void SetNotificationBadgeVisible(bool visible);

 protected:
  Ref<ButtonUI> GetButton() const { return _button; }

 private:
  Ref<ButtonUI> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;
  Ref<Image> _inactiveStateIcon;
  Ref<Image> _activeStateIcon;
  Ref<SceneObject> _notificationBadge;

  FIELDS(Component, _button, _animatedStateManager, _inactiveStateIcon, _activeStateIcon, _notificationBadge)
};

}  // namespace Corvane::World
