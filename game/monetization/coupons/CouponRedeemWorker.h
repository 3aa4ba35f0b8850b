#pragma once

#include <functional>

#include "engine/core/DateTime.h"
#include "engine/core/Shared.h"
#include "engine/core/Task.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

struct BackendSettings;
struct Coupon;

/// Asks the backend what a gift code is worth, with one signed request. Several may run at once.
class CouponRedeemWorker : public SharedObject {
 public:
  static constexpr TimeSpan SendTimeout = TimeSpan::FromMinutes(2);

  explicit CouponRedeemWorker(const Shared<BackendSettings>& backendSettings);

  /// Calls one of the three, later and on the main thread. An error in `onFinish` also ends in `onFailure`.
  Task<> PostRedeemCoupon(Text couponCode, std::function<void(Shared<Coupon>)> onFinish,
                          std::function<void()> onFailure, std::function<void()> onRefusal);

  /// Signed with the present time. On any thread.
  std::string PrepareUrl(const Text& uid, const Text& serverBaseUrl, const Text& queryParams) const;

 private:
  static bool IsRefusal(int code) { return code == 400 || code == 404; }

  /// None for a code that the backend refuses. Fails when there is no answer to go by.
  Task<Shared<Coupon>> Redeem(Text couponCode);

  const std::string _restPath;
  const std::string _signatureMagic;
  const Text _userAgentName;
};

}  // namespace Corvane::Enterprise
