#include "game/screens/creator/list/OptionButton.h"

#include "engine/assets/AssetReference.h"
#include "engine/core/WhileAlive.h"
#include "engine/graphics/Sprite.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/unlocks/RewardedVideoConfig.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/platform/assets/AssetLoadThrottler.h"
#include "game/screens/ads/WatchAdButtonUi.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/list/CharacterCustomizationCells.h"
#include "game/screens/creator/list/OptionThumbnail.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/Displayables.h"
#include "game/shell/presentation/BaseState.h"
#include "game/shell/startup/ManagerSystem.h"
#include "game/shell/ui/AnimatedBistateUiElement.h"
#include "game/shell/ui/ButtonUI.h"

namespace Corvane::World {

void OptionButton::Created() {
  if (GameVideoAdManager::AreVideoAdsEnabled()) {
    _watchAdButton->Init(ManagerSystem::Instance()->GetGameVideoAdManager(), BaseState::GetSceneStateMachineManager());
  }
  _clicked = _button->OnClicked.Add(this, &OptionButton::HandleClicked);
}

void OptionButton::Disabled() {
  if (_watchAdButton->IsRegistered()) _watchAdButton->Unregister();
}

void OptionButton::InitializeRegularOption(Ref<CharacterCustomizationUiResources> uiResources,
                                           Ref<CharacterCustomizationOptionsRow> row,
                                           Ref<CharacterCustomizationState> state,
                                           Shared<CharacterCustomizationOptionsTab> tab,
                                           Shared<DisplayableOption> option, int effectiveCellIndex,
                                           Shared<AssetLoadThrottler> throttler) {
  GetOwner()->SetName(*option->GetDefinition()->GetId());
  InitializeInternal(row, tab, option, effectiveCellIndex);
  _thumbnail->InitializeRegularOption(uiResources, option->GetDefinition(), state, option, GetLoadingHandler(),
                                      throttler);
}

void OptionButton::InitializeNoneOption(Ref<CharacterCustomizationUiResources> uiResources,
                                        Ref<CharacterCustomizationOptionsRow> row, Ref<Sprite> icon,
                                        AssetReference iconReference, Ref<CharacterCustomizationState> state,
                                        Shared<CharacterCustomizationOptionsTab> tab,
                                        Shared<AssetLoadThrottler> throttler) {
  GetOwner()->SetName("No" + *row->GetGroup()->GetDefinition()->GetId());
  InitializeInternal(row, tab, nullptr, 0);
  _thumbnail->InitializeNoneOption(uiResources, icon, iconReference, state, GetLoadingHandler(), throttler);
}

void OptionButton::InitializeInternal(Ref<CharacterCustomizationOptionsRow> row,
                                      Shared<CharacterCustomizationOptionsTab> tab, Shared<DisplayableOption> option,
                                      int effectiveCellIndex) {
  _row = row;
  _optionsTab = tab;
  _option = option;
  _effectiveCellIndex = effectiveCellIndex;
  _recolorable = option && option->GetDefinition()->GetColorVariationSet();

  ApplyColorTheme();
  UpdateNotificationBadgeVisibility();
  UpdateLevelEditorLabels();
  UpdateAdButtonVisibility(true);  // the offer for its last option ends first
  UpdateAdButtonVisibility(false);
  // Forced: a switch that was under way when the row was put away belongs to another option.
  _animatedStateManager->SetActiveState(GetIsSelected(), false, true);
}

void OptionButton::RefreshCellView() {
  const Shared<DisplayableGroup> group = _row->GetGroup();
  if (_recolorable && (group->IsOverrideColorVariationDataDirty() || _option->IsActiveColorVariationIndexDirty())) {
    _thumbnail->UpdateMaterials();
    _option->ClearActiveColorVariationIndexDirty();
  }
  if (group->IsActiveOptionEffectiveCellIndexDirty()) _animatedStateManager->SetActiveState(GetIsSelected(), true);
}

// What it shows

void OptionButton::SetVisibility(bool visible) {
  _visible = visible;
  _content->SetActive(visible);
  _button->SetEnabled(visible);
  if (visible) return;

  GetOwner()->SetName("Unused");
  UpdateAdButtonVisibility(true);
}

void OptionButton::ApplyColorTheme() {
  const auto theme = _optionsTab->GetUiTheme();
  _inactiveStateBackground->SetColor(theme->GetInactiveOptionBackgroundColor());
  _activeStateBackgroundFill->SetColor(theme->GetActiveOptionBackgroundFillColor());
  _activeStateBackgroundPattern->SetColor(theme->GetActiveOptionBackgroundPatternColor());
  _activeStateBackgroundStroke->SetColor(theme->GetActiveOptionBackgroundStrokeColor());
}

bool OptionButton::GetIsSelected() const {
  return _row->GetGroup()->GetActiveOptionEffectiveCellIndex() == _effectiveCellIndex;
}

bool OptionButton::GetShouldShowNotificationBadge() const {
  const auto inventory = ManagerSystem::Instance()->GetInventoryManager();
  return _option && inventory->GetItemStatus(_option->GetDefinition()->GetId()).ShowNotificationBadge;
}

void OptionButton::SetNotificationBadgeVisibility(bool visible) {
  _notificationBadgeVisible = visible;
  _notificationBadge->SetActive(visible);
}

bool OptionButton::GetIsPremiumOption(Shared<DisplayableOption> option) {
  return option && IapUtils::GetIsPremiumOption(option->GetDefinition());
}

void OptionButton::UpdateLevelEditorLabels() {
  const bool isEditing = LevelEditorHelper::IsActive();
  const bool isPaid = isEditing && GetIsPremiumOption(_option);
  _levelEditorPaidLabel->SetActive(isPaid);
  _levelEditorFreeLabel->SetActive(isEditing && !isPaid);
}

// The lock

void OptionButton::UpdateAdButtonVisibility(bool forceDisable) {
  const bool isLocked =
      !forceDisable && _option && GameVideoAdManager::AreVideoAdsEnabled() && !_option->IsRented && !_option->IsBought;
  const bool isOnline = ManagerSystem::Instance()->IsNetworkAvailable();

  if (isLocked) {
    // The video rents what it was asked for, also if this button shows another option by the time it ends.
    const Ref<CharacterOption> definition = _option->GetDefinition();
    const auto completed =
        WhileAlive(this, [this, definition](bool success) { OnRewardedVideoCompleted(success, definition); });
    _watchAdButton->Register(VideoAdPlacementId::BuilderItem, completed, nullptr, "", definition->GetId());
    _watchAdButtonAnimationRoot->SetActive(isOnline);
  } else {
    _watchAdButton->Unregister();
  }
  // It doesn't register for a placement that is switched off.
  _watchAdButton->GetOwner()->SetActive(_watchAdButton->IsRegistered());
  _lockImage->SetActive(isLocked && !(isOnline && _watchAdButton->IsRegistered()));
  _button->SetInteractable(!isLocked);
}

void OptionButton::OnRewardedVideoCompleted(bool success, Ref<CharacterOption> rented) {
  if (!success) return;
  // The screen hears of it, and fills its list anew.
  ManagerSystem::Instance()->GetInventoryManager()->RentItem(rented);
  UpdateAdButtonVisibility(!_visible || !GetOwner()->IsActiveInHierarchy());
}

std::function<void(bool)> OptionButton::GetLoadingHandler() {
  return WhileAlive(this, &OptionButton::HandleLoadingStateChanged);
}

void OptionButton::HandleLoadingStateChanged(bool isLoading) {
  if (_loadingIndicator) _loadingIndicator->SetActive(isLoading);
  if (isLoading) return _button->SetInteractable(false);
  UpdateAdButtonVisibility(false);
}

void OptionButton::HandleClicked() {
  if (_notificationBadgeVisible) {
    _optionsTab->ClearNotificationBadge(_option->GetDefinition());
    ManagerSystem::Instance()->GetInventoryManager()->ClearNotificationBadge(_option->GetDefinition());
    SetNotificationBadgeVisibility(false);
  }
  _optionsTab->HandleOptionButtonClicked(this);
}

REGISTER(OptionButton)

}  // namespace Corvane::World
