#pragma once

#include "game/shell/presentation/BaseState.h"

namespace Corvane::World {

/// Who opened the gate, and what follows when it is passed.
struct ParentalGateStateData : StateData {
  ParentalGateStateData(Text openedFromScreenId, Ref<WorldIapPack> iapPack, OnParentalGateSuccess onSuccess)
      : _iapPack(iapPack), _openedFromScreenId(std::move(openedFromScreenId)), _onSuccess(std::move(onSuccess)) {}

  Ref<WorldIapPack> _iapPack;  // none unless the gate guards a purchase
  Text _openedFromScreenId;
  OnParentalGateSuccess _onSuccess;
};

}  // namespace Corvane::World
