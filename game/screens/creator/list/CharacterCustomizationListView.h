/*
 * Declares the list view that shows the creator's tabs, built on the tabbed list, which brings the
 * scroller, the current tab and the section scrolling. It adds the creator's state and UI
 * resources, which code that is handed just the list can fetch from it.
 */
#pragma once

#include "game/screens/options/TabbedListView.h"

namespace Corvane::World {

class CharacterCustomizationState;
class CharacterCustomizationSubcategoryButton;
class CharacterCustomizationTab;
class CharacterCustomizationTabUiTheme;
class CharacterCustomizationUiResources;
class IapPackUiResources;

/// The creator's one list.
class CharacterCustomizationListView : public TabbedListView {
 public:
  void Initialize(Ref<IapPackUiResources> iapPackUiResources, Ref<CharacterCustomizationUiResources> uiResources,
                  Ref<CharacterCustomizationState> state, Ref<Camera> uiCamera, Shared<AssetLoadThrottler> throttler);

  void ApplyTheme(Ref<CharacterCustomizationTabUiTheme> uiTheme);
  // The index counts cells, not options: in an options tab, rows, separators and IAP blocks each
  // take one.
  void ScrollToInstant(int dataIndex) { GetScroller()->JumpToDataIndex(dataIndex); }
  void HandleSubcategoryButtonPressed(Ref<CharacterCustomizationSubcategoryButton> button);

  Ref<IapPackUiResources> GetIapPackUiResources() const { return _iapPackUiResources; }
  Ref<CharacterCustomizationUiResources> GetUiResources() const { return _uiResources; }
  Ref<CharacterCustomizationState> GetState() const { return _state; }

 private:
  // Null until Initialize has run.
  Ref<IapPackUiResources> _iapPackUiResources;
  Ref<CharacterCustomizationUiResources> _uiResources;
  Ref<CharacterCustomizationState> _state;

  FIELDS(TabbedListView)
};

}  // namespace Corvane::World
