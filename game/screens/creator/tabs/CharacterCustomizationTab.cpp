#include "game/screens/creator/tabs/CharacterCustomizationTab.h"

#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/shell/ui/AnimatedBistateUiElement.h"
#include "game/shell/ui/ButtonUI.h"

namespace Corvane::World {

void CharacterCustomizationTab::Initialize(Shared<AssetLoader> assetLoader) {
  AddTabButton(assetLoader);
  _button->SetSelected(false, false, true);
}

void CharacterCustomizationTab::AddTabButton(Shared<AssetLoader> assetLoader) {
  _button = Instantiate(GetTabButtonPrefab(), Ref<Transform>(_state->GetCategoryTabButtonsContainer()));
  _button->GetOwner()->SetName(*GetId());
  _button->Initialize(this, GetIcon(assetLoader));
}

Ref<CharacterCustomizationTabButton> CharacterCustomizationTab::GetTabButtonPrefab() const {
  return _state->GetUiResources()->GetCategoryTabButton();
}

void CharacterCustomizationTab::Show(bool animate) {
  _button->SetSelected(true, animate, false);
  UpdateSubcategoryButtonsPanelVisibility();
}

void CharacterCustomizationTab::Hide(bool animate) { _button->SetSelected(false, animate, false); }

bool CharacterCustomizationTab::GetIsActive() const {
  const Shared<CharacterCustomizationTab> active = _state->GetActiveTab();
  return active && &*active == this;
}

void CharacterCustomizationTab::UpdateButtonVisibility() { _button->SetVisible(GetIsAvailable()); }

void CharacterCustomizationTab::UpdateSubcategoryButtonsPanelVisibility() {
  _state->GetSubcategoryButtonsPanel()->SetActive(GetShouldShowSubcategoryButtonsPanel());
}

void CharacterCustomizationTabButton::Initialize(Shared<CharacterCustomizationTab> tab, Ref<Sprite> icon) {
  _tab = tab;
  _inactiveStateIcon->SetSprite(icon);
  _activeStateIcon->SetSprite(icon);
  _clicked = _button->OnClicked.Add(this, &CharacterCustomizationTabButton::HandleClicked);
}

void CharacterCustomizationTabButton::SetSelected(bool selected, bool animate, bool force) {
  _animatedStateManager->SetActiveState(selected, animate, force);
}

void CharacterCustomizationTabButton::SetVisible(bool visible) { GetOwner()->SetActive(visible); }

void CharacterCustomizationTabButton::SetNotificationBadgeVisible(bool visible) {
  _notificationBadge->SetActive(visible);
}

void CharacterCustomizationTabButton::HandleClicked() { _tab->GetState()->EnterTransitionTo(_tab.Lock()); }

REGISTER(CharacterCustomizationTabButton)

}  // namespace Corvane::World
