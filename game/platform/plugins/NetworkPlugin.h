#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Whether there is a network.
class INetworkPlugin {
 public:
  virtual ~INetworkPlugin() = default;

  virtual bool IsNetworkAvailable() = 0;
};

/// INetworkPlugin on the phone.
class NetworkPlugin : public Component, public INetworkPlugin {
 public:
  Event<bool> OnInternetReachabilityChange;

  bool IsNetworkAvailable() override;

  bool IsLanOrWiFiNetworkAvailable();

 private:
  // The phone's messages.
  void _OnInternetReachabilityChange(const Text& flag);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
