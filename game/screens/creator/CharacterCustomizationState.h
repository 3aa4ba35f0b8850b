/*
 * Keeps one visit to the creator together: the widgets it is laid out with, the character in the
 * preview, the tabs and the link to purchases. The base state drives it through the protected
 * overrides, buttons call the public handlers, and the getters offer its parts to tabs and
 * widgets. Choices come back as events from the tabs and the color list to the private edit
 * handlers. What is made for the visit exists only from OnEnter on, and _hasEntered tells whether
 * that entry was completed.
 */
#pragma once

#include "game/presentation/BaseState.h"
#include "game/screens/creator/CharacterCustomizationStateData.h"
#include "game/screens/gameplay/StopButtonLocator.h"
#include "game/screens/shop/PurchaseListener.h"
#include "game/states/StateAction.h"

namespace Engine {
class Image;
class Material;
class RectTransform;
class ScrollView;
}  // namespace Engine

namespace Corvane::World {

class AssetLoadThrottler;
class CharacterCustomizationCategory;
class CharacterCustomizationGroup;
class CharacterCustomizationIapTab;
class CharacterCustomizationListView;
class CharacterCustomizationOptionsTab;
class CharacterCustomizationSubscriptionOverlay;
class CharacterCustomizationTab;
class CharacterCustomizationUiResources;
class CharacterOption;
class CharacterPreview;
class ColorVariationSet;
class ColorVariationsPanel;
class DisplayableGroup;
class DisplayableOption;
class IapPackUiResources;
class IListViewDataAdapter;
class RandomizedCharacterConfig;
class TimelineDirector;
struct CharacterCreatorItemData;
struct CharacterDescriptionData;

/// The character creator. Every change goes into the preview's working recipe, which is saved at a pause and on
/// leaving; the events that describe the character tell how it came in.
class CharacterCustomizationState : public BaseState, public IStopButtonLocatorProvider {
 public:
  /// What becomes of a group after another has changed.
  MEMBER_ENUM(GroupModificationAction, DoNothing, SetDefaultSlotData, DropCharacterRecipeSlot,
              ReapplyCharacterPreviewChange);

  // Must match the keyword in the shader letter for letter; SetUpViews turns it on in the cloned
  // material.
  static constexpr const char* VertexColorSpaceAlwaysGammaShaderKeyword = "VERTEX_COLORSPACE_ALWAYS_GAMMA";

  /// Also for the first tab.
  Event<> OnPerformedTabTransition;
  /// The tabs have been filled anew after a change in the store.
  Event<> OnPurchasableDataUpdated;

  // For its buttons
  void OnExitButtonClicked() { CloseDialog2(); }
  void OnCharacterPreviewClicked();
  void OnRandomizeButtonClicked();
  void HandleSubcategoryButtonPressed(ActionData button);
  void HandleIapBlockElementClicked(ActionData block);
  void OnIapPackBuyButtonPressed(ActionData offer);
  void OnIapPackViewClicked(ActionData offer);
  void HandleSubscriptionDetailsButtonClicked();
  void HandleSubscriptionPurchaseButtonClicked();
  void OnExploreIapShopButtonPressed();

  // Tabs
  /// None before the first is shown.
  Shared<CharacterCustomizationTab> GetActiveTab() const;
  // Does nothing if the tab is already active. Whether the tab is available isn't checked here, so
  // the caller has to see to it.
  void EnterTransitionTo(Shared<CharacterCustomizationTab> tab);
  Shared<CharacterCustomizationOptionsTab> GetOptionsTabFromGroupDefinition(
      Ref<CharacterCustomizationGroup> group) const;
  /// A tab of packs after the others. The game doesn't add it.
  Shared<CharacterCustomizationIapTab> AddIapTab();

  /// Drops, fills and offers the other groups as that option, just put on, demands.
  void ModifyOtherGroups(Ref<CharacterCustomizationGroup> initiatorGroupDefinition,
                         Ref<CharacterOption> newOptionDefinition, bool handleDirtyUi);

  // Events
  void SendSubcategoryButtonClickedEvent(const Text& subcategoryId, const Text& categoryId);
  void SendCharacterCreatorScrollToBottom(Shared<CharacterCustomizationOptionsTab> optionsTab);
  // This screen tells nothing of its offers.
  void SendIapPackShownEvent(Shared<IapOfferData>) {}
  // Empty like the one above, which AddIapTab gives to the store tab as its callback.
  void SendIapPackShownEvent(Shared<IapOfferData>, IapStoreListingType) {}

  Ref<CharacterCustomizationUiResources> GetUiResources() const { return _uiResources; }
  Ref<IapPackUiResources> GetIapPackUiResources() const { return _iapPackUiResources; }
  Ref<CharacterPreview> GetCharacterPreview() const { return _characterPreview; }
  Ref<RectTransform> GetCategoryTabButtonsContainer() const { return _categoryTabButtonsContainer; }
  Ref<SceneObject> GetSubcategoryButtonsPanel() const { return _subcategoryButtonsPanel; }
  Ref<RectTransform> GetSubcategoryButtonsContainer() const { return _subcategoryButtonsContainer; }
  Ref<CharacterCustomizationListView> GetListView() const { return _listView; }
  Ref<ColorVariationsPanel> GetColorVariationsPanel() const { return _colorVariationsPanel; }
  // Null until SetUpViews has cloned it, and unloaded in OnExit, so don't hold on to it beyond the
  // visit.
  Ref<Material> GetCanvasUnlitGradientUiMaterial() const { return _canvasUnlitGradientUiMaterial; }

 protected:
  void OnPause() override;
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnWillBringToFront() override;
  // Leaves by the same way as the exit button. Neither saves by itself; that is left to OnPause
  // and OnExit.
  void OnBackButtonPressed() override { OnExitButtonClicked(); }

 private:
  // Private here, as callers are meant to reach it through IStopButtonLocatorProvider.
  Ref<StopButtonLocator> GetStopButtonLocator() const override { return _stopButtonLocator; }

  // Coming and going
  void SetUpViews();
  void BuildTabs();
  void AddOptionsTab(Ref<CharacterCustomizationCategory> category);
  void PerformPersistenceBackedInitialization();
  void EquipDefault(Ref<CharacterCustomizationGroup> group);
  void PutCharacterOnShow();
  void ShowInitialTab();
  void Save();

  // Tabs
  void ShowTab(Shared<CharacterCustomizationTab> tab, Shared<CharacterCustomizationTab> previous, bool animate);
  void ApplyColorTheme(Shared<CharacterCustomizationTab> tab);
  Shared<CharacterCustomizationOptionsTab> FindFirstAvailableOptionsTab() const;
  void RepopulateOptionsTabs();
  void UpdateTabButtonsPanelScrollShadowVisibility();

  // Edits
  Shared<CharacterRecipe> GetUnsavedRecipe() const;
  // AddOptionsTab connects this and the next handler to each options tab, and the tab passes
  // itself along, so one handler serves them all.
  void HandleGroupOptionChanged(Shared<CharacterCustomizationOptionsTab> tab, Shared<DisplayableOption> newOption);
  void HandleGroupOptionCleared(Shared<CharacterCustomizationOptionsTab> tab, Shared<DisplayableGroup> group);
  // Connected in SetUpViews to the color panel's list, not to a tab; that is why no tab is passed.
  void HandleColorVariationDataChanged(Shared<DisplayableOption> option, int index);
  // The config is a parameter because a new character's first look is drawn from a config of its
  // own, _newCharacterRandomizerConfig.
  void Randomize(Ref<RandomizedCharacterConfig> config);
  void DropGroupsReplacedBy(Ref<CharacterCustomizationGroup> definition);
  void DropGroup(Ref<CharacterCustomizationGroup> definition);
  void EquipAdditionalOptions(Ref<CharacterOption> option);
  void SetDefaultSlotData(Shared<CharacterCustomizationOptionsTab> tab, Shared<DisplayableGroup> group);
  GroupModificationAction GetGroupModificationAction(bool wasAvailable, bool isAvailable,
                                                     Ref<CharacterCustomizationGroup> group,
                                                     Ref<CharacterCustomizationGroup> initiatorGroup) const;
  // Static, so it judges the recipe it is given and not the screen's own.
  static bool AnyGroupWasEditedByUser(Shared<CharacterRecipe> recipe,
                                      Ref<CharacterCustomizationGroup> groupDefinitionToIgnore);

  // The store
  void HandleOptionsUnlocked() { RepopulateOptionsTabs(); }
  // Reached in two ways: directly from the purchase listener's Refresh, and through Bind from the
  // confirmation page.
  void HandlePurchasableDataUpdated();
  void HandleIapPackPurchasedFromDetailedView();
  void HandlePurchaseConfirmed(Shared<IapOfferData> offer);
  void QueueSubscriptionActivatedPopupState();
  /// For those who may call it after the screen is gone.
  std::function<void()> Bind(void (CharacterCustomizationState::*operation)());

  // Events
  Shared<CharacterDescriptionData> GetCharacterDescriptionData() const;
  Shared<CharacterCreatorItemData> GetItemData(Shared<DisplayableGroup> group, Shared<DisplayableOption> option) const;
  void SendEnterEvent();
  void SendExitEvent();
  void SendTabSwitchEvent(Shared<CharacterCustomizationTab> previous, Shared<CharacterCustomizationTab> tab);
  void SendSelectItemEvent(Shared<DisplayableGroup> group, Shared<DisplayableOption> option, Ref<ColorVariationSet> set,
                           int index);
  void SendSelectColorEvent(Shared<DisplayableOption> option, int index);
  void SendRandomGeneratorEvent();

  // From here to _randomizeCharacterVfxTimeline the members are wired from outside and named in
  // FIELDS. OnEnter uses those it needs without testing for null.
  Ref<CharacterCustomizationUiResources> _uiResources;
  Ref<IapPackUiResources> _iapPackUiResources;
  Ref<SceneObject> _background;
  // Holds the id and the recipe that Save writes, so it must not be destroyed before the last
  // save.
  Ref<CharacterPreview> _characterPreview;
  Ref<ColorVariationsPanel> _colorVariationsPanel;
  Ref<Image> _mainPanelBackgroundFill;
  Ref<SceneObject> _subcategoryButtonsPanel;
  Ref<Image> _subcategoryButtonsPanelBackgroundFill;
  Ref<RectTransform> _subcategoryButtonsContainer;
  // Also the one place that knows the active tab; a second copy kept here could fall out of step.
  Ref<CharacterCustomizationListView> _listView;
  Ref<CharacterCustomizationSubscriptionOverlay> _subscriptionOverlay;
  Ref<ScrollView> _categoryTabButtonsScrollRect;
  Ref<RectTransform> _categoryTabButtonsContainer;
  Ref<SceneObject> _categoryTabButtonsLeftScrollShadow;
  Ref<SceneObject> _categoryTabButtonsRightScrollShadow;
  Ref<StopButtonLocator> _stopButtonLocator;
  Ref<Camera> _uiCamera;
  Ref<RandomizedCharacterConfig> _randomCharacterConfig;
  Ref<RandomizedCharacterConfig> _newCharacterRandomizerConfig;
  Ref<TimelineDirector> _randomizeCharacterVfxTimeline;

  // Set at the start of OnEnter. For a new character its Recipe receives the defaults before the
  // preview is given it.
  Shared<CharacterCustomizationStateData> _stateData;
  // Opens the way for saving, for purchase callbacks and for calls through Bind. It turns true
  // near the end of OnEnter and false at the start of OnExit.
  bool _hasEntered = false;  // after an entry that failed there is nothing to save
  // This screen's own clone, so this screen has to unload it.
  Ref<Material> _canvasUnlitGradientUiMaterial;
  // One adapter shared by all options tabs.
  Shared<IListViewDataAdapter> _optionsListViewDataAdapter;
  // Made on each entry, though it is used only if a store tab is added.
  Shared<IListViewDataAdapter> _iapListViewDataAdapter;
  // Null unless AddIapTab has been called, so test it before each use.
  Shared<CharacterCustomizationIapTab> _iapTab;
  // Made in SetUpViews, handed to the list view and disposed of in OnExit.
  Shared<AssetLoadThrottler> _throttler;
  // Filled in AddOptionsTab and keyed by category; GetOptionsTabFromGroupDefinition reads it.
  OrderedMap<Ref<CharacterCustomizationCategory>, Shared<CharacterCustomizationOptionsTab>>
      _categoryDefinitionToOptionsTab;
  // The options tabs in catalog order, then the store tab if there is one. After a purchase the
  // first available tab in this order replaces an active one that has become unavailable.
  List<Shared<CharacterCustomizationTab>> _tabs;
  // The same tab objects as in _tabs, without the store tab, which is refilled separately.
  List<Shared<CharacterCustomizationOptionsTab>> _optionsTabs;
  // Taken near the end of OnEnter, so the time spent on building the tabs isn't counted.
  int64_t _timeStateEntered = 0;  // milliseconds since the first start
  // Started in OnWillBringToFront and not in OnEnter.
  PurchaseListener _purchases;
  // Kept so that OnExit can cut it; the inventory manager doesn't belong to this screen.
  Connection _inventoryChanged;

  // Lists the members set from outside, in the order of their declaration. What the screen makes
  // or receives on entry, from _stateData on, is left out.
  FIELDS(BaseState, _uiResources, _iapPackUiResources, _background, _characterPreview, _colorVariationsPanel,
         _mainPanelBackgroundFill, _subcategoryButtonsPanel, _subcategoryButtonsPanelBackgroundFill,
         _subcategoryButtonsContainer, _listView, _subscriptionOverlay, _categoryTabButtonsScrollRect,
         _categoryTabButtonsContainer, _categoryTabButtonsLeftScrollShadow, _categoryTabButtonsRightScrollShadow,
         _stopButtonLocator, _uiCamera, _randomCharacterConfig, _newCharacterRandomizerConfig,
         _randomizeCharacterVfxTimeline)
};

}  // namespace Corvane::World
