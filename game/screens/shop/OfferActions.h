#pragma once

#include <functional>

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class ActionData;
class BaseState;
class WorldIapPack;
struct IapOfferData;
enum class IapStoreListingType : int;

/// What every screen that sells does with an offer. The events carry the state that the screen's layer shows now, and
/// the listing in which the offer was found: a listing type, or a text where a screen has none.
namespace OfferActions {

struct Listing {
  Listing(IapStoreListingType type);
  Listing(const char* name) : Name(name) {}
  Listing(Text name) : Name(std::move(name)) {}

  Text Name;
};

void PostShow(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing);
void PostClick(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing);
void PostEnterOffer(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing);
/// Nothing without an offer, as after a restore.
void PostComplete(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing);

/// Once a purchase has been rewarded: posts that it is complete, and opens the dialog that says so. From there the
/// player may buy more, after which the screen's own offers are refreshed.
void Confirm(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing,
             std::function<void()> refresh = nullptr);
void ConfirmSubscription(Ref<BaseState> screen, const Listing& listing);

/// Through the gate to the store, both for what the pack costs now. Where that leads nowhere, to a dialog that says
/// why.
void Buy(Ref<BaseState> screen, Ref<WorldIapPack> pack);
/// What is sold for the pack now, by whatever sale. None unless the store sells it.
Shared<IapOfferData> FindCurrentOffer(Ref<WorldIapPack> pack);
/// Through the gate to the store with the subscription, or to the dialog that says that it isn't offered.
void Subscribe(Ref<BaseState> screen);
Shared<IapOfferData> FindSubscriptionOffer();

/// What a button has handed to an action that buys. Throws where that is no offer.
Shared<IapOfferData> GetOfferToBuy(const ActionData& data);

}  // namespace OfferActions

}  // namespace Corvane::World
