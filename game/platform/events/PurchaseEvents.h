/*
 * Declares events that Create fills slot by slot and Post sends through the event builder. The
 * shop events take their trigger texts from a common base and so are written with BQ_MEMBERS,
 * while the rest use BQ_EVENT. Shows and clicks of items and all special offers depend on the
 * active groups; outcomes of items, receipts and currencies do not.
 */
#pragma once

// The framework's events of buying: items of the shop, special offers, receipts and currencies.

#include "game/platform/events/BqEvent.h"
#include "game/platform/events/TriggerEnum.h"

namespace Corvane::Enterprise {

/// An event of the group "shop-item".
struct IShopItem : IBqEvent {
  // Matched to TriggerEnum by position alone, so a change to one needs the same change in the
  // other: Manual is third there, as "manual" is here.
  static constexpr std::array TriggerValues{"shop", "auto", "manual", "undefined"};
};

struct ShopItemItemClick final : IShopItem {
  // The setter stores the text, not the member, so a bad number throws in Create and not in Post.
  BQ_MEMBERS(ShopItemItemClick, "shop-item", "item-click", OnDemand, P1(ScreenId), P2(ItemId), P5Choice(Trigger));
};

struct ShopItemItemComplete final : IShopItem {
  BQ_MEMBERS(ShopItemItemComplete, "shop-item", "item-complete", Always, P1(ScreenId), P2(ItemId), P5Choice(Trigger));
};

struct ShopItemItemFail final : IShopItem {
  BQ_MEMBERS(ShopItemItemFail, "shop-item", "item-fail", Always, P1(ScreenId), P2(ItemId), P5Choice(Trigger));
};

struct ShopItemItemPending final : IShopItem {
  BQ_MEMBERS(ShopItemItemPending, "shop-item", "item-pending", Always, P1(ScreenId), P2(ItemId), P5Choice(Trigger));
};

struct ShopItemItemShow final : IShopItem {
  BQ_MEMBERS(ShopItemItemShow, "shop-item", "item-show", OnDemand, P1(ScreenId), P2(ItemId), P5Choice(Trigger));
};

// Create takes its arguments in the order of the slots; as all three are Text, the compiler
// doesn't notice two that are swapped.
BQ_EVENT(SpecialOfferOfferClick, "special-offer", "offer-click", OnDemand, P1(ScreenId), P2(SpecialOfferId), P5(IapId));
BQ_EVENT(SpecialOfferOfferComplete, "special-offer", "offer-complete", OnDemand, P1(ScreenId), P2(SpecialOfferId),
         P5(IapId));
BQ_EVENT(SpecialOfferOfferShow, "special-offer", "offer-show", OnDemand, P1(ScreenId), P2(SpecialOfferId), P5(IapId));
BQ_EVENT(SpecialOfferOfferStart, "special-offer", "offer-start", OnDemand, P1(ScreenId), P2(SpecialOfferId), P5(IapId));

BQ_EVENT(PurchaseReceipt, "purchase", "receipt", Immediate, P2(IapId), DataText(Data));

// A number has no absent state: an amount that is not filled in is sent as 0.
BQ_EVENT(GcOffersExt, "gc", "offers-ext", Always, P1(CurrencyId), P2(ProviderId), P3(ChangeAmount), P4(NewAmount));
BQ_EVENT(GcOffersInt, "gc", "offers-int", Always, P1(CurrencyId), P2(OfferId), P3(ChangeAmount), P4(NewAmount));

}  // namespace Corvane::Enterprise
