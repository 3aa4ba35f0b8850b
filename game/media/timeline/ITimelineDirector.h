#pragma once

#include <string_view>

#include "engine/core/Event.h"
#include "engine/timeline/PlayableGraph.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class TimelineBookmark;

/// What is left on the screen when a play stops.
ENUM(StopPlaybackBehaviour, ForceFirstFrame, ForceLastFrame, LeaveAsIs, Revert);
/// What is left when the player is disposed.
ENUM(DestroyPlaybackBehaviour, Revert, LeaveAsIs);
ENUM(GraphPlaybackState, Stopped, Paused, Playing);

/// The player of one timeline. Each handler of its events is a barrier, and may play, stop or dispose the player.
class ITimelineDirector {
 public:
  virtual ~ITimelineDirector() = default;

  /// By Stop, by playing anew from the start or a bookmark, and one frame after Completed when it doesn't wrap.
  Event<Shared<ITimelineDirector>> Stopped;
  /// By Pause, a bookmark, Evaluate, and right after Completed when it holds.
  Event<Shared<ITimelineDirector>> Paused;
  /// Without wrap one frame after the last, on hold with the last, in a loop one frame before each end.
  Event<Shared<ITimelineDirector>> Completed;
  Event<Ref<TimelineBookmark>> BookmarkReached;

  /// Counts for Stop at once; for the end of the timeline and for the tracks from the next play on.
  virtual void SetStopBehaviour(StopPlaybackBehaviour behaviour) = 0;
  virtual void SetDestroyBehaviour(DestroyPlaybackBehaviour behaviour) = 0;
  /// From the next play on.
  virtual void SetWrapMode(WrapMode mode) = 0;
  virtual void SetTimeUpdateMode(TimeUpdateMode mode) = 0;
  /// For the track of an outer timeline that drives this one.
  virtual void SetIsNestedSequence(bool isNested) = 0;

  virtual GraphPlaybackState GetState() const = 0;
  virtual Ref<TimelineAsset> GetTimelineAsset() const = 0;
  /// In seconds.
  virtual double GetDuration() const = 0;
  /// False once it is disposed; its operations then do nothing.
  virtual bool IsValid() const = 0;

  /// On the manual clock, one frame of a play. On any other, one step that leaves it paused.
  virtual void Evaluate(float deltaTime) = 0;
  virtual void SetTime(double time) = 0;
  virtual double GetTime() const = 0;
  /// From the present time.
  virtual void Play() = 0;
  virtual void PlayFromStart() = 0;
  /// The present frame is held for so many seconds.
  virtual void PlayWithDelay(float delay) = 0;
  virtual void Stop() = 0;
  virtual void Pause() = 0;
  /// Throws KeyNotFoundError for a name that the timeline doesn't have.
  virtual void PlayBookmark(std::string_view bookmarkName) = 0;
  virtual void SetSpeed(float speed) = 0;
  virtual void RefreshBindings() = 0;
  /// Of a group, all that is in it.
  virtual void SetTrackMute(std::string_view trackName, bool isMute) = 0;
  /// Raises no event.
  virtual void Dispose() = 0;
};

class TimelineDirectorExtensions {
 public:
  /// Shows the end at once.
  static void PlayInstant(Shared<ITimelineDirector> player);
};

}  // namespace Corvane::World
