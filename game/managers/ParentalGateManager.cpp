/*
 * Keeps the lowest age accepted for the player's country and checks years of birth against it.
 * Each backend configuration that arrives sets the age again, and until one names a listed country
 * it is 16.
 */
#include "game/managers/ParentalGateManager.h"

#include "engine/core/Clock.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/bridge/AndroidPluginManager.h"
#include "game/serialization/CommonBackendConfiguration.h"

namespace Corvane::World {

ParentalGateManager::ParentalGateManager(const Shared<BackendConfigurationManager>& backendConfigurationManager) {
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(
      this, &ParentalGateManager::UpdateCurrentMinCompliantAgeOnGridChange);
}

void ParentalGateManager::UpdateCurrentMinCompliantAgeOnGridChange(
    const Shared<CommonBackendConfiguration>& newConfiguration) {
  static constexpr std::pair<const char*, int> compliantAgePerCountry[] = {
      {"US", 13}, {"PH", 13}, {"BE", 13}, {"IL", 13}, {"MK", 13}, {"CA", 13}, {"CY", 14}, {"SI", 15}, {"RO", 16}};

  // Back to 16 first, so that a country left behind, or a configuration without Ud, keeps no
  // earlier age.
  _currentMinCompliantAge = DefaultMinCompliantAge;
  if (!newConfiguration->Ud) return;
  for (const auto& [country, age] : compliantAgePerCountry) {
    if (newConfiguration->Ud->CountryCode == country) _currentMinCompliantAge = age;
  }
}

bool ParentalGateManager::IsYearOfBirthCompliant(int yearOfBirth) const {
  // In 2025 a birth year of 2008 counts as 16 and passes the default, 2009 counts as 15 and fails.
  // The 64-bit subtraction can't overflow for any int.
  const int64_t age = int64_t{Clock::GetUtcNow().ToLocalTime().GetYear()} - yearOfBirth - 1;
  return age >= _currentMinCompliantAge && age <= MaxCompliantAge;
}

void ParentalGateManager::EnterParentalMode() { AndroidPluginManager::Instance().ActivityCall("onEnterParentalMode"); }

void ParentalGateManager::ExitParentalMode() { AndroidPluginManager::Instance().ActivityCall("onExitParentalMode"); }

}  // namespace Corvane::World
