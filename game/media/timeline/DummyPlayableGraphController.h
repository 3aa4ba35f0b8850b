/*
 * Lets callers use a director's player without asking whether there is one. The operations have
 * empty bodies and the queries give fixed answers, so nothing set here can be read back and the
 * order of calls doesn't matter.
 */
#pragma once

#include "game/media/timeline/ITimelineDirector.h"

namespace Corvane::World {

/// The player of a director without a timeline: it does nothing, and raises nothing.
class DummyPlayableGraphController : public ITimelineDirector {
 public:
  void SetStopBehaviour(StopPlaybackBehaviour) override {}
  void SetDestroyBehaviour(DestroyPlaybackBehaviour) override {}
  void SetWrapMode(WrapMode) override {}
  void SetTimeUpdateMode(TimeUpdateMode) override {}
  void SetIsNestedSequence(bool) override {}

  // Stays Stopped after Play too, so a caller must not wait for Playing.
  GraphPlaybackState GetState() const override { return GraphPlaybackState::Stopped; }
  Ref<TimelineAsset> GetTimelineAsset() const override { return nullptr; }
  double GetDuration() const override { return 0; }
  // True though there is nothing to play; GetTimelineAsset tells that.
  bool IsValid() const override { return true; }

  void Evaluate(float) override {}
  void SetTime(double) override {}
  double GetTime() const override { return 0; }
  void Play() override {}
  void PlayFromStart() override {}
  void PlayWithDelay(float) override {}
  void Stop() override {}
  void Pause() override {}
  // Doesn't throw, whatever the name.
  void PlayBookmark(std::string_view) override {}
  void SetSpeed(float) override {}
  void RefreshBindings() override {}
  void SetTrackMute(std::string_view, bool) override {}
  void Dispose() override {}
};

}  // namespace Corvane::World
