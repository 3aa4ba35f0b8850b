/*
 * Declares the buttons that lead to the sections of one options tab: one for each subcategory and
 * one for the packs. The group keeps no copy of what is available or in view, but asks the tab at
 * every update.
 */
#pragma once

#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButton.h"

namespace Corvane::World {

class CharacterCustomizationOptionsTab;
class DisplayableSubcategory;

/// The column of buttons beside one tab's list.
class CharacterCustomizationSubcategoryButtonGroup : public SectionButtonGroup {
 public:
  void Initialize(Ref<RecyclingList> listViewScroller, Shared<CharacterCustomizationOptionsTab> tab);
  /// Once, after the tab has its data.
  void PopulateButtons(Shared<AssetLoader> assetLoader);

  Shared<CharacterCustomizationOptionsTab> GetTab() const { return _tab.Lock(); }

  // Call it after PopulateButtons, whenever availability or the list of packs has changed.
  void UpdateButtonVisibility();
  void UpdateNotificationBadgeVisibility();
  void UpdateNotificationBadgeVisibility(Shared<DisplayableSubcategory> subcategory);

  void ActivateFirstOverlappedButton(Ref<ScrollView> scrollRect) override;

 private:
  void AddButton(Shared<DisplayableSubcategory> subcategory, Shared<AssetLoader> assetLoader);
  void AddIapSectionButton(Shared<AssetLoader> assetLoader);

  // Weak, because the tab refers to this group in turn; GetTab gives none once the tab is gone.
  Weak<CharacterCustomizationOptionsTab> _tab;
  OrderedMap<Ref<CharacterCustomizationSubcategory>, Ref<CharacterCustomizationOptionsSubcategoryButton>>
      _subcategoryDefinitionToButton;
  Ref<CharacterCustomizationIapSubcategoryButton> _iapButton;

  FIELDS(SectionButtonGroup)
};

}  // namespace Corvane::World
