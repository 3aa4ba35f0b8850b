/*
 * Steps the layers of states: clocks and fades advance, each layer may change its state once, used
 * triggers are reset, the pose is written, and the calls collected on the way are made last. Since
 * hooks and animation events are queued rather than run, game code can't alter `_layers` or
 * `_values` while they are walked. The steps index the graph and the layers without checks and
 * rely on the successful Prepare with which Evaluate begins.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/animation/AnimatorClip.h"
#include "engine/core/Log.h"
#include "engine/math/Math.h"

namespace Engine {

void Animator::Evaluate(float deltaTime) {
  if (!Prepare()) return;

  // No game code runs before all layers have moved, so what it sets counts in the next evaluation.
  Calls calls;
  std::vector<const AnimatorTransition*> taken;
  for (int index = 0; index < std::ssize(_layers); ++index) {
    Advance(index, deltaTime, calls);
    // A state asked for by Play goes before any transition, and the exchange uses the request up.
    // It enters with 0 seconds, so there is no fade.
    if (const std::optional<int> asked = std::exchange(_layers[index].AskedState, std::nullopt)) {
      Enter(index, *asked, 0, calls);
    } else if (const AnimatorTransition* transition = FindTransition(index)) {
      Enter(index, transition->StateIndex, transition->Seconds, calls);
      taken.push_back(transition);
    }
  }
  // Triggers are reset only after the last layer has looked at them; reset inside the loop above,
  // a trigger would be gone for the layers that follow. Parameters of other kinds keep their
  // values.
  for (const AnimatorTransition* transition : taken) {
    for (const AnimatorTransition::Condition& condition : transition->Conditions) {
      const int index = condition.ParameterIndex;
      if (_graph->GetParameters()[index].Kind == AnimatorParameterType::Trigger) _values[index] = 0;
    }
  }

  if (_cullingMode == AnimatorCullingMode::AlwaysAnimate || IsInView()) WritePose();
  // The pose is already written, so a call finds the objects where this evaluation put them. Any
  // call may destroy the animator, hence the test before each.
  for (const auto& call : calls) {
    if (IsAlive()) Barrier(call);
  }
}

void Animator::Advance(int layerIndex, float deltaTime, Calls& calls) {
  Layer& layer = _layers[layerIndex];
  // The first evaluation only announces the first state: its clock stays at 0 whatever `deltaTime`
  // is. A transition may still follow in the same evaluation.
  if (!std::exchange(layer.HasBegun, true))
    return Tell(&StateBehaviour::OnStateEnter, layerIndex, layer.Present, calls);

  // Visits that fade keep their clocks running but send no events, and neither does a layer
  // without weight.
  for (Visit& visit : layer.Fading) AdvanceVisit(layerIndex, visit, deltaTime, nullptr);
  AdvanceVisit(layerIndex, layer.Present, deltaTime, layer.Weight > 0 ? &calls : nullptr);
  if (!layer.Fading.empty()) {
    // With 0.15 seconds, a step of 0.03 adds 0.2. The divisor is above 0 here, because Enter
    // clears `Fading` at once for a transition of 0 seconds or less.
    layer.Progress = std::min(layer.Progress + deltaTime / layer.TransitionSeconds, 1.0f);
    if (layer.Progress == 1) {
      ExitFading(layerIndex, calls);
      layer.Fading.clear();
    }
  }
  Tell(&StateBehaviour::OnStateUpdate, layerIndex, layer.Present, calls);
}

/// The clips of a blend run in step, at the mean of their lengths; only the heaviest has events.
void Animator::AdvanceVisit(int layerIndex, Visit& visit, float deltaTime, Calls* events) {
  const AnimatorState& state = StateOf(layerIndex, visit);
  const std::vector<WeightedClip>& clips = WeighClips(state);
  float length = 0, weight = 0;
  for (const WeightedClip& one : clips) {
    length += one.Clip->GetLength() * one.Weight;
    weight += one.Weight;
  }

  const double before = visit.Time;
  // Clips of 1 s at weight 0.25 and 2 s at 0.75 have a mean of 1.75 s, so 0.35 s at speed 1 adds
  // 0.2. A state without clips counts plain seconds. The time isn't wrapped: 2.5 is the middle of
  // the third round.
  visit.Time += deltaTime * state.Speed / (length > 0 ? length / weight : 1);
  if (!events || clips.empty()) return;

  const Ref<AnimatorClip> clip = std::ranges::max(clips, {}, &WeightedClip::Weight).Clip;
  for (const AnimationEvent& event : clip->GetEvents()) {
    const float first = event.At / clip->GetLength();
    // The first round of the event that isn't before the old time. From 1.9 to 2.1, an event at 0
    // gives 0 + ceil(1.9) = 2 and is sent. The old time is included and the new one isn't, so
    // adjoining steps don't send it twice; a step over several rounds sends it once.
    const double next = clip->Loops() ? first + std::ceil(before - first) : first;
    if (next >= before && next < visit.Time) events->push_back([this, event] { Send(event); });
  }
}

// Among transitions that are due at once the first in authored order wins.
const AnimatorTransition* Animator::FindTransition(int layerIndex) const {
  const Visit& present = _layers[layerIndex].Present;
  const auto isDue = [&](const AnimatorTransition& transition) {
    return present.Time >= transition.After.value_or(0) &&
           std::ranges::all_of(transition.Conditions, [&](const auto& condition) { return Holds(condition); });
  };

  for (const AnimatorTransition& transition : _graph->GetLayers()[layerIndex].AnyState) {
    // Without the test for the present state, a condition that stays true would enter the same
    // state anew at every evaluation.
    if ((transition.ToItself || transition.StateIndex != present.StateIndex) && isDue(transition)) return &transition;
  }
  for (const AnimatorTransition& transition : StateOf(layerIndex, present).Transitions) {
    if (isDue(transition)) return &transition;
  }
  return nullptr;
}

bool Animator::Holds(const AnimatorTransition::Condition& condition) const {
  const float value = _values[condition.ParameterIndex];
  switch (condition.Comparison) {
    using enum AnimatorTransition::Test;
    case Equal:
      return value == condition.Value;
    case NotEqual:
      return value != condition.Value;
    case Greater:
      return value > condition.Value;
    case Less:
      return value < condition.Value;
    case HasBits:
      // A value of 12 has bit 8 and holds for "& 8"; a value of 4 doesn't.
      return (RoundToInt(value) & RoundToInt(condition.Value)) != 0;
  }
  return false;
}

void Animator::Enter(int layerIndex, int stateIndex, float seconds, Calls& calls) {
  Layer& layer = _layers[layerIndex];
  ExitFading(layerIndex, calls);

  // A transition that is interrupted fades as the mixture that it has reached, so that nothing jumps.
  const float arrived = layer.GetArrivedShare();
  // Interrupted at a progress of 0.5, the present state has arrived by 0.5: an older visit with
  // share 1 drops to 0.5 and the present one joins with 0.5, so the shares still add up to 1.
  for (Visit& visit : layer.Fading) visit.Share *= 1 - arrived;
  std::erase_if(layer.Fading, [](const Visit& visit) { return visit.Share < 0.001f; });
  layer.Fading.push_back(std::exchange(layer.Present, {.StateIndex = stateIndex}));
  layer.Fading.back().Share = arrived;

  layer.TransitionSeconds = seconds;
  layer.Progress = seconds > 0 ? 0 : 1;
  if (layer.Progress == 1) {
    ExitFading(layerIndex, calls);
    layer.Fading.clear();
  }
  Tell(&StateBehaviour::OnStateEnter, layerIndex, layer.Present, calls);
}

// Reached both when a fade ends and when another change of state interrupts it. The flag makes
// sure that a visit gets its exit only once.
void Animator::ExitFading(int layerIndex, Calls& calls) {
  for (Visit& visit : _layers[layerIndex].Fading) {
    if (std::exchange(visit.AwaitsExit, false)) Tell(&StateBehaviour::OnStateExit, layerIndex, visit, calls);
  }
}

void Animator::Tell(Hook hook, int layerIndex, const Visit& visit, Calls& calls) {
  // The state's number and time are taken now, not when the queued call runs, so a later change to
  // the visit doesn't show in them.
  const AnimatorStateInfo info = {StateOf(layerIndex, visit).Number, visit.Time};
  for (const Shared<StateBehaviour>& behaviour : _layers[layerIndex].Behaviours[visit.StateIndex]) {
    calls.push_back([=, this] { ((*behaviour).*hook)(this, info, layerIndex); });
  }
}

void Animator::Send(const AnimationEvent& event) {
  const void* arguments[] = {&event.With};
  const size_t count = event.With.IsSet() ? 1 : 0;
  for (const Ref<Component>& component : GetOwner()->GetComponents<Component>()) {
    // The list was taken before the first call, and an operation called on one component may have
    // destroyed another.
    if (!component) continue;
    for (const Operation& operation : component->GetType().GetOperations()) {
      if (operation.Name != event.Call || operation.Parameters.size() != count) continue;
      if (count == 1 && operation.Parameters[0].Type->Id != typeid(Ref<Object>)) continue;
      operation.Call(*component, arguments);
      break;
    }
  }
}

}  // namespace Engine
