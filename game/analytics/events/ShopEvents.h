/*
 * Declares the events of the shop as one macro line each, which ties a category and an action to
 * named parameters. The larger ones also attach a record from ShopRecords.h, whose Members method
 * lists the JSON keys. Offers, the shop screen, videos, banners and the cover page have categories
 * of their own, so a report on one of them filters by the first string.
 */
#pragma once

// The events of the shop, of its offers wherever they are shown, and of the banners that lead to it.

#include "game/analytics/events/ShopRecords.h"
#include "game/platform/events/BqEvent.h"

namespace Corvane::World {

// DataIn takes the namespace as well as the type, because ShopRecords.h has an IapDescriptionData
// in both IapItem and ShopItem, with different keys.
BQ_EVENT(IapItemItemClick, "iap-item", "item-click", Always, Res(TimeSinceFirstStartApp), P1(ScreenId), P2(ItemId),
         DataIn(IapItem, IapDescriptionData));
// The time here is TimeInApp, where the click and the show have TimeSinceFirstStartApp.
BQ_EVENT(IapItemItemComplete, "iap-item", "item-complete", Always, Res(TimeInApp), P1(ScreenId), P2(ItemId),
         DataIn(IapItem, IapDescriptionData));
BQ_EVENT(IapItemItemEnterOffer, "iap-item", "item-enter-offer", Always, Res(TimeSinceFirstStartApp), P1(ScreenId),
         P2(ItemId), P5(SourceItemId), DataIn(IapItem, IapDescriptionData));
/// The share is in per cent.
BQ_EVENT(IapItemItemExitOffer, "iap-item", "item-exit-offer", Always, Res(DetailOfferDurationMs), P1(ScreenId),
         P2(ItemId), P3(ShareDescriptionSeen), P5(ExitType));
BQ_EVENT(IapItemItemFail, "iap-item", "item-fail", Always, P1(ScreenId), P2(ItemId));
BQ_EVENT(IapItemItemPending, "iap-item", "item-pending", Always, P1(ScreenId), P2(ItemId), P5(Trigger));
BQ_EVENT(IapItemItemShow, "iap-item", "item-show", Always, Res(TimeSinceFirstStartApp), P1(ScreenId), P2(ItemId),
         DataIn(IapItem, IapDescriptionData));
BQ_EVENT(IapItemScrollToBottom, "iap-item", "scroll-to-bottom", Always, P1(ScreenId), P2(ItemId));

BQ_EVENT(IapStoreScreenEnter, "iap-store", "screen-enter", Always, Res(TimeSinceFirstStartAppMs), P1(EntryPoint),
         P5(PayingType));
BQ_EVENT(IapStoreScreenExit, "iap-store", "screen-exit", Always, Res(IapStoreDurationMs), Data(IapInteractionsData));
BQ_EVENT(IapStoreScrollToBottom, "iap-store", "scroll-to-bottom", Always);

// The category is not "iap-item", though the event names a screen and an item too, so a filter on
// that category doesn't find it.
BQ_EVENT(NoVideoShowError, "no-video-show", "error", Always, P1(ScreenId), P2(ItemId), Data(VideoErrorData));

BQ_EVENT(ShopBannerClick, "shop-banner", "click", Always, Res(TimeSinceFirstStartAppMs), P1(BannerType),
         P5(BannerCreative));
BQ_EVENT(ShopBannerShow, "shop-banner", "show", Always, Res(TimeSinceFirstStartAppMs), P1(BannerType),
         P5(BannerCreative));

BQ_EVENT(SubscriptionBannerClick, "subscription-banner", "click", Always, Res(TimeSinceFirstStartAppMs));

// IsOffline is "True" or "False".
BQ_EVENT(CoverPageScreenEnter, "cover-page", "screen-enter", Always, Res(TimeSinceFirstStartAppMs), P5(IsOffline));
BQ_EVENT(CoverPageScreenExit, "cover-page", "screen-exit", Always, Res(TimeSinceFirstStartAppMs), P5(IsOffline));

}  // namespace Corvane::World
