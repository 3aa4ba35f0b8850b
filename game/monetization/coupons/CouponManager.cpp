/*
 * Checks, sends and counts gift codes. A code that passes the limit is listed in _callers and goes
 * to the worker, unless it was listed already. The answer finds its caller there, calls one
 * callback and takes the entry out, after which the same code can be sent again. The limit comes
 * from the remote configuration, the count from the preferences.
 */
#include "game/monetization/coupons/CouponManager.h"

#include "game/monetization/coupons/CouponRedeemWorker.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/serialization/CommonBackendConfiguration.h"

namespace Corvane::Enterprise {

CouponManager::CouponManager(const Shared<BackendConfigurationManager>& backendConfigurationManager,
                             Shared<IPreferences> preferences, const Shared<BackendSettings>& backendSettings)
    : _preferences(std::move(preferences)),
      _couponRedeemWorker(MakeShared<CouponRedeemWorker>(backendSettings)),
      _redeemedCouponCount(_preferences->GetInt(RedeemedCouponCountPrefKey, 0)) {
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(
      this, &CouponManager::OnBackendConfigUpdate);
}

void CouponManager::OnBackendConfigUpdate(const Shared<CommonBackendConfiguration>& configuration) {
  const Shared<Ext> ext = configuration->Ext;
  // Without Ext the limit falls to 0, which stops redeeming even if an earlier configuration
  // allowed it.
  _couponCountRedeemLimit = ext ? ext->CouponCountRedeemLimit : 0;
  _isCouponRedeemButtonEnabled = ext && ext->IsCouponRedeemButtonEnabled;
}

void CouponManager::PostRedeemCoupon(const Text& couponCode, std::function<bool(Shared<Coupon>)> onFinish,
                                     std::function<void()> onCancel, std::function<void()> onError) {
  if (!CanRedeemCoupons()) return onCancel();

  // Must be asked before Set, which lists the code in any case: asked afterwards, it would be true
  // for a new code too, and nothing would be sent.
  const bool isOnItsWay = _callers.ContainsKey(couponCode);
  _callers.Set(couponCode, {std::move(onFinish), std::move(onCancel), std::move(onError)});
  if (isOnItsWay) return;

  // The callbacks hold this reference, so the manager lives until the answer comes, even if its
  // owner has let go.
  const Shared<CouponManager> self(this);
  const auto takeCaller = [self, couponCode] {
    const Caller caller = self->_callers[couponCode];
    self->_callers.Remove(couponCode);
    return caller;
  };
  _couponRedeemWorker->PostRedeemCoupon(
      couponCode, [self, couponCode](Shared<Coupon> coupon) { self->Finish(couponCode, coupon); },
      [takeCaller] { takeCaller().OnCancel(); }, [takeCaller] { takeCaller().OnError(); });
}

/// An error in OnFinish leaves the caller listed, so that it hears of the failure.
void CouponManager::Finish(const Text& couponCode, const Shared<Coupon>& coupon) {
  const Caller caller = _callers[couponCode];
  if (caller.OnFinish(coupon)) AddRedeemedCoupon();
  // Removed only after OnFinish: the worker turns an exception from it into its failure callback,
  // and takeCaller then needs this entry to reach OnCancel.
  _callers.Remove(couponCode);
}

void CouponManager::AddRedeemedCoupon() {
  // Saved at once, since a lost count would allow the device more codes than the limit.
  _preferences->Set(RedeemedCouponCountPrefKey, ++_redeemedCouponCount);
  _preferences->Save();
}

}  // namespace Corvane::Enterprise
