#pragma once

#include "game/presentation/widgets/ListView.h"
#include "game/screens/options/ListTab.h"
#include "game/states/StateAction.h"

namespace Engine {
class Camera;
class Image;
class RectMask;
}  // namespace Engine

namespace Corvane::World {

class AssetLoadThrottler;
class SectionButton;

/// One list for all tabs of a panel. Its data source is the tab that it shows, as a `Shared<ListTab>`.
class TabbedListView : public ListView {
 public:
  void ShowTab(Shared<ListTab> tab) { SetDataSource(tab, tab->GetDataAdapter()); }
  /// None before the first is shown.
  Shared<ListTab> GetTab() const;
  /// Throws InvalidCastError for a tab of another class.
  template <class T>
  Shared<T> GetTab() const {
    const Shared<T> tab = GetTab().template As<T>();
    return tab ? tab : throw InvalidCastError();
  }

  /// Does nothing while it glides to another.
  void ScrollToSection(Ref<SectionButton> button);

  void SetScrollShadowColor(Color color);

  Ref<RectMask> GetRectMask() const { return _rectMask; }
  Padding GetOptionsListPadding() const { return _optionsListPadding; }
  Padding GetIapListPadding() const { return _iapListPadding; }
  Padding GetIapListWithSubscriptionOverlayPadding() const { return _iapListWithSubscriptionOverlayPadding; }
  const StateAction& GetIapPackViewClickAction() const { return _iapPackViewClickAction; }
  const StateAction& GetIapBuyButtonClickAction() const { return _iapBuyButtonClickAction; }
  Ref<Camera> GetUiCamera() const { return _uiCamera; }
  Shared<AssetLoadThrottler> GetThrottler() const { return _throttler; }
  void SetThrottler(Shared<AssetLoadThrottler> throttler) { _throttler = std::move(throttler); }

 protected:
  /// Once, before any data.
  void InitializeInternal(Ref<Camera> uiCamera, Shared<AssetLoadThrottler> throttler);
  void HandleScrollViewPositionChanged() override;

 private:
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

  Ref<Camera> _uiCamera;
  Shared<AssetLoadThrottler> _throttler;

  FIELDS(ListView, _rectMask, _topScrollShadowObject, _topScrollShadowImage, _bottomScrollShadowObject,
         _bottomScrollShadowImage, _optionsListPadding, _iapListPadding, _iapListWithSubscriptionOverlayPadding,
         _iapPackViewClickAction, _iapBuyButtonClickAction)
};

/// Base of that list's adapters: each tab remembers how far it was scrolled, and the buttons of its sections, where it
/// has any, follow the list.
class TabbedListViewDataAdapter : public IListViewDataAdapter {
 public:
  void StoreNormalizedScrollPosition(Ref<ListView> listView) override;
  float GetNormalizedScrollPosition(Ref<ListView> listView) override;
  void HandleScrollerDataReloaded(Ref<ListView> listView) override;
  void HandleScrollViewPositionChanged(Ref<ListView> listView, Vector2 normalizedPosition) override;
  void HandleSmoothScrollingAborted(Ref<ListView> listView) override;
  void HandleSmoothScrollingCompleted(Ref<ListView> listView) override;
  /// A glide ends while its own tab can still hear of it.
  void TearDown(Ref<ListView> listView) override;
};

}  // namespace Corvane::World
