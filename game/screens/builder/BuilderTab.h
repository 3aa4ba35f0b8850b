#pragma once

#include "game/screens/options/ListTab.h"

namespace Corvane::World {

class BuilderPanel;
class BuilderTabUiTheme;
class BuilderUiResources;

/// A tab of the builder's panel.
class BuilderTab : public ListTab {
 public:
  Ref<ListTabButton> GetTabButtonPrefab() const override;
  void Show(bool animate) override;
  virtual void SetInteractable(bool interactable);

  Ref<BuilderUiResources> GetUiResources() const { return _uiResources; }
  Ref<BuilderTabUiTheme> GetUiTheme() const { return _uiTheme; }

 protected:
  BuilderTab(Ref<BuilderPanel> panel, Shared<IListViewDataAdapter> dataAdapter, Ref<BuilderTabUiTheme> uiTheme);

  virtual void HandleSubcategoryButtonsPanelShown() {}

 private:
  Ref<BuilderUiResources> _uiResources;
  Ref<BuilderTabUiTheme> _uiTheme;
};

/// Its button hands the tab to the screen, as a `Shared<BuilderTab>`.
class BuilderTabButton : public ListTabButton {
 public:
  void Initialize(Shared<ListTab> tab, Ref<Sprite> icon) override;

  FIELDS(ListTabButton)
};

}  // namespace Corvane::World
