#pragma once

#include "engine/scene/Component.h"
#include "game/states/StateAction.h"

namespace Engine {
class Image;
class RectTransform;
class RecyclingList;
class ScrollView;
class Sprite;
}  // namespace Engine

namespace Corvane::World {

class AnimatedBistateUiElement;
class ButtonUI;
class ListSection;

/// Leads to one section of a tab's list.
class SectionButton : public Component {
 public:
  /// The cell at which the section begins.
  virtual int GetDataIndex() const = 0;
  virtual Text GetId() const = 0;

  void SetSelected(bool selected, bool animate, bool force);
  void SetVisible(bool visible);
  /// It is there while the section has something new.
  void UpdateNotificationBadgeVisibility(const ListSection& section);
  void SetNotificationBadgeVisible(bool visible);

 protected:
  /// The data goes to the button's state action.
  void InitializeInternal(Ref<Sprite> icon, Color activeColor, ActionData data);

 private:
  Ref<ButtonUI> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;
  Ref<Image> _activeStateBackgroundFill;
  Ref<Image> _icon;
  Ref<SceneObject> _notificationBadge;  // none where nothing is ever new

  FIELDS(Component, _button, _animatedStateManager, _activeStateBackgroundFill, _icon, _notificationBadge)
};

/// The buttons of one tab's sections. That of the first section in view is lit; one that was pressed, until the list
/// has glided there.
class SectionButtonGroup : public Component {
 public:
  Ref<SectionButton> GetActiveButton() const { return _activeButton; }

  virtual void Show();
  void Hide();

  void HandleButtonClicked(Ref<SectionButton> button);
  void SetActiveButtonOverride(Ref<SectionButton> button, bool animate);
  void ClearActiveButtonOverride() { _activeButtonOverride = nullptr; }
  void HandleOptionsListViewPositionChanged(Ref<ScrollView> scrollRect);
  void HandleOptionsListViewSmoothScrollingAborted() { ClearActiveButtonOverride(); }
  void HandleOptionsListViewSmoothScrollingCompleted() { ClearActiveButtonOverride(); }
  virtual void ActivateFirstOverlappedButton(Ref<ScrollView> scrollRect) = 0;
  void SwitchTo(Ref<SectionButton> button, bool animate);

 protected:
  void SetListViewScroller(Ref<RecyclingList> scroller) { _listViewScroller = scroller; }
  Ref<RectTransform> GetContent() const { return _content; }

 private:
  Ref<RectTransform> _content;

  Ref<RecyclingList> _listViewScroller;
  Ref<SectionButton> _activeButton;
  Ref<SectionButton> _activeButtonOverride;

  FIELDS(Component, _content)
};

}  // namespace Corvane::World
