#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// How often one placement may show a rewarded video.
struct BaseVideoPlacementConfig {
  int _dailyCap = 0;
  int _cooldown = 0;  // minutes
  int _paidUserCap = 9999;
  int _paidUserCooldown = 0;  // minutes

  template <class Json>
  void Members(Json& json) {
    json("dC", _dailyCap)("c", _cooldown)("pUCa", _paidUserCap)("pUCo", _paidUserCooldown);
  }
};

/// The native layer's message that a rewarded video has closed.
struct VideoAdClosedData {
  Text Result;
  bool Reward = false;
  Text AdProvider;

  template <class Json>
  void Members(Json& json) {
    json("result", Result)("reward", Reward)("adProvider", AdProvider);
  }
};

/// Why a rewarded video failed.
struct VideoAdFailEventData {
  Text ProviderId;
  Text FailReason;

  template <class Json>
  void Members(Json& json) {
    json("providerID", ProviderId)("failReason", FailReason);
  }
};

}  // namespace Corvane::Enterprise
