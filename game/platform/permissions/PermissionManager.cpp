/*
 * Keeps the state of each permission in step with the phone's and stores it under the permission's
 * id. CreatePermission loads the stored record and then lets the phone's present state override
 * it. CheckOrRequestPermission marks a permission as Asking and hands its id to the plugin; the
 * answer comes back through OnRequestedPermissionResult, as JSON that maps ids to numbers.
 * OnAppResume catches what changed while the game was away. Both of these paths end in
 * SaveAndTell, which stores the state before the listeners hear of it.
 */
#include "game/platform/permissions/PermissionManager.h"

#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "game/log/CvLog.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/plugins/PermissionPlugin.h"
#include "game/platform/util/IntegerText.h"

namespace Corvane::Enterprise {
namespace {

// Stored request counts are found by this key alone, so a changed prefix would give players their
// full number of requests again.
std::string PreferenceKeyOf(const NativePermission& permission) {
  return "PermissionManager.Permission." + permission.GetId();
}

// Empty for a number outside the enum, which can happen because request results are cast from
// plain JSON numbers. Both callers turn that into an error of their own.
std::optional<NativePermission::State> ToStateOfPermission(PermissionState phoneState) {
  switch (phoneState) {
    case PermissionState::RequestingNotAvailable:
      return NativePermission::State::Blocked;
    case PermissionState::Granted:
      return NativePermission::State::Granted;
    case PermissionState::RequestingAvailable:
      return NativePermission::State::Request;
  }
  return std::nullopt;
}

/// Earlier versions wrote the numbers as texts.
std::optional<NativePermissionData> ParseOlderPermissionData(const std::string& json) {
  // Reads a record such as {"Id": "x", "PermissionState": "1", "PermissionRequestsLeft": "2"},
  // where the numbers stand in quotes.
  const auto texts = TryFromJson<OrderedMap<std::string, std::string>>(json);
  if (!texts) return std::nullopt;

  const std::optional<int> state = ParseInt(texts.GetOrDefault("PermissionState"));
  const std::optional<int> requestsLeft = ParseInt(texts.GetOrDefault("PermissionRequestsLeft"));
  if (!state || !requestsLeft) return std::nullopt;
  return NativePermissionData{texts.GetOrDefault("Id"), *state, *requestsLeft};
}

}  // namespace

PermissionManager::PermissionManager(Shared<IPreferences> preferences, Ref<IPermissionPlugin> permissionPlugin)
    : _preferences(std::move(preferences)), _permissionPlugin(permissionPlugin) {
  _requestAnswered =
      _permissionPlugin->OnRequestedPermissionResult.Add(this, &PermissionManager::OnRequestedPermissionResult);
  LifecycleEventHandler::RegisterOnResume(this, &PermissionManager::OnAppResume);
}

Shared<NativePermission> PermissionManager::CreatePermission(const std::string& id, int maxRequests) {
  const auto permission = MakeShared<NativePermission>(id, maxRequests);
  _permissionIds.Add(id, permission);
  // After an unreadable record the permission stays at Check with all of maxRequests, so the next
  // CheckPermission asks the phone. Nothing is written here in that case.
  if (!ReadStored(*permission)) return permission;

  ForceCheckPermission(permission, true);
  // Requests left outweigh a block by the phone. With 2 left, a Blocked permission becomes Request
  // and may be asked for; with 0 left it stays Blocked. A granted one is not touched.
  if (permission->CanAskForPermission()) {
    permission->SetState(NativePermission::State::Request);
    Save(*permission);
  }
  return permission;
}

bool PermissionManager::ReadStored(NativePermission& permission) {
  const Text json = _preferences->GetString(PreferenceKeyOf(permission), nullptr);
  // Nothing stored is the normal case of a first run: the new record stands, and the caller goes
  // on to ask the phone.
  if (json.IsNullOrWhiteSpace()) return true;

  try {
    permission.FillData(FromJson<NativePermissionData>(*json));
  } catch (const Error&) {
    const std::optional<NativePermissionData> older = ParseOlderPermissionData(*json);
    // FillData throws for another id, and here no handler of this method would catch it, so the
    // ids are compared first. The report below is of the error that began this handler.
    if (!older || *older->Id != permission.GetId()) {
      CvLog::Report.NotifyException(std::current_exception());
      return false;
    }
    permission.FillData(*older);
    // Written back in the present form, so that the next run reads it at the first try.
    Save(permission);
  }
  return true;
}

void PermissionManager::RegisterOnPermissionChanged(const Shared<NativePermission>& permission,
                                                    std::function<void()> permissionChangeListener) {
  // The first registration for an id creates its event in the map.
  _registredPermissionChangeListeners[permission->GetId()].Add(std::move(permissionChangeListener)).Keep();
}

Shared<NativePermission> PermissionManager::CheckPermission(const Shared<NativePermission>& permission) {
  return permission->GetState() == NativePermission::State::Check ? ForceCheckPermission(permission, true) : permission;
}

// Replaces the state with the phone's, and writes only if it differs. The phone's answer is never
// Check or Asking, so either of these is always replaced.
Shared<NativePermission> PermissionManager::ForceCheckPermission(const Shared<NativePermission>& permission,
                                                                 bool saveNewState) {
  const PermissionState phoneState = _permissionPlugin->GetPermissionState(permission->GetId());
  const std::optional<NativePermission::State> state = ToStateOfPermission(phoneState);
  if (!state) throw InvalidOperationError(Format("Unknown permission state: {0}", phoneState));
  if (state == permission->GetState()) return permission;

  permission->SetState(*state);
  if (saveNewState) Save(*permission);
  return permission;
}

bool PermissionManager::CheckPermissionGranted(const Shared<NativePermission>& permission) {
  return CheckPermission(permission)->GetState() == NativePermission::State::Granted;
}

Shared<NativePermission> PermissionManager::CheckOrRequestPermission(const Shared<NativePermission>& permission,
                                                                     bool isPermissionCrucial,
                                                                     bool showExplanationDialogs,
                                                                     bool showFixItDialog) {
  using State = NativePermission::State;
  // A Blocked permission goes on as well, because it may still have requests left. With 2 left and
  // a block after each answer, two calls ask and leave 1 and then 0; the third asks nothing.
  const State state = CheckPermission(permission)->GetState();
  if (state != State::Blocked && state != State::Request) return permission;

  // Only a phone that has blocked it runs out of requests, because there its settings are a way back.
  if (state == State::Request || permission->HasRequestsLeft()) {
    // Set before the plugin is called, so that an answer arriving during the call is not
    // overwritten with Asking.
    permission->SetState(State::Asking);
    if (isPermissionCrucial) {
      _permissionPlugin->RequestCrucialPermission(permission->GetId(), showExplanationDialogs, showFixItDialog);
    } else {
      _permissionPlugin->RequestOptionalPermission(permission->GetId(), showExplanationDialogs, showFixItDialog);
    }
    // The request counts as used whatever the answer will be. In state Request the count may
    // already be 0, and UseUpRequest then takes nothing off.
    permission->UseUpRequest();
  } else {
    permission->SetState(State::Blocked);
  }
  // Stores the lower count at once, so that a restart before the answer does not give the request
  // back. A stored Asking does no harm, as CreatePermission asks the phone again.
  Save(*permission);
  return permission;
}

void PermissionManager::OnRequestedPermissionResult(const Text& permissionResult) {
  OrderedMap<std::string, int> results;
  try {
    results = FromJson<OrderedMap<std::string, int>>(permissionResult.OrEmpty());
    // A JSON null gives a map without a value and needs this check of its own; the error goes to
    // the same report as unreadable text.
    if (!results) throw FormatError("The result of a permission request is null.");
  } catch (const Error&) {
    return CvLog::Report.NotifyException(std::current_exception());
  }

  for (const auto& [id, number] : results) {
    const Shared<NativePermission> permission = _permissionIds[id];
    const std::optional<NativePermission::State> state = ToStateOfPermission(static_cast<PermissionState>(number));
    if (!state) throw ArgumentError(Format("Unknown permission result value {0}, should be either 0, 1 or 2.", number));
    permission->SetState(*state);
    SaveAndTell(*permission);
  }
}

void PermissionManager::OnAppResume() {
  for (const Shared<NativePermission>& permission : _permissionIds.Values()) {
    // Taken before the check, which changes this same object. The check gets false because
    // SaveAndTell does the saving, and one write is enough.
    const NativePermission::State before = permission->GetState();
    if (ForceCheckPermission(permission, false)->GetState() != before) SaveAndTell(*permission);
  }
}

void PermissionManager::Save(const NativePermission& permission) {
  _preferences->Set(PreferenceKeyOf(permission), Text(ToJson(permission.GetData())));
}

// Saves first, so that a listener which reads the preferences finds the new state. Without
// listeners the map creates an empty event, and raising it does nothing.
void PermissionManager::SaveAndTell(const NativePermission& permission) {
  Save(permission);
  _registredPermissionChangeListeners[permission.GetId()].Raise();
}

}  // namespace Corvane::Enterprise
