#pragma once

#include <functional>
#include <map>

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/platform/permissions/NativePermission.h"
#include "game/platform/preferences/IPreferences.h"

namespace Corvane::Enterprise {

class IPermissionPlugin;

/// Asks the phone for permissions, keeps their states in the preferences, and looks at them again at every resume.
/// It must live as long as the process. What returns a permission returns the one that it was given.
class PermissionManager : public SharedObject {
 public:
  PermissionManager(Shared<IPreferences> preferences, Ref<IPermissionPlugin> permissionPlugin);

  /// Once for each id. `maxRequests` is for the life of the install, while the phone blocks the permission.
  Shared<NativePermission> CreatePermission(const std::string& id, int maxRequests);
  /// Called at every answer to a request, and at a resume that finds another state. It is never taken off.
  void RegisterOnPermissionChanged(const Shared<NativePermission>& permission,
                                   std::function<void()> permissionChangeListener);

  /// Asks the phone only while the state is not known.
  Shared<NativePermission> CheckPermission(const Shared<NativePermission>& permission);
  Shared<NativePermission> ForceCheckPermission(const Shared<NativePermission>& permission, bool saveNewState);
  bool CheckPermissionGranted(const Shared<NativePermission>& permission);
  /// Does nothing while it is granted or being asked for.
  Shared<NativePermission> CheckOrRequestPermission(const Shared<NativePermission>& permission,
                                                    bool isPermissionCrucial, bool showExplanationDialogs,
                                                    bool showFixItDialog);

 private:
  /// False, and reported, when what is stored can't be read.
  bool ReadStored(NativePermission& permission);
  void Save(const NativePermission& permission);
  void SaveAndTell(const NativePermission& permission);

  void OnRequestedPermissionResult(const Text& permissionResult);
  void OnAppResume();

  Shared<IPreferences> _preferences;
  Ref<IPermissionPlugin> _permissionPlugin;
  OrderedMap<std::string, Shared<NativePermission>> _permissionIds;
  std::map<std::string, Event<>> _registredPermissionChangeListeners;
  Connection _requestAnswered;
};

}  // namespace Corvane::Enterprise
