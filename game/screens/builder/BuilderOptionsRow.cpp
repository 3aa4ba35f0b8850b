/*
 * Fills one recycled list cell with the options of a section's row, or with the separator between
 * two sections. The adapter calls Initialize each time it hands out a cell, so a row may still
 * hold elements from another section: it first matches their kind and number to the new layout,
 * then places each and gives it its option. Elements past the last option stay in the row but are
 * hidden, and later refreshes pass them over.
 */
#include "game/screens/builder/BuilderOptionsRow.h"

#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/platform/assets/AssetLoadThrottler.h"
#include "game/presentation/widgets/ScrollRectExtended.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/builder/BuilderListView.h"
#include "game/screens/builder/BuilderOptionElement.h"
#include "game/screens/builder/BuilderUtils.h"
#include "game/screens/builder/Displayables.h"
#include "game/screens/builder/drag/DraggableOptionElement.h"

namespace Corvane::World {

void BuilderOptionsRow::Initialize(Ref<BuilderListView> listView, Shared<Builder::DisplayableSubcategory> subcategory,
                                   const LayoutData& layout, int subcategoryRowIndex, float roomAbove) {
  // Both fields are set first because the helpers below read them.
  _listView = listView;
  _subcategory = subcategory;
  _contentTransform->SetSize({listView->GetAvailableOptionsRowWidth(), layout.GetItemHeight()});
  _contentTransform->SetAnchoredPosition({0, -roomAbove});

  ResizeOptionElements(layout);
  for (int column = 0; column < layout.GetItemCount(); ++column) {
    const Ref<BuilderOptionElement> element = _optionElements[column];
    element->SetSize(Vector2(layout.GetItemWidth()));
    // Cells are squares with the item width as their side. With a width of 100 and a spacing of
    // 10, column 2 starts at 220.
    element->GetRectTransform()->PlaceAlong(
        Axis::Horizontal, column * (layout.GetItemWidth() + layout.GetItemSpacing()), layout.GetItemWidth());
    element->GetRectTransform()->PlaceAlong(Axis::Vertical, 0, layout.GetItemWidth());
    // Row 2 of a layout with 3 items has the options 6 to 8. The item count has to equal the
    // column count that GetRowCount divides by, or the rows would skip options or run out of them
    // early.
    InitializeOptionElement(element, subcategoryRowIndex * layout.GetItemCount() + column);
  }
}

void BuilderOptionsRow::ResizeOptionElements(const LayoutData& layout) {
  const Ref<BuilderOptionElement> original =
      BuilderUtils::GetOptionElementPrefabForSubcategory(_listView->GetUiResources(), _subcategory->GetDefinition());
  // All elements of a row come from one prefab, so the first one speaks for the rest. On a
  // mismatch the list is emptied, and the resize below then makes every element from the new
  // prefab.
  if (!_optionElements.IsEmpty() && &_optionElements.First()->GetType() != &original->GetType()) {
    UiUtils::ShrinkElementList(_optionElements, _optionElements.Count(), 0);
  }
  UiUtils::ResizeElementListNoForceInit(_optionElements, layout.GetItemCount(), original, _contentTransform);
}

void BuilderOptionsRow::InitializeOptionElement(Ref<BuilderOptionElement> element, int optionIndex) {
  const ReadOnlyList<Shared<Builder::DisplayableOption>> options = _subcategory->GetOptions();
  const bool isUsed = optionIndex < options.Count();
  // Shown first: pictures are given back when they are switched off, not when they never were on.
  element->SetVisible(isUsed);
  // A hidden element is given nothing, so it may still hold the option of an earlier row.
  if (!isUsed) return;

  element->GetDraggableOptionElement()->Initialize(_listView->GetScrollRect(),
                                                   _listView->GetDraggableOptionElementDelegate(), element);
  element->GetSubcategoryElement()->Set(_subcategory, optionIndex);
  element->InitializeAsRowElement(_listView->GetGameplaySession(),
                                  _subcategory->GetCategory()->GetDefinition()->GetTabUiTheme(), options[optionIndex],
                                  _listView->GetThrottler());
}

void BuilderOptionsRow::RefreshCellView() {
  for (const Ref<BuilderOptionElement> element : _optionElements) {
    if (element->IsVisible()) element->RefreshCellView();
  }
}

void BuilderOptionsSeparatorWithIcon::Initialize(Ref<Sprite> icon, float availableRowWidth) {
  _icon->SetSprite(icon);
  // Only the width is set. The adapter reports the height of the prefab, so a height changed here
  // would no longer match the list's layout.
  _containerTransform->SetSizeAlong(Axis::Horizontal, availableRowWidth);
}

REGISTER(BuilderOptionsRow)
REGISTER(BuilderOptionsSeparatorWithIcon)

}  // namespace Corvane::World
