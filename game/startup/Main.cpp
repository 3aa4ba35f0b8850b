/*
 * Brings the game up in two stages. The bootstrap component makes the asset manager and uses it to
 * load the main object, which then stays across scenes. Main starts its asynchronous
 * initialisation when it is created and keeps the task, which QueueStartupState awaits before it
 * asks for the start-up screen. The steps depend on their order: references are checked, shared
 * instances published and managers initialised before anything takes the state machine from them.
 */
#include "game/startup/Main.h"

#include "engine/core/Format.h"
#include "engine/device/Application.h"
#include "engine/scene/Template.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/props/PropCatalog.h"
#include "game/log/CvLog.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/preferences/Preferences.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/VfxLibrary.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/screens/recording/VideoRecorderManager.h"
#include "game/startup/DeepLinkManager.h"
#include "game/startup/PresentationMigrationUtils.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"
#include "game/util/TextBuilder.h"

namespace Corvane::World {

void BootstrapComponent::Created() {
  const auto assets = MakeShared<AssetManager>(
      AssetManager::Parameters{._preferences = MakeShared<Preferences>("com.corvane.world.crateforge")});
  // Published before the main object exists, so that its components can already reach the asset
  // manager through ManagerSystem.
  ManagerSystem::SetAssetManager(assets);
  Instantiate(assets->Load<Template>(_mainPrefab, /*ownerId=*/0))->KeepAcrossScenes();
}

// An error in any step stays in the task and comes out where QueueStartupState awaits it, so the
// start-up screen is then not queued.
Task<> Main::InitializeStartupAsync() {
  CheckReferences();
  _applicationConfig->GetCatalogIndex()->GetPropCatalog()->Initialize();
  // Comes before the managers start, so that whatever they run can already use the shared
  // instances.
  PublishInstances();

  const Task<> managers = _managerSystem->Initialize(MakeShared<PresentationMigrationUtils>());
  co_await managers;

  const Ref<StateMachineManager> machine = _managerSystem->GetStateMachineManager();
  _presentationSystem->Initialize(machine);
  DeepLinkManager::SetInstance(MakeShared<DeepLinkManager>(machine, NativePlatformContext::GetDeepLinkPlugin()));
  // The handler looks the instance up at each resume and uses it directly, so SetInstance has to
  // come first. Resumes lead nowhere until StartupState allows links.
  _presentationSystem->OnResumed.Add(this, [] { DeepLinkManager::Instance()->OnResume(); }).Keep();
  _videoRecorderManager->Initialize();
  // The saved settings are asked for only after the managers have been awaited.
  const Shared<DiskSavedUserData> saved = _managerSystem->GetPersistentDataManager()->GetDiskSavedUserData();
  _presentationSystem->GetWorldAudioManager()->Initialize(saved->IsMusicEnabled, saved->IsSfxEnabled);
  _lowMemory = Application::OnLowMemory.Add(this, &Main::HandleLowMemory);
}

void Main::CheckReferences() const {
  if (_applicationConfig && _managerSystem && _presentationSystem && _videoRecorderManager) return;

  // The text answers "is it null", so "True" marks a missing reference. With only the manager
  // system missing, the message reads False, True, False, False.
  const auto isMissing = [](const auto& reference) { return reference ? "False" : "True"; };
  CvLog::Report.Throw(InvalidOperationError(Format(
      "Main is missing serialized references. AppConfig null: {0}, ManagerSystem null: {1}, PresentationSystem null: "
      "{2}, VideoRecorderManager null: {3}",
      isMissing(_applicationConfig), isMissing(_managerSystem), isMissing(_presentationSystem),
      isMissing(_videoRecorderManager))));
}

// Makes three of the instances here and publishes the four references that CheckReferences has
// found present.
void Main::PublishInstances() const {
  VfxLibraryManager::SetInstance(MakeShared<VfxLibraryManager>());
  ApplicationConfig::SetInstance(_applicationConfig);
  FeatureFlags::SetInstance(MakeShared<FeatureFlags>());
  TextBuilder::SetInstance(MakeShared<TextBuilder>());
  ManagerSystem::SetInstance(_managerSystem);
  PresentationSystem::SetInstance(_presentationSystem);
  VideoRecorderManager::SetInstance(_videoRecorderManager);
}

/// Nobody awaits it, so a start that failed reaches the log from here.
Task<> Main::QueueStartupState() {
  // Started may run while the initialisation still waits for the managers. This await joins the
  // two.
  co_await _startupInitializationTask;
  _managerSystem->GetStateMachineManager()->QueueStateChange(SceneSM::Base::StartupState);
}

void Main::HandleLowMemory() {
  CvLog::Report.LeaveBreadcrumb("HandleLowMemory");
  Application::ReleaseUnreferencedAssets();
}

void Main::Disabled() { CvLog::Report.LeaveBreadcrumb("OnDisable called on Main"); }

void Main::Destroyed() { CvLog::Report.LeaveBreadcrumb("OnDestroy called on Main"); }

REGISTER(BootstrapComponent)
REGISTER(Main)

}  // namespace Corvane::World
