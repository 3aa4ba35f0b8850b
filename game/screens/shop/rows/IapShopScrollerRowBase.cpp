#include "game/screens/shop/rows/IapShopScrollerRowBase.h"

#include "game/screens/shop/rows/IapShopRowData.h"
#include "game/shell/ui/Graphics.h"
#include "game/shell/util/RectTransformExtensions.h"

namespace Corvane::World {

void IapShopScrollerRowBase::StretchBackground(Ref<Graphic> background, bool isFirst, bool isLast) {
  constexpr float FarOut = -2000;
  const Ref<RectTransform> rect = background->GetRectTransform();
  RectTransformExtensions::SetLeft(rect, isFirst ? FarOut : -0.5f);
  RectTransformExtensions::SetRight(rect, isLast ? FarOut : -115);
  RectTransformExtensions::SetTop(rect, FarOut);
}

void IapShopScrollerRowBase::ShowEdgeColors(Ref<GradientQuadImage> gradient, const IapShopScrollerRowData& data) {
  gradient->SetStartColor(data.GetBottomEdgeColor());
  gradient->SetEndColor(data.GetTopEdgeColor());
}

REGISTER(IapShopScrollerRowBase)

}  // namespace Corvane::World
