#include "game/screens/facepaint/FacePaintItemButtonView.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/facepaint/FacePaintCatalog.h"
#include "game/shell/startup/ManagerSystem.h"
#include "game/shell/ui/AnimatedBistateUiElement.h"
#include "game/shell/ui/ButtonUI.h"

namespace Corvane::World {

void FacePaintItemButtonView::Initialize(Ref<FacePaintItemDefinition> definition, Shared<AssetLoader> assetLoader) {
  _definition = definition;
  GetOwner()->SetName(*definition->GetId());
  if (_colorFill) _colorFill->SetColor(definition->GetColor());
  if (_picture) {
    _picture->SetSprite(assetLoader->Load<Sprite>(definition->GetToolType() == FacePaintToolType::Sticker
                                                      ? definition->GetStickerTextureReference()
                                                      : definition->GetRevealTextureReference()));
  }

  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  _connections = {_button->OnClicked.Add(this, [this] { OnClicked.Raise(_definition); }),
                  managers->GetInventoryManager()->OnInventoryChanged.Add(this, &FacePaintItemButtonView::UpdateLock),
                  managers->OnNetworkReachabilityChange.Add(this, [this](const auto&...) { UpdateLock(); })};
  UpdateLock();
}

void FacePaintItemButtonView::UpdateLock() {
  const InventoryItemStatus status = ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(_definition);
  _isLocked = GameVideoAdManager::AreVideoAdsEnabled() && !status.IsAvailable && !status.IsRented;
  ShowLock(_isLocked ? _definition : nullptr, VideoAdPlacementId::Scene);
  UpdateInteractable();
}

void FacePaintItemButtonView::SetSelected(bool selected, bool animate, bool force) {
  _isSelected = selected;
  if (_animatedStateManager) _animatedStateManager->SetActiveState(selected, animate, force);
  UpdateInteractable();
}

bool FacePaintItemButtonView::IsUsable() const { return _definition->IsEnabled() && !_isLocked; }

void FacePaintItemButtonView::UpdateInteractable() {
  const bool isSticker = _definition->GetToolType() == FacePaintToolType::Sticker;
  _button->SetInteractable(IsUsable() && (isSticker || !_isSelected));
}

REGISTER(FacePaintItemButtonView)

}  // namespace Corvane::World
