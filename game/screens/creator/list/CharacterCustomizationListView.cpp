/*
 * Gives the tabbed list what the creator's cells need, and links the subcategory buttons to it.
 * Initialize keeps the resources and the state for the getters and leaves the rest of the set-up
 * to the base class. A pressed subcategory button is first reported through the state and then
 * used as the target to scroll to.
 */
#include "game/screens/creator/list/CharacterCustomizationListView.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Camera.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/platform/assets/AssetLoadThrottler.h"
#include "game/presentation/widgets/ScrollRectExtended.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButton.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"

namespace Corvane::World {

void CharacterCustomizationListView::Initialize(Ref<IapPackUiResources> iapPackUiResources,
                                                Ref<CharacterCustomizationUiResources> uiResources,
                                                Ref<CharacterCustomizationState> state, Ref<Camera> uiCamera,
                                                Shared<AssetLoadThrottler> throttler) {
  _iapPackUiResources = iapPackUiResources;
  _uiResources = uiResources;
  _state = state;
  // Called last, so that the getters already answer if the set-up reaches for them.
  InitializeInternal(uiCamera, std::move(throttler));
}

void CharacterCustomizationListView::ApplyTheme(Ref<CharacterCustomizationTabUiTheme> uiTheme) {
  SetScrollShadowColor(uiTheme->GetGradientColor());
}

void CharacterCustomizationListView::HandleSubcategoryButtonPressed(
    Ref<CharacterCustomizationSubcategoryButton> button) {
  // The event pairs the button's id with that of the tab shown at this moment.
  _state->SendSubcategoryButtonClickedEvent(button->GetId(), GetTab()->GetId());
  ScrollToSection(button);
}

REGISTER(CharacterCustomizationListView)

}  // namespace Corvane::World
