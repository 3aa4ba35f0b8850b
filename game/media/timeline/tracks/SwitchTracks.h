#pragma once

// Tracks that keep something switched on while one of their clips has a weight, and off elsewhere.

#include <optional>

#include "engine/graphics/Renderer.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// How a switch is left when its track is reverted.
ENUM(PostPlaybackState, Active, Inactive, Revert, LeaveAsIs);

/// Absent for a switch that is left as it is.
std::optional<bool> ChooseStateAfterPlayback(PostPlaybackState state, bool initialState);

/// Keeps a target on while a clip has a weight. It is reverted at every stop, whatever the player's rule.
template <class Target, auto IsOn, auto SetOn>
class SwitchMixerBehaviour : public MixerBehaviourBase {
 public:
  SwitchMixerBehaviour(Ref<Object> target, PostPlaybackState state)
      : _target(target.As<Target>()), _postPlaybackState(state) {}

  void RevertChanges() override {
    if (!_target || !_initialState) return;
    if (auto state = ChooseStateAfterPlayback(_postPlaybackState, *_initialState)) ((*_target).*SetOn)(*state);
  }

 private:
  void ProcessFrame(const FrameData&, Ref<Object>) override {
    if (!_target) return;
    if (!_initialState) _initialState = ((*_target).*IsOn)();
    ((*_target).*SetOn)(HasWeightedInput());
  }

  void GraphStopped() override { RevertChanges(); }

  Ref<Target> _target;
  PostPlaybackState _postPlaybackState;
  std::optional<bool> _initialState;
};

class GameObjectActivationTrackClip : public TimelineClipBase {
  FIELDS(TimelineClipBase)
};

/// Switches an object.
class GameObjectActivationTrack : public TrackOf<SceneObject, GameObjectActivationTrackClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

 private:
  PostPlaybackState postPlaybackState = PostPlaybackState::Revert;

  FIELDS(TrackAssetBase, postPlaybackState)
};

class EnableComponentTrackClip : public TimelineClipBase {
  FIELDS(TimelineClipBase)
};

/// Switches a component or a BooleanUpdateComponent; bound to a transform, the renderer beside it.
class EnableComponentTrack : public TrackOf<Component, EnableComponentTrackClip> {
 public:
  Ref<Object> ReadBinding(const JsonValue& json, ContentReader& reader) const override;
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

class RendererClip : public TimelineClipBase {
 public:
  bool CanExtrapolate() const override { return false; }

  FIELDS(TimelineClipBase)
};

/// Switches a renderer. Without clips it leaves that alone.
class RendererTrack : public TrackOf<Renderer, RendererClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

 private:
  PostPlaybackState postPlaybackState = PostPlaybackState::LeaveAsIs;

  FIELDS(TrackAssetBase, postPlaybackState)
};

}  // namespace Corvane::World
