/*
 * Links an animator to its controller, answers game code about parameters and states, and turns
 * the layers into a pose. The frame step evaluates the active animators; the accessors that need
 * the graph go through Prepare, which rebuilds values and layers when the controller brings
 * another graph, so that stored indices fit it. WritePose blends the controller's layers first,
 * then the overlays, and writes the result once. Weighing clips reuses one buffer, `_weighed`, so
 * a result must be used up before the next weighing.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/animation/AnimatorClip.h"
#include "engine/animation/AnimatorOverlay.h"
#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Roster.h"
#include "engine/math/Math.h"
#include "engine/timeline/Pose.h"

namespace Engine {
namespace {

Roster<Animator> allAnimators;

void EvaluateAnimators() {
  for (const Ref<Animator>& animator : allAnimators.GetActive()) {
    // Tested at each animator's turn, since a callback of one evaluated earlier may have disabled
    // or destroyed it.
    if (animator && animator->IsActiveAndEnabled()) Barrier([&] { animator->Evaluate(Clock::GetDeltaTime()); });
  }
}

}  // namespace

Animator::Animator() : _pose(std::make_unique<Pose>()) { allAnimators.Join(this); }

// Defined here because the header only declares Pose, and the unique_ptr needs the whole type to
// delete it.
Animator::~Animator() = default;

bool Animator::Prepare() {
  const Ref<const AnimatorController> graph = _controller ? _controller->GetGraph() : nullptr;
  // The same graph keeps everything as it is. Without a graph the answer is false, and the old
  // values and layers stay untouched.
  if (!graph || graph == _graph) return graph != nullptr;

  _graph = graph;
  // A new graph starts afresh: all parameters at 0, and each layer about to begin in its first
  // state.
  _values.assign(graph->GetParameters().size(), 0);
  _layers.clear();
  for (const AnimatorLayer& authored : graph->GetLayers()) {
    Layer& layer = _layers.emplace_back(Layer{.Weight = authored.Weight});
    for (const AnimatorState& state : authored.States) {
      // One list for each state, even an empty one, so that `StateIndex` also finds the
      // behaviours.
      CopyContent(layer.Behaviours.emplace_back(), state.Behaviours, Relinker());
    }
  }
  return true;
}

// What code asks and sets

float Animator::GetFloat(int hash) {
  const int index = Prepare() ? _graph->FindParameter(hash) : -1;
  return index < 0 ? 0 : _values[index];
}

void Animator::SetFloat(int hash, float value) {
  const int index = Prepare() ? _graph->FindParameter(hash) : -1;
  // NaN and infinity are dropped and the former value stays. A stored NaN would fail every equal,
  // greater and less test.
  if (index >= 0 && std::isfinite(value)) _values[index] = value;
}

int Animator::GetInteger(int hash) { return RoundToInt(GetFloat(hash)); }

Animator::Layer& Animator::GetLayer(int layerIndex) {
  const int count = Prepare() ? static_cast<int>(_layers.size()) : 0;
  // Unlike an unknown parameter, a wrong layer throws. Without a controller the count is 0, so
  // every index does.
  if (layerIndex < 0 || layerIndex >= count) ThrowOutOfRange(layerIndex, count);
  return _layers[layerIndex];
}

const AnimatorState& Animator::StateOf(int layerIndex, const Visit& visit) const {
  return _graph->GetLayers()[layerIndex].States[visit.StateIndex];
}

void Animator::SetLayerWeight(int layerIndex, float weight) { GetLayer(layerIndex).Weight = Clamp01(weight); }

AnimatorStateInfo Animator::GetCurrentState(int layerIndex) {
  const Visit& present = GetLayer(layerIndex).Present;
  return {StateOf(layerIndex, present).Number, present.Time};
}

List<Ref<AnimatorClip>> Animator::GetCurrentClips(int layerIndex) {
  List<Ref<AnimatorClip>> clips;
  // GetLayer runs first, as an argument of StateOf, and so has prepared the graph that StateOf
  // reads.
  for (const WeightedClip& one : WeighClips(StateOf(layerIndex, GetLayer(layerIndex).Present))) clips.Add(one.Clip);
  return clips;
}

void Animator::Play(int stateNumber) {
  if (!Prepare()) return;
  for (size_t i = 0; i < _layers.size(); ++i) {
    const std::vector<AnimatorState>& states = _graph->GetLayers()[i].States;
    const auto found = std::ranges::find(states, stateNumber, &AnimatorState::Number);
    if (found == states.end()) continue;
    // Only noted here; Evaluate acts on it. A second call for the same layer before that replaces
    // the first, and a number that no layer has changes nothing.
    _layers[i].AskedState = static_cast<int>(found - states.begin());
    return;
  }
}

List<Shared<StateBehaviour>> Animator::GetAllBehaviours() {
  List<Shared<StateBehaviour>> all;
  if (!Prepare()) return all;
  for (const Layer& layer : _layers) {
    for (const auto& ofState : layer.Behaviours) all.AddRange(ofState);
  }
  return all;
}

// Clips and the pose

auto Animator::WeighClips(const AnimatorMotion& motion) -> const std::vector<WeightedClip>& {
  _weighed.clear();
  AddClips(motion, 1);
  return _weighed;
}

void Animator::AddClips(const AnimatorMotion& motion, float weight) {
  // Also leaves out the upper neighbour when the value lies exactly on the lower one, as its share
  // is then 0.
  if (weight <= 0) return;
  if (motion.Blend.IsEmpty()) {
    // Exchanged at each weighing, so another controller with the same graph shows its clips
    // without a restart of the states. A motion without a clip adds nothing.
    if (const Ref<AnimatorClip> clip = _controller->Exchange(motion.Clip)) _weighed.push_back({clip, weight});
    return;
  }

  const auto& children = motion.Blend.Items();
  const float value = _values[motion.ParameterIndex];
  const auto above = std::ranges::find_if(children, [&](const auto& child) { return child->At > value; });
  // Below the first child or beyond the last, that child alone gets the whole weight.
  if (above == children.begin()) return AddClips(**above, weight);
  const AnimatorMotion& below = **std::prev(above);
  if (above == children.end()) return AddClips(below, weight);

  // With children at 0, 1 and 3, a value of 2 lies between the last two: (2 - 1) / (3 - 1) = 0.5,
  // half the weight for each. The divisor is above 0, because the controller refuses a blend whose
  // `At` doesn't rise. In nested blends the weights multiply.
  const float share = (value - below.At) / ((*above)->At - below.At);
  AddClips(below, weight * (1 - share));
  AddClips(**above, weight * share);
}

bool Animator::IsInView() const {
  const Bounds bounds = _bounds.Transformed(GetTransform()->GetLocalToWorld());
  for (const Ref<Camera>& camera : Camera::GetAll()) {
    if (camera->SeesLayer(GetOwner()->GetLayer()) && camera->Sees(bounds)) return true;
  }
  return false;
}

void Animator::WritePose() {
  _pose->Begin();
  // An overlay may end after the controller was unloaded.
  for (int index = 0; _graph && index < std::ssize(_layers); ++index) {
    const Layer& layer = _layers[index];
    bool hasClips = false;
    const auto blend = [&](const Visit& visit, float weight) {
      if (weight <= 0) return;
      for (const auto& [clip, share] : WeighClips(StateOf(index, visit))) {
        // A looping clip at 2.25 is a quarter through its round; one that doesn't loop stays at
        // its end from 1 on. Times the length this gives seconds.
        const double phase = clip->Loops() ? visit.Time - std::floor(visit.Time) : std::min(visit.Time, 1.0);
        _pose->Blend(_pose->Bind(*GetOwner(), *clip), phase * clip->GetLength(), weight * share,
                     _graph->GetLayers()[index].IsAdditive);
        hasClips = true;
      }
    };

    const float arrived = layer.GetArrivedShare();
    // At layer weight 0.8, half arrived, fading shares of 0.75 and 0.25 get 0.3 and 0.1 and the
    // present state 0.4: together the layer's weight again.
    for (const Visit& visit : layer.Fading) blend(visit, layer.Weight * visit.Share * (1 - arrived));
    blend(layer.Present, layer.Weight * arrived);
    if (hasClips) _pose->EndLayer();
  }
  BlendOverlays();
  _pose->Write();
}

void Animator::ShowOverlay(const std::shared_ptr<const AnimatorOverlay>& overlay) {
  // Showing the same overlay twice must not enter it twice, or it would be blended twice.
  if (std::ranges::none_of(_overlays, [&](const auto& known) { return known.lock() == overlay; })) {
    _overlays.push_back(overlay);
  }
  if (!Prepare() || !IsActiveAndEnabled()) WritePose();
}

void Animator::BlendOverlays() {
  // Only weak pointers are kept, so an overlay ends when its owner lets it go. The expired ones
  // must leave before the loop, which uses each lock without a test.
  std::erase_if(_overlays, [](const auto& overlay) { return overlay.expired(); });
  for (const auto& overlay : _overlays) {
    for (const AnimatorOverlay::Layer& layer : overlay.lock()->Layers) {
      for (const auto& [clip, seconds, weight] : layer.Clips) {
        if (clip) _pose->Blend(_pose->Bind(*GetOwner(), *clip), seconds, weight, layer.IsAdditive);
      }
      _pose->EndLayer();
    }
  }
}

FRAME_STEP(Animators, &EvaluateAnimators)

REGISTER(Animator)

}  // namespace Engine
