#pragma once

#include <string>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/Shared.h"
#include "engine/timeline/PlayableOutput.h"
#include "engine/timeline/ReferenceResolver.h"

namespace Engine {

class SceneObject;
class TimelineAsset;

/// The clock of a graph. A manual one moves only by Evaluate.
ENUM(TimeUpdateMode, AudioClock, GameTime, UnscaledGameTime, Manual);
/// What a player does at the end of its timeline: stay on the last frame, begin again, or stop.
ENUM(WrapMode, Hold, Loop, None);

/// One timeline in play: trees of playables, and an output for each track. Root 0 is the timeline; a player may add
/// roots of its own, which are evaluated after it.
class PlayableGraph : public Object {
 public:
  /// Stopped, with the resolver's bindings applied. It lasts until Destroy, or until its owner or timeline is gone.
  static Ref<PlayableGraph> Create(Ref<TimelineAsset> timeline, Shared<IReferenceResolver> resolver,
                                   Ref<SceneObject> owner);
  /// Stops first. Afterwards references to it, its playables and its outputs read as none.
  void Destroy();

  /// That of the timeline.
  const std::string& GetName() const { return _name; }
  Ref<SceneObject> GetOwner() const { return _owner; }
  Shared<IReferenceResolver> GetResolver() const { return _resolver; }
  void SetResolver(Shared<IReferenceResolver> resolver) { _resolver = std::move(resolver); }
  TimeUpdateMode GetTimeUpdateMode() const { return _timeUpdateMode; }
  void SetTimeUpdateMode(TimeUpdateMode mode);

  /// Makes a playable. It is a root until it becomes an input.
  template <class T = Playable, class... Arguments>
  Ref<T> Add(Arguments&&... arguments) {
    const Ref<T> playable = new T(std::forward<Arguments>(arguments)...);
    Adopt(*playable);
    return playable;
  }
  Ref<Playable> GetRoot(int index = 0) const;

  Ref<PlayableOutput> AddOutput(Ref<TrackAsset> track, Ref<Playable> source, int port);
  /// None for a group, a layer, or a track that is authored as muted.
  Ref<PlayableOutput> FindOutput(Ref<TrackAsset> track) const;
  /// Gives each output the object of its track, where there is one; an object that receives markers will do so.
  void UpdateBindings(const IReferenceResolver& resolver);
  /// For those of the marker tracks.
  void AddMarkerReceiver(Ref<INotificationReceiver> receiver);

  /// Whether its clock runs.
  bool IsPlaying() const { return _isPlaying; }
  /// It was played or evaluated, and not stopped since.
  bool HasBegun() const { return _hasBegun; }
  /// The first frame shows the time at which the roots stand.
  void Play();
  void Stop();
  /// One frame, also while it is stopped; markers are then passed over. An evaluation ends where one of its callbacks
  /// has stopped the graph, evaluated it anew or unloaded its timeline.
  void Evaluate(float deltaTime = 0);

  /// Is another number once the evaluation in progress is to end.
  unsigned GetRevision() const { return _timeline ? _revision : 0; }

  /// For the engine's frame: evaluates those that play, the oldest first.
  static void TickAll();
  static void Reset();

 private:
  friend class Playable;

  PlayableGraph() = default;

  void Adopt(Playable& playable);
  void Begin();
  void Tick();
  void EvaluateRoot(Playable& root, unsigned revision);
  void Prepare(Playable& playable, const FrameData& frame, unsigned revision);
  void Process(Playable& playable, const FrameData& frame, Ref<Object> bound, unsigned revision);

  std::string _name;
  Ref<TimelineAsset> _timeline;
  Ref<SceneObject> _owner;
  Shared<IReferenceResolver> _resolver;
  TimeUpdateMode _timeUpdateMode = TimeUpdateMode::GameTime;
  std::vector<Playable*> _roots;
  std::vector<Ref<PlayableOutput>> _outputs;

  bool _isPlaying = false;
  bool _hasBegun = false;
  bool _isEnding = false;
  unsigned _revision = 0;
  double _lastAudioTime = 0;
  float _timeSinceStep = 0;  // of a timeline that moves in steps
};

}  // namespace Engine
