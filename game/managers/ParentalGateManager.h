#pragma once

#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {
class BackendConfigurationManager;
struct CommonBackendConfiguration;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

/// Knows how old one must be in this country to pass for a parent, and tells the phone while a parent has the game.
class ParentalGateManager : public SharedObject {
 public:
  explicit ParentalGateManager(const Shared<BackendConfigurationManager>& backendConfigurationManager);

  /// This year's birthday is taken to be still to come.
  bool IsYearOfBirthCompliant(int yearOfBirth) const;

  void EnterParentalMode();
  void ExitParentalMode();

 private:
  static constexpr int DefaultMinCompliantAge = 16;
  static constexpr int MaxCompliantAge = 120;

  void UpdateCurrentMinCompliantAgeOnGridChange(const Shared<CommonBackendConfiguration>& newConfiguration);

  int _currentMinCompliantAge = DefaultMinCompliantAge;
};

}  // namespace Corvane::World
