/*
 * Keeps an object, component or renderer switched on while some clip has a weight and off
 * otherwise. Each CreateTrackMixer puts a mixer into the graph; its ProcessFrame writes the switch
 * every frame, and its RevertChanges writes the final state. A mixer remembers the earlier state
 * so that a revert can restore it, which means the state must be read before the mixer's own first
 * write.
 */
#include "game/media/timeline/tracks/SwitchTracks.h"

#include "engine/scene/Transform.h"
#include "game/media/timeline/BooleanUpdateComponent.h"

namespace Corvane::World {
namespace {

/// A transform can't be switched off, and stands for its object's renderer.
Ref<Component> FindSwitchable(Ref<Component> bound) {
  if (!bound.As<Transform>()) return bound;
  if (Ref<Renderer> renderer = bound->GetComponent<Renderer>()) return renderer;
  throw NotSupportedError("Cannot use component " + bound->GetType().GetFullName());
}

class EnableComponentTrackMixerBehaviour : public MixerBehaviourBase {
 public:
  // A BooleanUpdateComponent counts as having been on, so a revert sends it true. Another
  // component's state is read here, before any frame, so a revert works even if none was
  // processed. _initialState reads _booleanUpdate and must stay declared after it.
  explicit EnableComponentTrackMixerBehaviour(Ref<Component> target)
      : _target(target),
        _booleanUpdate(target.As<BooleanUpdateComponent>()),
        _initialState(_booleanUpdate || (target && target->IsEnabled())) {}

  void RevertChanges() override { SetComponentEnabled(_initialState); }

 private:
  void ProcessFrame(const FrameData&, Ref<Object>) override { SetComponentEnabled(HasWeightedInput()); }

  void SetComponentEnabled(bool isEnabled) {
    if (_booleanUpdate) return _booleanUpdate->UpdateStatus(isEnabled);
    if (_target) _target->SetEnabled(isEnabled);
  }

  Ref<Component> _target;
  Ref<BooleanUpdateComponent> _booleanUpdate;
  bool _initialState;
};

class RendererMixerBehaviour : public MixerBehaviourBase {
 public:
  explicit RendererMixerBehaviour(PostPlaybackState state) : _postPlaybackState(state) {}

  void RevertChanges() override {
    if (!_renderer) return;
    // LeaveAsIs gives no value, so nothing is written. With Revert, a renderer that was off in its
    // first frame is turned off again.
    if (auto state = ChooseStateAfterPlayback(_postPlaybackState, _defaultState)) _renderer->SetEnabled(*state);
  }

 private:
  void ProcessFrame(const FrameData&, Ref<Object> bound) override {
    const Ref<Renderer> renderer = bound.As<Renderer>();
    if (!renderer) return;
    // Only the first renderer is taken. Reading the default again later would pick up what this
    // mixer itself has set.
    if (!_renderer) {
      _renderer = renderer;
      _defaultState = renderer->IsEnabled();
    }
    // Without inputs there is never a weight, and this guard keeps such a track from turning its
    // renderer off.
    if (GetInputCount() > 0) _renderer->SetEnabled(HasWeightedInput());
  }

  PostPlaybackState _postPlaybackState;
  Ref<Renderer> _renderer;
  bool _defaultState = false;
};

}  // namespace

std::optional<bool> ChooseStateAfterPlayback(PostPlaybackState state, bool initialState) {
  switch (state) {
    case PostPlaybackState::Active:
      return true;
    case PostPlaybackState::Inactive:
      return false;
    case PostPlaybackState::Revert:
      return initialState;
    case PostPlaybackState::LeaveAsIs:
      return std::nullopt;
  }
  // Reached only by a value outside the enumeration.
  throw OutOfRangeError();
}

Ref<Playable> GameObjectActivationTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  using Mixer = SwitchMixerBehaviour<SceneObject, &SceneObject::IsActive, &SceneObject::SetActive>;
  return AddMixer<Mixer>(graph, FindBinding(graph), postPlaybackState);
}

Ref<Object> EnableComponentTrack::ReadBinding(const JsonValue& json, ContentReader& reader) const {
  return FindSwitchable(TrackOf::ReadBinding(json, reader).As<Component>());
}

Ref<Playable> EnableComponentTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  // FindSwitchable may run on a binding that ReadBinding has already mapped: a renderer is no
  // transform and comes back unchanged.
  return AddMixer<EnableComponentTrackMixerBehaviour>(graph, FindSwitchable(FindBinding(graph).As<Component>()));
}

Ref<Playable> RendererTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return AddMixer<RendererMixerBehaviour>(graph, postPlaybackState);
}

REGISTER(GameObjectActivationTrackClip)
REGISTER(GameObjectActivationTrack)
REGISTER(EnableComponentTrackClip)
REGISTER(EnableComponentTrack)
REGISTER(RendererClip)
REGISTER(RendererTrack)

}  // namespace Corvane::World
