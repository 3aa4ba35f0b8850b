#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// One item that a pack, a coupon or an adjustment grants.
struct BackendRewardPack {
  Text Type;   // "IAP" or "ITEM"
  Text Value;  // the id of the pack or catalog item
  int Amount = 0;
  bool IsConsumable = false;

  std::string ToString() const;

  template <class Json>
  void Members(Json& json) {
    json("t", Type)("v", Value)("a", Amount)("c", IsConsumable);
  }
};

/// A pack as the server lists it.
struct BackendIapPack {
  Text Id;  // the store's id
  List<Shared<BackendRewardPack>> Items = nullptr;
  Text Type;
  Text BackendId;  // the server's own

  std::string ToString() const;

  template <class Json>
  void Members(Json& json) {
    json("iId", Id)("pRs", Items)("t", Type)("id", BackendId);
  }
};

}  // namespace Corvane::Enterprise
