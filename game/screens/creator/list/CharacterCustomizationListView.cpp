#include "game/screens/creator/list/CharacterCustomizationListView.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectMask.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/platform/assets/AssetLoadThrottler.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButton.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButtonGroup.h"
#include "game/screens/creator/tabs/CharacterCustomizationTab.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/shell/ui/ListView.h"
#include "game/shell/ui/ScrollRectExtended.h"
#include "game/shell/ui/UiUtils.h"

namespace Corvane::World {

void CharacterCustomizationListView::Initialize(Ref<IapPackUiResources> iapPackUiResources,
                                                Ref<CharacterCustomizationUiResources> uiResources,
                                                Ref<CharacterCustomizationState> state, Ref<Camera> uiCamera,
                                                Shared<AssetLoadThrottler> throttler) {
  _iapPackUiResources = iapPackUiResources;
  _uiResources = uiResources;
  _state = state;
  _uiCamera = uiCamera;
  _throttler = std::move(throttler);
  InitializeInternal();
}

Shared<CharacterCustomizationTab> CharacterCustomizationListView::GetTab() const {
  return GetDataSource().has_value() ? std::any_cast<Shared<CharacterCustomizationTab>>(GetDataSource()) : nullptr;
}

void CharacterCustomizationListView::ApplyTheme(Ref<CharacterCustomizationTabUiTheme> uiTheme) {
  _topScrollShadowImage->SetColor(uiTheme->GetGradientColor());
  _bottomScrollShadowImage->SetColor(uiTheme->GetGradientColor());
}

void CharacterCustomizationListView::HandleSubcategoryButtonPressed(
    Ref<CharacterCustomizationSubcategoryButton> button) {
  const auto tab = GetTab<CharacterCustomizationOptionsTab>();
  _state->SendSubcategoryButtonClickedEvent(button->GetId(), tab->GetId());
  if (IsSmoothScrolling()) return;

  tab->GetSubcategoryButtonGroup()->HandleButtonClicked(button);
  ScrollTo(button->GetDataIndex());
}

void CharacterCustomizationListView::UpdateScrollShadowsVisibility() {
  bool top = false, bottom = false;
  UiUtils::GetShouldShowVerticalScrollShadows(GetScrollRect(), top, bottom);
  _topScrollShadowObject->SetActive(top);
  _bottomScrollShadowObject->SetActive(bottom);
}

void CharacterCustomizationListViewDataAdapter::StoreNormalizedScrollPosition(Ref<ListView> listView) {
  Of(listView)->GetTab()->SetNormalizedScrollPosition(listView->GetScroller()->GetNormalizedScrollPosition());
}

float CharacterCustomizationListViewDataAdapter::GetNormalizedScrollPosition(Ref<ListView> listView) {
  return Of(listView)->GetTab()->GetNormalizedScrollPosition();
}

REGISTER(CharacterCustomizationListView)

}  // namespace Corvane::World
