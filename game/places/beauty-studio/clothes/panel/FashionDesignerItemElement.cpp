/*
 * Fills the elements of an item list from their definitions and passes on what the player does
 * with them, unless the item is locked. Each derived Initialize runs the base version first, which
 * stores the definition and sets up the lock, and then adds its own look or connections. Clicks
 * and pulls go through a handler that asks IsUnlocked before it raises the element's own event, so
 * a listener hears nothing of a locked item. On destruction the lock is cleaned up and its canvas
 * leaves the prop.
 */
#include "game/places/beauty-studio/clothes/panel/FashionDesignerItemElement.h"

#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/widgets/FeatureLock.h"
#include "game/Gameplay/widgets/WorldButton.h"
#include "game/places/beauty-studio/clothes/FashionDesignerDraggableElementComponent.h"
#include "game/places/beauty-studio/clothes/MaterialRendererHelpers.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerUiUtils.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"

namespace Corvane::World {

// Has to run before LoadPicture, which reads _definition. The lock is optional: without a
// controller the element is done once its sort orders are on the prop.
void FashionDesignerItemElement::Initialize(Ref<FashionDesignerCategoryItemDefinition> definition,
                                            Ref<PropComponent> prop) {
  _definition = definition;
  FashionDesignerUiUtils::AddRelativeRendererSortOrderComponentsToProp(_relativeRendererSortOrderComponents, prop);
  if (!_adGatedFeatureButtonController) return;
  // The canvas joins the prop before the controller is initialized with it; Destroyed undoes the
  // two steps in reverse.
  _adGatedFeatureButtonController->RequireComponent<PropAttachedWorldSpaceCanvas>()->JoinProp(prop);
  _adGatedFeatureButtonController->Initialize(definition, prop);
}

void FashionDesignerItemElement::FadeCanvas(float fade) {
  if (!_canvasGroup) return;
  // The cube makes the canvas vanish faster than the fade falls: 0.5 gives an alpha of 0.125,
  // while 1 stays 1. Zero or less gives 0.
  _canvasGroup->SetAlpha(fade > 0 ? fade * fade * fade : 0);
  // Touches end only at 0, so a half-faded canvas still takes them.
  _canvasGroup->SetTakesTouches(fade > 0);
}

// An element without a lock counts as unlocked.
bool FashionDesignerItemElement::IsUnlocked() const {
  return !_adGatedFeatureButtonController || _adGatedFeatureButtonController->IsUnlocked();
}

Ref<Sprite> FashionDesignerItemElement::LoadPicture(Ref<PropComponent> prop) const {
  return AssetLoaderExtensions::LoadSafe<Sprite>(prop->GetGameplaySession()->GetAssetLoader(),
                                                 _definition->GetSpriteReference());
}

void FashionDesignerItemElement::Destroyed() {
  if (!_adGatedFeatureButtonController) return;
  _adGatedFeatureButtonController->Cleanup();
  _adGatedFeatureButtonController->RequireComponent<PropAttachedWorldSpaceCanvas>()->LeaveProp();
}

void FashionDesignerButtonItemElement::Initialize(Ref<FashionDesignerCategoryItemDefinition> definition,
                                                  Ref<PropComponent> prop) {
  FashionDesignerItemElement::Initialize(definition, prop);
  _clicked = _button->OnClicked.Add(this, &FashionDesignerButtonItemElement::HandleClicked);
}

void FashionDesignerButtonItemElement::SetSelected(bool selected, bool animate, bool force) {
  _animatedStateManager->SetActiveState(selected, animate, force);
  // The chosen button takes no presses until another choice sets it back to unselected.
  _button->SetInteractable(!selected);
}

void FashionDesignerButtonItemElement::HandleClicked() {
  if (IsUnlocked()) OnClicked.Raise(this);
}

void FashionDesignerColoredButtonItemElement::Initialize(Ref<FashionDesignerCategoryItemDefinition> definition,
                                                         Ref<PropComponent> prop) {
  FashionDesignerButtonItemElement::Initialize(definition, prop);
  _renderer->SetColor(definition->GetColor());
}

void FashionDesignerTintedSpriteButtonItemElement::Initialize(Ref<FashionDesignerCategoryItemDefinition> definition,
                                                              Ref<PropComponent> prop) {
  FashionDesignerButtonItemElement::Initialize(definition, prop);
  // Without a picture the tint texture stays as it was.
  if (const Ref<Sprite> pattern = LoadPicture(prop)) _rendererHelper->SetTintTexture(pattern->GetTexture());
}

void FashionDesignerStickerItemElement::Initialize(Ref<FashionDesignerCategoryItemDefinition> definition,
                                                   Ref<PropComponent> prop) {
  FashionDesignerItemElement::Initialize(definition, prop);
  if (const Ref<Sprite> picture = LoadPicture(prop)) _renderer->SetSprite(picture);
  _canStartDrag = _draggableComponent->OnCanStartDrag.Add(this, &FashionDesignerStickerItemElement::HandleCanStartDrag);
  _clicked = _draggableComponent->OnClicked.Add(this, &FashionDesignerStickerItemElement::HandleClicked);
}

void FashionDesignerStickerItemElement::HandleCanStartDrag(Ref<PointerEventReceiver> receiver,
                                                           Shared<TouchEventData> touch) {
  // The element adds itself to the receiver and touch, so the listener knows which item is pulled.
  if (IsUnlocked()) OnCanStartDrag.Raise(this, receiver, touch);
}

void FashionDesignerStickerItemElement::HandleClicked() {
  if (IsUnlocked()) OnClicked.Raise(this);
}

REGISTER(FashionDesignerItemElement)
REGISTER(FashionDesignerButtonItemElement)
REGISTER(FashionDesignerColoredButtonItemElement)
REGISTER(FashionDesignerTintedSpriteButtonItemElement)
REGISTER(FashionDesignerStickerItemElement)

}  // namespace Corvane::World
