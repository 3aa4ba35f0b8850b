#pragma once

#include <initializer_list>
#include <vector>

#include "engine/scene/Component.h"
#include "game/Gameplay/tweens/Tweens.h"

namespace Corvane::World {

/// Runs the tweens of one object, and writes each channel of its transform once a frame. Where several set the same
/// axis the oldest prevails. Callbacks come when all channels are written. It is enabled only while it has work.
class TransformTweenerComponent : public Component {
 public:
  using Callback = TweenBase::Callback;

  /// From the channel's present value. A curve may overshoot.
  Shared<TweenBase> StartTween(TweenType type, Vector3 endValue, float delay, float duration, EaseType easeType,
                               TweenConstraints constraint = TweenConstraints::All, Callback onComplete = nullptr);
  Shared<TweenBase> StartTween(TweenType type, Vector3 endValue, float delay, float duration, const Curve& curve,
                               TweenConstraints constraint = TweenConstraints::All, Callback onComplete = nullptr);
  Shared<TweenBase> StartTween(TweenType type, Vector3 endValue, float delay, float duration, const Curve& curveX,
                               const Curve& curveY, const Curve& curveZ,
                               TweenConstraints constraint = TweenConstraints::All, Callback onComplete = nullptr);
  /// A ready one, on one or more channels.
  Shared<TweenBase> StartTween(std::initializer_list<TweenType> types, Shared<TweenBase> tween);

  /// Completed, they show their ends and call back, and so do those that the callbacks start. Else they just end.
  void StopTweens(bool complete);
  /// Harmless for none, and for one that is over.
  void StopTween(Shared<TweenBase> tween, bool complete);

  /// The delay that lets a new tween run alongside the last one for that part of its own duration.
  float ComputeOverlapDelayWithPreviousTween(float nextDuration, float nextOverlap) const;

 protected:
  void Update() override;

 private:
  struct Running {
    Shared<TweenBase> Tween;
    unsigned Channels;  // a bit for each TweenType
  };

  Vector3 Read(TweenType type) const;
  void Write(TweenType type, Vector3 value);
  void Advance(float deltaTime);
  void Commit();
  void CommitChannel(TweenType type);

  List<Running> _tweens;  // the oldest first

  FIELDS(Component)
};

}  // namespace Corvane::World
