#pragma once

#include <optional>

#include "engine/assets/Asset.h"

namespace Engine {

class Playable;
class PlayableGraph;
class SceneObject;

/// How a clip fills the gap before or after it.
ENUM(ClipExtrapolation, None, Hold, Loop, PingPong, Continue);

/// To the microsecond, so that times that are written alike are equal, however they were added up.
double RoundTime(double seconds);

/// What a clip does. One serves all the graphs of its timeline.
class PlayableAsset : public Asset {
 public:
  virtual Ref<Playable> CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject> owner) = 0;

  /// The length of a clip that doesn't say its own. Asked once all assets are loaded.
  virtual double GetNaturalDuration() const { return 1; }
  /// What follows a clip that doesn't say it.
  virtual ClipExtrapolation GetUsualAfter() const { return ClipExtrapolation::None; }
  virtual bool CanExtrapolate() const { return true; }
  virtual bool CanEase() const { return true; }

  FIELDS(Asset)
};

/// A stretch of a track. In content its keys stand among those of its asset. Times are in seconds.
class TimelineClip : public Record {
 public:
  /// The clip at one time of the timeline. Outside it, its own time stands at the nearer end.
  struct Sample {
    double Time;
    float Weight;
    bool IsActive;
  };

  double GetStart() const { return _start; }
  double GetEnd() const { return _end; }
  double GetDuration() const { return _end - _start; }
  ClipExtrapolation GetAfter() const { return _after.value_or(ClipExtrapolation::None); }
  /// It holds, and hasn't faded out before.
  bool LeavesItsEnd() const { return GetAfter() == ClipExtrapolation::Hold && _easeOut <= 0; }
  Ref<PlayableAsset> GetAsset() const { return _asset; }

  /// A clip's end belongs to what follows it, but at the end of the timeline.
  Sample SampleAt(double time, bool isEndOfTimeline) const;

 private:
  friend class TrackAsset;

  void Read(const JsonValue& json, ContentReader& reader, const Type* usualAsset);
  void Place(double endOfPrevious);
  /// Shares the gap between the two, or blends where they overlap.
  void Meet(TimelineClip& next);
  double Extrapolate(double time) const;

  std::optional<double> _at;  // without it, where the clip before it ends
  std::optional<double> _for;
  double _easeIn = 0;
  double _easeOut = 0;
  ClipExtrapolation _before = ClipExtrapolation::None;
  std::optional<ClipExtrapolation> _after;

  Ref<PlayableAsset> _asset;
  double _start = 0;
  double _end = 0;
  double _activeFrom = 0;
  double _activeUntil = 0;

  FIELDS(Record, _at, _for, _easeIn, _easeOut, _before, _after)
};

}  // namespace Engine
