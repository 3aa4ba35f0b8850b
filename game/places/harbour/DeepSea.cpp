/*
 * Passes switches, taps and button presses on to the animals of a tank, where each ends as a state
 * entered in a state machine. The light goes through the tank's manager to those of its fish that
 * are deep sea fish. A tap on the tube reaches its jellyfish directly, while a button elsewhere
 * first finds the tube's manager by its id.
 */
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/places/harbour/FishComponent.h"
#include "game/places/harbour/FishManager.h"

namespace Corvane::World {

/// A fish that glows while its tank is dark.
class DeepSeaFishComponent : public FishComponent {
 public:
  // The states are named after the tank's light, so the glow belongs to the off state.
  void HandleAquariumLightStateChanged(bool on) {
    _lightStateMachine->EnterState(on ? _aquariumLightOnState : _aquariumLightOffState);
  }

 protected:
  // Without this call the fish would have no behaviours and stay where it is. It must run once
  // only, as each call appends another set.
  void OnInit(Shared<SavedProp>) override { AddCommonBehaviours(); }

 private:
  // Kept apart from the base class's _animationStateMachine, which the behaviours switch between
  // slow and fast swimming.
  Ref<StateMachineComponent> _lightStateMachine;
  Ref<StateComponent> _aquariumLightOffState;
  Ref<StateComponent> _aquariumLightOnState;

  FIELDS(FishComponent, _lightStateMachine, _aquariumLightOffState, _aquariumLightOnState)
};

/// Tells the fish of a tank when its light is switched.
class DeepSeaFishManager : public PropTag {
 public:
  void HandleLightSwitchingOn() { PropagateAquariumLightStateChange(true); }
  void HandleLightSwitchingOff() { PropagateAquariumLightStateChange(false); }

 private:
  void PropagateAquariumLightStateChange(bool on) {
    for (Ref<FishComponent> fish : _fishManager->GetFish().Backwards()) {
      // The cast gives null for other kinds of fish, so a tank may hold a mixture.
      if (const auto deepSeaFish = fish.As<DeepSeaFishComponent>()) deepSeaFish->HandleAquariumLightStateChanged(on);
    }
  }

  Ref<FishManager> _fishManager;

  FIELDS(PropTag, _fishManager)
};

// Not a fish to the tank code: it has no behaviours and no manager of its own, and is only told to
// enter its wobble state.
class JellyfishComponent : public Component {
 public:
  void Wobble() { _animationStateMachine->EnterState(_wobbleAnimationState); }

 private:
  Ref<StateMachineComponent> _animationStateMachine;
  Ref<StateComponent> _wobbleAnimationState;

  FIELDS(Component, _animationStateMachine, _wobbleAnimationState)
};

/// A tube whose jellyfish wobble at a tap, and at the press of a button that may stand elsewhere.
class JellyfishManager : public PropTag {
 public:
  void HandleAquariumTapped() { Wobble(); }
  void HandleTankButtonPressed() { Wobble(); }

 private:
  void Wobble() {
    for (Ref<JellyfishComponent> jellyfish : _jellyfish) jellyfish->Wobble();
  }

  List<Ref<JellyfishComponent>> _jellyfish;

  FIELDS(PropTag, _jellyfish)
};

// Stands in for a direct reference to the tube by looking its manager up in the session's global
// tags. The lookup waits for a press, so the tube needn't exist when the button does, and the
// result is kept for later presses.
class JellyfishManagerTankButtonPressBroadcastComponent : public PropTag {
 public:
  void HandleButtonPressed() {
    if (!_jellyfishManager) {
      _jellyfishManager = GetGameplaySession()->GetGlobalPropTagCollection()->GetSinglePropTagById<JellyfishManager>(
          _jellyfishManagerId);
    }
    _jellyfishManager->HandleTankButtonPressed();
  }

 private:
  Text _jellyfishManagerId;  // of the tube's tag

  Ref<JellyfishManager> _jellyfishManager;

  FIELDS(PropTag, _jellyfishManagerId)
};

REGISTER(DeepSeaFishComponent)
REGISTER(DeepSeaFishManager, &DeepSeaFishManager::HandleLightSwitchingOn, &DeepSeaFishManager::HandleLightSwitchingOff)
REGISTER(JellyfishComponent)
REGISTER(JellyfishManager, &JellyfishManager::HandleAquariumTapped, &JellyfishManager::HandleTankButtonPressed)
REGISTER(JellyfishManagerTankButtonPressBroadcastComponent,
         &JellyfishManagerTankButtonPressBroadcastComponent::HandleButtonPressed)

}  // namespace Corvane::World
