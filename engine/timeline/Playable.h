#pragma once

#include <limits>
#include <vector>

#include "engine/core/Ref.h"

namespace Engine {

class PlayableGraph;

/// What the playables below one root are told of an evaluation.
struct FrameData {
  float DeltaTime = 0;     // before the speed is applied; 0 unless it is playing
  bool IsSeek = false;     // the time was set, and is shown as it is
  bool IsPlaying = false;  // false when the root is paused, or was done before this frame
};

/// A node of a graph, with a time of its own. A class of behaviour derives from it and overrides what it wants to
/// hear; each of those calls is a barrier, and may stop, play or destroy the graph.
class Playable : public Object {
 public:
  Ref<PlayableGraph> GetGraph() const { return _graph; }

  /// In seconds. A root's time runs from 0 to its duration; that of an input is given to it.
  double GetTime() const { return _time; }
  /// A root's next frame shows exactly this time, and only the one after it moves on.
  void SetTime(double time);
  /// Lets SetTime set the inputs too.
  void SetPropagatesTime(bool propagatesTime) { _propagatesTime = propagatesTime; }
  double GetDuration() const { return _duration; }
  void SetDuration(double duration) { _duration = duration; }
  /// The time as a share of the duration.
  float GetNormalizedTime() const { return static_cast<float>(_time / _duration); }
  float GetSpeed() const { return _speed; }
  void SetSpeed(float speed) { _speed = speed; }
  /// A root that has run into its end is done, and stays where it is put until the mark is cleared.
  bool IsDone() const { return _isDone; }
  void SetIsDone(bool isDone) { _isDone = isDone; }

  /// Its own state, whatever its graph does. A paused root is still evaluated.
  bool IsPlaying() const { return _isPlaying; }
  void Play();
  void Pause();

  int GetInputCount() const { return static_cast<int>(_inputs.size()); }
  Ref<Playable> GetInput(int index) const { return &InputAt(index); }
  float GetInputWeight(int index) const { return InputAt(index)._weight; }
  /// Whether some input has a weight above 0.
  bool HasWeightedInput() const;
  /// The input must be a root of the same graph, and is none afterwards.
  void AddInput(Ref<Playable> input);

  float GetWeight() const { return _weight; }
  /// Whether it takes part in frames: for a clip, that the timeline's time is in it or in its extrapolation.
  bool IsActive() const { return _isActive; }
  /// For the root that drives it.
  void Place(double time, float weight, bool isActive);

 protected:
  virtual void Created() {}
  virtual void Destroyed() {}
  /// When the graph is played, and when a stopped one is first evaluated.
  virtual void GraphStarted() {}
  /// Comes to the last input first, and to inputs before their playable: so changes can be undone in order.
  virtual void GraphStopped() {}
  /// A root hears it at once, an input with the first frame in which it plays.
  virtual void Playing() {}
  /// It was left, muted or paused, its root is done, or its graph stops.
  virtual void Paused() {}
  /// Comes to all that are active below a root before any is processed.
  virtual void PrepareFrame(const FrameData&) {}
  /// Inputs first. `bound` is the object of the output, or none.
  virtual void ProcessFrame(const FrameData&, Ref<Object> /*bound*/) {}

  /// Whether SetTime was called since this root last played a frame.
  bool WasTimeSet() const { return _wasTimeSet; }

 private:
  friend class PlayableGraph;

  Playable& InputAt(int index) const;
  void Advance(float deltaTime);

  void TellStarted();
  void TellStopped();
  void TellDestroyed();
  void TellPlaying();
  /// Here and below.
  void TellPaused();
  /// Says whichever of `Playing` and `Paused` is due, here and below.
  void Sync(bool isParentPlaying);

  Ref<PlayableGraph> _graph;
  std::vector<Playable*> _inputs;
  double _time = 0;
  double _duration = std::numeric_limits<double>::infinity();
  float _speed = 1;
  float _weight = 1;
  bool _isActive = true;
  bool _isPlaying = true;
  bool _isDone = false;
  bool _isRoot = true;
  bool _propagatesTime = false;
  bool _wasTimeSet = false;
  bool _hasHeardPlaying = false;
  FrameData _frame;  // of a root
};

}  // namespace Engine
