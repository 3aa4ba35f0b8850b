/*
 * Fills the block that offers a pack in the options list: title, price, content counts, and rows
 * of thumbnails for the options it contains. The block sizes its lists of rows and counts and
 * initialises their members by index; each row does the same with its option elements, so the data
 * passes down from block to row to thumbnail. GetHeight has to agree with what Initialize builds,
 * and both take the number of rows from GetRowCount.
 */
#include "game/screens/creator/store/CharacterCustomizationIapBlockElement.h"

#include "engine/assets/AssetReference.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/StackLayout.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapOfferLocalData.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/list/CharacterCustomizationListView.h"
#include "game/screens/creator/list/OptionThumbnail.h"
#include "game/screens/creator/tabs/Displayables.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"

namespace Corvane::World {

void CharacterCustomizationIapBlockOptionElement::Initialize(Ref<CharacterCustomizationUiResources> uiResources,
                                                             Ref<CharacterCustomizationTabUiTheme> uiTheme,
                                                             Ref<CharacterCustomizationState> state,
                                                             Shared<DisplayableIapBlock> block, int optionIndex) {
  _background->SetColor(uiTheme->GetIapBlockOptionBackgroundColor());
  // With no displayable option the thumbnail takes the first colour of the definition's set, and
  // with no handler it reports no loading. The list view's throttler is used, so these loads share
  // it with whatever else the list gives it to.
  _thumbnail->InitializeRegularOption(uiResources, block->GetOptionDefinitions()[optionIndex], state, nullptr, nullptr,
                                      state->GetListView()->GetThrottler());
}

// Switches the content and not the element itself, which stays active and can go on holding its
// place in the row.
void CharacterCustomizationIapBlockOptionElement::SetVisibility(bool visible) { _content->SetActive(visible); }

void CharacterCustomizationIapBlockOptionsRow::Initialize(Ref<CharacterCustomizationUiResources> uiResources,
                                                          Ref<CharacterCustomizationTabUiTheme> uiTheme,
                                                          Ref<CharacterCustomizationState> state,
                                                          Shared<DisplayableIapBlock> block, int rowIndex) {
  // The list has to reach _columnCount before the loop, which indexes up to it.
  UiUtils::ResizeElementListNoForceInit(_optionElements, _columnCount, uiResources->GetIapBlockOptionElement(),
                                        _content);
  for (int column = 0; column < _columnCount; ++column) {
    // Options fill the rows from left to right. With 7 options and 3 columns, row 2 covers the
    // indices 6, 7 and 8: the first element shows the last option and the other two are hidden.
    const int index = rowIndex * _columnCount + column;
    const bool isUsed = index < block->GetOptionDefinitions().Count();
    _optionElements[column]->SetVisibility(isUsed);
    // An unused element must not be initialised, as its index lies beyond the end of the option
    // definitions.
    if (isUsed) _optionElements[column]->Initialize(uiResources, uiTheme, state, block, index);
  }
}

void CharacterCustomizationIapBlockContentCountElement::Initialize(Ref<IapPackUiResources> packUiResources,
                                                                   Shared<DisplayableIapBlock> block, int entryIndex) {
  // entryIndex must lie within the offer's content infos; the block element ensures this by making
  // one count element for each entry.
  const ContentInfo entry = block->GetOfferData()->_contentInfos[entryIndex];
  _icon->SetSprite(packUiResources->GetContentInfoIcon(entry._type));
  _amountLabel->SetText(std::to_string(entry._amount));
}

int CharacterCustomizationIapBlockElement::GetRowCount(Shared<DisplayableIapBlock> block,
                                                       Ref<CharacterCustomizationIapBlockOptionsRow> rowPrefab) {
  // At least one column is assumed, so that a count of zero in the prefab does not lead to a
  // division by zero.
  const int columns = std::max(1, rowPrefab->GetColumnCount());
  // Rounds up, so that a partly filled row counts as a whole one: 7 options in 3 columns give (7 +
  // 2) / 3 = 3 rows, 6 options give 2, and no options give 0.
  return (block->GetOptionDefinitions().Count() + columns - 1) / columns;
}

float CharacterCustomizationIapBlockElement::GetHeight(Shared<DisplayableIapBlock> block,
                                                       Ref<CharacterCustomizationUiResources> uiResources) const {
  const auto rows = static_cast<float>(GetRowCount(block, uiResources->GetIapBlockOptionsRow()));
  // Rows have one gap fewer than their number: three rows of height 100 with a spacing of 10 take
  // 320, to which padding, container spacing and footer are added. A change to the block's layout
  // has to be followed here, or the height will no longer fit the content.
  return _optionsRowsLayoutGroup->GetPadding().w + uiResources->GetIapBlockOptionElement()->GetHeight() * rows +
         _optionsRowsLayoutGroup->GetSpacing() * (rows - 1) + _containerLayoutGroup->GetSpacing() +
         _footerLayoutElement->GetMinHeight();
}

void CharacterCustomizationIapBlockElement::Initialize(Ref<IapPackUiResources> packUiResources,
                                                       Ref<CharacterCustomizationUiResources> uiResources,
                                                       Ref<CharacterCustomizationTabUiTheme> uiTheme,
                                                       Ref<CharacterCustomizationState> state,
                                                       Shared<DisplayableIapBlock> block) {
  const Shared<IapOfferData> offer = block->GetOfferData();
  // The button carries the block as its data; no click handler is connected here.
  _button->SetData(block);
  _backgroundFill->SetColor(uiTheme->GetIapBlockBackgroundFillColor());
  _shadow->SetColor(uiTheme->GetIapBlockShadowColor());
  _titleLabel->SetText(offer->_title);

  const auto rowPrefab = uiResources->GetIapBlockOptionsRow();
  // The rows are counted with the same prefab they are made from, so the prefab's column count has
  // to match the one each row uses to find its options.
  UiUtils::ResizeElementListForceInit(_optionsRows, GetRowCount(block, rowPrefab), rowPrefab, _optionsRowsTransform);
  // The list index serves as the row index, from which a row works out its first option, so the
  // order of the list matters.
  for (int i = 0; i < _optionsRows.Count(); ++i) _optionsRows[i]->Initialize(uiResources, uiTheme, state, block, i);

  UiUtils::ResizeElementListNoForceInit(_contentCountElements, offer->_contentInfos.Count(),
                                        uiResources->GetIapBlockContentCountElement(),
                                        _contentCountElementsContainerTransform);
  for (int i = 0; i < _contentCountElements.Count(); ++i)
    _contentCountElements[i]->Initialize(packUiResources, block, i);

  Text price;
  bool isDiscounted = false;
  // Fills both variables declared above; the price comes back as text and goes to the label as it
  // is.
  IapUtils::GetPriceData(offer, price, isDiscounted);
  _priceLabel->SetText(price);
}

REGISTER(CharacterCustomizationIapBlockOptionElement)
REGISTER(CharacterCustomizationIapBlockOptionsRow)
REGISTER(CharacterCustomizationIapBlockContentCountElement)
REGISTER(CharacterCustomizationIapBlockElement)

}  // namespace Corvane::World
