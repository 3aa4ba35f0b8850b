#pragma once

#include "engine/scene/Component.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

class GameplaySession;
class StateTransitionComponent;
class TimelineDirector;

/// Shows a child the whole of a location at its first visit, by one pan that is part of the transition in.
class MapScrollComponent : public Component {
 public:
  /// At each visit, before the rest.
  void SetGameplaySession(Shared<GameplaySession> session) { _session = session; }
  /// By a map that wants it. The positions are the camera's x, the speed is in units a second.
  void Init(float startPos, float endPos, float speed);
  bool CanPlayScrollAnimation() const;
  /// Before the transition in. Does nothing unless it can play.
  void StartScroll(Ref<StateTransitionComponent> stateTransition);

 protected:
  void Update() override;

 private:
  float GetDuration() const { return _speed > 0 ? std::abs(_startPos - _endPos) / _speed : 0; }
  void Pan(Ref<StateTransitionComponent> stateTransition);

  Ref<TimelineDirector> _transitionInOverride;  // it pauses itself for the pan, and is played on after it
  float _delay = 0.5f;                          // seconds

  Shared<GameplaySession> _session;
  bool _isSetUp = false;
  float _startPos = 0;
  float _endPos = 0;
  float _speed = 20;
  SimpleTimer _animationDelayTimer;
  Connection _delayOver;

  FIELDS(Component, _transitionInOverride, _delay)
};

}  // namespace Corvane::World
