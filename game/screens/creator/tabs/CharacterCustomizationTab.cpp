/*
 * Connects the creator's tabs with its state, which supplies their containers and button prefab
 * and knows which tab is active. A click on a tab's button doesn't touch the list itself, but asks
 * the state for a transition to that tab.
 */
#include "game/screens/creator/tabs/CharacterCustomizationTab.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/RectTransform.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/ListView.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"

namespace Corvane::World {

// The base is constructed before the members, so the containers are read from the parameter:
// _state isn't set yet at that point.
CharacterCustomizationTab::CharacterCustomizationTab(Ref<CharacterCustomizationState> state,
                                                     Shared<IListViewDataAdapter> dataAdapter,
                                                     Ref<CharacterCustomizationTabUiTheme> uiTheme)
    : ListTab(std::move(dataAdapter), state->GetCategoryTabButtonsContainer(), state->GetSubcategoryButtonsPanel()),
      _state(state),
      _uiTheme(uiTheme) {}

Ref<ListTabButton> CharacterCustomizationTab::GetTabButtonPrefab() const {
  return _state->GetUiResources()->GetCategoryTabButton();
}

bool CharacterCustomizationTab::GetIsActive() const {
  const Shared<CharacterCustomizationTab> active = _state->GetActiveTab();
  // Without an active tab the answer is false. Otherwise the addresses are compared, so only this
  // very object counts.
  return active && &*active == this;
}

void CharacterCustomizationTabButton::Initialize(Shared<ListTab> tab, Ref<Sprite> icon) {
  ListTabButton::Initialize(tab, icon);
  // The base takes any ListTab, while the click handler needs the creator's own type to reach the
  // state. It is set before the handler is connected.
  _tab = tab.As<CharacterCustomizationTab>();
  _clicked = GetButton()->OnClicked.Add(this, &CharacterCustomizationTabButton::HandleClicked);
}

void CharacterCustomizationTabButton::HandleClicked() { _tab->GetState()->EnterTransitionTo(_tab.Lock()); }

REGISTER(CharacterCustomizationTabButton)

}  // namespace Corvane::World
