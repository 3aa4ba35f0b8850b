/*
 * Shows on a cell whether its option is new, locked, free or paid, and lets the player rent a
 * locked one by watching a video. ShowLock registers the video button for the option and picks
 * between button and lock. When the video succeeds, the option is rented first and the subclass is
 * told afterwards.
 */
#include "game/screens/options/OptionCell.h"

#include "engine/core/WhileAlive.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/presentation/BaseState.h"
#include "game/screens/ads/WatchAdButtonUi.h"

namespace Corvane::World {

void OptionCell::Created() {
  if (!GameVideoAdManager::AreVideoAdsEnabled()) return;
  _watchAdButton->Init(ManagerSystem::Instance()->GetGameVideoAdManager(), BaseState::GetSceneStateMachineManager());
}

void OptionCell::Disabled() {
  if (_watchAdButton->IsRegistered()) _watchAdButton->Unregister();
}

void OptionCell::SetNotificationBadgeVisibility(bool visible) { _notificationBadge->SetActive(visible); }

void OptionCell::UpdateLevelEditorLabels(Ref<CatalogEntry> option) {
  const bool isEditing = LevelEditorHelper::IsActive();
  // Outside the editor both labels are off; inside it exactly one is on, and a cell without an
  // option counts as free.
  const bool isPaid = isEditing && option && IapUtils::GetIsPremiumOption(option);
  SetLevelEditorLabelVisibility(isEditing && !isPaid, isPaid);
}

void OptionCell::SetLevelEditorLabelVisibility(bool showFreeLabel, bool showPaidLabel) {
  _levelEditorFreeLabel->SetActive(showFreeLabel);
  _levelEditorPaidLabel->SetActive(showPaidLabel);
}

void OptionCell::ShowLock(Ref<CatalogEntry> lockedOption, VideoAdPlacementId placement) {
  // Read once, so that the animation and the lock below go by the same answer.
  const bool isOnline = ManagerSystem::Instance()->IsNetworkAvailable();
  if (lockedOption) {
    // The video rents what it was asked for, also if this cell shows another option by the time it ends.
    const auto completed =
        WhileAlive(this, [this, lockedOption](bool success) { OnRewardedVideoCompleted(success, lockedOption); });
    _watchAdButton->Register(placement, completed, nullptr, "", lockedOption->GetId());
    _watchAdButtonAnimationRoot->SetActive(isOnline);
  } else {
    _watchAdButton->Unregister();
  }
  // It doesn't register for a placement that is switched off.
  _watchAdButton->GetOwner()->SetActive(_watchAdButton->IsRegistered());
  // The lock stands in whenever the video can't be offered. If the button is registered but the
  // network is gone, the button's object stays active, its animation root is off and the lock
  // shows. Without a locked option the lock is always off.
  _lockImage->SetActive(lockedOption && !(isOnline && _watchAdButton->IsRegistered()));
}

void OptionCell::OnRewardedVideoCompleted(bool success, Ref<CatalogEntry> rented) {
  // A video that fails changes nothing: the option stays locked and the subclass isn't told.
  if (!success) return;
  // The screen hears of it, and fills its list anew.
  ManagerSystem::Instance()->GetInventoryManager()->RentItem(rented);
  HandleOptionRented();
}

REGISTER(OptionCell)

}  // namespace Corvane::World
