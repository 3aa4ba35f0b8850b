/*
 * Plays the sleigh flight, from the press on the sign to the release of the touch lock. The sign
 * looks up a flight by its id and calls it, and the flight passes Fly to BeginRide. Fly finds the
 * reindeer the first time, ends drags, readies the sleigh, sets the ride flag, binds camera and
 * sleigh to the timeline and plays it. The signal handlers then switch the flying pose, the
 * scrolling background and the gift launcher. HandleMovementFinalizedSignal clears the flag at the
 * end.
 */
#include "engine/core/WhileAlive.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Random.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/animation/BaseAnimatorController.h"
#include "game/Gameplay/lighting/SpriteScrollSwapHandler.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/relays/DelayedActionComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/places/christmas-workshop/GiftBoxLauncherComponent.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/util/MiscUtils.h"

// One row for each animator parameter, from which ANIMATOR_PARAMETERS makes the setters:
// TRIGGER(Eat) gives SetEatTrigger, and VALUE(Flying, bool, Bool) gives SetFlying. A new parameter
// needs a row here.
#define RUDOLPH_ANIMATOR_TABLE(TRIGGER, VALUE) \
  TRIGGER(Poke)                                \
  VALUE(EatReady, bool, Bool)                  \
  TRIGGER(Eat)                                 \
  TRIGGER(PoopAfterEating)                     \
  VALUE(Flying, bool, Bool)

namespace Corvane::World {

ENUM(RudolphAnimatorControllerLayerEnum, BaseLayer);

/// How code drives the animator of the reindeer.
class RudolphAnimatorController : public BaseAnimatorController {
 public:
  ANIMATOR_PARAMETERS(RUDOLPH_ANIMATOR_TABLE)

  void SetLayerWeight(RudolphAnimatorControllerLayerEnum layer, float weight) {
    // The enum value itself is the layer index, so the enum has to keep the order of the
    // animator's layers.
    GetAnimator()->SetLayerWeight(static_cast<int>(layer), weight);
  }

  FIELDS(BaseAnimatorController)
};

/// The reindeer with its sleigh. It eats, and sometimes leaves something behind.
class RudolphPropComponent : public PropTag {
 public:
  // Eating is triggered every time, the rest only by chance: a _poopChance of 25 lets about one
  // meal in four go further.
  void HandleChildFoodPropAdded() {
    _animatorController->SetEatTrigger();
    if (!MiscUtils::RandomBool(_poopChance)) return;
    // The other triggers must not be reset, or the Eat trigger set just above would be lost before
    // the animator has used it.
    _animatorController->SetPoopAfterEatingTrigger(/*resetOtherTriggers=*/false);
    _delayedPoopActionComponent->StartTicking();
  }

  // Called by Fly before the timeline starts. Fills the bag and stops a countdown that a recent
  // meal may have begun, so that it doesn't run out during the flight.
  void HandleFlybyStarting() {
    _bagStateMachine->EnterFirstViableTransitionByString(_fillBagStateMachineTransitionString);
    _delayedPoopActionComponent->StopTicking();
  }

  void SetFlying(bool isFlying) { _animatorController->SetFlying(isFlying); }
  Ref<GiftBoxLauncherComponent> GetGiftBoxLauncher() const { return _giftBoxLauncher; }

 private:
  Ref<RudolphAnimatorController> _animatorController;
  Ref<GiftBoxLauncherComponent> _giftBoxLauncher;
  Ref<StateMachineComponent> _bagStateMachine;
  std::string _fillBagStateMachineTransitionString;
  Ref<DelayedActionComponent> _delayedPoopActionComponent;
  float _poopChance = 0;  // percent

  FIELDS(PropTag, _animatorController, _giftBoxLauncher, _bagStateMachine, _fillBagStateMachineTransitionString,
         _delayedPoopActionComponent, _poopChance)
};

/// Directs the flight of the sleigh. Its timeline moves camera and sleigh, and signals what else happens. Nothing
/// answers to fingers from its start to HandleMovementFinalizedSignal.
class ChristmasFlybyComponent : public PropTag {
 public:
  void HandleFlySignPressed() {
    // Fly is handed over as a callback, bound to this component by WhileAlive, and not called
    // directly.
    PlayerTouchManager::BeginRide(*GetGameplaySession(), WhileAlive(this, &ChristmasFlybyComponent::Fly));
  }

  void HandleSetRudolphFlyingFlagSignal() { _rudolphPropComponent->SetFlying(true); }
  void HandleUnsetRudolphFlyingFlagSignal() { _rudolphPropComponent->SetFlying(false); }
  void HandleStartBackgroundScrollingSignal() {
    for (const Ref<SpriteScrollSwapHandler>& layer : _backgroundScrollSwapHandlers) layer->StartScrolling();
  }
  void HandleStopBackgroundScrollingSignal() {
    for (const Ref<SpriteScrollSwapHandler>& layer : _backgroundScrollSwapHandlers) layer->StopScrolling();
  }
  void HandleStartLaunchingGiftBoxesSignal() { _rudolphPropComponent->GetGiftBoxLauncher()->StartLaunching(); }
  void HandleStopLaunchingGiftBoxesSignal() { _rudolphPropComponent->GetGiftBoxLauncher()->StopLaunching(); }
  // The timeline has to send this signal, as it is what ends the lock in a flight that runs to its
  // end.
  void HandleMovementFinalizedSignal() { SetIsFlying(false); }

 protected:
  void OnDespawn() override {
    // If this leaves in mid-flight, the final signal can't be counted on and the session would
    // stay locked. Without a flight of its own it leaves the session's flag alone.
    if (_isFlying) SetIsFlying(false);
  }

 private:
  void Fly() {
    // The reindeer is looked up on the first flight and kept for later ones, so the end points
    // below are set only once as well.
    if (!_rudolphPropComponent) Initialize();
    // Drags end before the flag is set, so no prop is still held by a finger when the camera
    // starts moving.
    GetGameplaySession()->EndAllDrags(true);
    _rudolphPropComponent->HandleFlybyStarting();
    SetIsFlying(true);

    const Ref<TimelineDirector> flight = _flybyAnimationHelper->GetTimelineDirector();
    // Camera and sleigh are bound by track name at each start. Both bindings must be in place
    // before RefreshBindings, and that before playing.
    flight->SetTrackBinding(_cameraTransformTrackName, GetGameplaySession()->GetWorldCamera()->GetTransform());
    flight->SetTrackBinding(_sleighTransformTrackName, _rudolphPropComponent->GetTransform());
    flight->RefreshBindings();
    _flybyAnimationHelper->PlayFromStart();
  }

  void Initialize() {
    _rudolphPropComponent =
        GetGameplaySession()->GetGlobalPropTagCollection()->GetSinglePropTagById<RudolphPropComponent>(
            _rudolphPropComponentTagId);

    Vector3 cameraPlace = _flybyCompletedCameraPointLocator->GetPosition();
    // Only x is replaced, by the rightmost position the camera can be dragged to. A locator at (3,
    // 1, -10) and a maximum of 20 give (20, 1, -10), so the player gets the camera back within its
    // range.
    cameraPlace.x = GetGameplaySession()->GetMap()->GetCameraDragComponent()->GetMaxX();
    _flybyCompletedCameraPointLocator->SetPosition(cameraPlace);
    // Taken before the timeline has moved the sleigh, so the flight ends where the sleigh stood at
    // first.
    _flybyCompletedSleighPointLocator->SetPosition(_rudolphPropComponent->GetTransform()->GetPosition());
  }

  // Keeps the own flag and the session's in step. The own one tells OnDespawn whether this flight
  // set the other.
  void SetIsFlying(bool isFlying) {
    _isFlying = isFlying;
    PlayerTouchManager::SetIsRideOn(*GetGameplaySession(), isFlying);
  }

  Ref<TimelineDirectorHelper> _flybyAnimationHelper;
  List<Ref<SpriteScrollSwapHandler>> _backgroundScrollSwapHandlers;
  Ref<Transform> _flybyCompletedCameraPointLocator;  // where the flight ends, as the next
  Ref<Transform> _flybyCompletedSleighPointLocator;
  std::string _cameraTransformTrackName;
  std::string _sleighTransformTrackName;
  Text _rudolphPropComponentTagId;

  Ref<RudolphPropComponent> _rudolphPropComponent;
  bool _isFlying = false;

  FIELDS(PropTag, _flybyAnimationHelper, _backgroundScrollSwapHandlers, _flybyCompletedCameraPointLocator,
         _flybyCompletedSleighPointLocator, _cameraTransformTrackName, _sleighTransformTrackName,
         _rudolphPropComponentTagId)
};

/// Away from its workshop there is nothing to fly.
class ChristmasFlySignComponent : public PropTag {
 public:
  void HandlePressed() {
    List<Ref<PropTag>> flights;
    // The list stays empty where no such flight exists, and the press then does nothing. If there
    // are several, the first is used.
    GetGameplaySession()->GetGlobalPropTagCollection()->TryGetPropTagsById(_flybyComponentId, flights);
    if (!flights.IsNullOrEmpty()) flights.First().As<ChristmasFlybyComponent>()->HandleFlySignPressed();
  }

 private:
  std::string _flybyComponentId;

  FIELDS(PropTag, _flybyComponentId)
};

REGISTER(RudolphAnimatorController, &RudolphAnimatorController::SetPokeTrigger, &RudolphAnimatorController::SetEatReady)
REGISTER(RudolphPropComponent, &RudolphPropComponent::HandleChildFoodPropAdded)
REGISTER(ChristmasFlybyComponent, &ChristmasFlybyComponent::HandleSetRudolphFlyingFlagSignal,
         &ChristmasFlybyComponent::HandleUnsetRudolphFlyingFlagSignal,
         &ChristmasFlybyComponent::HandleStartBackgroundScrollingSignal,
         &ChristmasFlybyComponent::HandleStopBackgroundScrollingSignal,
         &ChristmasFlybyComponent::HandleStartLaunchingGiftBoxesSignal,
         &ChristmasFlybyComponent::HandleStopLaunchingGiftBoxesSignal,
         &ChristmasFlybyComponent::HandleMovementFinalizedSignal)
REGISTER(ChristmasFlySignComponent, &ChristmasFlySignComponent::HandlePressed)

}  // namespace Corvane::World
