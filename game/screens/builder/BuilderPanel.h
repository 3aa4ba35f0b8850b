#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/types/AuthoredEvent.h"
#include "game/screens/builder/BuilderTab.h"

namespace Engine {
class Camera;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

class AssetLoadThrottler;
class BuilderCategory;
class BuilderIapTab;
class BuilderListView;
class BuilderState;
class BuilderSubcategoryButton;
class BuilderSubscriptionOverlay;
class DisplayableDataStorage;
class GameplaySession;
struct IapOfferData;

/// The builder's panel: tabs, one list that they share, and a strip of buttons for the sections of the open one. It
/// slides in and out by itself, or together with its screen.
class BuilderPanel : public Component {
 public:
  // Of its own movement only.
  Event<> OnTransitionStarted;
  Event<> OnTransitionEnded;
  Event<> OnPerformedTabSwitch;

  /// After the storage has been filled. An unknown tab, or none, means the first.
  void Initialize(Ref<BuilderUiResources> uiResources, Shared<GameplaySession> gameplaySession,
                  Shared<AssetLoader> assetLoader, Ref<BuilderState> state, Shared<DisplayableDataStorage> dataStorage,
                  const Text& selectedTabId, float normalizedScrollPosition);

  void ToggleVisibility(bool animate);
  void StartTransitionToVisibility(bool targetVisibility, bool animate);

  // The screen moves, and takes the panel along.
  void HandleStateTransitionInStarted();
  void HandleStateTransitionInCompleted();
  void HandleStateTransitionOutStarted();

  /// Does nothing for the active one.
  void SwitchToSafe(Shared<BuilderTab> tab, bool animate);
  void SwitchTo(Shared<BuilderTab> tab, float normalizedScrollPosition, bool animate);
  /// Leaves a tab that has become empty, if any other has something.
  void ReevaluateActiveTabAvailability();
  void HandleSubcategoryButtonPressed(Ref<BuilderSubcategoryButton> button);
  /// The panel has none by itself.
  void AddIapTab();

  void HandleDataRepopulated();
  void HandleNotificationBadgeCleared(const List<Text>& affectedCategoryDefinitionIds);
  void SetSubcategoryButtonsPanelScrollShadowsVisibility(bool showLeft, bool showRight);

  Ref<AnimatedBistateUiElement> GetAnimatedStateManager() const { return _animatedStateManager; }
  Ref<BuilderListView> GetListView() const { return _listView; }
  ReadOnlyList<Shared<BuilderTab>> GetTabs() const { return _tabs; }
  Shared<BuilderIapTab> GetIapTab() const { return _iapTab; }
  Shared<BuilderTab> GetActiveTab() const { return _activeTab; }
  /// Whether anything may be dragged out of it.
  bool GetInteractable() const { return _interactable; }

  // For its tabs
  Ref<BuilderUiResources> GetUiResources() const { return _uiResources; }
  Shared<AssetLoader> GetAssetLoader() const { return _assetLoader; }
  Shared<DisplayableDataStorage> GetDataStorage() const { return _dataStorage; }
  Ref<SceneObject> GetSubcategoryButtonsPanelObject() const { return _subcategoryButtonsPanelObject; }
  Ref<RectTransform> GetSubcategoryButtonsContainer() const { return _subcategoryButtonsContainer; }
  Ref<RectTransform> GetCategoryTabButtonsContent() const { return _categoryTabButtonsContent; }

 protected:
  void Created() override;
  void Destroyed() override;

 private:
  void PopulateTabs(Shared<AssetLoader> iconLoader);
  Shared<BuilderTab> FindTab(const Text& id) const;
  void SwitchTo(Shared<BuilderTab> tab, bool animate);
  void FitList(Shared<BuilderTab> tab);
  void ApplyTheme(Ref<BuilderTabUiTheme> uiTheme);
  void SetInteractable(bool interactable);
  void HandleTransitionStarted(bool pendingVisibility, bool animate);
  void HandleTransitionEnded(bool active);
  void HandleIapRowFirstViewed(Shared<IapOfferData> offer);

  Ref<AnimatedBistateUiElement> _animatedStateManager;  // active while the panel is shown
  Ref<Image> _backgroundFill;
  Ref<SceneObject> _subcategoryButtonsPanelObject;
  Ref<Image> _subcategoryButtonsPanelBackgroundFill;
  Ref<RectTransform> _subcategoryButtonsContainer;
  Ref<SceneObject> _subcategoryButtonsPanelLeftScrollShadowObject;
  Ref<Image> _subcategoryButtonsPanelLeftScrollShadowImage;
  Ref<SceneObject> _subcategoryButtonsPanelRightScrollShadowObject;
  Ref<Image> _subcategoryButtonsPanelRightScrollShadowImage;
  Ref<BuilderListView> _listView;
  Ref<BuilderSubscriptionOverlay> _subscriptionOverlay;
  Ref<AnimatedBistateUiElement> _toggleVisibilityButton;
  Ref<RectTransform> _categoryTabButtonsContent;
  Ref<SceneObject> _showPanelTapZone;  // only while the panel is hidden
  Ref<Camera> _uiCamera;
  AuthoredEvent<Shared<IapOfferData>> _onIapOfferFirstViewed;

  Ref<BuilderUiResources> _uiResources;
  Shared<AssetLoader> _assetLoader;
  Shared<DisplayableDataStorage> _dataStorage;
  Shared<IListViewDataAdapter> _optionsListViewDataAdapter;
  Shared<IListViewDataAdapter> _iapListViewDataAdapter;
  List<Shared<BuilderTab>> _tabs;
  Shared<BuilderIapTab> _iapTab;
  Shared<BuilderTab> _activeTab;
  Shared<AssetLoadThrottler> _throttler;
  bool _interactable = false;
  bool _wasHidden = false;  // when the screen last went behind another

  FIELDS(Component, _animatedStateManager, _backgroundFill, _subcategoryButtonsPanelObject,
         _subcategoryButtonsPanelBackgroundFill, _subcategoryButtonsContainer,
         _subcategoryButtonsPanelLeftScrollShadowObject, _subcategoryButtonsPanelLeftScrollShadowImage,
         _subcategoryButtonsPanelRightScrollShadowObject, _subcategoryButtonsPanelRightScrollShadowImage, _listView,
         _subscriptionOverlay, _toggleVisibilityButton, _categoryTabButtonsContent, _showPanelTapZone, _uiCamera,
         _onIapOfferFirstViewed)
};

}  // namespace Corvane::World
