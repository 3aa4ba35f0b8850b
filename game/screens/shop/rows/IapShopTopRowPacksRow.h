#pragma once

#include "game/screens/shop/rows/IapShopScrollerRowBase.h"

namespace Engine {
class Label;
}  // namespace Engine

namespace Corvane::World {

class SpecialEventTimerComponent;

/// A featured category in the top row: its boxes side by side. Title and timer stay in sight while any of it does.
class IapShopTopRowPacksRow : public IapShopScrollerRowBase {
 public:
  /// After the scroll views have moved.
  static constexpr int UpdateOrder = 1;

  /// What can be seen of the list.
  void SetScrollerContainer(Ref<RectTransform> scrollerContainer) { _scrollerContainer = scrollerContainer; }
  void SetData(Shared<IapShopScrollerRowData> data) override;

 protected:
  void LateUpdate() override { PlaceTitleAndTimer(); }

 private:
  void ShowTitle(Ref<IapShopListingCategory> category);
  void PlaceTitleAndTimer();

  Ref<Image> _backgroundColorImage;
  Ref<Image> _backgroundTileImage;
  Ref<RectTransform> _container;           // lines the boxes up
  Ref<RectTransform> _titleRectTransform;  // like the timer's, anchored at the cell's pivot
  Ref<RectTransform> _timerRectTransform;
  float _titleTimerSpacing = 0;
  Ref<Label> _titleText;
  Ref<Image> _titleIcon;
  Ref<SpecialEventTimerComponent> _specialEventTimerComponent;

  Ref<RectTransform> _scrollerContainer;

  FIELDS(IapShopScrollerRowBase, _backgroundColorImage, _backgroundTileImage, _container, _titleRectTransform,
         _timerRectTransform, _titleTimerSpacing, _titleText, _titleIcon, _specialEventTimerComponent)
};

}  // namespace Corvane::World
