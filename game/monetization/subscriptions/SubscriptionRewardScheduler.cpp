/*
 * Keeps one subscription record as JSON in the preferences, with separate keys for the open
 * purchase, the open refund and an outdated expiry date. The server's configuration supplies the
 * expiry, and SubscriptionManager asks here whether it has ended and how many days are owed. It
 * must report each award through SubscriptionAwarded, because the next count starts from that
 * date.
 */
#include "game/monetization/subscriptions/SubscriptionRewardScheduler.h"

#include "engine/core/Clock.h"
#include "engine/json/Json.h"
#include "game/log/CvLog.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/serialization/CommonBackendConfiguration.h"

namespace Corvane::Enterprise {

SubscriptionRewardScheduler::SubscriptionRewardScheduler(
    Shared<IPreferences> preferences, const Shared<BackendConfigurationManager>& backendConfigurationManager)
    : _preferences(std::move(preferences)) {
  // Must come before the registration, whose handler may run at once and save the state: an empty
  // one would overwrite the stored subscription.
  LoadOrCreatePreferences();
  _lastKnownExpiryDate = _state.ExpiryDate;
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(
      this, &SubscriptionRewardScheduler::OnBackendConfigUpdate);
  _isNamedSinceExpiry = false;  // that one was kept from an earlier run
}

DateTime SubscriptionRewardScheduler::GetToday() { return Clock::GetUtcNow().ToLocalTime().GetDate(); }

void SubscriptionRewardScheduler::LoadOrCreatePreferences() {
  const Text json = _preferences->GetString(SubscriptionPreferencesKey, nullptr);
  if (json.IsNullOrEmpty()) return;
  try {
    if (const auto stored = FromJson<Shared<SubscriptionPreferences>>(*json)) _state = *stored;
  } catch (const Error&) {
    CvLog::Report.NotifyException(std::current_exception());
  }
}

void SubscriptionRewardScheduler::Save() {
  _preferences->Set(SubscriptionPreferencesKey, Text(ToJson(_state)));
  _preferences->Save();
}

void SubscriptionRewardScheduler::OnBackendConfigUpdate(const Shared<CommonBackendConfiguration>& configuration) {
  const Shared<PurchaseInfo> info = configuration->Ud ? configuration->Ud->PurchaseInfo : nullptr;
  if (!info || info->SubscriptionStatus.IsNullOrEmpty()) return;
  if (info->SubscriptionExpiryDate <= 0) return;  // not reported

  const DateTime expiryDate = DateTime::FromUnixMilliseconds(info->SubscriptionExpiryDate);
  if (expiryDate > Clock::GetUtcNow()) {
    // Suppose a purchase on 10 May while the server still names 1 May. That date is marked
    // outdated and skipped below, so it can't end the new subscription. A date in the future lifts
    // the mark.
    _preferences->Remove(OutdatedExpiryDateKey);  // it may only have looked so to a clock that was ahead
  } else if (expiryDate <= _lastPurchase) {
    _preferences->Set(OutdatedExpiryDateKey, expiryDate);
  }
  if (expiryDate == _preferences->GetDateTime(OutdatedExpiryDateKey, DateTime::MinValue())) return;

  _state.ExpiryDate = _lastKnownExpiryDate = expiryDate;
  _isRenewed = info->SubscriptionStatus == "AUTO_RENEWAL_ON";
  // Reads the expiry date set just above. If 1 May is named on 2 May this is true, and even a
  // renewing subscription has ended; named on 1 May it is false, as that day is still paid for.
  _isNamedSinceExpiry = IsExpired(GetToday());
  Save();
}

void SubscriptionRewardScheduler::SubscriptionActivated(const Text& id) {
  _state.ExpiredSubscriptionId = nullptr;
  _state.ActiveSubscriptionId = id;
  // A refund still open from before would let EndIfRefunded end the subscription that starts now.
  _preferences->Remove(OpenRefundKey);
  // Makes CalculateRewardDays grant one day for the first award.
  _state.LastAwardedDate = DateTime::MinValue();
  Save();
}

void SubscriptionRewardScheduler::SubscriptionAwarded(DateTime date) {
  _state.LastAwardedDate = date;
  Save();
}

void SubscriptionRewardScheduler::ExpireSubscription() {
  if (!IsSubscriptionActive()) return;
  // Resets the rest of the record too, the expiry date included. HasDaysToCome therefore relies on
  // _lastKnownExpiryDate, which is left alone.
  _state = {.ExpiredSubscriptionId = _state.ActiveSubscriptionId};
  Save();
}

void SubscriptionRewardScheduler::ClearExpiredSubscription() {
  _state.ExpiredSubscriptionId = nullptr;
  Save();
}

void SubscriptionRewardScheduler::SaveFlag(const char* key, bool value) {
  _preferences->Set(key, value);
  _preferences->Save();
}

void SubscriptionRewardScheduler::SetIsPurchaseOpen(bool value) { SaveFlag(OpenPurchaseKey, value); }

bool SubscriptionRewardScheduler::IsPurchaseOpen() const { return _preferences->GetBool(OpenPurchaseKey, false); }

void SubscriptionRewardScheduler::SetIsRefundOpen(bool value) { SaveFlag(OpenRefundKey, value); }

bool SubscriptionRewardScheduler::IsRefundOpen() const { return _preferences->GetBool(OpenRefundKey, false); }

void SubscriptionRewardScheduler::ForgetPastExpiryDate() {
  // Set even when there is no date to forget, so that OnBackendConfigUpdate can recognise an older
  // date that arrives later.
  _lastPurchase = Clock::GetUtcNow();
  if (_lastKnownExpiryDate == DateTime::MinValue() || _lastKnownExpiryDate > Clock::GetUtcNow()) return;
  _preferences->Set(OutdatedExpiryDateKey, _lastKnownExpiryDate);
  _state.ExpiryDate = _lastKnownExpiryDate = DateTime::MinValue();
  Save();
}

DateTime SubscriptionRewardScheduler::GetExpiryDate(DateTime today) const {
  // Tomorrow is later than today, so IsExpired stays false while no date is known.
  if (_state.ExpiryDate == DateTime::MinValue()) return today.AddDays(1);
  return _state.ExpiryDate.ToLocalTime().GetDate();
}

bool SubscriptionRewardScheduler::HasDaysToCome() const {
  return _lastKnownExpiryDate != DateTime::MinValue() && GetToday() <= _lastKnownExpiryDate.ToLocalTime().GetDate();
}

bool SubscriptionRewardScheduler::HasPendingExpiredRewards() const {
  return HasEnded() && GetExpiryDate(GetToday()) > _state.LastAwardedDate;
}

int SubscriptionRewardScheduler::CalculateRewardDays() const {
  if (_state.LastAwardedDate == DateTime::MinValue()) return 1;

  const DateTime today = GetToday();
  // A second look on the same day, or a clock set back, adds nothing.
  if (today <= _state.LastAwardedDate) return 0;
  // Last award 1 May, expiry 5 May, today 8 May: once ended, this gives 4 days, not 7.
  const DateTime end = HasPendingExpiredRewards() ? GetExpiryDate(today) : today;
  return (end - _state.LastAwardedDate).GetDays();
}

}  // namespace Corvane::Enterprise
