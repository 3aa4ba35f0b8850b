#pragma once

#include "game/shell/states/StateAction.h"
#include "game/shell/ui/ListView.h"

namespace Engine {
class Camera;
class Image;
class RectMask;
}  // namespace Engine

namespace Corvane::World {

class AssetLoadThrottler;
class CharacterCustomizationState;
class CharacterCustomizationSubcategoryButton;
class CharacterCustomizationTab;
class CharacterCustomizationTabUiTheme;
class CharacterCustomizationUiResources;
class IapPackUiResources;

/// The creator's one list. Its data source is the active tab, as a `Shared<CharacterCustomizationTab>`.
class CharacterCustomizationListView : public ListView {
 public:
  void Initialize(Ref<IapPackUiResources> iapPackUiResources, Ref<CharacterCustomizationUiResources> uiResources,
                  Ref<CharacterCustomizationState> state, Ref<Camera> uiCamera, Shared<AssetLoadThrottler> throttler);

  /// None before the first is shown.
  Shared<CharacterCustomizationTab> GetTab() const;
  /// Throws InvalidCastError for a tab of another class.
  template <class T>
  Shared<T> GetTab() const {
    const Shared<T> tab = GetTab().template As<T>();
    return tab ? tab : throw InvalidCastError();
  }

  void ApplyTheme(Ref<CharacterCustomizationTabUiTheme> uiTheme);
  void ScrollToInstant(int dataIndex) { GetScroller()->JumpToDataIndex(dataIndex); }
  void HandleSubcategoryButtonPressed(Ref<CharacterCustomizationSubcategoryButton> button);

  Ref<RectMask> GetRectMask() const { return _rectMask; }
  Padding GetOptionsListPadding() const { return _optionsListPadding; }
  Padding GetIapListPadding() const { return _iapListPadding; }
  Padding GetIapListWithSubscriptionOverlayPadding() const { return _iapListWithSubscriptionOverlayPadding; }
  const StateAction& GetIapPackViewClickAction() const { return _iapPackViewClickAction; }
  const StateAction& GetIapBuyButtonClickAction() const { return _iapBuyButtonClickAction; }
  Ref<IapPackUiResources> GetIapPackUiResources() const { return _iapPackUiResources; }
  Ref<CharacterCustomizationUiResources> GetUiResources() const { return _uiResources; }
  Ref<CharacterCustomizationState> GetState() const { return _state; }
  Ref<Camera> GetUiCamera() const { return _uiCamera; }
  Shared<AssetLoadThrottler> GetThrottler() const { return _throttler; }
  void SetThrottler(Shared<AssetLoadThrottler> throttler) { _throttler = std::move(throttler); }

 protected:
  void HandleScrollViewPositionChanged() override { UpdateScrollShadowsVisibility(); }

 private:
  void UpdateScrollShadowsVisibility();

  Ref<RectMask> _rectMask;
  Ref<SceneObject> _topScrollShadowObject;
  Ref<Image> _topScrollShadowImage;
  Ref<SceneObject> _bottomScrollShadowObject;
  Ref<Image> _bottomScrollShadowImage;
  Padding _optionsListPadding;
  Padding _iapListPadding;
  Padding _iapListWithSubscriptionOverlayPadding;
  StateAction _iapPackViewClickAction;
  StateAction _iapBuyButtonClickAction;

  Ref<IapPackUiResources> _iapPackUiResources;
  Ref<CharacterCustomizationUiResources> _uiResources;
  Ref<CharacterCustomizationState> _state;
  Ref<Camera> _uiCamera;
  Shared<AssetLoadThrottler> _throttler;

  FIELDS(ListView, _rectMask, _topScrollShadowObject, _topScrollShadowImage, _bottomScrollShadowObject,
         _bottomScrollShadowImage, _optionsListPadding, _iapListPadding, _iapListWithSubscriptionOverlayPadding,
         _iapPackViewClickAction, _iapBuyButtonClickAction)
};

/// Base of that list's adapters: each tab remembers how far it was scrolled.
class CharacterCustomizationListViewDataAdapter : public IListViewDataAdapter {
 public:
  void StoreNormalizedScrollPosition(Ref<ListView> listView) override;
  float GetNormalizedScrollPosition(Ref<ListView> listView) override;
  void TearDown(Ref<ListView> listView) override { StoreNormalizedScrollPosition(listView); }

 protected:
  static Ref<CharacterCustomizationListView> Of(Ref<ListView> listView) {
    return listView.Cast<CharacterCustomizationListView>();
  }
};

}  // namespace Corvane::World
