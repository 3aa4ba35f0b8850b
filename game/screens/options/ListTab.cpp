/*
 * Gives each tab a button in the shared bar and keeps it in step with the tab that is shown.
 * Initialize creates that button, so it must run before Show, Hide or UpdateButtonVisibility.
 */
#include "game/screens/options/ListTab.h"

#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/ListView.h"
#include "game/screens/options/SectionButton.h"

namespace Corvane::World {

void ListTab::Initialize(Shared<AssetLoader> assetLoader) {
  _button = Instantiate(GetTabButtonPrefab(), _categoryTabButtonsContent);
  _button->GetOwner()->SetName(*GetId());
  _button->Initialize(this, GetIcon(assetLoader));
  // Starts unselected, without animation; only here is the state forced.
  _button->SetSelected(false, false, true);
}

void ListTab::Show(bool animate) {
  _button->SetSelected(true, animate, false);
  UpdateSubcategoryButtonsPanelVisibility();
}

void ListTab::Hide(bool animate) {
  _button->SetSelected(false, animate, false);
  // Only this tab's own group is hidden. The panel around it is shared, and is set by the Show of
  // the next tab.
  if (const auto buttons = GetSectionButtons()) buttons->Hide();
}

Ref<SectionButtonGroup> ListTab::GetSectionButtons() const { return nullptr; }

void ListTab::UpdateButtonVisibility() { _button->SetVisible(GetIsAvailable()); }

void ListTab::UpdateSubcategoryButtonsPanelVisibility() {
  // Set both ways, since a tab without such buttons must switch off what the tab before it left
  // on.
  _subcategoryButtonsPanelObject->SetActive(GetShouldShowSubcategoryButtonsPanel());
}

void ListTabButton::Initialize(Shared<ListTab>, Ref<Sprite> icon) {
  // Both images get the icon, since either state may be showing.
  _inactiveStateIcon->SetSprite(icon);
  _activeStateIcon->SetSprite(icon);
}

void ListTabButton::SetSelected(bool selected, bool animate, bool force) {
  _animatedStateManager->SetActiveState(selected, animate, force);
}

void ListTabButton::SetVisible(bool visible) { GetOwner()->SetActive(visible); }

void ListTabButton::SetInteractable(bool interactable) { _button->SetInteractable(interactable); }

void ListTabButton::SetNotificationBadgeVisible(bool visible) { _notificationBadge->SetActive(visible); }

REGISTER(ListTabButton)

}  // namespace Corvane::World
