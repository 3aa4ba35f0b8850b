#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

class AnimatedBistateUiElement;
class CharacterCustomizationState;
class CharacterCustomizationTab;
class ColorVariationsListView;
class DisplayableOption;

/// Slides in beside the list while the option that the player looks at has colours, and out while it has none.
class ColorVariationsPanel : public Component {
 public:
  /// The one that was tapped last in that tab, else the selected one of its first group. May be none.
  static Shared<DisplayableOption> GetOptionToInspect(Shared<CharacterCustomizationTab> tab);

  void Initialize(Ref<CharacterCustomizationState> state);

  /// The option may be none.
  void HandleOptionClicked(Shared<DisplayableOption> option, bool animate);
  /// Shows nothing yet: the screen's transition calls the next one when it is the panel's turn.
  void HandleInitialSwitchToTab(Shared<CharacterCustomizationTab> tab);
  void HandleStateInTransitionReachedPanelAnimationPoint();
  void HandleSwitchToTab(Shared<CharacterCustomizationTab> nextTab, bool animate);
  /// After the active tab has been repopulated.
  void RestoreOptionReferences();

  void SetScrollShadowsVisibility(bool showTop, bool showBottom);
  /// Whether the colours can be scrolled.
  void SetInteractable(bool interactable);

  Ref<AnimatedBistateUiElement> GetAnimatedStateManager() const { return _animatedStateManager; }
  Ref<CharacterCustomizationState> GetState() const { return _state; }
  Ref<ColorVariationsListView> GetListView() const { return _listView; }
  Shared<DisplayableOption> GetCurrentlySelectedOption() const { return _currentlySelectedOption; }
  /// Whose colours the list shows, also while the panel slides out.
  Shared<DisplayableOption> GetLastRecolorableOption() const { return _lastRecolorableOption; }

 private:
  void AddVariationsListView();
  void ApplyColorTheme(Shared<CharacterCustomizationTab> tab);

  Ref<RectTransform> _offScreenLocator;
  Ref<AnimatedBistateUiElement> _animatedStateManager;  // on another object: this one is off until it first slides in
  Ref<RectTransform> _content;
  Ref<Image> _backgroundFill;
  Ref<SceneObject> _topScrollShadowObject;
  Ref<Image> _topScrollShadowImage;
  Ref<SceneObject> _bottomScrollShadowObject;
  Ref<Image> _bottomScrollShadowImage;

  Ref<CharacterCustomizationState> _state;
  Ref<ColorVariationsListView> _listView;
  Shared<DisplayableOption> _currentlySelectedOption;
  Shared<DisplayableOption> _pendingActiveOption;
  Shared<DisplayableOption> _lastRecolorableOption;

  FIELDS(Component, _offScreenLocator, _animatedStateManager, _content, _backgroundFill, _topScrollShadowObject,
         _topScrollShadowImage, _bottomScrollShadowObject, _bottomScrollShadowImage)
};

}  // namespace Corvane::World
