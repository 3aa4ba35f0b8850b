#pragma once

#include <cstdint>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Engine {
class AssetBundle;
}

namespace Corvane::Enterprise {

/// Sync: the owner holds the asset. Async: it is loading it. AddReference: it keeps the bundle open until it does.
ENUM(OwnerType, Sync, Async, AddReference);

struct OwnerId {
  uint64_t Id = 0;
  OwnerType Type = OwnerType::Sync;

  bool operator==(const OwnerId&) const = default;
};

/// Who keeps a bundle open, and for the sake of which assets: its own, or those of bundles that depend on it.
struct BundleLoadInfo {
  Shared<AssetBundle> Bundle;  // none while its file is being opened
  std::unordered_map<std::string_view, std::vector<OwnerId>> ReferenceToOwnersMap;  // no list is empty
};

}  // namespace Corvane::Enterprise
