/*
 * Keeps one section button of a tab lit. Two things decide which: the position of the list, and a
 * press, which sets an override. While the override stands, changes of position are ignored; the
 * end of the glide, completed or aborted, clears it. Both ways lead through SwitchTo, which alone
 * changes the active button.
 */
#include "game/screens/options/SectionButton.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/lists/RecyclingList.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/options/ListSection.h"

namespace Corvane::World {

void SectionButton::InitializeInternal(Ref<Sprite> icon, Color activeColor, ActionData data) {
  _icon->SetSprite(icon);
  _activeStateBackgroundFill->SetColor(activeColor);
  _button->SetData(std::move(data));
}

void SectionButton::SetSelected(bool selected, bool animate, bool force) {
  _animatedStateManager->SetActiveState(selected, animate, force);
}

void SectionButton::SetVisible(bool visible) { GetOwner()->SetActive(visible); }

void SectionButton::UpdateNotificationBadgeVisibility(const ListSection& section) {
  SetNotificationBadgeVisible(!section.GetOptionDefinitionIdsWithNotificationBadges().IsEmpty());
}

void SectionButton::SetNotificationBadgeVisible(bool visible) { _notificationBadge->SetActive(visible); }

void SectionButtonGroup::Show() { GetOwner()->SetActive(true); }

void SectionButtonGroup::Hide() { GetOwner()->SetActive(false); }

void SectionButtonGroup::HandleButtonClicked(Ref<SectionButton> button) {
  // Where the list can't scroll far enough to bring the section to its place, no override is set,
  // and the position goes on deciding which button is lit.
  if (UiUtils::GetVerticalScrollingToDataIndexRequiresClamping(_listViewScroller, button->GetDataIndex())) return;
  SetActiveButtonOverride(button, true);
}

void SectionButtonGroup::SetActiveButtonOverride(Ref<SectionButton> button, bool animate) {
  _activeButtonOverride = button;
  SwitchTo(button, animate);
}

void SectionButtonGroup::HandleOptionsListViewPositionChanged(Ref<ScrollView> scrollRect) {
  // Without this test, a glide from the first section to the fourth would light the buttons of
  // those between on its way.
  if (!_activeButtonOverride) ActivateFirstOverlappedButton(scrollRect);
}

void SectionButtonGroup::SwitchTo(Ref<SectionButton> button, bool animate) {
  // Asking for the lit button again does nothing, so its animation isn't started anew. On the
  // first call there is no old button to put out, but the new one must not be null.
  if (button == _activeButton) return;
  if (_activeButton) _activeButton->SetSelected(false, animate, false);
  _activeButton = button;
  _activeButton->SetSelected(true, animate, false);
}

REGISTER(SectionButton)
REGISTER(SectionButtonGroup)

}  // namespace Corvane::World
