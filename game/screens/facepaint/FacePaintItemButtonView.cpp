/*
 * Shows a paint item as a button and reports when it is chosen. The lock, worked out anew when the
 * inventory or the network's reachability changes, decides together with the selection whether the
 * button can be pressed. A sticker can also be pulled out of the list: the drag first chooses it,
 * then reports where the pointer is.
 */
#include "game/screens/facepaint/FacePaintItemButtonView.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/DragDirectionRecognizer.h"
#include "game/screens/facepaint/FacePaintCatalog.h"

namespace Corvane::World {

void FacePaintItemButtonView::Initialize(Ref<FacePaintItemDefinition> definition, Shared<AssetLoader> assetLoader) {
  _definition = definition;
  GetOwner()->SetName(*definition->GetId());
  if (_colorFill) _colorFill->SetColor(definition->GetColor());
  if (_picture) {
    _picture->SetSprite(assetLoader->Load<Sprite>(IsSticker() ? definition->GetStickerTextureReference()
                                                              : definition->GetRevealTextureReference()));
  }

  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  _connections = {_button->OnClicked.Add(this, [this] { OnClicked.Raise(_definition); }),
                  managers->GetInventoryManager()->OnInventoryChanged.Add(this, &FacePaintItemButtonView::UpdateLock),
                  managers->OnNetworkReachabilityChange.Add(this, [this](const auto&...) { UpdateLock(); })};
  // The events tell only of later changes, so the first state is fetched here. It needs
  // _definition, which is set above.
  UpdateLock();
}

void FacePaintItemButtonView::UpdateLock() {
  const InventoryItemStatus status = ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(_definition);
  // With video ads off nothing is locked. With them on, an item that is either available or rented
  // is free.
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

bool FacePaintItemButtonView::IsSticker() const { return _definition->GetToolType() == FacePaintToolType::Sticker; }

void FacePaintItemButtonView::UpdateInteractable() {
  // A selected sticker can be pressed again, while a selected item of another type can't.
  _button->SetInteractable(IsUsable() && (IsSticker() || !_isSelected));
}

// The list takes the other drags.
bool FacePaintItemButtonView::WantsDrag(const PointerEvent& event) const {
  // Without the signs, a pull to the left counts like one to the right.
  const Vector2 way = glm::abs(event.Delta);
  return IsSticker() && IsUsable() &&
         DragDirectionRecognizer::GetDraggingMode(way.x, way.y) == DragDirectionRecognizer::DragDirection::Horizontal;
}

void FacePaintItemButtonView::OnBeginDrag(const PointerEvent&) {
  // Decided once for the whole drag, so a lock that changes midway doesn't break it off.
  _isPulledOut = IsSticker() && IsUsable();
  if (_isPulledOut) OnClicked.Raise(_definition);
}

void FacePaintItemButtonView::OnDrag(const PointerEvent& event) {
  // Nothing is reported while event.Over is set, but the drag goes on and reports again once it
  // isn't.
  if (_isPulledOut && !event.Over) OnPulled.Raise(event.Position);
}

REGISTER(FacePaintItemButtonView)

}  // namespace Corvane::World
