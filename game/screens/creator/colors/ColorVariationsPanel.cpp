/*
 * Decides whether the colour panel is in or out, and which option its list shows. Clicks, tab
 * switches and repopulated tabs meet in HandleOptionClicked, which ignores an unchanged option,
 * reloads the list if the new one has colours, and starts the slide. On the first switch to a tab
 * the option is parked as pending until the screen's transition reaches the panel's animation
 * point. The list reads its option and the UI resources back through this panel, so those fields
 * must be set before the list is asked to do anything.
 */
#include "game/screens/creator/colors/ColorVariationsPanel.h"

#include "engine/assets/AssetReference.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/colors/ColorVariationsListView.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationTab.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

void ColorVariationsPanel::Initialize(Ref<CharacterCustomizationState> state) {
  _state = state;
  // Needs the state set above, since the list's template comes from its UI resources.
  AddVariationsListView();
  GetTransform().Cast<RectTransform>()->SetAnchoredPosition(_offScreenLocator->GetAnchoredPosition());
  GetOwner()->SetActive(false);
  // Scrolling is locked as soon as a slide starts, in either direction. When it ends, the flag
  // that the event carries decides whether it is unlocked.
  _animatedStateManager->OnTransitionStarted.Add(this, [this](bool, bool) { SetInteractable(false); }).Keep();
  _animatedStateManager->OnTransitionEnded.Add(this, &ColorVariationsPanel::SetInteractable).Keep();
}

void ColorVariationsPanel::AddVariationsListView() {
  _listView = Instantiate(_state->GetUiResources()->GetColorVariationsListView(), Ref<Transform>(_content));
  _listView->Initialize(this);
}

Shared<DisplayableOption> ColorVariationsPanel::GetOptionToInspect(Shared<CharacterCustomizationTab> tab) {
  const auto optionsTab = tab.As<CharacterCustomizationOptionsTab>();
  if (!optionsTab) return nullptr;
  if (optionsTab->HasLastClickedOption()) return optionsTab->GetLastClickedOption();

  // The first available group decides alone: if it has no selected option, the later groups are
  // not searched.
  for (const auto group : optionsTab->GetGroups()) {
    if (group->IsAvailable()) return group->FindSelectedOption();
  }
  return nullptr;
}

void ColorVariationsPanel::HandleOptionClicked(Shared<DisplayableOption> option, bool animate) {
  // This also covers none after none. Since it returns before the animator is touched, a repeated
  // option neither reloads the list nor restarts a slide.
  if (option == _currentlySelectedOption) return;
  _currentlySelectedOption = option;

  const bool hasColors = option && option->GetDefinition()->GetColorVariationSet();
  if (hasColors) {
    // Stored before the reload, because the list asks the panel for this option while it builds
    // its cells. An option without colours leaves it as it is.
    _lastRecolorableOption = option;
    GetOwner()->SetActive(true);
    _listView->HandleOptionChanged();
  }
  _animatedStateManager->SetActiveState(hasColors, animate);
}

void ColorVariationsPanel::HandleInitialSwitchToTab(Shared<CharacterCustomizationTab> tab) {
  _pendingActiveOption = GetOptionToInspect(tab);
  ApplyColorTheme(tab);
}

void ColorVariationsPanel::HandleStateInTransitionReachedPanelAnimationPoint() {
  // The pending option is cleared as it is handed over, so a second call does nothing.
  if (_pendingActiveOption) HandleOptionClicked(std::exchange(_pendingActiveOption, nullptr), true);
}

void ColorVariationsPanel::HandleSwitchToTab(Shared<CharacterCustomizationTab> nextTab, bool animate) {
  // Without this, a transition that reaches its animation point later would bring back the option
  // of the tab that has been left.
  _pendingActiveOption = nullptr;
  HandleOptionClicked(GetOptionToInspect(nextTab), animate);
  ApplyColorTheme(nextTab);
}

void ColorVariationsPanel::RestoreOptionReferences() {
  // While an option is still pending, it is looked up afresh and parked again, so the panel
  // doesn't slide in ahead of its turn. Otherwise the change is applied at once, without
  // animation.
  if (_pendingActiveOption) return HandleInitialSwitchToTab(_state->GetActiveTab());
  HandleOptionClicked(GetOptionToInspect(_state->GetActiveTab()), false);
}

void ColorVariationsPanel::ApplyColorTheme(Shared<CharacterCustomizationTab> tab) {
  const auto theme = tab->GetUiTheme();
  // A theme without panel colours leaves those that are already there.
  if (!theme->DefinesColorVariationsPanelColors()) return;
  _backgroundFill->SetColor(theme->GetColorVariationsPanelBackgroundFillColor());
  _topScrollShadowImage->SetColor(theme->GetColorVariationsPanelScrollShadowColor());
  _bottomScrollShadowImage->SetColor(theme->GetColorVariationsPanelScrollShadowColor());
}

void ColorVariationsPanel::SetScrollShadowsVisibility(bool showTop, bool showBottom) {
  _topScrollShadowObject->SetActive(showTop);
  _bottomScrollShadowObject->SetActive(showBottom);
}

void ColorVariationsPanel::SetInteractable(bool interactable) { _listView->SetInteractable(interactable); }

REGISTER(ColorVariationsPanel, &ColorVariationsPanel::HandleStateInTransitionReachedPanelAnimationPoint)

}  // namespace Corvane::World
