/*
 * Gives the creator's tabs what they share: the state and theme they were built with, one button
 * prefab and a test for being the active tab. Their button remembers its tab on Initialize and
 * passes clicks on to the state.
 */
#pragma once

#include "engine/core/Event.h"
#include "game/screens/options/ListTab.h"

namespace Corvane::World {

class CharacterCustomizationState;
class CharacterCustomizationTabUiTheme;

/// A tab of the creator.
class CharacterCustomizationTab : public ListTab {
 public:
  Ref<ListTabButton> GetTabButtonPrefab() const override;

  Ref<CharacterCustomizationState> GetState() const { return _state; }
  Ref<CharacterCustomizationTabUiTheme> GetUiTheme() const { return _uiTheme; }
  /// Whether the list shows it now.
  bool GetIsActive() const;

 protected:
  // Protected, so that only derived classes can construct a tab; they also choose its theme.
  CharacterCustomizationTab(Ref<CharacterCustomizationState> state, Shared<IListViewDataAdapter> dataAdapter,
                            Ref<CharacterCustomizationTabUiTheme> uiTheme);

 private:
  Ref<CharacterCustomizationState> _state;
  Ref<CharacterCustomizationTabUiTheme> _uiTheme;
};

/// Switches the creator to its tab.
class CharacterCustomizationTabButton : public ListTabButton {
 public:
  void Initialize(Shared<ListTab> tab, Ref<Sprite> icon) override;

 private:
  void HandleClicked();

  // Weak, so the button doesn't keep its tab alive; it is locked at the click.
  Weak<CharacterCustomizationTab> _tab;
  Connection _clicked;

  FIELDS(ListTabButton)
};

}  // namespace Corvane::World
