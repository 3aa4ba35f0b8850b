/*
 * Ties one catalog category to a tab of the builder panel. The tab keeps only the category's
 * definition and asks the storage for the options by id whenever it needs them, so it sees
 * repopulated data without being told; only the badges and buttons have to be brought up to date,
 * which HandleDataRepopulated does. Initialize creates the group of section buttons and has to
 * come before the calls that change or show it.
 */
#include "game/screens/builder/BuilderOptionsTab.h"

#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/presentation/widgets/ListView.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/screens/builder/BuilderSubcategoryButton.h"
#include "game/screens/builder/BuilderUiResources.h"
#include "game/screens/builder/DisplayableDataStorage.h"

namespace Corvane::World {

// The panel passes the same adapter to all its options tabs, so the adapter holds no category and
// finds it through the tab on display.
BuilderOptionsTab::BuilderOptionsTab(Ref<BuilderPanel> panel, Shared<IListViewDataAdapter> dataAdapter,
                                     Ref<BuilderCategory> definition)
    : BuilderTab(panel, std::move(dataAdapter), definition->GetTabUiTheme()),
      _panel(panel),
      _dataStorage(panel->GetDataStorage()),
      _definition(definition) {}

void BuilderOptionsTab::Initialize(Shared<AssetLoader> assetLoader) {
  BuilderTab::Initialize(assetLoader);
  // The group has to exist before the badge update below, which passes the update on to it. Its
  // buttons use the panel's asset loader, not the one passed in here.
  _subcategoryButtonGroup = Instantiate(GetUiResources()->GetSubcategoryButtonGroup(),
                                        Ref<Transform>(_panel->GetSubcategoryButtonsContainer()));
  _subcategoryButtonGroup->GetOwner()->SetName(*GetId() + "Sections");
  _subcategoryButtonGroup->Initialize(_panel, GetId(), _panel->GetAssetLoader());
  // Hidden until HandleSubcategoryButtonsPanelShown, as every options tab puts its own group into
  // the same container.
  _subcategoryButtonGroup->Hide();
  UpdateNotificationBadgeVisibility();
  UpdateButtonVisibility();
}

void BuilderOptionsTab::SetInteractable(bool interactable) {
  BuilderTab::SetInteractable(interactable);
  _subcategoryButtonGroup->SetInteractable(interactable);
}

Text BuilderOptionsTab::GetId() const { return _definition->GetId(); }

Ref<Sprite> BuilderOptionsTab::GetIcon(Shared<AssetLoader> assetLoader) const {
  return AssetLoaderExtensions::LoadSafe<Sprite>(assetLoader, _definition->GetIconReference());
}

Shared<Builder::DisplayableCategory> BuilderOptionsTab::GetCategory() const {
  return _dataStorage->GetCategory(GetId());
}

bool BuilderOptionsTab::GetIsAvailable() const { return GetCategory()->GetTotalOptionCount() > 0; }

bool BuilderOptionsTab::GetShouldShowSubcategoryButtonsPanel() const {
  // With fewer than two valid sections there is nothing to jump between.
  if (GetCategory()->GetValidSubcategoryCount() < 2) return false;
  const auto catalogs = CatalogIndex::Instance();
  // The painting category needs only its two sections. For others the count is that of the whole
  // storage, not of this category: with a threshold of 30, 29 prop options keep the buttons away
  // and 30 bring them in.
  return _definition == catalogs->GetBuilder().GetPaintingCategory() ||
         _dataStorage->GetTotalPropOptionCount() >=
             GetUiResources()->GetSubcategoryButtonsPanelPropOptionCountVisibilityThreshold();
}

Ref<SectionButtonGroup> BuilderOptionsTab::GetSectionButtons() const { return _subcategoryButtonGroup; }

void BuilderOptionsTab::HandleSubcategoryButtonsPanelShown() { _subcategoryButtonGroup->Show(); }

void BuilderOptionsTab::UpdateNotificationBadgeVisibility() {
  // A single badged option in the category is enough to mark the tab's button.
  GetButton()->SetNotificationBadgeVisible(!GetCategory()->GetOptionDefinitionIdsWithNotificationBadges().IsEmpty());
  _subcategoryButtonGroup->UpdateNotificationBadgeVisibility();
}

void BuilderOptionsTab::HandleDataRepopulated() {
  UpdateNotificationBadgeVisibility();
  UpdateButtonVisibility();
  _subcategoryButtonGroup->UpdateButtonVisibility();
}

}  // namespace Corvane::World
