/*
 * Builds one set of platform and game services on an object that outlives scene changes, then
 * passes frames and pauses on to the lifecycle handler. Start answers a root that is already
 * running, or builds one in a fixed order: the platform context, the framework services, the game
 * services and last the flow of messages. The game services take the configuration and preferences
 * made in the step before, so the two steps can't change places.
 */
#include "game/showroom/FrameworkRoot.h"

#include "engine/scene/Scene.h"
#include "game/data/saved/WorldUserEntity.h"
#include "game/platform/backend/BackendSettings.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/compliance/AntiAddictionManager.h"
#include "game/platform/compliance/ComplianceManager.h"
#include "game/platform/compliance/UserSupportManager.h"
#include "game/platform/events/BigQueryManager.h"
#include "game/platform/hardware/DeviceManager.h"
#include "game/platform/permissions/GamePermissions.h"
#include "game/platform/persistence/PersistenceManager.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/timing/AppSession.h"
#include "game/platform/timing/AppTiming.h"
#include "game/platform/urls/UrlManager.h"
#include "game/serialization/CommonBackendConfiguration.h"
#include "native/Phone.h"

namespace Corvane::Showroom {

Ref<FrameworkRoot> FrameworkRoot::Start() {
  if (const Ref<FrameworkRoot> running = Scene::FindComponent<FrameworkRoot>()) return running;

  const Ref<SceneObject> owner = SceneObject::Create("FrameworkRoot");
  owner->KeepAcrossScenes();
  const Ref<FrameworkRoot> root = owner->AddComponent<FrameworkRoot>();
  // Init comes before the plug-in getters that both Make methods call. Messages start after them,
  // when the callbacks are in place.
  Enterprise::NativePlatformContext::Init();
  root->MakeFrameworkServices();
  root->MakeGameServices();
  Enterprise::NativePlatformContext::StartSendingMessages();
  return root;
}

void FrameworkRoot::SendConfiguration(const std::string& json) {
  // The JSON goes in under the name of a download message, so it takes the path of messages
  // instead of a direct call to Configuration.
  Native::Phone::Get().Send("_OnFreshGridDataDownload", json);
}

void FrameworkRoot::MakeFrameworkServices() {
  using namespace World;
  using Phone = NativePlatformContext;

  const auto settings = MakeShared<BackendSettings>(BackendSettings::OfThisStart());
  // Each service is made after those it is given: Analytics needs Configuration, and Session needs
  // Timing, Preferences and Analytics. Moving one up would hand it an empty pointer.
  Configuration = MakeShared<BackendConfigurationManager>(Phone::GetGridPlugin(), settings);
  Analytics = MakeShared<BigQueryManager>(Phone::GetBigQueryPlugin(), Configuration);
  Configuration->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(
      this, [this](Shared<CommonBackendConfiguration> configuration) { _lastConfiguration = configuration; });

  Preferences = MakeShared<Enterprise::Preferences>("showroom.framework");
  Timing = MakeShared<AppTiming>(Preferences);
  Session = MakeShared<AppSession>(Timing, Preferences, Analytics);
  // The entity's manager gets a collection of its own besides the shared "showroom.framework".
  Persistence = MakeShared<PersistenceManager<WorldUserEntity>>(
      Configuration, Preferences, Phone::GetICloudPlugin(), nullptr, settings, Timing, PersistenceType::Disk,
      MakeShared<Enterprise::Preferences>("showroom.persistence"), /*usesMultiSlotSaving=*/false);

  Compliance = MakeShared<ComplianceManager>(Phone::GetCompliancePlugin(), Preferences);
  // The callback reads the member Compliance, which is already set here, so it may also run at
  // once.
  Compliance->RegisterAndTriggerPreferenceCollectionReadyDelegate(
      [this] { Compliance->CollectUserCompliancePreferences(); });
  PlayTimeLimits = MakeShared<GameAntiAddictionManager>(Phone::GetAntiAddictionPlugin());
  Device = MakeShared<DeviceManager>();
}

void FrameworkRoot::MakeGameServices() {
  using namespace World;

  Urls = MakeShared<UrlManager>(Configuration, AppPlugin::GetAppLanguage(), nullptr);
  // Gallery and Microphone share this one manager; the root itself keeps no pointer to it.
  const auto permissions = MakeShared<PermissionManager>(Preferences, NativePlatformContext::GetPermissionPlugin());
  Gallery = MakeShared<GalleryPermissionManager>(permissions);
  Microphone = MakeShared<MicrophonePermissionManager>(permissions);
  Support = MakeShared<UserSupportManager>(NativePlatformContext::GetUserSupportPlugin());
}

void FrameworkRoot::Update() { Enterprise::LifecycleEventHandler::TriggerOnUpdateActions(); }

void FrameworkRoot::ApplicationPaused(bool isPaused) {
  using Enterprise::LifecycleEventHandler;
  isPaused ? LifecycleEventHandler::TriggerOnPauseActions() : LifecycleEventHandler::TriggerOnResumeActions();
}

REGISTER(FrameworkRoot)

}  // namespace Corvane::Showroom
