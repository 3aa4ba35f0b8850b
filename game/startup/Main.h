#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class ApplicationConfig;
class ManagerSystem;
class PresentationSystem;
class VideoRecorderManager;

/// All that the first scene holds: it makes the asset manager, and through it the main object.
class BootstrapComponent : public Component {
 protected:
  void Created() override;

 private:
  AssetReference _mainPrefab;

  FIELDS(Component, _mainPrefab)
};

/// Publishes what exists once, starts the two roots and queues the start-up screen. Nothing is tried twice.
class Main : public Component {
 protected:
  void Created() override { _startupInitializationTask = InitializeStartupAsync(); }
  void Started() override { QueueStartupState(); }
  void Disabled() override;
  void Destroyed() override;

 private:
  Task<> InitializeStartupAsync();
  void CheckReferences() const;
  void PublishInstances() const;
  Task<> QueueStartupState();
  void HandleLowMemory();

  Ref<ApplicationConfig> _applicationConfig;
  Ref<ManagerSystem> _managerSystem;
  Ref<PresentationSystem> _presentationSystem;
  Ref<VideoRecorderManager> _videoRecorderManager;

  Task<> _startupInitializationTask;
  Connection _lowMemory;

  FIELDS(Component, _applicationConfig, _managerSystem, _presentationSystem, _videoRecorderManager)
};

}  // namespace Corvane::World
