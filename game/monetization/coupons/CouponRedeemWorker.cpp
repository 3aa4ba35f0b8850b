/*
 * Turns a gift code into one signed request, and the answer into a coupon, a refusal or a failure.
 * Redeem collects the phone's values, builds the request on the pool, sends it and sorts the
 * answer: a coupon, null for a refused code, or an exception. PostRedeemCoupon awaits it and maps
 * these three outcomes to its callbacks. The fields are const, so requests that run side by side
 * share nothing that changes.
 */
#include "game/monetization/coupons/CouponRedeemWorker.h"

#include "engine/core/Background.h"
#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "game/platform/backend/BackendSettings.h"
#include "game/platform/http/ThreadedHttpRequest.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/util/CryptoUtils.h"
#include "game/platform/util/TimeUtils.h"
#include "game/serialization/StoreRecords.h"

namespace Corvane::Enterprise {

CouponRedeemWorker::CouponRedeemWorker(const Shared<BackendSettings>& backendSettings)
    : _restPath(backendSettings->CouponRestPath),
      _signatureMagic(backendSettings->AppSignatureMagic),
      _userAgentName(AppPlugin::GetUserAgentName()) {}

// The code is taken by value because the coroutine goes on after the call has returned, when a
// reference to the caller's text could dangle.
Task<> CouponRedeemWorker::PostRedeemCoupon(Text couponCode, std::function<void(Shared<Coupon>)> onFinish,
                                            std::function<void()> onFailure, std::function<void()> onRefusal) {
  try {
    const auto redeeming = Redeem(couponCode);
    const Shared<Coupon> coupon = co_await redeeming;
    if (coupon) {
      onFinish(coupon);
    } else if (onRefusal) {
      onRefusal();
    }
  } catch (const std::exception&) {
    if (onFailure) onFailure();
  }
}

Task<Shared<Coupon>> CouponRedeemWorker::Redeem(Text couponCode) {
  // The phone is asked on the main thread.
  const Text uid = AppPlugin::GetUid();
  const Text serverBaseUrl = AppPlugin::GetServerBaseUrl();
  const Text queryParams = AppPlugin::GetFormattedCommonQueryParams();
  const auto preparing = OnPool([=, this] {
    // ToJson adds the quotes and escapes what needs it, so AB12 gives {"id":"AB12"}.
    const std::string body = "{\"id\":" + ToJson(couponCode) + "}";
    return MakeShared<ThreadedHttpRequest>(PrepareUrl(uid, serverBaseUrl, queryParams), _userAgentName, SendTimeout,
                                           body);
  });
  const Shared<ThreadedHttpRequest> request = co_await preparing;

  const auto exchange = request->Start();
  const WebResponse response = co_await exchange;
  // Comes before the look at Error: a 404 that also carries an error text must end as a refusal,
  // not as a failure.
  if (IsRefusal(response.Status)) co_return nullptr;
  if (!response.Error.empty()) throw HttpCallException(response.Error);

  const auto coupon = MakeShared<Coupon>(FromJson<Coupon>(request->GetResponseData()));
  // The body can refuse as well: an answer with status 200 and a ResponseCode of 404 also gives
  // null.
  if (IsRefusal(coupon->ResponseCode)) co_return nullptr;
  coupon->Code = couponCode;
  co_return coupon;
}

std::string CouponRedeemWorker::PrepareUrl(const Text& uid, const Text& serverBaseUrl, const Text& queryParams) const {
  // Read once for both uses. Two readings could differ by a millisecond, and the signature would
  // then not fit the time sent as t.
  const std::string time = std::to_string(TimeUtils::GetCurrentTimeMillis());
  const std::string signature = CryptoUtils::Sha1(uid.ToString() + time + _signatureMagic);
  return Format("{0}{1}?{2}&s={3}&t={4}", serverBaseUrl, _restPath, queryParams, signature, time);
}

}  // namespace Corvane::Enterprise
