#pragma once

#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButton.h"

namespace Engine {
class RectTransform;
class RecyclingList;
class ScrollView;
}  // namespace Engine

namespace Corvane::World {

class CharacterCustomizationOptionsTab;

/// The column of buttons beside one tab's list. That of the first section in view is lit; one that was pressed, until
/// the list has glided there.
class CharacterCustomizationSubcategoryButtonGroup : public Component {
 public:
  void Initialize(Ref<RecyclingList> listViewScroller, Shared<CharacterCustomizationOptionsTab> tab);
  /// Once, after the tab has its data.
  void PopulateButtons(Shared<AssetLoader> assetLoader);

  Shared<CharacterCustomizationOptionsTab> GetTab() const { return _tab.Lock(); }
  Ref<CharacterCustomizationSubcategoryButton> GetActiveButton() const { return _activeButton; }

  void Show();
  void Hide();
  void UpdateButtonVisibility();
  void UpdateNotificationBadgeVisibility();
  void UpdateNotificationBadgeVisibility(Shared<DisplayableSubcategory> subcategory);

  void HandleButtonClicked(Ref<CharacterCustomizationSubcategoryButton> button);
  void SetActiveButtonOverride(Ref<CharacterCustomizationSubcategoryButton> button, bool animate);
  void ClearActiveButtonOverride() { _activeButtonOverride = nullptr; }
  void HandleOptionsListViewPositionChanged(Ref<ScrollView> scrollRect);
  void HandleOptionsListViewSmoothScrollingAborted() { ClearActiveButtonOverride(); }
  void HandleOptionsListViewSmoothScrollingCompleted() { ClearActiveButtonOverride(); }
  void ActivateFirstOverlappedButton(Ref<ScrollView> scrollRect);
  void SwitchTo(Shared<DisplayableSubcategory> subcategory, bool animate);
  void SwitchTo(Ref<CharacterCustomizationSubcategoryButton> button, bool animate);

 private:
  void AddButton(Shared<DisplayableSubcategory> subcategory, Shared<AssetLoader> assetLoader);
  void AddIapSectionButton(Shared<AssetLoader> assetLoader);

  Ref<RectTransform> _content;

  Ref<RecyclingList> _listViewScroller;
  Weak<CharacterCustomizationOptionsTab> _tab;
  OrderedMap<Ref<CharacterCustomizationSubcategory>, Ref<CharacterCustomizationOptionsSubcategoryButton>>
      _subcategoryDefinitionToButton;
  Ref<CharacterCustomizationIapSubcategoryButton> _iapButton;
  Ref<CharacterCustomizationSubcategoryButton> _activeButton;
  Ref<CharacterCustomizationSubcategoryButton> _activeButtonOverride;

  FIELDS(Component, _content)
};

}  // namespace Corvane::World
