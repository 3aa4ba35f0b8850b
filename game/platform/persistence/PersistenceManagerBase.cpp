/*
 * Does the part of saving that needs no knowledge of the application's kind of record: choosing
 * the store, detecting a restore from the cloud, stamping records and spacing out uploads. The
 * local preferences hold the slots, while the global ones hold what must be told apart from a
 * restored copy. A marker written to both at the first run lets a later start see which of them
 * came from elsewhere. PersistenceManager calls the stamping methods just before it turns a record
 * into JSON.
 */
#include "game/platform/persistence/PersistenceManagerBase.h"

#include "engine/core/Format.h"
#include "game/platform/events/ServiceEvents.h"
#include "game/platform/plugins/ICloudPlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/timing/IAppTiming.h"
#include "game/platform/util/TimeUtils.h"

namespace Corvane::Enterprise {
namespace {

constexpr const char* PersistenceCollection = "com.corvane.enterprise.persistence";
constexpr const char* CloudKeyPrefix = "cvguid";
constexpr const char* OldStoreStateKey = "PersistenceManager::OldStoreState";
constexpr const char* RestoredFromCloudKey = "PersistenceManager::RestoredAutomaticallyFromCloud";
constexpr const char* LastUploadKey = "PersistenceManager::SendToBackendOnNewGridKey";

}  // namespace

PersistenceManagerBase::PersistenceManagerBase(Shared<IPreferences> globalPreferences, Ref<IICloudPlugin> iCloudPlugin,
                                               Shared<IAppTiming> appTiming, PersistenceType persistenceType,
                                               Shared<IPreferences> localPreferencesOverride, bool usesMultiSlotSaving)
    : _preferences(localPreferencesOverride ? localPreferencesOverride
                                            : MakeShared<Preferences>(PersistenceCollection)),
      _slots(_preferences),
      _globalPersistenceType(persistenceType),
      _usesMultiSlotSaving(usesMultiSlotSaving),
      _globalPreferences(std::move(globalPreferences)),
      _iCloudPlugin(iCloudPlugin),
      _appTiming(std::move(appTiming)) {
  // With several slots neither the cloud check nor the single slot is set up here.
  if (!_usesMultiSlotSaving) InitializeSingleSlotState();
}

void PersistenceManagerBase::InitializeSingleSlotState() {
  if (HasFlag(_globalPersistenceType, PersistenceType::Cloud)) InitializeCloudRestore();
  _slots.EnsureSingleSlot();
}

/// The cloud restores the local collection alone, so a marker that stands only there has come from another install.
void PersistenceManagerBase::InitializeCloudRestore() {
  // The global marker shows that this install has already passed its first run.
  if (_globalPreferences->GetBool(OldStoreStateKey, false)) return;

  // With no marker in either place this is a first run, and both get one. With the local marker
  // alone, the collection was restored, and the global flag records that for WasRestoredFromCloud.
  _cloudRestoreReady = _preferences->GetBool(OldStoreStateKey, false);
  if (_cloudRestoreReady) {
    _globalPreferences->Set(RestoredFromCloudKey, true);
  } else {
    _globalPreferences->Set(OldStoreStateKey, true);
    _preferences->Set(OldStoreStateKey, true);
    _preferences->Save();
  }
  _globalPreferences->Save();
}

// The target must be in both sets. A pause asks for Disk and Cloud, 1 + 4 = 5; for Backend, 5 & 2
// is 0, so a pause uploads nothing even where the backend is in use.
bool PersistenceManagerBase::ShouldSave(PersistenceType global, PersistenceType local, PersistenceType target) {
  return (global & target) != PersistenceType() && (local & target) != PersistenceType();
}

// Holds over later runs until ClearStoredState. While it is set, PersistenceManager declines a
// state offered by the backend instead of sending a normal upload.
bool PersistenceManagerBase::WasRestoredFromCloud() const {
  return _globalPreferences->GetBool(RestoredFromCloudKey, false);
}

auto PersistenceManagerBase::GetPersistenceCloudType() const -> PersistenceCloudType {
  const bool usesCloud = HasFlag(_globalPersistenceType, PersistenceType::Cloud);
  return usesCloud ? PersistenceCloudType::GoogleCloud : PersistenceCloudType::None;
}

List<std::string> PersistenceManagerBase::GetAvailableUsersFromICloud() const {
  // The prefix and the local key are joined with nothing between them.
  const Text key = Format("{0}{1}", CloudKeyPrefix, UserSlots::AvailableUserIdsKey);
  return UserSlots::ParseIds(_iCloudPlugin->ReadFromICloud(key));
}

void PersistenceManagerBase::StampAsNew(UserEntity& entity) {
  // One reading of the clock serves both, so the two stamps are equal until StampAsSaved moves the
  // second.
  entity.FirstCreatedTimestamp = entity.LastSaveTimestamp = TimeUtils::GetCurrentTimeMillis();
}

void PersistenceManagerBase::StampAsSaved(UserEntity& entity) const {
  entity.LastSaveTimestamp = TimeUtils::GetCurrentTimeMillis();
  // Only the minutes part of the duration is taken: 75 minutes of play give 15.
  entity.MinutesSpentInApp = _appTiming->GetActiveDuration().GetMinutes();  // 0 to 59, as the backend has always had it
}

// The local collection goes as a whole, but the global preferences hold other data too and lose
// just these two keys. Both markers must go together: a local one left alone would look like a
// restore at the next start.
void PersistenceManagerBase::ClearStoredState() {
  _preferences->Clear();
  _globalPreferences->Remove(OldStoreStateKey);
  _globalPreferences->Remove(RestoredFromCloudKey);
}

bool PersistenceManagerBase::TakeTurnToUpload() {
  constexpr TimeSpan UploadInterval = TimeSpan::FromMinutes(10);
  const DateTime lastUpload = _globalPreferences->GetDateTime(LastUploadKey, DateTime::MinValue());
  if (!TimeUtils::IsOver(lastUpload + UploadInterval, UploadInterval)) return false;

  // The turn is used up here, before the caller uploads, so an upload that is dropped still
  // counts.
  _globalPreferences->Set(LastUploadKey, TimeUtils::GetUtcNow());
  return true;
}

// Must run before ClearRestorePendingData, since offered belongs to the state which that call lets
// go. The event carries the creation time of the declined state, not of this device's own.
void PersistenceManagerBase::TellRestoreCancelled(const UserEntity& offered, bool isFromRemoteDevice) const {
  using Type = UserStateRestore::RestoreTypeEnum;
  UserStateRestore::Create(isFromRemoteDevice ? Type::NewRemote : Type::New, offered.FirstCreatedTimestamp).Post();
  if (OnBackendRestoreStateCancel) OnBackendRestoreStateCancel(isFromRemoteDevice);
}

}  // namespace Corvane::Enterprise
