#pragma once

#include <functional>

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/platform/persistence/IPersistenceManager.h"
#include "game/platform/persistence/UserSlots.h"
#include "game/serialization/UserEntity.h"

namespace Corvane::Enterprise {

class IAppTiming;
class IICloudPlugin;

/// What is the same in the persistence managers of all kinds of records.
class PersistenceManagerBase : public SharedObject {
 public:
  MEMBER_ENUM(PersistenceCloudType, None, ICloud, GoogleCloud);

  /// With whether the restored state came from another device.
  std::function<void(bool)> OnBackendRestoreStateApplied;
  std::function<void(bool)> OnBackendRestoreStateCancel;

  PersistenceManagerBase(const PersistenceManagerBase&) = delete;

  const std::string& GetCurrentUserId() const { return _slots.GetCurrentId(); }
  void SetCurrentUserId(std::string userId) { _slots.SetCurrentId(std::move(userId)); }

  /// Whether both types ask for the target.
  static bool ShouldSave(PersistenceType global, PersistenceType local, PersistenceType target);

  bool WasRestoredFromCloud() const;
  PersistenceCloudType GetPersistenceCloudType() const;
  List<std::string> GetAvailableUsersFromICloud() const;

  // This platform's cloud backs the preferences up by itself, and has no slots to ask or write.
  bool IsICloudPersistenceEnabled() const { return false; }
  void CheckForCloudUserIds(bool /*autoResolveMissingCurrentId*/) {}
  void CheckForCloudRestore() {}
  void SaveToICloud(const Text& /*id*/, const Text& /*value*/) {}

 protected:
  PersistenceManagerBase(Shared<IPreferences> globalPreferences, Ref<IICloudPlugin> iCloudPlugin,
                         Shared<IAppTiming> appTiming, PersistenceType persistenceType,
                         Shared<IPreferences> localPreferencesOverride, bool usesMultiSlotSaving);

  static void StampAsNew(UserEntity& entity);
  void StampAsSaved(UserEntity& entity) const;
  void ClearStoredState();
  /// True at most once in ten minutes, over all runs.
  bool TakeTurnToUpload();
  void TellRestoreCancelled(const UserEntity& offered, bool isFromRemoteDevice) const;

  Shared<IPreferences> _preferences;
  UserSlots _slots;
  PersistenceType _globalPersistenceType;
  bool _usesMultiSlotSaving;
  bool _cloudRestoreReady = false;

 private:
  void InitializeSingleSlotState();
  void InitializeCloudRestore();

  Shared<IPreferences> _globalPreferences;
  Ref<IICloudPlugin> _iCloudPlugin;
  Shared<IAppTiming> _appTiming;
};

}  // namespace Corvane::Enterprise
