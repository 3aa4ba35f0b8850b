/*
 * Reads what the server sends, settings and purchase data, into the types that use it, and checks
 * defaults, refusals and the written form. Several types read the same document, each with its own
 * selection of sections, so a section that one type doesn't know is passed over by it without
 * being checked. Values are read from short inline documents, and whole records are compared with
 * a file of examples.
 */
#include "game/data/remote/BackendConfigurationObject.h"
#include "game/data/remote/RemoteConfiguration.h"
#include "game/serialization/CommonBackendConfiguration.h"
#include "tests/support/RecordForms.h"
#include "tests/support/Templates.h"

namespace Corvane::World::RemoteConfigurationTest {

using namespace Testing;

TEST("What the server and the store send to the game comes back byte for byte") {
  CheckRecordsComeBack("tests/game/data/game-records.json");
}

TEST("The game, the framework and the settings each take their own from one document") {
  // One document carries sections for all three readers below. They share the keys "cq" and "uD"
  // but take different members from under them.
  const char* document = R"({
    "cq": {"mpbc": {"masterPopupConfigurations": [{"_type": 2}]}, "onboardingFlowABTest": {"flowId": "short"},
           "sceneLockingConfigurations": {"_lockedSceneIapConfigurations": [{"_lockConfig": "Free"}]}},
    "uD": {"cC": "NZ", "pI": {"sED": 1767268800000, "nOSP": 2}}})";

  const auto game = FromJson<BackendConfiguration>(document);
  CHECK(game._configQ->_sceneLockingConfigurations->_lockedSceneIapConfigurations[0]->_lockConfig == LockConfig::Free);
  // A section that the document doesn't have stays null instead of becoming an object with
  // defaults.
  CHECK(game._configQ->_iapConfiguration == nullptr);
  CHECK(game._uD->_purchaseInfo->_numberOfSubscriptionPurchases == 2);

  const auto framework = FromJson<CommonBackendConfiguration>(document);
  CHECK(framework._configQ->_masterPopupBackendConfiguration->_masterPopupConfigurations[0]->_type ==
        MasterPopupType::RateThisApp);
  CHECK(framework.Ud->PurchaseInfo->SubscriptionExpiryDate == 1767268800000);
  CHECK((framework.Ext == nullptr && framework.ActiveBqEventGroups.IsNull()));

  CHECK(FromJson<RemoteConfiguration>(document).ConfigurationsContainer->OnboardingFlowAbTest->FlowId == "short");
}

TEST("One wrong value fails the whole document, but only for those who read its section") {
  // The id is given as text, which CommonBackendConfiguration rejects. BackendConfiguration reads
  // "cq" from the same text without trouble, because it doesn't look into "pc".
  const char* wrongPromotion = R"({"cq":{},"pc":{"gWC":{"o":[{"id":"7"}]}}})";
  CHECK_THROWS_AS(FromJson<CommonBackendConfiguration>(wrongPromotion), JsonError);
  CHECK(FromJson<BackendConfiguration>(wrongPromotion)._configQ);
}

TEST("The default configuration is authored in the server's form") {
  // The asset uses the same short keys as the server, so a configuration can be moved from one to
  // the other unchanged.
  const auto authored = ReadAsset<BackendConfigurationObject>(
      R"({"is": "BackendConfigurationObject", "_backendConfiguration": {"cq": {"rvc": {"sc": {"dC": 3}}}}})");
  CHECK(authored->GetBackendConfiguration()->_configQ->_rewardedVideoConfiguration->_sceneConfig->_dailyCap == 3);
}

TEST("An empty section keeps its defaults") {
  // Each type is read from an empty object and written again, so the text shows the values its
  // members start with. Not all start alike: several test groups begin as "A", but the one for
  // prices begins as null.
  const std::pair<const char*, const char*> cases[] = {
      {"IapRotationConfiguration", R"({"amountOfIapsInRotation":10,"rotationIapSuffixes":null})"},
      {"WelcomeAndHesitantOfferConfiguration", R"({"welcomeOfferEnabled":true,"hesitantPlayersOfferEnabled":true})"},
      {"LimitedTimeGiftConfiguration", R"({"_availableLimitedTimeGifts":[]})"},
      {"CoverPageAbTestConfiguration", R"({"coverPageGroup":"A"})"},
      {"SubscriptionAbTestConfiguration", R"({"subscriptionAbTestType":"A"})"},
      {"ProgressionAbTestConfiguration", R"({"progressionAbTestType":"A"})"},
      {"BundlesInSceneAbTestConfiguration", R"({"bundlesInSceneAbTestType":"A"})"},
      {"IapPricesAbTestConfiguration", R"({"iapPricesAbTestType":null})"},
      {"WorldUserEntity", R"({"cVs":{},"rId":null,"fCT":0,"lST":0,"mSIA":0})"},
  };
  for (const auto& [type, json] : cases) CHECK(Rewritten(type, "{}") == json);
}

TEST("A timed offer has a start only in UTC with milliseconds") {
  IapOfferConfiguration offer{._isTimerEnabled = true, ._offerStartDate = "2024-03-01T09:30:00.250Z"};
  DateTime start;
  CHECK(offer.GetOfferStartDateTimeUtc(start));
  // The 250 milliseconds come back as seven digits, since the time is kept in ticks of 100
  // nanoseconds.
  CHECK(start.ToString() == "2024-03-01T09:30:00.2500000Z");

  offer._isTimerEnabled = false;
  CHECK(!offer.GetOfferStartDateTimeUtc(start));
  // The variable held a valid start from the check before, so a refusal also resets it to the
  // default time.
  CHECK(start == DateTime());

  offer._isTimerEnabled = true;
  // With the timer on again, only the text can be the reason for refusal: no milliseconds, no Z, a
  // month 13, empty, and null.
  for (Text wrong : {"2024-03-01T09:30:00Z", "2024-03-01T09:30:00.250", "2024-13-01T09:30:00.250Z", "", {}}) {
    offer._offerStartDate = wrong;
    CHECK(!offer.GetOfferStartDateTimeUtc(start));
  }
}

TEST("A localized text falls back to English only for locales that it doesn't know") {
  const auto texts = FromJson<LocalizedStringConfiguration>(R"({"en":"english","zh":"simple","zh_TW":"traditional"})");
  // Keys are matched to the letter, so "zh_TW" is found, while "zh-TW" and "ZH" count as unknown
  // and get English. "de" is known but has no text here, and that gives null instead of English.
  const std::pair<Text, Text> cases[] = {{"zh", "simple"},  {"zh_TW", "traditional"}, {"zh-TW", "english"},
                                         {"ZH", "english"}, {nullptr, "english"},     {"de", nullptr}};
  for (const auto& [locale, text] : cases) CHECK(texts.GetStringForLocale(locale) == text);
}

}  // namespace Corvane::World::RemoteConfigurationTest
