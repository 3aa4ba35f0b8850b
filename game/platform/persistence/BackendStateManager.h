#pragma once

#include <string>

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::Enterprise {

class BackendConfigurationManager;
class IPlayerIdProvider;
class IPreferences;
struct BackendSettings;

ENUM(SendingMode, Normal, ForcingOverwriteAsNew, ForcingOverwriteAsNewWithRemote, ForcingOverwriteAsRestored,
     ForcingOverwriteAsRestoredWithRemote, Adjusted);

/// The persistence manager's way to the backend. It uploads nothing: the game keeps the user's state on the device.
template <class U>
class BackendStateManager {
 public:
  Event<> OnPendingAdjustmentsApplied;
  /// What the backend has offered in place of a state that it rejected.
  Shared<U> RestoredUserEntity;
  bool IsFromRemoteDevice = false;

  BackendStateManager(const Shared<BackendSettings>&, const Shared<BackendConfigurationManager>&,
                      const Shared<IPlayerIdProvider>&, const Shared<IPreferences>& /*globalPreferences*/) {}

  void SendUserToBackend(const std::string& /*userState*/, SendingMode) {}

  void ClearRestorePendingData() {
    RestoredUserEntity = nullptr;
    IsFromRemoteDevice = false;
  }
};

}  // namespace Corvane::Enterprise
