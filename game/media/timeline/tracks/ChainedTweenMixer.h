#pragma once

#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// When a track takes the state that its tweens start from. It always takes one when it is bound.
ENUM(TweenOriginalStateMode, OnBuildTimeline, OnPlay, OnStop);

/// A clip of a chain, whose random ends are drawn once in each play.
class ChainedTweenBehaviour : public PlayableBehaviourBase {
 public:
  void TryInit();

 protected:
  virtual void DrawRanges() = 0;
  void GraphStopped() override { _isInitialized = false; }

 private:
  bool _isInitialized = false;
};

/// Before each frame it puts what its clips drive back to the original state, and then applies all clips up to the last
/// that has a weight, each to what the one before has left. So a jump ends where playing through would.
class ChainedTweenMixer : public MixerBehaviourBase {
 public:
  /// For the track, when it has made the mixer.
  void Init(TweenOriginalStateMode mode, Ref<Object> binding);
  /// Takes the target's present state as the original.
  virtual void UpdateOriginalStateCache() = 0;

 protected:
  /// Takes another target, none of whose axes has been driven yet. False for one of the wrong kind.
  virtual bool Bind(Ref<Object> binding) = 0;
  /// `time` runs from 0 to 1. The first clip starts from the original state.
  virtual void Apply(ChainedTweenBehaviour& clip, float time, bool isFirst) = 0;

  void GraphStarted() override;
  void GraphStopped() override;
  void PrepareFrame(const FrameData&) override { RevertChanges(); }
  void ProcessFrame(const FrameData& frame, Ref<Object> bound) override;

 private:
  void TakeStateAtRest();

  TweenOriginalStateMode _originalStateMode = TweenOriginalStateMode::OnBuildTimeline;
  Ref<Object> _binding;
  bool _hasTarget = false;
  bool _hasStarted = false;
};

}  // namespace Corvane::World
