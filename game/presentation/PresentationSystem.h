#pragma once

#include "engine/scene/Component.h"
#include "game/states/SceneStateMachine.h"

namespace Corvane::Enterprise {
class AssetManager;
}

namespace Corvane::World {

class InputManager;
class MusicManager;
class ScreenManager;
class StateActionManager;
class StateTransitionObserver;
class WorldAudioManager;

/// The root of the services that screens and things in the scene use.
class PresentationSystem : public Component {
 public:
  /// The player is back, and the managers know it.
  Event<> OnResumed;

  /// None until start-up has published it.
  static Ref<PresentationSystem> Instance() { return _instance; }
  static void SetInstance(Ref<PresentationSystem> instance) { _instance = instance; }
  /// The manager system's.
  static Shared<AssetManager> GetAssetManager();

  /// Once, after the manager system.
  void Initialize(Ref<StateMachineManager> stateMachineManager);
  /// Closes every dialog and enters the world map, anew if need be: what a screen shows may not be owned any more. It
  /// waits for whatever is in the way.
  void ToDefaultState();

  Ref<ScreenManager> GetScreenManager() const { return _screenManager; }
  Ref<WorldAudioManager> GetWorldAudioManager() const { return _worldAudioManager; }
  Ref<InputManager> GetInputManager() const { return _inputManager; }
  Shared<StateActionManager> GetStateActionManager() const { return _stateActionManager; }
  Shared<MusicManager> GetMusicManager() const { return _musicManager; }
  Ref<StateMachineManager> GetStateMachineManager() const { return _stateMachineManager; }
  Shared<StateTransitionObserver> GetStateTransitionObserver() const { return _stateTransitionObserver; }

 protected:
  void Update() override;
  void ApplicationPaused(bool isPaused) override;

 private:
  void ContinueToDefaultState();

  static inline Ref<PresentationSystem> _instance;

  Ref<ScreenManager> _screenManager;
  Ref<WorldAudioManager> _worldAudioManager;
  Ref<InputManager> _inputManager;

  Shared<StateActionManager> _stateActionManager;
  Shared<MusicManager> _musicManager;
  Ref<StateMachineManager> _stateMachineManager;
  Shared<StateTransitionObserver> _stateTransitionObserver;
  bool _isInitialized = false;
  bool _isOnWayToDefaultState = false;  // until the map has been entered

  FIELDS(Component, _screenManager, _worldAudioManager, _inputManager)
};

}  // namespace Corvane::World
