/*
 * Declares the events for claiming and showing gifts and for gift codes, each as one macro line
 * that ties a category and an action to the parameters it carries; there is no logic here.
 */
#pragma once

// The events of gifts and gift codes.

#include "game/platform/events/BqEvent.h"

namespace Corvane::World {

BQ_EVENT(WelcomeGiftClaim, "welcome-gift", "claim", Always, Res(TimeSinceFirstStartAppMs), P1(ObjectId));

// SeqNum counts from 1.
BQ_EVENT(DailyGiftClaim, "daily-gift", "claim", Always, Res(TimeSinceFirstStartAppMs), P1(ObjectId), P3(SeqNum));
// Has the same parameters as the claim, so a show and its claim can be matched by ObjectId and
// SeqNum.
BQ_EVENT(DailyGiftShow, "daily-gift", "show", Always, Res(TimeSinceFirstStartAppMs), P1(ObjectId), P3(SeqNum));

BQ_EVENT(GiftCodeRedeem, "gift-code", "redeem", Always, P1(Input), P2(Validity), P5(Reason));
BQ_EVENT(GiftCodeTap, "gift-code", "tap", Always, Res(TimeSinceFirstStartAppMs));

}  // namespace Corvane::World
