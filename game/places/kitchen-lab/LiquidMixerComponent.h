#pragma once

#include "game/Gameplay/props/IUnfinished.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class LineRenderer;
}

namespace Corvane::World {

class LiquidCatalogEntry;
class LiquidComponent;
class StateComponent;
class StateMachineComponent;
class StaticLiquidComponent;
class TappableEventComponent;

/// One way for the tubes of a mixer to run.
class LiquidMixerTubeVariation : public Component {
 public:
  void BindTimelineTracks(Ref<TimelineDirector> timelineDirector);
  /// Empties both funnels into the tubes. False when no rule knows the two: the result is then the catalog's failure.
  bool TryMixLiquids(Ref<StaticLiquidComponent> funnelLeft, Ref<StaticLiquidComponent> funnelRight,
                     Ref<LiquidCatalogEntry>& result);

 private:
  static void Paint(Ref<LineRenderer> line, Ref<LiquidCatalogEntry> liquid);

  Ref<LineRenderer> _liquidFlowLineRendererLeft;
  Ref<LineRenderer> _liquidFlowLineRendererRight;
  // Through these the timeline moves the liquid along the lines.
  Ref<Component> _liquidFlowLineRendererShaderComponentLeft;
  Ref<Component> _liquidFlowLineRendererShaderComponentRight;

  FIELDS(Component, _liquidFlowLineRendererLeft, _liquidFlowLineRendererRight,
         _liquidFlowLineRendererShaderComponentLeft, _liquidFlowLineRendererShaderComponentRight)
};

/// Smokes from a failed mix until a good one.
class LiquidMixerStinkyStateMachineComponent : public Component {
 public:
  void PlayVfx(bool mixingSuccessful);

 private:
  Ref<StateMachineComponent> _stateMachine;
  Ref<StateComponent> _smokeStartState;
  Ref<StateComponent> _smokeStopState;

  FIELDS(Component, _stateMachine, _smokeStartState, _smokeStopState)
};

/// Mixes what is poured into its two funnels, by the rules of the liquid catalog.
class LiquidMixerComponent : public PropTag, public IUnfinished {
 public:
  Ref<LiquidMixerTubeVariation> GetCurrentLiquidMixerTubeVariation() const;
  bool AreBothFunnelsFull() const;
  bool IsUnfinished() const override { return !!_mixingResult; }

  void TryMixLiquids();
  /// For the mixing timeline to call, once.
  void FillResultLiquid();
  void HandleLabButtonPressed();
  void ChangeMixerTubeVariation();
  void HandleFunnelLiquidChanged(Ref<LiquidComponent> container, Ref<LiquidCatalogEntry> oldLiquid,
                                 Ref<LiquidCatalogEntry> newLiquid);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  Ref<StaticLiquidComponent> _funnelLeft;
  Ref<StaticLiquidComponent> _funnelRight;
  Ref<StaticLiquidComponent> _result;
  Ref<TimelineDirector> _mixTimelineDirector;
  Ref<TappableEventComponent> _labButton;
  Ref<TimelineDirector> _labButtonPressTimelineDirector;
  List<Ref<LiquidMixerTubeVariation>> _liquidMixerTubeVariations;
  Ref<StateMachineComponent> _tubesStateMachine;  // a state for each variation, in the same order
  Ref<LiquidMixerStinkyStateMachineComponent> _stinkyStateMachineComponent;
  float _startMixingDelay = 0.5f;  // seconds after the last change of a funnel

  int _liquidMixerTubeVariationIndex = 0;
  SimpleTimer _startMixingTimer;
  Ref<LiquidCatalogEntry> _mixingResult;
  bool _mixingSuccessful = false;

  FIELDS(PropTag, _funnelLeft, _funnelRight, _result, _mixTimelineDirector, _labButton, _labButtonPressTimelineDirector,
         _liquidMixerTubeVariations, _tubesStateMachine, _stinkyStateMachineComponent, _startMixingDelay)
};

}  // namespace Corvane::World
