#pragma once

#include "game/screens/shop/rows/IapShopScrollerRowBase.h"

namespace Engine {
class Label;
}  // namespace Engine

namespace Corvane::World {

class SpecialEventTimerComponent;

/// In the top row: one offer that has a cell to itself, with a few words and its sale's countdown.
class IapShopTopRowSpecialSaleEventRow : public IapShopScrollerRowBase {
 public:
  void SetData(Shared<IapShopScrollerRowData> data) override;
  void GatherPackViews(List<Ref<IapPackView>>& views) const override { views.Add(_iapPackView); }

 private:
  static Text GetDescription(const IapShopTopRowSpecialSaleEventRowData& row);

  Ref<IapPackView> _iapPackView;
  Ref<Image> _backgroundColorImage;
  Ref<Image> _backgroundTileImage;
  Ref<SpecialEventTimerComponent> _specialEventTimerComponent;  // these two may be missing
  Ref<Label> _customDescriptionText;

  FIELDS(IapShopScrollerRowBase, _iapPackView, _backgroundColorImage, _backgroundTileImage, _specialEventTimerComponent,
         _customDescriptionText)
};

/// In the single list: the heading of a sale. For one that is over it keeps its words.
class IapShopScrollerSpecialSaleEventRow : public IapShopScrollerRowBase {
 public:
  void SetData(Shared<IapShopScrollerRowData> data) override;

 private:
  Ref<Image> _backgroundImage;
  Ref<Label> _titleText;
  Ref<SceneObject> _titleIconHolder;
  Ref<Image> _titleIcon;
  Ref<SpecialEventTimerComponent> _specialEventTimerComponent;

  FIELDS(IapShopScrollerRowBase, _backgroundImage, _titleText, _titleIconHolder, _titleIcon,
         _specialEventTimerComponent)
};

}  // namespace Corvane::World
