#pragma once

#include "engine/json/Json.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/persistence/BackendStateManager.h"
#include "game/platform/persistence/PersistenceManagerBase.h"

namespace Corvane::Enterprise {

/// Loads the user's record when it is made, and writes it on request and at every pause. It must live as long as the
/// process. Main thread only.
template <class U>
class PersistenceManager : public PersistenceManagerBase, public IPersistenceManager<U> {
 public:
  /// May refuse a record that the cloud offers.
  std::function<bool(Shared<U>)> OnEntityDataValidation;

  /// The provider and the override may be none.
  PersistenceManager(const Shared<BackendConfigurationManager>& backendConfigurationManager,
                     const Shared<IPreferences>& globalPreferences, Ref<IICloudPlugin> iCloudPlugin,
                     const Shared<IPlayerIdProvider>& playerIdProvider, const Shared<BackendSettings>& backendSettings,
                     const Shared<IAppTiming>& appTiming, PersistenceType persistenceType,
                     const Shared<IPreferences>& localPreferencesOverride, bool usesMultiSlotSaving)
      : PersistenceManagerBase(globalPreferences, iCloudPlugin, appTiming, persistenceType, localPreferencesOverride,
                               usesMultiSlotSaving),
        _backendStateManager(MakeShared<BackendStateManager<U>>(backendSettings, backendConfigurationManager,
                                                                playerIdProvider, globalPreferences)) {
    LoadUser(GetCurrentUserId());
    LifecycleEventHandler::RegisterOnPause(this, [this] { OnPause(); });
    _configurationDownloaded =
        backendConfigurationManager->OnNewConfigurationDownload.Add(this, &PersistenceManager::OnFreshGridDownload);
    _adjustmentsApplied = _backendStateManager->OnPendingAdjustmentsApplied.Add(
        [this] { SendUserToBackendWithoutDiskSave(SendingMode::Adjusted); });
  }

  /// None only after ClearPrefs.
  Shared<U> GetUserEntity() const override { return _userEntity; }
  void SetUserEntity(Shared<U> userEntity) { _userEntity = std::move(userEntity); }
  Shared<U> GetRestoredCloudUserEntity() const { return _restoredCloudUserEntity; }
  void SetRestoredCloudUserEntity(Shared<U> userEntity) { _restoredCloudUserEntity = std::move(userEntity); }

  void Save(PersistenceType persistenceType) override { SaveInternal(persistenceType, SendingMode::Normal); }
  void OnPause() { Save(PersistenceType::Disk | PersistenceType::Cloud); }

  /// Deletes all slots. Nothing is saved any more in this run.
  void ClearPrefs() {
    ClearStoredState();
    _userEntity = nullptr;
  }

  /// False for an id that is taken, is not 1 to 32 ASCII letters long, or begins with "PersistenceManager".
  bool CreateNewUser(const Text& userId, const Shared<U>& userEntity) {
    if (userId == Text(GetCurrentUserId()) && IsCloudStateOverrideBlocked()) return false;
    return _slots.TryAdd(userId, userEntity ? ToJson(userEntity) : "");
  }

  /// A slot without a readable record gets a new one, which is written at the next save.
  void LoadUser(const std::string& userId) {
    _slots.Select(userId);
    const std::string json = _slots.ReadCurrent();
    _userEntity = TryFromJson<Shared<U>>(json);
    if (_userEntity) return;

    if (!Trim(json).empty()) _slots.SetCurrentAside();
    _userEntity = MakeShared<U>();
    StampAsNew(*_userEntity);
  }

  /// While the cloud's record waits for the user's choice, no save may replace it.
  bool IsCloudStateOverrideBlocked() const { return _usesMultiSlotSaving && _restoredCloudUserEntity; }

  void HandleCurrentIdStateConflict(const Text& remoteSlotDataJson) {
    const auto remote = TryFromJson<Shared<U>>(remoteSlotDataJson.OrEmpty());
    if (!remote || (OnEntityDataValidation && !OnEntityDataValidation(remote))) return;
    _restoredCloudUserEntity = remote;
    _cloudRestoreReady = true;
  }

  /// Declines the state that the backend has offered, and makes it take this device's.
  void CancelBackendRestore() {
    const bool isFromRemoteDevice = _backendStateManager->IsFromRemoteDevice();
    TellRestoreCancelled(*_backendStateManager->GetRestoredUserEntity(), isFromRemoteDevice);
    _backendStateManager->ClearRestorePendingData();
    SaveInternal(PersistenceType::Backend, isFromRemoteDevice ? SendingMode::ForcingOverwriteAsNewWithRemote
                                                              : SendingMode::ForcingOverwriteAsNew);
  }

  void SendUserToBackendWithoutDiskSave(SendingMode sendingMode) {
    if (_userEntity) SendUserToBackend(StampAndSerialize(), sendingMode);
  }

 private:
  void SaveInternal(PersistenceType type, SendingMode sendingMode) {
    if (!_userEntity) return;
    if (IsCloudStateOverrideBlocked() && ShouldSave(_globalPersistenceType, type, PersistenceType::Cloud)) return;

    const std::string json = StampAndSerialize();
    _slots.WriteCurrent(json);
    if (ShouldSave(_globalPersistenceType, type, PersistenceType::Backend)) SendUserToBackend(json, sendingMode);
  }

  std::string StampAndSerialize() {
    StampAsSaved(*_userEntity);
    return ToJson(_userEntity);
  }

  void SendUserToBackend(const std::string& json, SendingMode sendingMode) {
    if (WasRestoredFromCloud() && _backendStateManager->GetRestoredUserEntity()) return CancelBackendRestore();
    if (HasFlag(_globalPersistenceType, PersistenceType::Backend)) {
      _backendStateManager->SendUserToBackend(json, sendingMode);
    }
  }

  void OnFreshGridDownload() {
    if (TakeTurnToUpload()) SendUserToBackendWithoutDiskSave(SendingMode::Normal);
  }

  Shared<BackendStateManager<U>> _backendStateManager;
  Shared<U> _userEntity;
  Shared<U> _restoredCloudUserEntity;
  Connection _configurationDownloaded;
  Connection _adjustmentsApplied;
};

}  // namespace Corvane::Enterprise
