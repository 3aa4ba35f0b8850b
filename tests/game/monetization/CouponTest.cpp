/*
 * Redeems gift codes through a real CouponManager against a local server. The fixture serves one
 * prepared answer, posts a code and turns whichever callback comes into a string. The first test
 * reads back the request to check its escaping and signature. The second follows the stored count
 * through refusals, failures, a new manager and changed limits.
 */
#include <regex>

#include "engine/core/Format.h"
#include "game/monetization/coupons/CouponManager.h"
#include "game/platform/backend/BackendSettings.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/util/CryptoUtils.h"
#include "game/serialization/StoreRecords.h"
#include "tests/support/LocalServer.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise::CouponTest {

using namespace Testing;

struct Backend {
  // The members, the manager among them, are made before this body runs, so the manager has to
  // read these constants when it sends, not when it is built.
  Backend() {
    const auto activity = Native::Phone::Get().GetActivity();
    activity->DefineConstant("getUid", Text("u-1"));
    activity->DefineConstant("getServerBaseUrl", Text(Server.GetUrl("/api")));
    activity->DefineConstant("getCommonQueryParamsString", Text("v=1"));
  }

  // Every manager shares the same preferences and configuration, so a second one stands for the
  // next start of the app. The text "magic" is the last part of what gets signed.
  Shared<CouponManager> MakeManager() const {
    return MakeShared<CouponManager>(Configuration, Stored, MakeShared<BackendSettings>("magic"));
  }

  /// What the caller hears.
  std::string Redeem(const Text& code, LocalServer::Answer answer, bool isAccepted = true) {
    // Outcomes are appended, so a second callback would show in the result.
    Server.Serve("/api/rest/coupons/v2/users/", answer);
    std::string heard;
    const auto onFinish = [&](Shared<Coupon> coupon) {
      heard += Format("{0} {1} {2}", coupon->Code, coupon->ResponseCode, coupon->Rewards.First()->Value);
      return isAccepted;
    };
    Coupons->PostRedeemCoupon(
        code, onFinish, [&] { heard += "cancel"; }, [&] { heard += "error"; });
    // The callbacks write to the local string, so the answer has to arrive within these frames.
    Step(10);
    return heard;
  }

  int GetCount() const { return Stored->GetInt(CouponManager::RedeemedCouponCountPrefKey, 0); }

  LocalServer Server;
  // Declared with Stored before Coupons, whose initializer needs both. The limit is cUL.
  Shared<BackendConfigurationManager> Configuration = MakeRemoteConfiguration(R"({"ext":{"cUL":2,"rCE":true}})");
  Shared<Preferences> Stored = MakeShared<Preferences>("coupons");
  Shared<CouponManager> Coupons = MakeManager();
};

const LocalServer::Answer Hat{R"({"responseCode":200,"pRs":[{"t":"ITEM","v":"hat"}]})"};

TEST("A gift code goes out signed with the time that it names") {
  Backend backend;
  // The answer holds no code, so the one heard comes from the request; its quote tests the
  // escaping.
  CHECK(backend.Redeem("A\"B", Hat) == "A\"B 200 hat");

  const LocalServer::Request request = backend.Server.GetRequests().at(0);
  CHECK(request.Method == "POST");
  CHECK(request.Body == R"({"id":"A\"B"})");
  std::smatch query;
  // The time is in milliseconds and its last five digits are free, which allows 100 seconds from
  // the test clock's start.
  REQUIRE(std::regex_search(request.Target, query, std::regex(R"(/users/\?v=1&s=(\w+)&t=(17672688\d{5})$)")));
  // Signed are the user id, the very time in the query, and the key, in that order.
  CHECK(query.str(1) == CryptoUtils::Sha1("u-1" + query.str(2) + "magic"));
}

TEST("Only a code that the server and the caller accept is counted, up to the limit and across starts") {
  Backend backend;
  // A refusal may stand in the body or be the HTTP status; both end in "error".
  const LocalServer::Answer refusals[] = {{R"({"responseCode":404})"}, {R"({"responseCode":400})"}, {"", 404}};
  for (const LocalServer::Answer& answer : refusals) CHECK_MESSAGE(backend.Redeem("X", answer) == "error", answer.Body);
  const LocalServer::Answer failures[] = {
      {"null"}, {"<html>"}, {Hat.Body, 500}, {R"({"responseCode":200})"}};  // the caller fails, for want of rewards
  for (const LocalServer::Answer& answer : failures)
    CHECK_MESSAGE(backend.Redeem("X", answer) == "cancel", answer.Body);
  // A 409 with rewards still reaches the caller, whose false keeps it from being counted.
  CHECK(backend.Redeem("X", {R"({"responseCode":409,"pRs":[{"v":"hat"}]})"}, false) == "X 409 hat");
  CHECK(backend.GetCount() == 0);

  backend.Redeem("X", Hat);
  // The count of 1 must come from the preferences; it is below the limit of 2, and Y reaches it.
  backend.Coupons = backend.MakeManager();
  CHECK(backend.Coupons->CanShowCouponRedeemButton());
  backend.Redeem("Y", Hat);
  CHECK(!backend.Coupons->CanShowCouponRedeemButton());
  CHECK(backend.Redeem("Z", Hat) == "cancel");

  // With 2 of 3 used, codes can be redeemed again, but without rCE the button stays hidden.
  // Without a limit, nothing can be redeemed.
  ReceiveConfiguration(R"({"ext":{"cUL":3}})");
  CHECK((backend.Coupons->CanRedeemCoupons() && !backend.Coupons->CanShowCouponRedeemButton()));
  ReceiveConfiguration("{}");
  CHECK(backend.Redeem("Z", Hat) == "cancel");
}

}  // namespace Corvane::Enterprise::CouponTest
