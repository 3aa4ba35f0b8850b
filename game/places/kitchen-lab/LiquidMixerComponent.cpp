/*
 * Runs two poured liquids together through tubes into a result container. A change of either
 * funnel restarts a short timer; if both are full when it ends, the current tube variation paints
 * its tubes, looks up the mixing rule and starts the pouring. The outcome waits in _mixingResult
 * while the mixing timeline plays, until FillResultLiquid hands it over and sets the smoke; saving
 * or changing the tubes does that early. The variation index, the state of the tubes and the
 * timeline's bindings must change together.
 */
#include "game/places/kitchen-lab/LiquidMixerComponent.h"

#include "engine/core/Clock.h"
#include "engine/graphics/LineRenderer.h"
#include "game/Gameplay/liquids/LiquidComponent.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/LiquidCatalog.h"
#include "game/data/saved/SavedProp.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

// The tracks are found by name, so these four must match the names in the timeline. The player is
// built last, to play with the tubes that were bound just before.
void LiquidMixerTubeVariation::BindTimelineTracks(Ref<TimelineDirector> timelineDirector) {
  timelineDirector->SetTrackBinding("MixingTubeFlowLeft", _liquidFlowLineRendererLeft->GetOwner());
  timelineDirector->SetTrackBinding("MixingTubeFlowRight", _liquidFlowLineRendererRight->GetOwner());
  timelineDirector->SetTrackBinding("MixingTubeTimelineRendererLeft", _liquidFlowLineRendererShaderComponentLeft);
  timelineDirector->SetTrackBinding("MixingTubeTimelineRendererRight", _liquidFlowLineRendererShaderComponentRight);
  timelineDirector->RefreshBindings();
  timelineDirector->BuildPlayer();
}

bool LiquidMixerTubeVariation::TryMixLiquids(Ref<StaticLiquidComponent> funnelLeft,
                                             Ref<StaticLiquidComponent> funnelRight, Ref<LiquidCatalogEntry>& result) {
  // Both liquids are read before the pouring starts, since that empties the funnels. Neither may
  // be missing here, which the mixer checks before it calls.
  const Ref<LiquidCatalogEntry> left = funnelLeft->GetCurrentLiquid();
  const Ref<LiquidCatalogEntry> right = funnelRight->GetCurrentLiquid();
  Paint(_liquidFlowLineRendererLeft, left);
  Paint(_liquidFlowLineRendererRight, right);

  const Ref<LiquidCatalog> catalog = CatalogIndex::Instance()->GetLiquidCatalog();
  const bool hasRule = catalog->TryGetMixingRule(left, right, result);
  funnelLeft->StartPouring();
  funnelRight->StartPouring();
  return hasRule;
}

void LiquidMixerTubeVariation::Paint(Ref<LineRenderer> line, Ref<LiquidCatalogEntry> liquid) {
  const ColorPair colors = liquid->GetColorPair();
  line->SetColors(Gradient({{0, colors.GetPrimaryColor()}, {1, colors.GetSecondaryColor()}}, {}));
}

void LiquidMixerStinkyStateMachineComponent::PlayVfx(bool mixingSuccessful) {
  _stateMachine->EnterState(mixingSuccessful ? _smokeStopState : _smokeStartState);
}

void LiquidMixerComponent::OnInit(Shared<SavedProp> savedProp) {
  UntilDespawn(_startMixingTimer.OnComplete.Add(this, &LiquidMixerComponent::TryMixLiquids));
  UntilDespawn(_labButton->OnTrigger.Add(this, &LiquidMixerComponent::HandleLabButtonPressed));
  for (const Ref<StaticLiquidComponent>& funnel : {_funnelLeft, _funnelRight}) {
    UntilDespawn(funnel->OnCurrentLiquidChanged.Add(this, &LiquidMixerComponent::HandleFunnelLiquidChanged));
  }

  const int index = savedProp && savedProp->LiquidMixer ? savedProp->LiquidMixer->TubeVariationIndex : 0;
  // A saved index outside the list falls back to 0: with three variations 2 is kept, while 3 and
  // -1 become 0.
  _liquidMixerTubeVariationIndex = index >= 0 && index < _liquidMixerTubeVariations.Count() ? index : 0;
  GetCurrentLiquidMixerTubeVariation()->BindTimelineTracks(_mixTimelineDirector);
}

void LiquidMixerComponent::OnPropInitialized(Shared<SavedProp>) {
  // The tubes that are shown must be those through which it flows.
  if (_tubesStateMachine->GetCurrentStateIndex() != _liquidMixerTubeVariationIndex) {
    _tubesStateMachine->EnterState(
        _tubesStateMachine->GetAllStates()[_liquidMixerTubeVariationIndex].GetDefaultOrNormal());
  }
  // Funnels that are full from the start are mixed after the same delay, without waiting for a
  // change.
  if (AreBothFunnelsFull()) _startMixingTimer.Start(_startMixingDelay, /*loop=*/false);
}

// Saving cuts a running mix short: when the timeline calls FillResultLiquid later, nothing is left
// to fill.
void LiquidMixerComponent::OnSave(Shared<SavedProp> savedProp) {
  FillResultLiquid();  // during a mix the funnels are empty already; the result's tag is saved after this one
  savedProp->LiquidMixer = MakeShared<SavedLiquidMixerTag>();
  savedProp->LiquidMixer->TubeVariationIndex = _liquidMixerTubeVariationIndex;
}

void LiquidMixerComponent::Update() { _startMixingTimer.Update(Clock::GetDeltaTime()); }

Ref<LiquidMixerTubeVariation> LiquidMixerComponent::GetCurrentLiquidMixerTubeVariation() const {
  return _liquidMixerTubeVariations[_liquidMixerTubeVariationIndex];
}

bool LiquidMixerComponent::AreBothFunnelsFull() const {
  return _funnelLeft->GetCurrentLiquid() && _funnelRight->GetCurrentLiquid();
}

void LiquidMixerComponent::HandleFunnelLiquidChanged(Ref<LiquidComponent>, Ref<LiquidCatalogEntry>,
                                                     Ref<LiquidCatalogEntry>) {
  // Starting again puts the attempt off: with a delay of 0.5, changes at 0 and 0.3 seconds lead to
  // one attempt at 0.8. A funnel may also have been emptied, so TryMixLiquids checks both again.
  _startMixingTimer.Start(_startMixingDelay, /*loop=*/false);
}

void LiquidMixerComponent::TryMixLiquids() {
  if (!AreBothFunnelsFull()) return;

  // The result must be there before the timeline plays, because FillResultLiquid does nothing
  // without one.
  _mixingSuccessful = GetCurrentLiquidMixerTubeVariation()->TryMixLiquids(_funnelLeft, _funnelRight, _mixingResult);
  _mixTimelineDirector->PlayFromStart();
}

void LiquidMixerComponent::FillResultLiquid() {
  if (!_mixingResult) return;

  // The result is cleared before the container receives it, so a second call finds none and
  // IsUnfinished already answers false.
  _result->ReceiveLiquid(std::exchange(_mixingResult, nullptr));
  _stinkyStateMachineComponent->PlayVfx(_mixingSuccessful);
}

void LiquidMixerComponent::HandleLabButtonPressed() {
  _labButtonPressTimelineDirector->PlayFromStart();
  ChangeMixerTubeVariation();
}

void LiquidMixerComponent::ChangeMixerTubeVariation() {
  _tubesStateMachine->EnterNextState();
  // The index wraps around: of three variations, 2 is followed by (2 + 1) % 3 = 0.
  _liquidMixerTubeVariationIndex = (_liquidMixerTubeVariationIndex + 1) % _liquidMixerTubeVariations.Count();
  GetCurrentLiquidMixerTubeVariation()->BindTimelineTracks(_mixTimelineDirector);

  // The old player has ended, and the funnels are empty already: the mix must not be lost with it.
  FillResultLiquid();
}

REGISTER(LiquidMixerTubeVariation)
REGISTER(LiquidMixerStinkyStateMachineComponent)
REGISTER(LiquidMixerComponent, &LiquidMixerComponent::FillResultLiquid)

}  // namespace Corvane::World
