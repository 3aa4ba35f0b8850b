#pragma once

#include "game/presentation/BaseState.h"

namespace Corvane::World {

/// Who opened the gate, and what follows when it is passed.
struct ParentalGateStateData : StateData {
  ParentalGateStateData(Text openedFromScreenId, Shared<IapOfferData> offer, OnParentalGateSuccess onSuccess)
      : _offer(std::move(offer)),
        _openedFromScreenId(std::move(openedFromScreenId)),
        _onSuccess(std::move(onSuccess)) {}

  Shared<IapOfferData> _offer;  // none unless the gate guards a purchase
  Text _openedFromScreenId;
  OnParentalGateSuccess _onSuccess;
};

}  // namespace Corvane::World
