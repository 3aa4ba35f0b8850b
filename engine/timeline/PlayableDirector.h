#pragma once

#include "engine/scene/Component.h"
#include "engine/timeline/PlayableGraph.h"
#include "engine/timeline/TimelineBindings.h"

namespace Engine {

/// Plays a timeline, and no more. The components beside it that receive markers are told of those on marker tracks.
/// It stops when it is disabled.
class PlayableDirector : public Component {
 public:
  /// Raised by Stop, and so at the end of a timeline that neither holds nor loops. Each handler is a barrier.
  Event<> Stopped;

  Ref<TimelineAsset> GetTimeline() const { return _timeline->GetTimelineAsset(); }
  /// None until something needs it.
  Ref<PlayableGraph> GetGraph() const { return _graph; }
  TimeUpdateMode GetTimeUpdateMode() const { return _updateMode; }
  void SetTimeUpdateMode(TimeUpdateMode mode);

  double GetDuration() const;
  double GetTime() const;
  void SetTime(double time);
  /// Where a play begins after a stop.
  void SetInitialTime(double time) { _initialTime = time; }

  bool IsPlaying() const;
  // Without a timeline these do nothing.
  void Play();
  void Pause();
  void Stop();
  /// Shows the present time.
  void Evaluate();
  /// Makes the graph anew, with the bindings as they are now; it is stopped.
  void RebuildGraph();

 protected:
  void Enabled() override;
  void Disabled() override { Stop(); }
  void Destroyed() override;

 private:
  class Wrapper;

  /// False when there is no timeline.
  bool EnsureGraph();
  void Wrap();

  Shared<TimelineBindings> _timeline = MakeShared<TimelineBindings>();
  WrapMode _wrapMode = WrapMode::None;
  TimeUpdateMode _updateMode = TimeUpdateMode::GameTime;
  double _initialTime = 0;
  bool _playOnAwake = false;

  Ref<PlayableGraph> _graph;
  bool _isStopped = true;

  FIELDS(Component, _timeline, _wrapMode, _updateMode, _initialTime, _playOnAwake)
};

}  // namespace Engine
