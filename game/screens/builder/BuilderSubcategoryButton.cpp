/*
 * Builds the strip of section buttons above one tab's list and keeps it in step with the data. The
 * group creates a button for each subcategory of its category and files it under the subcategory's
 * id; later updates walk the subcategories and find their buttons by that id. Buttons and group
 * hold on to ids and definitions and ask the shared storage for the rest on each call, so a
 * refilled storage shows up without rebuilding the strip.
 */
#include "game/screens/builder/BuilderSubcategoryButton.h"

#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/RectTransform.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/presentation/widgets/ScrollRectExtended.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/builder/BuilderListView.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/screens/builder/BuilderUiResources.h"
#include "game/screens/builder/DisplayableDataStorage.h"

namespace Corvane::World {

void BuilderSubcategoryButton::Initialize(Ref<Sprite> icon, Ref<BuilderSubcategory> definition,
                                          Shared<DisplayableDataStorage> dataStorage) {
  _definition = definition;
  _dataStorage = dataStorage;
  // The theme belongs to the category, so the buttons of one strip share their active color.
  const auto theme = dataStorage->GetSubcategory(definition)->GetCategory()->GetDefinition()->GetTabUiTheme();
  InitializeInternal(icon, theme->GetActiveSubcategoryButtonBackgroundFillColor(), Ref<BuilderSubcategoryButton>(this));
}

int BuilderSubcategoryButton::GetDataIndex() const {
  // Asked anew each time, because the index of a section's first row can shift when the storage is
  // refilled.
  return _dataStorage->GetSubcategory(_definition)->GetMinDataIndex();
}

Text BuilderSubcategoryButton::GetId() const { return _definition->GetId(); }

// The strip

void BuilderSubcategoryButtonGroup::Initialize(Ref<BuilderPanel> panel, Text categoryDefinitionId,
                                               Shared<AssetLoader> assetLoader) {
  // The panel, storage and id must be set before GetCategory is called, and the buttons must exist
  // before the two updates look them up.
  _panel = panel;
  _dataStorage = panel->GetDataStorage();
  _categoryDefinitionId = categoryDefinitionId;
  SetListViewScroller(panel->GetListView()->GetScroller());
  for (const auto subcategory : GetCategory()->GetSubcategories()) AddButton(subcategory, assetLoader);
  UpdateButtonVisibility();
  UpdateNotificationBadgeVisibility();
  _scrollRect->OnValueChanged.Add(this, [this](Vector2) { UpdateScrollShadows(); }).Keep();
}

void BuilderSubcategoryButtonGroup::AddButton(Shared<Builder::DisplayableSubcategory> subcategory,
                                              Shared<AssetLoader> assetLoader) {
  const Ref<BuilderSubcategory> definition = subcategory->GetDefinition();
  const auto button = Instantiate(_panel->GetUiResources()->GetSubcategoryButton(), Ref<Transform>(GetContent()));
  button->Initialize(AssetLoaderExtensions::LoadSafe<Sprite>(assetLoader, definition->GetIconReference()), definition,
                     _dataStorage);
  button->GetOwner()->SetName(*button->GetId());
  _subcategoryDefinitionIdToButton.Add(button->GetId(), button);
}

void BuilderSubcategoryButtonGroup::Show() {
  SectionButtonGroup::Show();
  UpdateScrollShadows();
  // Content of 600 in a viewport of 800 fits and is clamped, as is an exact fit; content of 900
  // scrolls elastically.
  const bool hasRoom = UiUtils::GetContentWidth(_scrollRect) <= UiUtils::GetViewportWidth(_scrollRect);
  _scrollRect->SetMovement(hasRoom ? ScrollMovement::Clamped : ScrollMovement::Elastic);
}

void BuilderSubcategoryButtonGroup::SetInteractable(bool interactable) { _scrollRect->SetInteractable(interactable); }

void BuilderSubcategoryButtonGroup::UpdateButtonVisibility() {
  for (const auto subcategory : GetCategory()->GetSubcategories()) {
    // The button of an empty section is only hidden, so it can return once the section has options
    // again.
    const bool isAvailable = !subcategory->GetOptions().IsEmpty();
    _subcategoryDefinitionIdToButton[subcategory->GetDefinition()->GetId()]->SetVisible(isAvailable);
  }
}

void BuilderSubcategoryButtonGroup::UpdateNotificationBadgeVisibility() {
  for (const auto subcategory : GetCategory()->GetSubcategories()) {
    _subcategoryDefinitionIdToButton[subcategory->GetDefinition()->GetId()]->UpdateNotificationBadgeVisibility(
        *subcategory);
  }
}

// The first section in category order that has options and is in view wins, even if others are
// visible too. If there is none, the current button stays active.
void BuilderSubcategoryButtonGroup::ActivateFirstOverlappedButton(Ref<ScrollView> scrollRect) {
  for (const auto subcategory : GetCategory()->GetSubcategories()) {
    if (subcategory->GetOptions().IsEmpty() || !subcategory->IsInView(scrollRect)) continue;
    return SwitchTo(_subcategoryDefinitionIdToButton[subcategory->GetDefinition()->GetId()], true);
  }
}

void BuilderSubcategoryButtonGroup::UpdateScrollShadows() {
  bool left = false, right = false;
  UiUtils::GetShouldShowHorizontalScrollShadows(_scrollRect, left, right);
  _panel->SetSubcategoryButtonsPanelScrollShadowsVisibility(left, right);
  // The left edge is passed as false whatever was computed; the left result serves only the
  // panel's shadow.
  UiUtils::MoveHorizontalFalloffOffscreen(_rectMask, false, right);
}

Shared<Builder::DisplayableCategory> BuilderSubcategoryButtonGroup::GetCategory() const {
  return _dataStorage->GetCategory(_categoryDefinitionId);
}

REGISTER(BuilderSubcategoryButton)
REGISTER(BuilderSubcategoryButtonGroup)

}  // namespace Corvane::World
