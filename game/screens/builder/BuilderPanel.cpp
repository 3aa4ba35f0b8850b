/*
 * Runs the builder's panel: it creates a tab for each catalog category, shows one of them at a
 * time in a single shared list, and slides in and out. Switching recolours the panel, fits the
 * list to the tab and hands the tab to the list. New data and cleared badges go to the tabs first
 * and then to the list if it is affected. Input is off during a transition and comes back only
 * when the panel ends up shown, whether the player moved it or a change of state did.
 */
#include "game/screens/builder/BuilderPanel.h"

#include "engine/core/Format.h"
#include "engine/core/WhileAlive.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/builder/BuilderCategory.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/shop/IapOfferData.h"
#include "game/platform/assets/AssetLoadThrottler.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/builder/BuilderIapTab.h"
#include "game/screens/builder/BuilderListView.h"
#include "game/screens/builder/BuilderOptionsListViewDataAdapter.h"
#include "game/screens/builder/BuilderOptionsTab.h"
#include "game/screens/builder/BuilderState.h"
#include "game/screens/builder/BuilderSubcategoryButton.h"
#include "game/screens/builder/BuilderUiResources.h"
#include "game/screens/builder/DisplayableDataStorage.h"

namespace Corvane::World {

void BuilderPanel::Created() {
  _animatedStateManager->OnTransitionStarted.Add(this, &BuilderPanel::HandleTransitionStarted).Keep();
  _animatedStateManager->OnTransitionEnded.Add(this, &BuilderPanel::HandleTransitionEnded).Keep();
}

void BuilderPanel::Initialize(Ref<BuilderUiResources> uiResources, Shared<GameplaySession> gameplaySession,
                              Shared<AssetLoader> assetLoader, Ref<BuilderState> state,
                              Shared<DisplayableDataStorage> dataStorage, const Text& selectedTabId,
                              float normalizedScrollPosition) {
  // These fields come before PopulateTabs, because the tabs read the storage, the asset loader and
  // the resources from the panel while they are being set up.
  _uiResources = uiResources;
  _assetLoader = assetLoader;
  _dataStorage = dataStorage;
  constexpr int concurrentLoads = 3;
  // One throttler for the whole list, so that the cells of all rows share its limit.
  _throttler = MakeShared<AssetLoadThrottler>(concurrentLoads);
  _optionsListViewDataAdapter = MakeShared<BuilderOptionsListViewDataAdapter>();
  _iapListViewDataAdapter = MakeShared<BuilderIapListViewDataAdapter>();

  PopulateTabs(gameplaySession->GetAssetLoader());
  _listView->Initialize(uiResources, _uiCamera, state, gameplaySession, _throttler);
  _subscriptionOverlay->Initialize(state, this);

  const Shared<BuilderTab> selected = FindTab(selectedTabId);
  // An unknown id falls back to the first tab, which then gets the scroll position too. Without
  // tabs, no tab becomes active. The list has to be initialized by now, as the switch shows the
  // tab in it.
  if (selected || !_tabs.IsEmpty()) SwitchTo(selected ? selected : _tabs.First(), normalizedScrollPosition, false);
}

void BuilderPanel::Destroyed() {
  // There is none if the panel goes away before Initialize.
  if (_throttler) _throttler->Dispose();
}

// Tabs

void BuilderPanel::PopulateTabs(Shared<AssetLoader> iconLoader) {
  const auto categories = CatalogIndex::Instance()->GetBuilder().GetCategoryCatalog();
  for (const Ref<BuilderCategory> category : categories->GetEntries()) {
    // Each entry adds one tab, so the number of tabs so far is the index of the entry: after two
    // good entries, a null third is reported at index 2.
    if (!category) throw NullReferenceError(Format("Found null builder category at index {0}!", _tabs.Count()));
    const auto tab = MakeShared<BuilderOptionsTab>(Ref(this), _optionsListViewDataAdapter, category);
    tab->Initialize(iconLoader);
    _tabs.Add(tab);
  }

  const auto shopButton = Instantiate(_uiResources->GetIapStoreButton(), Ref<Transform>(_categoryTabButtonsContent));
  shopButton->GetOwner()->SetName("BuilderShop");
}

// Needs Initialize first, for the adapter and the loader. The tab goes to the end of the list, so
// ReevaluateActiveTabAvailability takes it only if no tab before it is available.
void BuilderPanel::AddIapTab() {
  _iapTab = MakeShared<BuilderIapTab>(Ref(this), _iapListViewDataAdapter,
                                      WhileAlive(this, &BuilderPanel::HandleIapRowFirstViewed));
  _iapTab->Initialize(_assetLoader);
  _tabs.Add(_iapTab);
}

void BuilderPanel::HandleIapRowFirstViewed(Shared<IapOfferData> offer) { _onIapOfferFirstViewed.Raise(offer); }

Shared<BuilderTab> BuilderPanel::FindTab(const Text& id) const {
  for (const auto tab : _tabs) {
    if (tab->GetId() == id) return tab;
  }
  return nullptr;
}

void BuilderPanel::SwitchToSafe(Shared<BuilderTab> tab, bool animate) {
  // Choosing the active tab again does nothing here, whereas SwitchTo would hide it and show it
  // anew.
  if (tab != _activeTab) SwitchTo(tab, animate);
}

void BuilderPanel::SwitchTo(Shared<BuilderTab> tab, float normalizedScrollPosition, bool animate) {
  // Set before the switch, so that the tab already has its position when the list shows it.
  tab->SetNormalizedScrollPosition(normalizedScrollPosition);
  SwitchTo(tab, animate);
}

void BuilderPanel::SwitchTo(Shared<BuilderTab> tab, bool animate) {
  ApplyTheme(tab->GetUiTheme());
  if (_activeTab) _activeTab->Hide(animate);
  // The list gets its height before it shows the tab, so it isn't filled at the height of the
  // previous one.
  FitList(tab);
  _listView->ShowTab(tab);
  tab->Show(animate);
  // Until here _activeTab is still the previous tab, also inside ShowTab and Show. The event comes
  // last, so its listeners find the new one.
  _activeTab = tab;
  OnPerformedTabSwitch.Raise();
}

/// It takes the place of the sections where a tab shows none.
void BuilderPanel::FitList(Shared<BuilderTab> tab) {
  const Ref<RectTransform> sections = _subcategoryButtonsPanelObject->GetTransform().Cast<RectTransform>();
  const Ref<RectTransform> list = _listView->GetTransform()->GetParent().Cast<RectTransform>();
  const float top = tab->GetShouldShowSubcategoryButtonsPanel() ? sections->GetSize().y : 0;
  // Only the top edge moves: with sections 120 high the offset becomes -120, and without them 0.
  list->SetOffsetMax({list->GetOffsetMax().x, -top});
}

void BuilderPanel::ApplyTheme(Ref<BuilderTabUiTheme> uiTheme) {
  _backgroundFill->SetColor(uiTheme->GetMainPanelBackgroundFillColor());
  _subcategoryButtonsPanelBackgroundFill->SetColor(uiTheme->GetSubcategoryPanelBackgroundFillColor());
  _subcategoryButtonsPanelLeftScrollShadowImage->SetColor(uiTheme->GetSubcategoryPanelScrollShadowColor());
  _subcategoryButtonsPanelRightScrollShadowImage->SetColor(uiTheme->GetSubcategoryPanelScrollShadowColor());
}

void BuilderPanel::ReevaluateActiveTabAvailability() {
  // An active tab that still has something to show is kept, even if an earlier one has become
  // available. If no tab is available, the active one stays.
  if (!_activeTab || _activeTab->GetIsAvailable()) return;
  for (const auto tab : _tabs) {
    if (tab->GetIsAvailable()) return SwitchTo(tab, true);
  }
}

void BuilderPanel::HandleSubcategoryButtonPressed(Ref<BuilderSubcategoryButton> button) {
  // Other tabs have no sections in the list to scroll to.
  if (_activeTab.As<BuilderOptionsTab>()) _listView->ScrollToSection(button);
}

void BuilderPanel::SetSubcategoryButtonsPanelScrollShadowsVisibility(bool showLeft, bool showRight) {
  _subcategoryButtonsPanelLeftScrollShadowObject->SetActive(showLeft);
  _subcategoryButtonsPanelRightScrollShadowObject->SetActive(showRight);
}

// Changes of what it lists

void BuilderPanel::HandleDataRepopulated() {
  // Tabs out of view are updated too, since their buttons and badges depend on the same data.
  for (const auto tab : _tabs) {
    if (const auto options = tab.As<BuilderOptionsTab>()) options->HandleDataRepopulated();
  }
  // Without an active options tab the list shows nothing from the catalog, so it needs no reload.
  if (!_activeTab.As<BuilderOptionsTab>()) return;

  _activeTab->Show(false);  // it may have other sections by now
  FitList(_activeTab);
  // Last, so that the adapter counts and measures the new data in a list that already has its new
  // height.
  _listView->PerformDataReload(true);
}

void BuilderPanel::HandleNotificationBadgeCleared(const List<Text>& affectedCategoryDefinitionIds) {
  for (const Text& id : affectedCategoryDefinitionIds) {
    const auto tab = FindTab(id).As<BuilderOptionsTab>();
    // Ids without an options tab are skipped.
    if (!tab) continue;
    tab->UpdateNotificationBadgeVisibility();
    // The cells on display belong to the active tab; the others get theirs when they are shown.
    if (tab == _activeTab) _listView->RefreshActiveCellViews();
  }
}

// Showing and hiding

void BuilderPanel::ToggleVisibility(bool animate) {
  // A panel on its way in counts as shown, so a toggle in mid-transition turns it back.
  StartTransitionToVisibility(!_animatedStateManager->GetIsActiveOrSwitchingToActive(), animate);
}

void BuilderPanel::StartTransitionToVisibility(bool targetVisibility, bool animate) {
  _animatedStateManager->SetActiveState(targetVisibility, animate);
}

void BuilderPanel::SetInteractable(bool interactable) {
  for (const auto tab : _tabs) tab->SetInteractable(interactable);
  _listView->SetInteractable(interactable);
  _interactable = interactable;
}

void BuilderPanel::HandleTransitionStarted(bool pendingVisibility, bool animate) {
  _toggleVisibilityButton->SetActiveState(pendingVisibility, animate);
  // The tap zone brings back a hidden panel, so it is off while the panel moves and on only once
  // it has ended up hidden.
  _showPanelTapZone->SetActive(false);
  SetInteractable(false);
  OnTransitionStarted.Raise();
}

void BuilderPanel::HandleTransitionEnded(bool active) {
  // After hiding, input stays off, as HandleTransitionStarted left it.
  if (active) SetInteractable(true);
  _showPanelTapZone->SetActive(!active);
  OnTransitionEnded.Raise();
}

// A panel that was hidden when a dialog came stays so.

void BuilderPanel::HandleStateTransitionInStarted() {
  // _wasHidden was noted when the state was left; a hidden panel is not moved on the way back in.
  if (!_wasHidden) _animatedStateManager->SetSwitchingToActive();
  _showPanelTapZone->SetActive(false);
  SetInteractable(false);
}

void BuilderPanel::HandleStateTransitionInCompleted() {
  // A panel that stays hidden gets its tap zone back and no input, so the player can still open
  // it.
  _showPanelTapZone->SetActive(_wasHidden);
  if (_wasHidden) return;
  _animatedStateManager->SetActive();
  SetInteractable(true);
}

void BuilderPanel::HandleStateTransitionOutStarted() {
  // Read before the line below starts the hiding, after which it would be true for any panel. One
  // that was already on its way out counts as hidden and won't come back by itself.
  _wasHidden = _animatedStateManager->GetIsInactiveOrSwitchingToInactive();
  if (!_wasHidden) _animatedStateManager->SetSwitchingToInactive();
  _showPanelTapZone->SetActive(false);
  SetInteractable(false);
}

REGISTER(BuilderPanel)

}  // namespace Corvane::World
