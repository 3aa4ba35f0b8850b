#pragma once

#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The event of the store through which the game was opened.
class IDeepLinkPlugin {
 public:
  virtual ~IDeepLinkPlugin() = default;

  /// JSON; empty when there is none.
  virtual Text GetInAppEventData() = 0;
};

/// IDeepLinkPlugin on the phone.
class DeepLinkPlugin : public Component, public IDeepLinkPlugin {
 public:
  Text GetInAppEventData() override;

 private:
  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
