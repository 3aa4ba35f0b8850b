/*
 * Declares the tab that shows a catalog category and owns the buttons for its sections. The panel
 * creates it, calls Initialize once, and then reports new data and cleared badges to it.
 */
#pragma once

#include "game/screens/builder/BuilderTab.h"

namespace Corvane::World {

namespace Builder {
class DisplayableCategory;
}

class BuilderCategory;
class BuilderSubcategoryButtonGroup;
class DisplayableDataStorage;

/// Lists one category of the builder's catalog.
class BuilderOptionsTab : public BuilderTab {
 public:
  BuilderOptionsTab(Ref<BuilderPanel> panel, Shared<IListViewDataAdapter> dataAdapter, Ref<BuilderCategory> definition);

  void Initialize(Shared<AssetLoader> assetLoader) override;
  void SetInteractable(bool interactable) override;
  Text GetId() const override;
  Ref<Sprite> GetIcon(Shared<AssetLoader> assetLoader) const override;
  // False once the category has no options; the panel then moves on to another tab.
  bool GetIsAvailable() const override;
  bool GetShouldShowSubcategoryButtonsPanel() const override;
  Ref<SectionButtonGroup> GetSectionButtons() const override;

  /// What the storage lists now.
  Shared<Builder::DisplayableCategory> GetCategory() const;
  Ref<BuilderSubcategoryButtonGroup> GetSubcategoryButtonGroup() const { return _subcategoryButtonGroup; }

  void UpdateNotificationBadgeVisibility();
  // Expects an initialized tab, since it also updates the section buttons.
  void HandleDataRepopulated();

 protected:
  void HandleSubcategoryButtonsPanelShown() override;

 private:
  Ref<BuilderPanel> _panel;
  // Shared with the panel, which supplies it.
  Shared<DisplayableDataStorage> _dataStorage;
  Ref<BuilderCategory> _definition;
  // Set by Initialize.
  Ref<BuilderSubcategoryButtonGroup> _subcategoryButtonGroup;
};

}  // namespace Corvane::World
