#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/json/Json.h"
#include "game/platform/persistence/Adjuster.h"

namespace Corvane::Enterprise {

class BackendConfigurationManager;
struct BackendSettings;

ENUM(SendingMode, Normal, ForcingOverwriteAsNew, ForcingOverwriteAsNewWithRemote, ForcingOverwriteAsRestored,
     ForcingOverwriteAsRestoredWithRemote, Adjusted);

/// Knows the player across devices, where an application has accounts.
class IPlayerIdProvider {
 public:
  Event<> OnPlayerIdUpdate;

  virtual ~IPlayerIdProvider() = default;

  virtual Text GetUniquePlayerId() const = 0;
  virtual bool IsPlayerIdResolved() const = 0;
};

/// Uploads the user's state, one request at a time; of those that wait only the newest is sent. The backend accepts
/// it, maybe with rewards, or rejects it for a state of its own: then nothing is sent until an upload is forced.
class BackendStateManagerBase : public SharedObject {
 public:
  /// Grants the packs. While it is not set they wait, also across runs.
  std::function<void(List<Shared<BackendRewardPack>>)> ApplyAdjustments;
  Event<> OnPendingAdjustmentsApplied;

  /// Without a remote configuration, or while the player is unknown, it is kept for the next change of the player's id.
  void SendUserToBackend(const std::string& userState, SendingMode sendingMode);
  std::string PrepareUrl(SendingMode sendingMode, const std::string& signatureMagic,
                         const std::string& appBaseUrlFormat) const;
  void ApplyPendingAdjustments();
  static bool IsSuccessfulResponse(int code) { return code >= 200 && code <= 299; }

  // Of the state that the backend has offered.
  bool IsFromRemoteDevice() const { return _isFromRemoteDevice; }
  Text GetPlayerId() const { return _playerId; }
  void ClearRestorePendingData();

 protected:
  using Answer = BackendUserEntity<UserEntity>;
  using AnswerParser = Answer (*)(std::string_view json);

  BackendStateManagerBase(AnswerParser parse, Shared<BackendSettings> backendSettings,
                          Shared<BackendConfigurationManager> backendConfigurationManager,
                          Shared<IPlayerIdProvider> playerIdProvider, const Shared<IPreferences>& globalPreferences);

  Shared<UserEntity> _restoredUserEntity;

 private:
  struct UpdateQuery {
    std::string Url;
    SendingMode Mode;
    std::string User;
  };

  static constexpr TimeSpan SendTimeout = TimeSpan::FromMinutes(2);

  static const char* GetModeSuffix(SendingMode sendingMode);
  void DelayedUserStateRequestHandler();
  void PostSendUser();
  Task<> Send(UpdateQuery query);
  void HandleAnswer(const Answer& answer);
  void PrepareRestore(const Answer& answer, bool isFromRemoteDevice);

  AnswerParser _parse;
  Text _userAgent;
  Shared<BackendSettings> _backendSettings;
  Shared<BackendConfigurationManager> _backendConfigurationManager;
  Shared<IPlayerIdProvider> _playerIdProvider;
  Adjuster _adjuster;

  bool _isSending = false;
  std::optional<UpdateQuery> _waitingQuery;
  std::optional<UpdateQuery> _delayedRequestData;
  bool _lastSendingRejected = false;
  bool _isFromRemoteDevice = false;
  Text _playerId;
};

/// A BackendStateManagerBase for an application's own kind of UserEntity.
template <class U>
class BackendStateManager : public BackendStateManagerBase {
 public:
  /// The provider may be none.
  BackendStateManager(const Shared<BackendSettings>& backendSettings,
                      const Shared<BackendConfigurationManager>& backendConfigurationManager,
                      const Shared<IPlayerIdProvider>& playerIdProvider, const Shared<IPreferences>& globalPreferences)
      : BackendStateManagerBase(&Parse, backendSettings, backendConfigurationManager, playerIdProvider,
                                globalPreferences) {}

  /// What the backend has offered in place of a state that it rejected, or none.
  Shared<U> GetRestoredUserEntity() const {
    return {_restoredUserEntity.GetOwner(), static_cast<U*>(_restoredUserEntity.Get())};
  }

 private:
  static Answer Parse(std::string_view json) {
    const auto answer = FromJson<BackendUserEntity<U>>(json);
    return {answer.UserEntity, answer.ResponseCode, answer.Adjustment};
  }
};

}  // namespace Corvane::Enterprise
