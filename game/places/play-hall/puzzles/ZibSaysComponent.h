#pragma once

#include "engine/math/Random.h"
#include "engine/scene/Component.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

class TimelineDirector;

/// The memory game: it plays its buttons, one more each round and none twice, and the player repeats them.
class ZibSaysComponent : public Component {
 public:
  /// Both are ignored while it is playing its buttons.
  void StartPuzzle();
  void ButtonPressed(int buttonIdx);

  void ResetPuzzle();
  /// Adds a button, and plays them all.
  void PlaySequence();
  void PlayNextButton();
  void LeaveLogBreadcrumb() const;

 protected:
  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void Update() override;

 private:
  static constexpr int ButtonCount = 5;
  static constexpr float SecondsBetweenButtons = 0.5f;
  static constexpr float SecondsBetweenRounds = 0.8f;

  void EndWith(Ref<TimelineDirector> timeline);

  Ref<TimelineDirector> _successVfx;
  Ref<TimelineDirector> _failVfx;
  List<Ref<TimelineDirector>> _buttonPressTimelines;

  List<int> _buttonPool;  // not yet in the sequence
  List<int> _buttonSequence;
  SimpleTimer _nextButtonTimer;
  SimpleTimer _startSequenceTimer;
  int _nextButtonToPlay = 0;
  int _nextButtonToCheck = 0;
  bool _sequenceIsPlaying = false;
  RandomSequence _randomGenerator{0};
  Connection _nextButtonDue;
  Connection _sequenceDue;

  FIELDS(Component, _successVfx, _failVfx, _buttonPressTimelines)
};

}  // namespace Corvane::World
