/*
 * Runs the creator from entry to exit. OnEnter builds the views and tabs, puts defaults into a new
 * character's recipe, hands that recipe to the preview and shows the first tab; after that
 * _hasEntered turns true. From then on, changes of tab pass through EnterTransitionTo and ShowTab,
 * while OnPause and OnExit write the preview's character to the save game. The list view keeps the
 * active tab, and this class only asks it. An entry that throws leaves the flag false, so OnExit
 * then releases what there is but saves nothing.
 */
#include "game/screens/creator/CharacterCustomizationState.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/data/customization/CharacterCustomizationCategory.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/saving/CharacterCustomizationManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/assets/AssetLoadThrottler.h"
#include "game/presentation/BaseState.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/creator/CharacterCustomizationStateData.h"
#include "game/screens/creator/CharacterCustomizationStateUtils.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/CharacterPreview.h"
#include "game/screens/creator/RandomizedCharacterConfig.h"
#include "game/screens/creator/colors/ColorVariationsListView.h"
#include "game/screens/creator/colors/ColorVariationsPanel.h"
#include "game/screens/creator/list/CharacterCustomizationOptionsListViewDataAdapter.h"
#include "game/screens/creator/store/CharacterCustomizationIapTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButton.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButtonGroup.h"
#include "game/screens/creator/tabs/CharacterCustomizationTab.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/states/StateAction.h"
#include "game/states/StateData.h"

namespace Corvane::World {

// Coming and going

void CharacterCustomizationState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  _stateData = GetStateData<CharacterCustomizationStateData>();
  SetOpaque(_stateData->Opaque);
  _background->SetActive(_stateData->Opaque);
  // The order of these four matters: the views make the tabs that the next step fills, that step
  // completes the recipe the preview is then given, and the first tab is shown when there is a
  // character to dress.
  SetUpViews();
  PerformPersistenceBackedInitialization();
  PutCharacterOnShow();
  ShowInitialTab();

  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  // The inventory manager belongs to the ManagerSystem and not to this screen, so the connection
  // is held in a field and cut in OnExit. Otherwise HandleOptionsUnlocked could run on a screen
  // that has been left.
  _inventoryChanged = managers->GetInventoryManager()->OnInventoryChanged.Add(
      this, &CharacterCustomizationState::HandleOptionsUnlocked);
  _timeStateEntered = GetTimeSinceFirstStartAppMs();
  // Set after the steps that can throw, such as EquipDefault, so that a half-made character isn't
  // written to the save game.
  _hasEntered = true;
  if (!managers->GetFtueManager()->IsCharacterCreatorTutorialComplete()) {
    FtueManager::PostFtueShowAnalyticsEvent(FtueManager::CreatorAnalyticsAction);
  }
  SendEnterEvent();
}

void CharacterCustomizationState::SetUpViews() {
  // Cloned so that the keyword changes this screen's copy and the shared material stays as it was.
  // OnExit unloads the copy.
  _canvasUnlitGradientUiMaterial = _uiResources->GetUnlitGradientUiMaterial()->Clone();
  _canvasUnlitGradientUiMaterial->SetKeywordEnabled(VertexColorSpaceAlwaysGammaShaderKeyword, true);

  _colorVariationsPanel->Initialize(this);
  _colorVariationsPanel->GetListView()
      ->OnColorVariationDataChanged.Add(this, &CharacterCustomizationState::HandleColorVariationDataChanged)
      .Keep();
  _subscriptionOverlay->Initialize(this);
  constexpr int concurrentLoads = 3;
  // Must exist before _listView->Initialize, which is given it.
  _throttler = MakeShared<AssetLoadThrottler>(concurrentLoads);
  BuildTabs();
  _listView->Initialize(_iapPackUiResources, _uiResources, this, _uiCamera, _throttler);
  if (_iapTab) _iapTab->RepopulateData();
}

// A character that exists gets one more EditCount for the visit, whether or not anything is
// changed later: 4 becomes 5 on opening. A new one is randomized on top of the defaults it was
// just given.
void CharacterCustomizationState::PutCharacterOnShow() {
  _characterPreview->Init(_stateData->Id, _stateData->Recipe, GetAssetLoader());
  if (!_stateData->IsNewCharacter) {
    ++GetUnsavedRecipe()->EditCount;
    return;
  }
  Randomize(_newCharacterRandomizerConfig);
  // The dice may have chosen another body, to which other tabs belong.
  for (const auto tab : _optionsTabs.Backwards()) tab->HandleDirty(true, true);
}

void CharacterCustomizationState::BuildTabs() {
  // Both adapters come before the tabs, since each options tab takes the same options adapter in
  // its constructor.
  _optionsListViewDataAdapter = MakeShared<CharacterCustomizationOptionsListViewDataAdapter>();
  _iapListViewDataAdapter = MakeShared<CharacterCustomizationIapListViewDataAdapter>();
  for (const auto category : CharacterCustomizationStateUtils::GetCatalogs().GetCategoryCatalog()->GetEntries()) {
    // An empty catalog entry gets no tab.
    if (category) AddOptionsTab(category);
  }

  const auto shopButton = Instantiate(_uiResources->GetIAPStoreButton(), Ref<Transform>(_categoryTabButtonsContainer));
  shopButton->GetOwner()->SetName("CreatorShop");
  _categoryTabButtonsScrollRect->OnValueChanged
      .Add(this, [this](Vector2) { UpdateTabButtonsPanelScrollShadowVisibility(); })
      .Keep();
}

// The tab goes into three containers: the map finds it from a group, _optionsTabs serves the
// refills, and _tabs serves the search for an available tab after a purchase. The order of these
// calls is the order in which tabs are tried.
void CharacterCustomizationState::AddOptionsTab(Ref<CharacterCustomizationCategory> category) {
  const auto tab = MakeShared<CharacterCustomizationOptionsTab>(Ref(this), _optionsListViewDataAdapter, category);
  tab->Initialize(GetAssetLoader());
  tab->OnGroupOptionChanged.Add(this, &CharacterCustomizationState::HandleGroupOptionChanged).Keep();
  tab->OnGroupOptionCleared.Add(this, &CharacterCustomizationState::HandleGroupOptionCleared).Keep();
  _categoryDefinitionToOptionsTab.Add(category, tab);
  _optionsTabs.Add(tab);
  _tabs.Add(tab);
}

// Only a new character gets defaults; the slots of an existing recipe are left alone. They are
// written straight into _stateData->Recipe, because the preview takes that recipe in the step
// after this one. The tabs are then filled for new and existing characters alike.
void CharacterCustomizationState::PerformPersistenceBackedInitialization() {
  const GroupIdToSlotMap slots = _stateData->Recipe->GroupIdToSlot;
  const auto groups = CharacterCustomizationStateUtils::GetCatalogs().GetGroupCatalog();
  for (const auto group : groups->GetEntries()) {
    if (!_stateData->IsNewCharacter || !group->GetIsAvailable(slots)) continue;
    // Without this test a default could fill a group that another active group rules out.
    if (!CharacterCustomizationManager::AnyActiveGroupRequiresDrop(groups, slots, group)) EquipDefault(group);
  }

  for (const auto tab : _optionsTabs.Backwards()) {
    tab->PerformDataRepopulation(slots);
    tab->GetSubcategoryButtonGroup()->PopulateButtons(GetAssetLoader());
    tab->UpdateNotificationBadgeVisibility();
    tab->HandleDirty(true, true);
  }
}

// A group that may stay empty is emptied. Otherwise the first entry that is both available in the
// inventory and displayable with the recipe's slots is put on: of one locked, one available but
// not displayable and one that is both, the third. If none qualifies it throws, which ends OnEnter
// before _hasEntered is set.
void CharacterCustomizationState::EquipDefault(Ref<CharacterCustomizationGroup> group) {
  const Shared<CharacterRecipe> recipe = _stateData->Recipe;
  if (group->HasNoneOption()) return recipe->Unequip(group);

  const Shared<InventoryManager> inventory = ManagerSystem::Instance()->GetInventoryManager();
  const auto entries = inventory->GetCharacterCustomizationGroupIdToOptions().GetOrDefault(*group->GetId());
  for (const Ref<CatalogEntry> entry : PresentItems(entries)) {
    const Ref<CharacterOption> option = entry.Cast<CharacterOption>();
    if (!inventory->GetItemStatus(entry).IsAvailable || !option->GetIsDisplayable(recipe->GroupIdToSlot)) continue;
    recipe->Equip(option, nullptr);
    return;
  }
  throw InvalidOperationError(
      *group->GetId() +
      " requires a non-null option choice when defining defaults, but could not find a viable candidate!");
}

void CharacterCustomizationState::OnPause() {
  BaseState::OnPause();
  if (_hasEntered) Save();
}

void CharacterCustomizationState::OnExit() {
  BaseState::OnExit();
  // Cleared before the rest of the exit, so that a late call through Bind does nothing; the old
  // value is kept for the tests below.
  const bool hasEntered = std::exchange(_hasEntered, false);
  // Must come before the preview is destroyed, because Save reads both the id and the recipe from
  // it.
  if (hasEntered) Save();

  _characterPreview->Destroy();
  _listView->UnloadData();
  // After an entry that failed early the throttler and the material may not have been made, hence
  // the two tests.
  if (_throttler) _throttler->Dispose();
  if (_canvasUnlitGradientUiMaterial) _canvasUnlitGradientUiMaterial->Unload();
  _inventoryChanged.Disconnect();
  // A failed entry must not clear badges or finish a tutorial that the player never got to see.
  if (!hasEntered) return;

  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  managers->GetInventoryManager()->ClearAllNotificationBadges(NotificationClearMode::CharacterCustomization);
  managers->GetFtueManager()->FinishCharacterCreatorTutorial();
  SendExitEvent();
}

// Runs at each pause and again on exit, so one visit may write the same character several times.
void CharacterCustomizationState::Save() {
  ManagerSystem::Instance()->GetSaveGameManager()->CreateOrEditCharacter(_characterPreview->GetCharacterId(),
                                                                         _characterPreview->Save(), GetAssetLoader());
}

void CharacterCustomizationState::OnCharacterPreviewClicked() {
  _characterPreview->SetNumberOfTaps(_characterPreview->GetNumberOfTaps() + 1);
}

// Tabs

Shared<CharacterCustomizationTab> CharacterCustomizationState::GetActiveTab() const {
  return _listView->GetTab().As<CharacterCustomizationTab>();
}

Shared<CharacterCustomizationOptionsTab> CharacterCustomizationState::GetOptionsTabFromGroupDefinition(
    Ref<CharacterCustomizationGroup> group) const {
  // Goes from group to subcategory to category, so all groups of one category share a tab. The map
  // has entries only for the categories BuildTabs found in the catalog.
  return _categoryDefinitionToOptionsTab[group->GetSubcategory()->GetCategory()];
}

// Null if no tab is available; ShowInitialTab then shows nothing unless it begins with a pack.
Shared<CharacterCustomizationOptionsTab> CharacterCustomizationState::FindFirstAvailableOptionsTab() const {
  for (const auto tab : _optionsTabs) {
    if (tab->GetIsAvailable()) return tab;
  }
  return nullptr;
}

void CharacterCustomizationState::ShowInitialTab() {
  // Both are needed: a pack id without a store tab falls back on the first available options tab.
  const bool beginsWithPack = _stateData->IapId && _iapTab;
  Shared<CharacterCustomizationTab> tab = FindFirstAvailableOptionsTab();
  if (beginsWithPack) tab = _iapTab;
  if (!tab) return;

  ApplyColorTheme(tab);
  _colorVariationsPanel->HandleInitialSwitchToTab(tab);
  ShowTab(tab, nullptr, false);
  // Comes after ShowTab, since the list must hold the store tab before it can scroll to one of its
  // packs.
  if (beginsWithPack) _iapTab->ScrollToInstant(_stateData->IapId);
}

void CharacterCustomizationState::EnterTransitionTo(Shared<CharacterCustomizationTab> tab) {
  // Taken before ShowTab, which changes what the list view reports. Read later, it would no longer
  // give the tab to hide and to name in the event.
  const Shared<CharacterCustomizationTab> previous = GetActiveTab();
  if (tab == previous) return;

  ApplyColorTheme(tab);
  _colorVariationsPanel->HandleSwitchToTab(tab, true);
  if (previous) previous->Hide(true);
  ShowTab(tab, previous, true);
}

// Serves the first showing, where previous is null, and later changes. Colors and the hiding of
// the old tab are left to the callers.
void CharacterCustomizationState::ShowTab(Shared<CharacterCustomizationTab> tab,
                                          Shared<CharacterCustomizationTab> previous, bool animate) {
  _listView->ShowTab(tab);
  tab->Show(animate);
  _characterPreview->PlayDressActionFast();
  OnPerformedTabTransition.Raise();
  SendTabSwitchEvent(previous, tab);
}

void CharacterCustomizationState::ApplyColorTheme(Shared<CharacterCustomizationTab> tab) {
  _mainPanelBackgroundFill->SetColor(tab->GetUiTheme()->GetMainPanelBackgroundFillColor());
  _subcategoryButtonsPanelBackgroundFill->SetColor(tab->GetUiTheme()->GetSubcategoryPanelBackgroundFillColor());
}

void CharacterCustomizationState::RepopulateOptionsTabs() {
  for (const auto tab : _optionsTabs.Backwards()) tab->RepopulateData();
  // Must follow the refill, so that the color panel picks up its options from the new data.
  _colorVariationsPanel->RestoreOptionReferences();
}

void CharacterCustomizationState::HandleSubcategoryButtonPressed(ActionData button) {
  _listView->HandleSubcategoryButtonPressed(button.As<Ref<CharacterCustomizationSubcategoryButton>>());
}

void CharacterCustomizationState::UpdateTabButtonsPanelScrollShadowVisibility() {
  bool left = false, right = false;
  UiUtils::GetShouldShowHorizontalScrollShadows(_categoryTabButtonsScrollRect, left, right);
  _categoryTabButtonsLeftScrollShadow->SetActive(left);
  _categoryTabButtonsRightScrollShadow->SetActive(right);
}

// These are the handlers the header groups under its buttons; one added there needs its entry here
// as well.
REGISTER(CharacterCustomizationState, &CharacterCustomizationState::OnExitButtonClicked,
         &CharacterCustomizationState::OnCharacterPreviewClicked,
         &CharacterCustomizationState::OnRandomizeButtonClicked,
         &CharacterCustomizationState::HandleSubcategoryButtonPressed,
         &CharacterCustomizationState::HandleIapBlockElementClicked,
         &CharacterCustomizationState::OnIapPackBuyButtonPressed, &CharacterCustomizationState::OnIapPackViewClicked,
         &CharacterCustomizationState::HandleSubscriptionDetailsButtonClicked,
         &CharacterCustomizationState::HandleSubscriptionPurchaseButtonClicked,
         &CharacterCustomizationState::OnExploreIapShopButtonPressed)

}  // namespace Corvane::World
