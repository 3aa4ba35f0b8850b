/*
 * Sends the user's state to the backend and acts on the answer. SendUserToBackend either sets a
 * state aside until the player's id changes or puts it into the single waiting place, from which
 * PostSendUser starts Send. Send posts the state, parses the answer on the pool and passes it to
 * HandleAnswer, which keeps an offered state or takes rewards. When it is done it calls
 * PostSendUser again for whatever has come in meanwhile.
 */
#include "game/platform/persistence/BackendStateManager.h"

#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "engine/device/Addresses.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/backend/BackendSettings.h"
#include "game/platform/events/ServiceEvents.h"
#include "game/platform/http/ThreadedHttpRequest.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/util/CryptoUtils.h"
#include "game/platform/util/TimeUtils.h"

namespace Corvane::Enterprise {

BackendStateManagerBase::BackendStateManagerBase(AnswerParser parse, Shared<BackendSettings> backendSettings,
                                                 Shared<BackendConfigurationManager> backendConfigurationManager,
                                                 Shared<IPlayerIdProvider> playerIdProvider,
                                                 const Shared<IPreferences>& globalPreferences)
    : _parse(parse),
      _userAgent(AppPlugin::GetUserAgentName()),
      _backendSettings(std::move(backendSettings)),
      _backendConfigurationManager(std::move(backendConfigurationManager)),
      _playerIdProvider(std::move(playerIdProvider)),
      _adjuster(globalPreferences) {
  if (!_playerIdProvider) return;
  _playerIdProvider->OnPlayerIdUpdate.Add(this, &BackendStateManagerBase::DelayedUserStateRequestHandler).Keep();
}

void BackendStateManagerBase::SendUserToBackend(const std::string& userState, SendingMode sendingMode) {
  if (!_backendConfigurationManager->GetReady() || (_playerIdProvider && !_playerIdProvider->IsPlayerIdResolved())) {
    // The address stays empty because it carries the time and the player's id, which must be those
    // of the moment of sending.
    _delayedRequestData = UpdateQuery{"", sendingMode, userState};
    return;
  }
  const std::string url = PrepareUrl(sendingMode, _backendSettings->AppSignatureMagic, _backendSettings->AppRestPath);
  _delayedRequestData.reset();  // it is older than this state
  // Replaces a state that still waits. If A is being sent when B and then C come in, only C
  // follows A.
  _waitingQuery = UpdateQuery{url, sendingMode, userState};
  PostSendUser();
}

void BackendStateManagerBase::DelayedUserStateRequestHandler() {
  // Taken out before sending, because SendUserToBackend may have to set the same state aside
  // again; clearing it afterwards would lose it.
  const std::optional<UpdateQuery> delayed = std::exchange(_delayedRequestData, std::nullopt);
  if (delayed) SendUserToBackend(delayed->User, delayed->Mode);
}

std::string BackendStateManagerBase::PrepareUrl(SendingMode sendingMode, const std::string& signatureMagic,
                                                const std::string& appBaseUrlFormat) const {
  const std::string time = std::to_string(TimeUtils::GetCurrentTimeMillis());
  std::string url = AppPlugin::GetServerBaseUrl().ToString() + appBaseUrlFormat + "?" +
                    AppPlugin::GetFormattedCommonQueryParams().ToString();
  // The hash covers the same time that is sent as t, so both must come from one reading of the
  // clock.
  url += "&s=" + CryptoUtils::Sha1(AppPlugin::GetUid().ToString() + time + signatureMagic) + "&t=" + time;

  const Text playerId = _playerIdProvider ? _playerIdProvider->GetUniquePlayerId() : nullptr;
  if (!playerId.IsNullOrWhiteSpace()) url += "&rId=" + EscapeForAddress(*playerId);
  return url + GetModeSuffix(sendingMode);
}

const char* BackendStateManagerBase::GetModeSuffix(SendingMode sendingMode) {
  switch (sendingMode) {
    case SendingMode::Normal:
      return "";
    case SendingMode::ForcingOverwriteAsNew:
      return "&fOM=NEW";
    case SendingMode::ForcingOverwriteAsNewWithRemote:
      return "&fOM=MASTER";
    case SendingMode::ForcingOverwriteAsRestored:
    case SendingMode::ForcingOverwriteAsRestoredWithRemote:
      return "&fOM=RESTORED";
    case SendingMode::Adjusted:
      return "&fOM=ADJUSTED";
  }
  // Reached only by a number outside the enum, as the switch names each mode.
  throw OutOfRangeError("sendingMode");
}

void BackendStateManagerBase::PostSendUser() {
  // Keeps it to one request at a time; the end of Send calls this again for the query left
  // waiting.
  if (_isSending || !_waitingQuery) return;
  const UpdateQuery query = *std::exchange(_waitingQuery, std::nullopt);

  // After a rejection, Normal and Adjusted uploads are taken out and dropped here. A forcing mode
  // lifts the rejection first, and so goes out itself and opens the way for later ones.
  if (query.Mode != SendingMode::Normal && query.Mode != SendingMode::Adjusted) _lastSendingRejected = false;
  if (!_lastSendingRejected) Send(query);
}

// The query is taken by value because the coroutine runs on after its caller has returned.
Task<> BackendStateManagerBase::Send(UpdateQuery query) {
  _isSending = true;
  try {
    const auto request = MakeShared<ThreadedHttpRequest>(query.Url, _userAgent, SendTimeout, query.User);
    const Task<std::string> posting = request->StartCheckResponse();
    const std::string json = co_await posting;
    // The parser and the text are copied into the lambda, so the pool's thread touches no member
    // of this object.
    const Task<Answer> parsing = OnPool([parse = _parse, json] { return parse(json); });
    const Answer answer = co_await parsing;
    HandleAnswer(answer);
  } catch (const OperationCancelled&) {
    // _isSending stays true, so no further upload starts.
    throw;  // the program closes
  } catch (const HttpCallException&) {
    // Dropped: the next upload holds all that this one did.
  } catch (const JsonError&) {
    Log::Warning("The backend's answer to the user's state can't be read.");
  } catch (...) {
    Log::Exception(std::current_exception());
  }
  // Failures handled above come here too, without putting their query back. The flag must be
  // cleared first, or PostSendUser would return at once.
  _isSending = false;
  PostSendUser();
}

// A 406 or 409 blocks further normal uploads and keeps the offered state; a code from 200 to 299
// may bring an adjustment. Other codes, such as 500, change nothing.
void BackendStateManagerBase::HandleAnswer(const Answer& answer) {
  constexpr int RejectedForThisDevice = 406;
  constexpr int RejectedForAnotherDevice = 409;

  if (answer.ResponseCode == RejectedForThisDevice || answer.ResponseCode == RejectedForAnotherDevice) {
    _lastSendingRejected = true;
    PrepareRestore(answer, answer.ResponseCode == RejectedForAnotherDevice);
  } else if (IsSuccessfulResponse(answer.ResponseCode) && answer.Adjustment) {
    _adjuster.ApplyAdjustment(answer.Adjustment);
    // Called even if the adjustment was refused, so packs that waited from earlier are granted as
    // well.
    ApplyPendingAdjustments();
  }
}

void BackendStateManagerBase::PrepareRestore(const Answer& answer, bool isFromRemoteDevice) {
  // A rejection without a state of its own also removes an earlier offer.
  _restoredUserEntity = answer.UserEntity;
  if (!_restoredUserEntity) return;
  _isFromRemoteDevice = isFromRemoteDevice;
  // A blank id becomes null, so that GetPlayerId has one way to say that there is none.
  _playerId = _restoredUserEntity->RestoreId.IsNullOrWhiteSpace() ? nullptr : _restoredUserEntity->RestoreId;
}

void BackendStateManagerBase::ClearRestorePendingData() {
  _playerId = nullptr;
  _restoredUserEntity = nullptr;
  _isFromRemoteDevice = false;
}

void BackendStateManagerBase::ApplyPendingAdjustments() {
  const List<Shared<BackendRewardPack>> packs = _adjuster.GetPendingAdjustments();
  if (!ApplyAdjustments || packs.IsEmpty()) return;

  // Granted before they are cleared: if the handler throws, the packs stay pending for the next
  // call.
  ApplyAdjustments(packs);
  _adjuster.ClearPendingAdjustments();
  // The listener in PersistenceManager uploads the state that now holds the rewards. When this
  // runs inside Send, that upload waits until Send has ended.
  OnPendingAdjustmentsApplied.Raise();
  AdjustInfoRewardsAdjust::Create(ToJson(packs)).Post();
  AppPlugin::AdjustmentChanged();
}

}  // namespace Corvane::Enterprise
