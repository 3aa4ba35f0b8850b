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
  _couponCountRedeemLimit = ext ? ext->CouponCountRedeemLimit : 0;
  _isCouponRedeemButtonEnabled = ext && ext->IsCouponRedeemButtonEnabled;
}

void CouponManager::PostRedeemCoupon(const Text& couponCode, std::function<bool(Shared<Coupon>)> onFinish,
                                     std::function<void()> onCancel, std::function<void()> onError) {
  if (!CanRedeemCoupons()) {
    if (onCancel) onCancel();
    return;
  }

  const auto countIfAccepted = [self = Shared<CouponManager>(this), onFinish](Shared<Coupon> coupon) {
    if (onFinish && onFinish(coupon)) self->AddRedeemedCoupon();
  };
  _couponRedeemWorker->PostRedeemCoupon(couponCode, countIfAccepted, std::move(onCancel), std::move(onError));
}

void CouponManager::AddRedeemedCoupon() {
  _preferences->Set(RedeemedCouponCountPrefKey, ++_redeemedCouponCount);
  _preferences->Save();
}

}  // namespace Corvane::Enterprise
