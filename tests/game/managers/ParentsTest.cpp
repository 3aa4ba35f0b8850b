/*
 * Checks the limits on the year of birth by country and the choice of addresses for the legal
 * texts.
 */
#include "game/managers/LegalTermsUtility.h"
#include "game/managers/ParentalGateManager.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Test.h"

namespace ParentsTest {

using namespace Testing;
using namespace Corvane;
using namespace Corvane::World;

TEST("The youngest year that passes the gate follows the country, and the oldest is 120 years back") {
  const auto remote = MakeRemoteConfiguration();
  const auto gate = MakeShared<ParentalGateManager>(remote);
  // Each year is the last that passes, so the next one must fail. The gate outlives each new
  // configuration and must follow it: "{}" after "US" falls back to 2009 and doesn't keep 2012.
  const std::pair<const char*, int> lastYears[] = {{R"({"uD": {"cC": "US"}})", 2012},
                                                   {"{}", 2009},
                                                   {R"({"uD": {"cC": "CY"}})", 2011},
                                                   {R"({"uD": {"cC": "DE"}})", 2009}};
  for (const auto& [configuration, year] : lastYears) {
    ReceiveConfiguration(configuration);
    CHECK(gate->IsYearOfBirthCompliant(year));
    CHECK(!gate->IsYearOfBirthCompliant(year + 1));
  }
  CHECK(gate->IsYearOfBirthCompliant(1905));
  CHECK(!gate->IsYearOfBirthCompliant(1904));
}

TEST("The terms of use are in the phone's language where they are translated") {
  CHECK(LegalTermsUtility::GetEulaUrl("ar") == "https://games.corvane.example/eula/ar/");
  CHECK(LegalTermsUtility::GetEulaUrl("zh-hant").ends_with("/eula/zh-trad/"));
  // The language code is matched by case, so "zh-Hant" gets the English text where "zh-hant" gets
  // its own.
  CHECK(LegalTermsUtility::GetEulaUrl("zh-Hant").ends_with("/eula/en/"));
  CHECK(LegalTermsUtility::GetThirdPartyContentUrl().ends_with("/eula/en#third-party"));
}

}  // namespace ParentsTest
