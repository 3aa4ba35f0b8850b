/*
 * Sets up a tab's button with its category's icon and sort orders, reports presses through
 * OnClicked and shows whether the tab is open.
 */
#include "game/places/beauty-studio/clothes/panel/FashionDesignerTabButton.h"

#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/widgets/WorldButton.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerDefinitions.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerUiUtils.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"

namespace Corvane::World {

void FashionDesignerTabButton::Initialize(Ref<FashionDesignerCategoryDefinition> categoryDefinition,
                                          Ref<PropComponent> prop) {
  _icon->SetSprite(prop->GetGameplaySession()->GetAssetLoader()->Load<Sprite>(categoryDefinition->GetIconReference()));
  // The event has no argument; the tab that listens adds itself when it raises its own.
  _clicked = _button->OnClicked.Add(this, [this] { OnClicked.Raise(); });
  FashionDesignerUiUtils::AddRelativeRendererSortOrderComponentsToProp(_relativeRendererSortOrderComponents, prop);
}

void FashionDesignerTabButton::SetSelected(bool selected, bool animate, bool force) {
  _animatedStateManager->SetActiveState(selected, animate, force);
  // Off while the tab is open, so its button can't ask for it again; the tab's Hide makes it
  // pressable.
  _button->SetInteractable(!selected);
}

REGISTER(FashionDesignerTabButton)

}  // namespace Corvane::World
