/*
 * Runs its rounds on two one-shot timers: one spaces the buttons that are played, the other makes
 * the pause before the next round. Each round moves a random button from the pool to the end of
 * the sequence, so ResetPuzzle has to fill the pool first. _sequenceIsPlaying shuts out presses
 * and restarts while the buttons play and during the pause.
 */
#include "game/places/play-hall/puzzles/ZibSaysComponent.h"

#include <limits>

#include "engine/core/Clock.h"
#include "game/log/CvLog.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void ZibSaysComponent::Created() { _randomGenerator = RandomSequence(Random::Below(std::numeric_limits<int>::max())); }

void ZibSaysComponent::Enabled() {
  _nextButtonDue = _nextButtonTimer.OnComplete.Add(this, &ZibSaysComponent::PlayNextButton);
  _sequenceDue = _startSequenceTimer.OnComplete.Add(this, &ZibSaysComponent::PlaySequence);
}

void ZibSaysComponent::Disabled() {
  _nextButtonDue.Disconnect();
  _sequenceDue.Disconnect();
  _nextButtonTimer.Stop();
  _startSequenceTimer.Stop();
  _sequenceIsPlaying = false;  // no timer is left to end it, and no button would ever answer again
}

void ZibSaysComponent::Update() {
  _nextButtonTimer.Update(Clock::GetDeltaTime());
  _startSequenceTimer.Update(Clock::GetDeltaTime());
}

void ZibSaysComponent::StartPuzzle() {
  if (_sequenceIsPlaying) return;
  ResetPuzzle();
  PlaySequence();
}

void ZibSaysComponent::ResetPuzzle() {
  _nextButtonTimer.Stop();
  _startSequenceTimer.Stop();
  _buttonSequence.Clear();
  _buttonPool.Clear();
  for (int button = 0; button < ButtonCount; ++button) _buttonPool.Add(button);
  _sequenceIsPlaying = false;
  _nextButtonToPlay = _nextButtonToCheck = 0;
}

void ZibSaysComponent::PlaySequence() {
  // The pool is empty until ResetPuzzle first fills it, and again once five buttons are drawn.
  if (_buttonPool.IsEmpty()) return;
  // Logged before the draw: the third round reports a pool of 3 and a sequence of 2.
  LeaveLogBreadcrumb();

  const int drawn = _randomGenerator.Below(_buttonPool.Count());
  _buttonSequence.Add(_buttonPool[drawn]);
  _buttonPool.RemoveAt(drawn);
  _sequenceIsPlaying = true;
  _nextButtonToPlay = _nextButtonToCheck = 0;
  try {
    PlayNextButton();
  } catch (...) {
    // Otherwise the flag would stay set with no timer running to clear it, and presses would go
    // unanswered.
    ResetPuzzle();
    throw;
  }
}

void ZibSaysComponent::PlayNextButton() {
  // The timer also runs after the last button: three buttons start at about 0, 0.5 and 1 second,
  // and answers count from 1.5.
  if (_nextButtonToPlay >= _buttonSequence.Count()) {
    _sequenceIsPlaying = false;
    return;
  }
  _buttonPressTimelines[_buttonSequence[_nextButtonToPlay++]]->PlayFromStart();
  _nextButtonTimer.Start(SecondsBetweenButtons, /*loop=*/false);
}

void ZibSaysComponent::ButtonPressed(int buttonIdx) {
  if (_sequenceIsPlaying) return;
  _buttonPressTimelines[buttonIdx]->PlayFromStart();
  // Without a sequence, as before the start or after a reset, the button still plays but nothing
  // is checked.
  if (_nextButtonToCheck >= _buttonSequence.Count()) return;

  if (buttonIdx != _buttonSequence[_nextButtonToCheck]) return EndWith(_failVfx);
  if (++_nextButtonToCheck < _buttonSequence.Count()) return;
  // A sequence of five has used up the pool, so there is no further round to start.
  if (_buttonSequence.Count() == ButtonCount) return EndWith(_successVfx);

  _sequenceIsPlaying = true;
  _startSequenceTimer.Start(SecondsBetweenRounds, /*loop=*/false);
}

void ZibSaysComponent::EndWith(Ref<TimelineDirector> timeline) {
  timeline->PlayFromStart();
  ResetPuzzle();
}

void ZibSaysComponent::LeaveLogBreadcrumb() const {
  CvLogs::BreadcrumbMetadata metadata;
  metadata.Set("btnPoolCount", std::to_string(_buttonPool.Count()));
  metadata.Set("btnSeqCount", std::to_string(_buttonSequence.Count()));
  metadata.Set("nextToPlay", std::to_string(_nextButtonToPlay));
  metadata.Set("nextToCheck", std::to_string(_nextButtonToCheck));
  metadata.Set("sequenceIsPlaying", _sequenceIsPlaying ? "True" : "False");
  CvLog::Report.LeaveBreadcrumb("ZibSaysComponent: PlaySequence()", BreadcrumbType::Log, metadata);
}

REGISTER(ZibSaysComponent, &ZibSaysComponent::StartPuzzle, &ZibSaysComponent::ButtonPressed)

}  // namespace Corvane::World
