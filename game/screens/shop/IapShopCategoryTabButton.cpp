/*
 * Fills a shop tab with its category's icon and passes selection and interactability on to the
 * widgets that carry them.
 */
#include "game/screens/shop/IapShopCategoryTabButton.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/data/shop/IapShopCategory.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/presentation/widgets/ButtonUI.h"

namespace Corvane::World {

void IapShopCategoryTabButton::Initialize(Shared<IapShopCategoryTab> tab, Ref<IapShopCategory> category,
                                          const Shared<AssetLoader>& assetLoader) {
  const Ref<Sprite> sprite = assetLoader->Load<Sprite>(category->GetIconReference());
  // Each state has an image of its own, so both get the same sprite; otherwise the icon would
  // change with the selection.
  for (const Ref<Image>& icon : {_inactiveStateIcon, _activeStateIcon}) {
    icon->SetSprite(sprite);
    icon->SetNativeSize();
  }
  _button->SetData(tab);
  // Set without animation, so a new tab doesn't visibly switch on appearing.
  SetSelected(false, false);
}

void IapShopCategoryTabButton::SetSelected(bool selected, bool animate) {
  _animatedStateManager->SetActiveState(selected, animate);
}

void IapShopCategoryTabButton::SetInteractable(bool interactable) { _button->SetInteractable(interactable); }

REGISTER(IapShopCategoryTabButton)

}  // namespace Corvane::World
