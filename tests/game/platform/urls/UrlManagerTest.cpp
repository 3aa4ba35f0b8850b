/*
 * Checks the web addresses that UrlManager hands out. Publish sets what the phone reports as store
 * group, publisher and query; a UrlManager is then built from a remote configuration, a language
 * and a page name, and its getters are compared with the expected addresses. The tests differ in
 * what changes while the manager lives: nothing, the phone's parameters, or the remote
 * configuration.
 */
#include "game/platform/urls/UrlData.h"
#include "game/platform/urls/UrlManager.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise::UrlManagerTest {

using namespace Testing;

// Publishing is reset before the new values are defined, so a test can call this again while a
// UrlManager is alive and change what the phone reports.
void Publish(const char* storeGroup, const char* publisher, const char* query = "") {
  Publishing::Reset();
  const Shared<Native::Service> phone = Native::Phone::Get().GetActivity();
  phone->DefineConstant("getStoreGroup", storeGroup);
  phone->DefineConstant("getPublisherId", publisher);
  phone->DefineConstant("getWebQueryParamsString", query);
}

TEST("The licence and the privacy policy follow store, publisher and language") {
  const std::string games = "https://games.corvane.example/";
  const std::string china = "https://china.corvane.example/";
  const std::string lunaris = "https://www.lunaris.example/";
  // Each page treats the language in its own way: for "nl" the licence falls back to "en" while
  // the privacy page keeps "nl". The "ostrel" rows show that the store counts too: with "bemobi"
  // and "ghuawei" only the licence moves to the Chinese host, with "chinageneral" both pages do.
  // "pinemark" in that same store stays on the games host.
  const struct {
    const char* Store;
    const char* Publisher;
    const char* Language;
    std::string Eula;
    std::string Privacy;
  } cases[] = {
      {"googleplay", "corvane", "de", games + "eula/de", games + "privacy-policy-games/de"},
      {"googleplay", "corvane", "nl", games + "eula/en", games + "privacy-policy-games/nl"},
      {"googleplay", "corvane", "zh-hant", games + "eula/zh-trad", games + "privacy-policy-games/zh-hant"},
      {"amazon", "lunaris", "fr", lunaris + "eula/fr", lunaris + "privacy"},
      {"bemobi", "ostrel", "zh", china + "customs-privacy/eula/zh", games + "privacy-policy-games/zh"},
      {"ghuawei", "ostrel", "zh", china + "eula/zh", games + "privacy-policy-games/zh"},
      {"chinageneral", "pinemark", "zh", games + "customs-privacy/eula/zh", games + "privacy-policy-games/zh"},
      {"chinageneral", "ostrel", "zh-hant", china + "customs-privacy/eula-cv-ostrel/zh",
       china + "customs-privacy/cv-ostrel-privacypolicy/zh"},
      {"chinageneral", "ostrel", "zh-hans", china + "customs-privacy/eula-cv-ostrel/en",
       china + "customs-privacy/cv-ostrel-privacypolicy/en"},
  };
  for (const auto& [store, publisher, language, eula, privacy] : cases) {
    Publish(store, publisher);
    const UrlManager urls(MakeRemoteConfiguration(), language, nullptr);
    CHECK(urls.GetEula() == eula);
    CHECK(urls.GetPrivacyPolicy() == privacy);
  }

  // Capitals are accepted before the hyphen ("ZH-hk") but not after it ("zh-TW", "zh-Hant").
  for (const char* code : {"zh-hant", "ZH-hk"}) CHECK(UrlData::IsTraditionalChinese(code));
  for (const char* code : {"zh", "zh-TW", "zh-Hant", "tw"}) CHECK(!UrlData::IsTraditionalChinese(code));
}

TEST("The legal pages take the phone's parameters as they are now, the support page as they were") {
  Publish("amazon", "corvane", "v=1");
  const UrlManager urls(MakeRemoteConfiguration(), "zh-tw", "rewards");
  // Store and publisher stay the same, so a difference below can come only from the query. The
  // licence is put together on each call and shows v=2; the support address still carries the v=1
  // from before the manager was built.
  Publish("amazon", "corvane", "v=2");
  CHECK(urls.GetEula() == "https://games.corvane.example/eula/en?v=2");
  CHECK(urls.GetGameSupport() ==
        "https://games.corvane.example/customs-privacy/support?t=game&g=KLW+World&p=android&v=1");
  CHECK(urls.GetProbabilities() == "https://games.corvane.example/rewards/zh-trad");
}

TEST("The remote configuration replaces addresses for good, but its own links only while it has them") {
  const auto configuration = MakeRemoteConfiguration(
      R"({"pCURL":"coppa","pGURL":"gdpr","cD":{"fGU":"guide"},"pC":{"pPU":"privacy","iBANU":"ads"},)"
      R"("ext":{"gE":{"dpURL":"odds"}}})");
  const UrlManager urls(configuration, "en", nullptr);
  CHECK((urls.GetPrivoCoppa() == "coppa" && urls.GetPrivoGdpr() == "gdpr" && urls.GetFamilyGuide() == "guide"));

  // The first answer has the keys with empty values or empty objects, the second has no keys at
  // all; both must count as "not given".
  for (const char* json : {R"({"pCURL":"","cD":{},"pC":{"pPU":""},"ext":{}})", "{}"}) {
    ReceiveConfiguration(json);
    CHECK((!urls.GetPrivoCoppa() && !urls.GetPrivoGdpr() && !urls.GetFamilyGuide()));
    // Joined into one string, the three addresses show that the values from the first
    // configuration outlast both empty ones.
    CHECK(urls.GetPrivacyPolicy() + urls.GetInterestBasedAds() + urls.GetProbabilities() == "privacyadsodds");
  }
}

}  // namespace Corvane::Enterprise::UrlManagerTest
