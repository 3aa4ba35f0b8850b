#pragma once

#include "engine/core/Shared.h"
#include "game/serialization/StoreRecords.h"

namespace Corvane::Enterprise {

class BackendConfigurationManager;
class IPreferences;
struct CommonBackendConfiguration;

/// Keeps the subscription's state in the preferences, and reckons its dates. All days are local calendar days.
class SubscriptionRewardScheduler : public SharedObject {
 public:
  static constexpr const char* SubscriptionPreferencesKey = "SubscriptionRewardScheduler.Preferences";
  static constexpr const char* OutdatedExpiryDateKey = "SubscriptionRewardScheduler.OutdatedExpiryDate";
  static constexpr const char* OpenPurchaseKey = "SubscriptionRewardScheduler.OpenPurchase";
  static constexpr const char* OpenRefundKey = "SubscriptionRewardScheduler.OpenRefund";

  SubscriptionRewardScheduler(Shared<IPreferences> preferences,
                              const Shared<BackendConfigurationManager>& backendConfigurationManager);

  static DateTime GetToday();

  bool IsSubscriptionActive() const { return !_state.ActiveSubscriptionId.IsNull(); }
  Text GetActiveSubscription() const { return _state.ActiveSubscriptionId; }
  /// The one that has run out, and that days still to come would bring back.
  Text GetExpiredSubscription() const { return _state.ExpiredSubscriptionId; }

  // Each saves.
  void SubscriptionActivated(const Text& id);
  void SubscriptionAwarded(DateTime date);
  void ExpireSubscription();
  void ClearExpiredSubscription();
  void SetIsPurchaseOpen(bool value);
  void SetIsRefundOpen(bool value);
  /// For a new purchase. A date that has passed was the earlier subscription's; the remote configuration goes on naming
  /// it until the server has heard of the purchase, and is not believed.
  void ForgetPastExpiryDate();

  /// Whether a purchase was started, perhaps in an earlier run, and the store hasn't said yet how it ended.
  bool IsPurchaseOpen() const;
  /// Whether a month was refunded, and the store hasn't said since whether the subscription lasts.
  bool IsRefundOpen() const;
  /// The last day that is paid for. While the server has named none, that is always tomorrow.
  DateTime GetExpiryDate(DateTime today) const;
  bool IsExpired(DateTime today) const { return today > GetExpiryDate(today); }
  /// Whether the date has passed and still stands: the server had said that no month follows, or has named it since.
  /// Until then it may only be out of date.
  bool HasEnded() const { return IsExpired(GetToday()) && (!_isRenewed || _isNamedSinceExpiry); }
  /// Whether the server names a date that hasn't passed.
  bool HasDaysToCome() const;
  /// Whether days before the expiry were never counted.
  bool HasPendingExpiredRewards() const;
  /// The days since the last award, up to the expiry; the first award is of one day.
  int CalculateRewardDays() const;

 private:
  void LoadOrCreatePreferences();
  void Save();
  void SaveFlag(const char* key, bool value);
  void OnBackendConfigUpdate(const Shared<CommonBackendConfiguration>& configuration);

  Shared<IPreferences> _preferences;
  SubscriptionPreferences _state;
  DateTime _lastKnownExpiryDate;  // unlike the stored one, it outlasts the expiry
  DateTime _lastPurchase;         // of this run
  bool _isRenewed = true;
  bool _isNamedSinceExpiry = false;
};

}  // namespace Corvane::Enterprise
