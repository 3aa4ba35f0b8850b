/*
 * Builds the column of buttons for one options tab and keeps it in step with what that tab shows.
 * Initialize has to come first, since the other methods read the tab, and PopulateButtons second,
 * since the updates look up the buttons it made. From then on the buttons are only shown, hidden,
 * badged or switched to, following the tab's current subcategories and packs.
 */
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButtonGroup.h"

#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/lists/RecyclingList.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButton.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

void CharacterCustomizationSubcategoryButtonGroup::Initialize(Ref<RecyclingList> listViewScroller,
                                                              Shared<CharacterCustomizationOptionsTab> tab) {
  SetListViewScroller(listViewScroller);
  _tab = tab;
}

void CharacterCustomizationSubcategoryButtonGroup::PopulateButtons(Shared<AssetLoader> assetLoader) {
  // The buttons are made in the order of the tab's subcategories, with the one for the packs after
  // them.
  for (const auto subcategory : _tab->GetSubcategories()) AddButton(subcategory, assetLoader);
  AddIapSectionButton(assetLoader);
}

void CharacterCustomizationSubcategoryButtonGroup::AddButton(Shared<DisplayableSubcategory> subcategory,
                                                             Shared<AssetLoader> assetLoader) {
  const auto button =
      Instantiate(_tab->GetState()->GetUiResources()->GetSubcategoryButton(), Ref<Transform>(GetContent()));
  button->Initialize(this, subcategory->GetDefinition(), assetLoader);
  button->GetOwner()->SetName(*button->GetId());
  // Filed under the definition and not under the displayable subcategory, which the next
  // repopulation replaces: the new object still leads to the same button.
  _subcategoryDefinitionToButton.Add(subcategory->GetDefinition(), button);
}

void CharacterCustomizationSubcategoryButtonGroup::AddIapSectionButton(Shared<AssetLoader> assetLoader) {
  _iapButton = Instantiate(_tab->GetState()->GetUiResources()->GetIapSubcategoryButton(), Ref<Transform>(GetContent()));
  _iapButton->Initialize(this, assetLoader);
  _iapButton->GetOwner()->SetName(*_iapButton->GetId());
}

void CharacterCustomizationSubcategoryButtonGroup::UpdateButtonVisibility() {
  for (const auto subcategory : _tab->GetSubcategories()) {
    // A button is hidden and not removed, so it can return when its subcategory becomes available.
    // Each subcategory the tab lists needs a button from PopulateButtons, even while it is
    // unavailable.
    _subcategoryDefinitionToButton[subcategory->GetDefinition()]->SetVisible(subcategory->IsAvailable());
  }
  // This button exists even when the tab has no packs, and then stays hidden.
  _iapButton->SetVisible(!_tab->GetIapBlocks().IsEmpty());
}

void CharacterCustomizationSubcategoryButtonGroup::UpdateNotificationBadgeVisibility() {
  for (const auto subcategory : _tab->GetSubcategories()) UpdateNotificationBadgeVisibility(subcategory);
}

void CharacterCustomizationSubcategoryButtonGroup::UpdateNotificationBadgeVisibility(
    Shared<DisplayableSubcategory> subcategory) {
  _subcategoryDefinitionToButton[subcategory->GetDefinition()]->UpdateNotificationBadgeVisibility(*subcategory);
}

void CharacterCustomizationSubcategoryButtonGroup::ActivateFirstOverlappedButton(Ref<ScrollView> scrollRect) {
  for (const auto subcategory : _tab->GetSubcategories()) {
    if (subcategory->IsAvailable() && subcategory->IsInView(scrollRect)) {
      // The first match in the tab's order wins. With the second and third subcategories both in
      // view, the second's button is chosen, and returning here keeps the third and the packs from
      // taking over.
      return SwitchTo(_subcategoryDefinitionToButton[subcategory->GetDefinition()], true);
    }
  }
  // Reached only when no available subcategory is in view. If the packs aren't either, no switch
  // is made and the current button stays as it is.
  if (_tab->GetIapSection().IsInView(scrollRect)) SwitchTo(_iapButton, true);
}

REGISTER(CharacterCustomizationSubcategoryButtonGroup)

}  // namespace Corvane::World
