#pragma once

#include <functional>

#include "engine/core/OrderedMap.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class BackendConfigurationManager;
class CouponRedeemWorker;
class IPreferences;
struct BackendSettings;
struct CommonBackendConfiguration;
struct Coupon;

/// Sends gift codes to the backend, as many as the remote configuration allows on one device.
class CouponManager : public SharedObject {
 public:
  static constexpr const char* RedeemedCouponCountPrefKey = "CouponManager.UsedCouponsKey";

  CouponManager(const Shared<BackendConfigurationManager>& backendConfigurationManager,
                Shared<IPreferences> preferences, const Shared<BackendSettings>& backendSettings);

  /// False before the first remote configuration.
  bool CanRedeemCoupons() const { return _redeemedCouponCount < _couponCountRedeemLimit; }
  bool CanShowCouponRedeemButton() const { return _isCouponRedeemButtonEnabled && CanRedeemCoupons(); }

  /// Calls `onCancel` when no code may be sent or no answer comes, `onError` when the backend refuses the code, and
  /// else `onFinish`. The code is counted when `onFinish` answers true. Nothing cancels a request, so the callbacks
  /// must expect their screen to be gone. A code that is on its way isn't sent again: it would count as used up. Only
  /// whoever asked last then hears of it.
  void PostRedeemCoupon(const Text& couponCode, std::function<bool(Shared<Coupon>)> onFinish,
                        std::function<void()> onCancel, std::function<void()> onError);

 private:
  struct Caller {
    std::function<bool(Shared<Coupon>)> OnFinish;
    std::function<void()> OnCancel;
    std::function<void()> OnError;
  };

  void OnBackendConfigUpdate(const Shared<CommonBackendConfiguration>& configuration);
  void Finish(const Text& couponCode, const Shared<Coupon>& coupon);
  void AddRedeemedCoupon();

  Shared<IPreferences> _preferences;
  Shared<CouponRedeemWorker> _couponRedeemWorker;
  int _redeemedCouponCount;
  int _couponCountRedeemLimit = 0;
  bool _isCouponRedeemButtonEnabled = false;
  OrderedMap<Text, Caller> _callers;  // by the code that is on its way
};

}  // namespace Corvane::Enterprise
