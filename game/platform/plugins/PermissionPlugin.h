#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

ENUM(PermissionState, RequestingNotAvailable, Granted, RequestingAvailable);

/// What the user allows the game to use.
class IPermissionPlugin {
 public:
  /// With a JSON object from permission id to the number of its PermissionState.
  Event<Text> OnRequestedPermissionResult;

  virtual ~IPermissionPlugin() = default;

  virtual void RequestOptionalPermission(const Text& permissionId, bool showExplanationDialogs,
                                         bool showFixItDialog) = 0;
  virtual void RequestCrucialPermission(const Text& permissionId, bool showExplanationDialogs,
                                        bool showFixItDialog) = 0;
  /// A number without a name is passed on as it is.
  virtual PermissionState GetPermissionState(const Text& permissionId) = 0;
};

/// IPermissionPlugin on the phone.
class PermissionPlugin : public Component, public IPermissionPlugin {
 public:
  void RequestOptionalPermission(const Text& permissionId, bool showExplanationDialogs, bool showFixItDialog) override;
  void RequestCrucialPermission(const Text& permissionId, bool showExplanationDialogs, bool showFixItDialog) override;
  PermissionState GetPermissionState(const Text& permissionId) override;

  /// True says that the phone was asked, not that anything changed.
  bool RequestPermissionViaSystemSettings(const Text& permissionId);

 private:
  static constexpr const char* Getter = "getPermissions";

  // The phone's messages.
  void _OnPermissionRequestResult(const Text& json);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
