#pragma once

#include <functional>

#include "game/states/SceneSM.h"
#include "game/states/StateComponent.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class AudioListener;
class Camera;
class Canvas;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class MusicStateComponent;
class StateTransitionComponent;
class WorldIapPack;
struct IapOfferData;
enum class IapStoreListingType : int;

/// The pack may be none. The text names the state that asked for the gate.
using OnParentalGateSuccess = std::function<void(Ref<WorldIapPack> iapPack, Text openedFromScreenId)>;

/// Every screen derives from it. It plays its transitions, lets its changes of state wait for them, takes the back key,
/// and stacks its cameras on those of the screens below. Whoever overrides OnEnter or OnExit calls this class's too.
/// An error in a hook ends that hook alone.
class BaseState : public SceneStateMachine::StateComponent {
 public:
  Event<> WillBringToFront;
  /// The transition out has ended.
  Event<> DidSendToBack;
  Event<> TransitionInCompleted;
  Event<> TransitionOutStarted;
  Event<> StateEnter;
  Event<> StateExit;

  /// That of the game, also for a screen that isn't entered.
  static Ref<StateMachineManager> GetSceneStateMachineManager();
  /// The screen that a layer shows, or none.
  static Ref<BaseState> Of(const Shared<LayerState>& layerState);
  /// The screen below all others: the world map, a place, an activity. None before the first.
  static Ref<BaseState> GetBaseScreen();
  /// The screen in front, or none while any comes or goes. Whoever opens something unasked waits for it: a screen that
  /// leaves takes its requests with it.
  static Ref<BaseState> GetSettledFront();
  static int GetLayerIndex(uint32_t stateId) { return static_cast<int>(stateId >> 24); }
  /// The name by which a transition out is chosen: when a dialog closes, that of the state one layer below.
  static std::string GetNextStateName(Shared<LayerState> nextLayerState, Shared<SceneStateMachine::State> nextState);

  /// Plays the transition out, after any that is running, and then asks the machine. A state of a lower layer throws
  /// InvalidOperationError.
  void QueueStateChange(uint32_t nextStateId, Shared<StateData> stateData = nullptr);
  /// Plays the transition in. Does nothing between a transition out and the next change of the front.
  void BringToFront(const std::string& previousStateName);

  Shared<StateData> GetStateData() const { return _stateData; }
  /// None for a payload of another class.
  template <class T>
  Shared<T> GetStateData() const {
    return _stateData.template As<T>();
  }
  /// Lasts from enter to exit.
  Shared<AssetLoader> GetAssetLoader() const { return _assetLoader; }
  Shared<LayerState> GetLayerState() const { return _layerState; }
  Ref<AudioListener> GetMainListener() const { return _mainListener; }
  Ref<StateTransitionComponent> GetStateTransitionComponent() const { return _stateTransitionComponent; }
  Ref<MusicStateComponent> GetMusicState() const { return _musicState; }
  ReadOnlyList<Ref<Camera>> GetCameraStack() const { return _cameraStack; }
  ReadOnlyList<Ref<Canvas>> GetCanvases() const { return _canvases; }

  bool IsInFront() const { return _isInFront; }
  bool IsInTransitionIn() const { return _isInTransitionIn; }
  /// Stays set after the transition out has ended, until the front changes.
  bool IsInTransitionOut() const { return _isInTransitionOut; }
  bool IsInTransition() const { return _isInTransitionIn || _isInTransitionOut; }
  /// While it is in front.
  virtual bool TakesInput() const { return !IsInTransition(); }
  /// Whether the change under way is on this screen's own layer.
  bool WillStateBeDestroyed() const { return _willStateBeDestroyed; }
  /// Whether the screens below are switched off while this one is fully in.
  bool GetOpaque() const { return _opaque; }
  void SetOpaque(bool opaque) { _opaque = opaque; }

  static void UpdateCameraDepths();
  static void UpdateStateVisibility();
  static bool IsStateCoveredByOpaqueState(Ref<BaseState> state);
  void SetVisible(bool visible);
  void SetClearFlags(bool shouldClear);

  // What many screens and their buttons share.
  void CloseDialog() { QueueStateChange(SceneSM::Dialog::DefaultState); }
  void CloseDialog2() { QueueStateChange(SceneSM::Dialog2::DefaultState); }
  void CloseDialog3() { QueueStateChange(SceneSM::Dialog3::DefaultState); }
  void CloseDialog4() { QueueStateChange(SceneSM::Dialog4::DefaultState); }
  void OpenNoInternetState() { QueueStateChange(SceneSM::Dialog4::NoInternetState); }
  /// Where there is no gate, it calls back at once. An offer is shown there, and its pack handed on.
  void QueueParentalGateStateChange(OnParentalGateSuccess onSuccess, Shared<IapOfferData> offer = nullptr);
  void QueueDetailedViewStateChange(Shared<IapOfferData> iapOfferData, IapStoreListingType iapStoreListingType,
                                    std::function<void()> reloadIapOffersAndUiAction);
  void OpenTermsOfSubscription();
  static const char* GetTermsOfSubscriptionLocalizationKey();
  void OpenPrivacyPolicyLink();
  void SendPrivacyPolicyClickedEvent();
  void OpenOfferUnavailablePopup();
  void OpenPaymentPendingPopup();
  void OpenParentalGateForRateUsNative();

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void Update() final;

  virtual void OnWillBringToFront() {}
  virtual void OnDidSendToBack() {}
  virtual void OnTransitionInStarted() {}
  virtual void OnTransitionInCompleted() {}
  virtual void OnTransitionOutStarted() {}
  virtual void OnBackButtonPressed() = 0;
  /// Every frame, also while other screens are in front.
  virtual void OnUpdate() {}

  /// Where the latest transition out leads.
  uint32_t GetPendingStateId() const { return _currentPendingStateTransition.StateId; }

 private:
  struct PendingStateTransition {
    uint32_t StateId = 0;
    Shared<StateData> Data;
  };

  static List<Ref<BaseState>> GetScreens();

  void OpenNotice(const char* localizationKey);

  Shared<LayerState> FindLayerState() const;
  void OnAfterStateEnter(Shared<LayerState> layerState, Shared<SceneStateMachine::State> state);
  void PlayTransitionIn(const std::string& previousStateName);
  void OnTransitionInAnimationCompleted();
  void QueuePendingStateChange();
  void PlayTransitionOut(uint32_t nextStateId);
  void OnTransitionOutAnimationCompleted();
  bool CanTakeKeyPresses() const;
  bool IsEntered() const { return _layerState && !_didExit; }

  Ref<AudioListener> _mainListener;
  Ref<StateTransitionComponent> _stateTransitionComponent;  // without one, transitions end at once
  Ref<MusicStateComponent> _musicState;
  List<Ref<Camera>> _cameraStack;  // bottom to top
  List<Ref<Canvas>> _canvases;
  bool _opaque = true;

  Shared<StateData> _stateData;
  Shared<AssetLoader> _assetLoader;
  Shared<LayerState> _layerState;
  SimpleTimer _transitionOutTimer;
  SimpleTimer _transitionInTimer;
  PendingStateTransition _currentPendingStateTransition;
  List<PendingStateTransition> _pendingStateTransitionQueue;
  bool _isInFront = false;
  bool _isInTransitionIn = false;
  bool _isInTransitionOut = false;
  bool _willStateBeDestroyed = false;
  bool _didExit = false;
  Connection _transitionInEnded;
  Connection _transitionOutEnded;
  Connection _afterStateEnter;
  Connection _waterfallStateChange;

  FIELDS(SceneStateMachine::StateComponent, _mainListener, _stateTransitionComponent, _musicState, _cameraStack,
         _canvases, _opaque)
};

}  // namespace Corvane::World
