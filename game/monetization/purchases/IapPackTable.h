#pragma once

#include <functional>
#include <string>

#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The packs that the store or the server knows, by store id. Each answer replaces them all.
template <class Pack>
class IapPackTable {
 public:
  using Packs = OrderedMap<std::string, Shared<Pack>>;
  /// Is handed the table's own map.
  using Listener = std::function<void(const Packs&)>;

  IapPackTable() = default;
  IapPackTable(const IapPackTable&) = delete;
  IapPackTable& operator=(const IapPackTable&) = delete;

  bool GetReady() const { return _ready; }
  bool IsEmpty() const { return _iapPackMap.IsEmpty(); }
  /// None for an unknown id.
  Shared<Pack> GetPack(const Text& iapPackId) const {
    return iapPackId ? _iapPackMap.GetOrDefault(*iapPackId) : nullptr;
  }

 protected:
  void MarkReady() { _ready = true; }
  void SetListener(Listener listener) { _listener = std::move(listener); }

  void Notify() const {
    const Listener listener = _listener;  // it may put another in its place
    if (listener) listener(_iapPackMap);
  }

  /// No packs after no packs are no news: they neither make the table ready nor reach the listener.
  void Replace(const List<Shared<Pack>>& packs) {
    if (packs.IsNullOrEmpty() && _iapPackMap.IsEmpty()) return;

    _iapPackMap.Clear();
    if (packs) {
      for (const Shared<Pack>& pack : packs) Put(pack);
    }
    MarkReady();
    Notify();
  }

 private:
  void Put(const Shared<Pack>& pack) {
    if (!pack || !pack->Id) return Log::Warning("A pack without an id is left out.");
    _iapPackMap.Set(*pack->Id, pack);
  }

  Packs _iapPackMap;
  Listener _listener;
  bool _ready = false;
};

}  // namespace Corvane::Enterprise
