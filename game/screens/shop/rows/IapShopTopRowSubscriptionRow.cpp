/*
 * Shows the subscription in a top-row cell: SetData refreshes the view and prepares the film,
 * while OnScrollerUpdate starts and stops it.
 */
#include "game/screens/shop/rows/IapShopTopRowSubscriptionRow.h"

#include "game/presentation/widgets/Graphics.h"
#include "game/screens/shop/SubscriptionVideo.h"
#include "game/screens/shop/tiles/IapShopSubscriptionView.h"

namespace Corvane::World {

void IapShopTopRowSubscriptionRow::SetData(Shared<IapShopScrollerRowData> data) {
  const auto row = data.As<IapShopTopRowSubscriptionRowData>();
  ShowEdgeColors(_backgroundGradient, *row);
  StretchBackground(_backgroundGradient, row->IsFirst, row->IsLast);
  _subscriptionView->RefreshSubscriptionView();
  _video->Initialize();
}

void IapShopTopRowSubscriptionRow::OnScrollerUpdate(bool shouldBeActive) {
  // Stores the new wish and compares it with the old one, so repeated calls with the same value
  // neither restart nor stop the film again.
  if (std::exchange(_shouldVideoBeActive, shouldBeActive) == shouldBeActive) return;
  shouldBeActive ? _video->PlayVideo(true) : _video->StopVideo();
}

REGISTER(IapShopTopRowSubscriptionRow)

}  // namespace Corvane::World
