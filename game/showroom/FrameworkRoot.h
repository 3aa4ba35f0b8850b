#pragma once

#include "engine/core/Shared.h"
#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::Enterprise {
class AppSession;
class AppTiming;
class BackendConfigurationManager;
class BigQueryManager;
class ComplianceManager;
class DeviceManager;
class IPreferences;
class UrlManager;
class UserSupportManager;
struct CommonBackendConfiguration;
template <class U>
class PersistenceManager;
}  // namespace Corvane::Enterprise

namespace Corvane::World {
class GalleryPermissionManager;
class GameAntiAddictionManager;
class MicrophonePermissionManager;
struct WorldUserEntity;
}  // namespace Corvane::World

namespace Corvane::Showroom {

/// Makes the framework's services in the order of the game's start, keeps them across scenes, and passes pauses and
/// frames on to them. What they store lies in collections of the showroom, apart from the game's.
class FrameworkRoot : public Component {
 public:
  Shared<Enterprise::BackendConfigurationManager> Configuration;
  Shared<Enterprise::BigQueryManager> Analytics;
  Shared<Enterprise::IPreferences> Preferences;
  Shared<Enterprise::AppTiming> Timing;
  Shared<Enterprise::AppSession> Session;
  Shared<Enterprise::PersistenceManager<World::WorldUserEntity>> Persistence;
  Shared<Enterprise::ComplianceManager> Compliance;
  Shared<World::GameAntiAddictionManager> PlayTimeLimits;
  Shared<Enterprise::DeviceManager> Device;
  Shared<Enterprise::UrlManager> Urls;
  Shared<World::GalleryPermissionManager> Gallery;
  Shared<World::MicrophonePermissionManager> Microphone;
  Shared<Enterprise::UserSupportManager> Support;

  /// The one of this run, made at the first call.
  static Ref<FrameworkRoot> Start();

  /// A fresh remote configuration, as a message alone, so that the phone doesn't keep it for the game.
  static void SendConfiguration(const std::string& json);

  /// The last that could be read, or none.
  Shared<Enterprise::CommonBackendConfiguration> GetLastConfiguration() const { return _lastConfiguration; }

 protected:
  void Update() override;
  void ApplicationPaused(bool isPaused) override;

 private:
  void MakeFrameworkServices();
  void MakeGameServices();

  Shared<Enterprise::CommonBackendConfiguration> _lastConfiguration;

  FIELDS(Component)
};

}  // namespace Corvane::Showroom
