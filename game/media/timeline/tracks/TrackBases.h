#pragma once

// What the game's own tracks derive from. A track names its clips and what it can be bound to, and makes a mixer; each
// clip makes a behaviour, which becomes an input of that mixer.

#include "engine/timeline/TimelineAsset.h"
#include "game/media/timeline/ITimelineDirector.h"

namespace Corvane::World {

class TimelineClipBase;
class TrackAssetBase;

/// One clip in one graph.
class PlayableBehaviourBase : public Playable {
 public:
  Ref<TimelineClipBase> ClipReference;
};

/// The behaviour of a clip of one class, whose settings it reads.
template <class Clip>
class BehaviourOf : public PlayableBehaviourBase {
 protected:
  const Clip& GetClip() const { return static_cast<const Clip&>(*ClipReference); }
};

/// One track in one graph. It knows the player's rules; a class that overrides one of these callbacks calls it.
class MixerBehaviourBase : public Playable {
 public:
  Ref<TrackAssetBase> Track;

  /// Undoes what the track has done to its bound object.
  virtual void RevertChanges() = 0;

 protected:
  void GraphStarted() override;
  void GraphStopped() override;
  void Destroyed() override;

  /// Throws InvalidCastError for a behaviour of another kind.
  template <class Behaviour>
  Behaviour& GetBehaviour(int input) const {
    auto* behaviour = dynamic_cast<Behaviour*>(&*GetInput(input));
    if (!behaviour) throw InvalidCastError();
    return *behaviour;
  }
  /// Of the inputs that have a weight, the first and the last; -1 when there is none.
  int FindFirstWeighted() const;
  int FindLastWeighted() const;

  // As they were when the graph last started. Under the engine's own director they stay as they are here.
  StopPlaybackBehaviour StopBehaviour = StopPlaybackBehaviour::ForceFirstFrame;
  DestroyPlaybackBehaviour DestroyBehaviour = DestroyPlaybackBehaviour::Revert;
};

/// A clip asset that knows its place on the timeline, once a graph has been built.
class TimelineClipBase : public PlayableAsset {
 public:
  double GetStartTime() const { return parentClip->GetStart(); }
  double GetEndTime() const { return parentClip->GetEnd(); }
  double GetClipDuration() const { return parentClip->GetDuration(); }

  Ref<Playable> CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject> owner) final;

 protected:
  Shared<TimelineClip> GetParentClip() const { return parentClip; }
  /// A clip that only needs a weight keeps this one.
  virtual Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph);

 private:
  friend class TrackAssetBase;

  Shared<TimelineClip> parentClip;

  FIELDS(PlayableAsset)
};

/// A clip that takes something somewhere, and leaves it there unless its "after" says otherwise.
class TweenClipBase : public TimelineClipBase {
 public:
  ClipExtrapolation GetUsualAfter() const override { return ClipExtrapolation::Hold; }
  /// Its weight is only on or off: eased out, it would let go of its object at its very end.
  bool CanEase() const override { return false; }

  FIELDS(TimelineClipBase)
};

class TrackAssetBase : public TrackAsset {
 public:
  Ref<Playable> CreateClipPlayable(Ref<PlayableGraph> graph, Ref<SceneObject> owner,
                                   Shared<TimelineClip> clip) override;

 protected:
  /// For CreateTrackMixer.
  template <class Mixer, class... Arguments>
  Ref<Mixer> AddMixer(Ref<PlayableGraph> graph, Arguments&&... arguments) {
    const Ref<Mixer> mixer = graph->Add<Mixer>(std::forward<Arguments>(arguments)...);
    mixer->Track = this;
    return mixer;
  }
  /// For CreateTrackMixer: later the graph no longer knows.
  Ref<Object> FindBinding(Ref<PlayableGraph> graph);

  FIELDS(TrackAsset)
};

/// A track that is bound to a `Bound` and takes clips of a `Family`; one without "is" is a `Usual`.
template <class Bound, class Family, class Usual = Family>
class TrackOf : public TrackAssetBase {
 public:
  Ref<Object> ReadBinding(const JsonValue& json, ContentReader& reader) const override {
    return ReadReferenceTo<Bound>(json, reader);
  }

 protected:
  ClipKind GetClipKind() const override { return ClipKind::Of<Family, Usual>(); }
};

}  // namespace Corvane::World
