/*
 * Base of the builder's tabs, tying the general list tab to the panel: the constructor takes the
 * button containers and templates from the panel, and Show adds a hook for derived tabs.
 */
#include "game/screens/builder/BuilderTab.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/RectTransform.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/ListView.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/screens/builder/BuilderUiResources.h"

namespace Corvane::World {

BuilderTab::BuilderTab(Ref<BuilderPanel> panel, Shared<IListViewDataAdapter> dataAdapter,
                       Ref<BuilderTabUiTheme> uiTheme)
    : ListTab(std::move(dataAdapter), panel->GetCategoryTabButtonsContent(), panel->GetSubcategoryButtonsPanelObject()),
      _uiResources(panel->GetUiResources()),
      _uiTheme(uiTheme) {}

Ref<ListTabButton> BuilderTab::GetTabButtonPrefab() const { return _uiResources->GetTabButton(); }

void BuilderTab::Show(bool animate) {
  ListTab::Show(animate);
  // The hook runs after the base has shown the tab, and only if its section buttons are to be
  // seen.
  if (GetShouldShowSubcategoryButtonsPanel()) HandleSubcategoryButtonsPanelShown();
}

void BuilderTab::SetInteractable(bool interactable) { GetButton()->SetInteractable(interactable); }

void BuilderTabButton::Initialize(Shared<ListTab> tab, Ref<Sprite> icon) {
  ListTabButton::Initialize(tab, icon);
  // Cast to BuilderTab because HandleCategoryTabButtonPressed reads the data back as exactly that
  // type.
  GetButton()->SetData(tab.As<BuilderTab>());
}

REGISTER(BuilderTabButton)

}  // namespace Corvane::World
