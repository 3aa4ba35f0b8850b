#pragma once

#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IRestorePlugin {
 public:
  virtual ~IRestorePlugin() = default;
};

/// The id under which older versions kept a player for restoring; this platform never had one.
class RestorePlugin : public IRestorePlugin {
 public:
  Text GetLegacyRestoreId() { return ""; }
};

}  // namespace Corvane::Enterprise
