#pragma once

#include <functional>

#include "engine/core/Enum.h"
#include "engine/core/Shared.h"
#include "game/platform/persistence/UserSlots.h"
#include "game/serialization/UserEntity.h"

namespace Corvane::Enterprise {

class IAppTiming;

FLAGS_ENUM(PersistenceType, Disk = 1, Backend = 2, Cloud = 4, All = Disk | Backend | Cloud);

/// What is the same in the persistence managers of all kinds of records.
class PersistenceManagerBase : public SharedObject {
 public:
  /// With whether the state that was declined came from another device.
  std::function<void(bool)> OnBackendRestoreStateCancel;

  PersistenceManagerBase(const PersistenceManagerBase&) = delete;

  const std::string& GetCurrentUserId() const { return _slots.GetCurrentId(); }

  /// Whether both types ask for the target.
  static bool ShouldSave(PersistenceType global, PersistenceType local, PersistenceType target);

  bool WasRestoredFromCloud() const;

 protected:
  PersistenceManagerBase(Shared<IPreferences> globalPreferences, Shared<IAppTiming> appTiming,
                         PersistenceType persistenceType, Shared<IPreferences> localPreferencesOverride,
                         bool usesMultiSlotSaving);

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

 private:
  void InitializeSingleSlotState();
  void InitializeCloudRestore();

  Shared<IPreferences> _globalPreferences;
  Shared<IAppTiming> _appTiming;
};

}  // namespace Corvane::Enterprise
