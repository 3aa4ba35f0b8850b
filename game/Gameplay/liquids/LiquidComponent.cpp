/*
 * Holds one liquid in a container and moves it into a receiver. A hover finds the receiver and
 * starts a delay, after which StartPouring hands the liquid over, empties the container unless it
 * is infinite, and sets the timer that leads to EndPouring. What comes in goes through Fill, which
 * enters the fill state, lets the subclass react, shows the colours and only then changes the
 * current liquid. The static kind looks for receivers while its pouring state lasts and is toggled
 * by a tap; the movable kind takes its states from the drag.
 */
#include "game/Gameplay/liquids/LiquidComponent.h"

#include <limits>

#include "engine/core/Clock.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/drops/PotentialDropActivator.h"
#include "game/Gameplay/liquids/LiquidColorReplacerComponent.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/LiquidCatalog.h"
#include "game/data/saved/SavedProp.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

void LiquidComponent::OnInit(Shared<SavedProp> savedProp) {
  UntilDespawn(_startPouringTimer.OnComplete.Add(this, &LiquidComponent::HandleStartPouringTimerCompleted));
  // Asked again at each turn, because the receiver may have stopped accepting this liquid since
  // the last one.
  UntilDespawn(_pouringLoopTimer.OnComplete.Add(this, [this] {
    if (CanPourIntoReceiver()) StartPouring();
  }));
  UntilDespawn(_endPouringTimer.OnComplete.Add(this, &LiquidComponent::EndPouring));

  ReceiveLiquidImmediate(GetInitialLiquid(savedProp));
  // An infinite container is never emptied by pouring, so one that starts without a liquid is a
  // mistake in its data and fails early.
  if (_infinite && !_currentLiquid) {
    throw InvalidOperationError("Liquid not set on infinite liquid provider prop: " + GetProp()->GetId().ToString());
  }
}

Ref<LiquidCatalogEntry> LiquidComponent::GetInitialLiquid(Shared<SavedProp> savedProp) const {
  if (!savedProp || !savedProp->LiquidIds) return _liquid;
  const std::optional<Text> id = savedProp->LiquidIds.TryGet(GetTagId());
  if (!id) return _liquid;

  // An id that the catalog no longer knows falls back to the authored liquid.
  const auto saved = CatalogIndex::Instance()->GetLiquidCatalog()->FindEntry(*id);
  return saved ? saved : _liquid;
}

void LiquidComponent::OnSave(Shared<SavedProp> savedProp) {
  if (_currentLiquid) savedProp->LiquidIds.Set(GetTagId(), _currentLiquid->GetId());
}

void LiquidComponent::Update() {
  for (SimpleTimer* timer : {&_startPouringTimer, &_pouringLoopTimer, &_endPouringTimer}) {
    timer->Update(Clock::GetDeltaTime());
  }
  OnUpdate();
}

void LiquidComponent::HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget> target) {
  if (!_currentLiquid) return;

  _liquidReceiver = nullptr;
  for (const Ref<ILiquidReceiver>& receiver : target->GetProp()->GetTags().GetTagsByInterface<ILiquidReceiver>()) {
    // The prop may carry several receivers, so only one reached through this very target counts,
    // and the first of them wins.
    if (!_liquidReceiver && receiver->GetRaycastTarget() == target) _liquidReceiver = receiver;
  }
  if (CanPourIntoReceiver()) _startPouringTimer.Start(StartPouringDelay, /*loop=*/false);
}

void LiquidComponent::HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) {
  // The end timer is left running, so that a pour already begun still plays to its end.
  _startPouringTimer.Stop();
  _pouringLoopTimer.Stop();
  _liquidReceiver = nullptr;
}

bool LiquidComponent::CanPourIntoReceiver() const {
  return _currentLiquid && _liquidReceiver && _liquidReceiver->CanReceiveLiquid(_currentLiquid);
}

void LiquidComponent::HandleStartPouringTimerCompleted() {
  if (!CanPourIntoReceiver()) return;

  StartPouring();
  // Asked again after the first pour: a container that now holds this liquid refuses more of it,
  // while a receiver that still accepts gets it every 2 seconds. EndPouring stops this loop too,
  // so it repeats only where the pour lasts longer than PouringLoopDelay, as in
  // StaticLiquidComponent.
  if (_infinite && CanPourIntoReceiver()) _pouringLoopTimer.Start(PouringLoopDelay, /*loop=*/true);
}

bool LiquidComponent::IsPouringAnimationInProgress() const {
  return _pouringStartedState && _stateMachineComponent->IsCurrentState(_pouringStartedState);
}

void LiquidComponent::StartPouring() {
  if (!_currentLiquid) throw InvalidOperationError("No liquid to pour");

  // Handed over before the container is emptied, which clears _currentLiquid.
  if (_liquidReceiver) _liquidReceiver->ReceiveLiquid(_currentLiquid);
  if (!_infinite) SetCurrentLiquid(nullptr);
  // A repeated pour finds the state already entered and doesn't enter it again.
  if (_pouringStartedState && !IsPouringAnimationInProgress()) _stateMachineComponent->EnterState(_pouringStartedState);
  _endPouringTimer.Start(_pouringDuration, /*loop=*/false);
}

void LiquidComponent::EndPouring() {
  if (_pouringEndedState) _stateMachineComponent->EnterState(_pouringEndedState);
  // A tap can end the pour long before the end timer is due, so that timer is stopped along with
  // the others.
  StopAllTimers();
}

// Once the receiver is out of reach, the rest of the stream stays as short as it was.
void LiquidComponent::FitStreamsToReceiver() {
  constexpr float lengthOfStream = 1;
  if (!_liquidReceiver) return;
  for (const Ref<Renderer>& stream : _flowRenderers) {
    const Ref<Transform> lip = stream->GetTransform()->GetParent();
    // A lip at height 3 above an end at 2.6 leaves 0.4, which becomes the scale. An end at minus
    // infinity clamps to the full length, and one above the lip to 0.
    const float room = lip->GetPosition().y - _liquidReceiver->GetEndOfStream();
    lip->SetLocalScale(Vector3(Clamp01(room / lengthOfStream)));
  }
}

void LiquidComponent::StopAllTimers() {
  _startPouringTimer.Stop();
  _pouringLoopTimer.Stop();
  _endPouringTimer.Stop();
}

void LiquidComponent::ReceiveLiquid(Ref<LiquidCatalogEntry> liquid) {
  Fill(liquid, /*animated=*/true, /*useDefaultState=*/false);
}

void LiquidComponent::ReceiveLiquidImmediate(Ref<LiquidCatalogEntry> liquid) {
  Fill(liquid, /*animated=*/false, /*useDefaultState=*/true);
}

void LiquidComponent::FillWithLiquidFromPropColor(Ref<PropComponent> prop) {
  const ColorPair colors = prop->GetTag<PropColorComponent>()->GetColorPair();
  ReceiveLiquid(CatalogIndex::Instance()->GetLiquidCatalog()->GetClosestLiquidToColor(colors));
}

void LiquidComponent::Fill(Ref<LiquidCatalogEntry> liquid, bool animated, bool useDefaultState) {
  // Also covers an empty container that is given none, as happens on init when no liquid was
  // authored.
  if (liquid == _currentLiquid) return;

  // Only the step from empty to filled changes the state; swapping one liquid for another leaves
  // it alone.
  if (!_currentLiquid && _fillState) {
    // The end of a pour that is still running would show it empty.
    _endPouringTimer.Stop();
    const StatePair& full = _stateMachineComponent->GetAllStates()[_stateMachineComponent->GetStateIndex(_fillState)];
    _stateMachineComponent->EnterState(useDefaultState ? full.GetDefaultOrNormal() : _fillState);
  }
  if (!useDefaultState && _fillAudioEventData) AudioManager::PlayOneShot(_fillAudioEventData, GetTransform());
  // Called before the colours are shown, because an override may clear animated through its
  // reference.
  OnFillWillStart(liquid, animated);
  ShowColorsOf(liquid, animated);
  // Comes last, so that listeners to the change find the state entered and the new colours already
  // set or fading in.
  SetCurrentLiquid(liquid);
}

// Needs a liquid. Emptying goes straight to SetCurrentLiquid and skips this, so a stream that is
// still running keeps its colours.
void LiquidComponent::ShowColorsOf(Ref<LiquidCatalogEntry> liquid, bool animated) {
  static const PropertyId MainColorId = "_MainColor";
  static const PropertyId SecondaryColorId = "_SecondaryColor";

  const ColorPair colors = liquid->GetColorPair();
  if (_colorReplacerComponent) {
    animated ? _colorReplacerComponent->StartTransitionTo(colors) : _colorReplacerComponent->JumpTo(colors);
  }
  for (const Ref<Renderer>& renderer : _flowRenderers) {
    PropertyBlock block = renderer->GetPropertyBlock();
    block.SetColor(MainColorId, colors.GetPrimaryColor());
    block.SetColor(SecondaryColorId, colors.GetSecondaryColor());
    renderer->SetPropertyBlock(std::move(block));
  }
  for (const Ref<ParticleSystem>& particles : _flowParticleSystems) particles->SetStartColor(colors.GetPrimaryColor());
}

void LiquidComponent::SetCurrentLiquid(Ref<LiquidCatalogEntry> liquid) {
  // The field already holds the new liquid when the event is raised, so listeners get the old one
  // as an argument.
  const Ref<LiquidCatalogEntry> oldLiquid = std::exchange(_currentLiquid, liquid);
  OnCurrentLiquidChanged.Raise(this, oldLiquid, liquid);
}

void StaticLiquidComponent::OnInit(Shared<SavedProp> savedProp) {
  // Must exist before the base OnInit, whose first fill reaches OnFillWillStart and uses it.
  _potentialDropActivator = MakeShared<PotentialDropActivator>(_raycastSources, GetOwner(), GetProp());
  if (_tappableEventComponent) {
    UntilDespawn(_tappableEventComponent->OnTrigger.Add(this, &StaticLiquidComponent::TogglePouring));
  }
  // In effect the pour has no end of its own: it runs until the next tap.
  SetPouringDuration(std::numeric_limits<float>::max());
  LiquidComponent::OnInit(savedProp);
}

void StaticLiquidComponent::TogglePouring() {
  // Judged by the state machine, so a second tap can stop the flow only if _pouringStartedState is
  // set.
  const bool isPouring = IsPouringAnimationInProgress();
  // An empty container can still be stopped, but not started.
  if (GetGameplaySession()->IsBuilderModeActive() || (!isPouring && !GetCurrentLiquid())) return;

  _potentialDropActivator->EndPotentialDrop();
  isPouring ? EndPouring() : StartPouring();
}

void StaticLiquidComponent::FixedUpdate() {
  // The activator is null until OnInit has run.
  if (!_potentialDropActivator || GetGameplaySession()->IsBuilderModeActive()) return;
  if (IsPouringAnimationInProgress()) _potentialDropActivator->TryBeginOrEndPotentialDrop();
}

// What stands below is found anew, and gets the new liquid too.
void StaticLiquidComponent::OnFillWillStart(Ref<LiquidCatalogEntry>, bool&) {
  _potentialDropActivator->EndPotentialDrop();
}

void MovableLiquidComponent::OnInit(Shared<SavedProp> savedProp) {
  LiquidComponent::OnInit(savedProp);

  const Ref<MovableComponent> movable = GetProp()->GetMovableComponent();
  UntilDespawn(movable->OnDragBegan.Add(this, &MovableLiquidComponent::TryTilt));
  UntilDespawn(movable->OnDragEnded.Add(this, &MovableLiquidComponent::HandleDragEnded));
  // Tilting has two triggers, the start of a drag and the delay after a fill in the hand; both go
  // through the checks in TryTilt.
  UntilDespawn(_tiltTimer.OnComplete.Add(this, &MovableLiquidComponent::TryTilt));
  if (GetStateMachineComponent()->GetSaveEnabled()) {
    throw InvalidOperationError("State machine has save flag enabled: " + GetProp()->GetId().ToString());
  }
}

bool MovableLiquidComponent::IsCarried() const { return GetProp()->GetMovableComponent()->IsDragActive(); }

void MovableLiquidComponent::TryTilt() {
  // The drag may have ended while the tilt timer ran, since StopAllTimers doesn't cover that
  // timer.
  if (!IsCarried() || !GetCurrentLiquid() || GetGameplaySession()->IsBuilderModeActive()) return;
  GetStateMachineComponent()->EnterState(_tiltedState);
}

void MovableLiquidComponent::HandleDragEnded() {
  // Done in builder mode too, so that no pour begins after the container has been let go.
  StopAllTimers();
  if (GetGameplaySession()->IsBuilderModeActive()) return;

  // The pouring state is asked first, because a finite container is already empty while its stream
  // still runs. One that is empty and not pouring keeps its state.
  if (IsPouringAnimationInProgress()) {
    GetStateMachineComponent()->EnterState(_pouringInterruptedState);
  } else if (GetCurrentLiquid()) {
    GetStateMachineComponent()->EnterState(_untiltedState);
  }
}

void MovableLiquidComponent::OnFillWillStart(Ref<LiquidCatalogEntry>, bool& animated) {
  constexpr float TiltDelay = 0.5f;

  if (GetCurrentLiquid()) return;
  // The colours on show are still those of the liquid it held before, and a fade would start from
  // them.
  animated = false;
  // Leaves the fill state half a second before the tilted one takes over.
  if (IsCarried()) _tiltTimer.Start(TiltDelay, /*loop=*/false);
}

void MovableLiquidComponent::OnUpdate() {
  // The base Update advances only its own three timers.
  _tiltTimer.Update(Clock::GetDeltaTime());
  FitStreamsToReceiver();
}

REGISTER(LiquidComponent, &LiquidComponent::StartPouring, &LiquidComponent::EndPouring, &LiquidComponent::ReceiveLiquid,
         &LiquidComponent::FillWithLiquidFromPropColor)
REGISTER(StaticLiquidComponent, &StaticLiquidComponent::TogglePouring)
REGISTER(MovableLiquidComponent)
REGISTER(LiquidColorReplacerComponent)

}  // namespace Corvane::World
