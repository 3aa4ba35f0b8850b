#pragma once

#include <cstdlib>
#include <string>
#include <vector>

#include "engine/run/Script.h"
#include "game/data/shop/WorldIapPack.h"
#include "tests/support/Town.h"

namespace Testing {

/// How often a test repeats what it does.
inline int GetRounds(int usual) { return std::getenv("ROUNDS") ? std::atoi(std::getenv("ROUNDS")) : usual; }

inline void Play(const std::string& lines) { Script("lines", lines).Play(); }

/// A player who has been through the tutorials, and owns every place.
class Veteran : public Town {
 public:
  Veteran() {
    Play("tutorial tray\ntutorial creator\ntutorial builder");
    for (const Ref<PropCatalogEntry> entry : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
      if (!entry->IsRoot() || entry->GetId() == "WorldMap") continue;
      Places.push_back(*entry->GetId());
      if (const auto pack = entry->GetUnlockingIapPack()) Play("own " + *pack->SuffixId);
    }
  }

  std::vector<std::string> Places;
};

}  // namespace Testing
