/*
 * Fills one reusable cell of the options list and keeps it in step with its option. Both public
 * initialisers pass through InitializeInternal, which stores row, tab and option and draws theme,
 * badge, lock and selection from them; then the thumbnail starts its load and reports back through
 * HandleLoadingStateChanged. Later changes arrive through RefreshCellView, which reads the dirty
 * flags of group and option. A click first settles the badge and then goes on to the tab.
 */
#include "game/screens/creator/list/OptionButton.h"

#include "engine/assets/AssetReference.h"
#include "engine/core/WhileAlive.h"
#include "engine/graphics/Sprite.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/data/customization/CharacterOption.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/platform/assets/AssetLoadThrottler.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/list/CharacterCustomizationCells.h"
#include "game/screens/creator/list/OptionThumbnail.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

// The click handler is connected here and not in the initialisers, which run again whenever the
// cell is given another option and would add it each time.
void OptionButton::Created() {
  OptionCell::Created();
  _clicked = _button->OnClicked.Add(this, &OptionButton::HandleClicked);
}

void OptionButton::InitializeRegularOption(Ref<CharacterCustomizationUiResources> uiResources,
                                           Ref<CharacterCustomizationOptionsRow> row,
                                           Ref<CharacterCustomizationState> state,
                                           Shared<CharacterCustomizationOptionsTab> tab,
                                           Shared<DisplayableOption> option, int effectiveCellIndex,
                                           Shared<AssetLoadThrottler> throttler) {
  GetOwner()->SetName(*option->GetDefinition()->GetId());
  InitializeInternal(row, tab, option, effectiveCellIndex);
  // This has to follow InitializeInternal. The thumbnail reports at once that it is loading, which
  // makes the button non-interactable; the lock update in InitializeInternal would turn an
  // unlocked one on again in the middle of the load.
  _thumbnail->InitializeRegularOption(uiResources, option->GetDefinition(), state, option, GetLoadingHandler(),
                                      throttler);
}

void OptionButton::InitializeNoneOption(Ref<CharacterCustomizationUiResources> uiResources,
                                        Ref<CharacterCustomizationOptionsRow> row, Ref<Sprite> icon,
                                        AssetReference iconReference, Ref<CharacterCustomizationState> state,
                                        Shared<CharacterCustomizationOptionsTab> tab,
                                        Shared<AssetLoadThrottler> throttler) {
  GetOwner()->SetName("No" + *row->GetGroup()->GetDefinition()->GetId());
  // The null option keeps badge, lock and recolouring off. Index 0 is what GetIsSelected compares
  // with the group, so this cell shows as worn while the group's active index is 0.
  InitializeInternal(row, tab, nullptr, 0);
  _thumbnail->InitializeNoneOption(uiResources, icon, iconReference, state, GetLoadingHandler(), throttler);
}

void OptionButton::InitializeInternal(Ref<CharacterCustomizationOptionsRow> row,
                                      Shared<CharacterCustomizationOptionsTab> tab, Shared<DisplayableOption> option,
                                      int effectiveCellIndex) {
  // The fields come first because the updates below read them: the theme from the tab, badge and
  // lock from the option, the selection from row and index.
  _row = row;
  _optionsTab = tab;
  _option = option;
  _effectiveCellIndex = effectiveCellIndex;
  _recolorable = option && option->GetDefinition()->GetColorVariationSet();

  ApplyColorTheme();
  UpdateNotificationBadgeVisibility();
  UpdateLevelEditorLabels(option ? option->GetDefinition() : nullptr);
  UpdateAdButtonVisibility(true);  // the offer for its last option ends first
  UpdateAdButtonVisibility(false);
  // Forced: a switch that was under way when the row was put away belongs to another option.
  _animatedStateManager->SetActiveState(GetIsSelected(), false, true);
}

void OptionButton::RefreshCellView() {
  const Shared<DisplayableGroup> group = _row->GetGroup();
  // _recolorable is tested first since it also guarantees an option. Only the option's own flag is
  // cleared below; the group's flags are left standing, as other cells of the same group have to
  // read them too.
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
  // Showing needs nothing more, since name and lock come from the initialisers. Hiding gives up
  // both.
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
  // The "none" cell has no option and therefore no badge; the test also keeps the null from being
  // dereferenced.
  return _option && inventory->GetItemStatus(_option->GetDefinition()->GetId()).ShowNotificationBadge;
}

void OptionButton::UpdateNotificationBadgeVisibility() {
  // The answer is kept so that a click acts on the badge that was shown, without asking the
  // inventory again.
  _notificationBadgeVisible = GetShouldShowNotificationBadge();
  SetNotificationBadgeVisibility(_notificationBadgeVisible);
}

bool OptionButton::GetIsPremiumOption(Shared<DisplayableOption> option) {
  return option && IapUtils::GetIsPremiumOption(option->GetDefinition());
}

// The lock

void OptionButton::UpdateAdButtonVisibility(bool forceDisable) {
  // An option is locked while ads are enabled and it is neither rented nor bought; any one of
  // these changing is enough to open it. Since isLocked implies an option, the next line can read
  // its definition.
  const bool isLocked =
      !forceDisable && _option && GameVideoAdManager::AreVideoAdsEnabled() && !_option->IsRented && !_option->IsBought;
  ShowLock(isLocked ? _option->GetDefinition() : nullptr);
  _button->SetInteractable(!isLocked);
}

std::function<void(bool)> OptionButton::GetLoadingHandler() {
  // The thumbnail keeps this handler for a load that ends later, so the call is bound to the life
  // of the button.
  return WhileAlive(this, &OptionButton::HandleLoadingStateChanged);
}

void OptionButton::HandleLoadingStateChanged(bool isLoading) {
  if (_loadingIndicator) _loadingIndicator->SetActive(isLoading);
  if (isLoading) return _button->SetInteractable(false);
  // The end of a load does not simply make the button interactable. The lock is worked out again,
  // so that an option which is still locked stays off.
  UpdateAdButtonVisibility(false);
}

void OptionButton::HandleClicked() {
  // WasNew has to be taken before the badge is cleared: the first click on a badged option stores
  // true, the next one false.
  if (_option) _option->WasNew = _notificationBadgeVisible;
  if (_notificationBadgeVisible) {
    // A visible badge implies an option, so there is no null test here. Tab and inventory are both
    // told before the click is passed on.
    _optionsTab->ClearNotificationBadge(_option->GetDefinition());
    ManagerSystem::Instance()->GetInventoryManager()->ClearNotificationBadge(_option->GetDefinition());
    _notificationBadgeVisible = false;
    SetNotificationBadgeVisibility(false);
  }
  _optionsTab->HandleOptionButtonClicked(this);
}

REGISTER(OptionButton)

}  // namespace Corvane::World
