/*
 * Fills a tab from its category and passes a press of its button on together with that category.
 */
#include "game/screens/facepaint/FacePaintCategoryTabView.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/facepaint/FacePaintCatalog.h"

namespace Corvane::World {

void FacePaintCategoryTabView::Initialize(Ref<FacePaintCategoryDefinition> definition,
                                          Shared<AssetLoader> assetLoader) {
  _definition = definition;
  GetOwner()->SetName(*definition->GetId());
  _icon->SetSprite(assetLoader->Load<Sprite>(definition->GetIconReference()));
  // Reads _definition at the time of the press, not at the time of adding.
  _clicked = _button->OnClicked.Add(this, [this] { OnClicked.Raise(_definition); });
}

void FacePaintCategoryTabView::SetSelected(bool selected) {
  // The selected tab's button is switched off, so the open category can't be chosen again.
  _button->SetInteractable(!selected);
  _animatedStateManager->SetActiveState(selected, true);
}

REGISTER(FacePaintCategoryTabView)

}  // namespace Corvane::World
