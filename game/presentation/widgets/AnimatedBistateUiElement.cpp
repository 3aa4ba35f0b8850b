/*
 * Moves an element between two states by timelines. SetActiveState decides whether a switch is
 * needed, interrupts the one under way and starts the helper for the new direction. The state
 * settles later, when the player completes and the listener from EndWith raises OnTransitionEnded.
 * InitializeSafe must have attached those listeners before a switch can end.
 */
#include "game/presentation/widgets/AnimatedBistateUiElement.h"

#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

void AnimatedBistateUiElement::InitializeSafe() {
  // A second run would attach the listeners again, and one switch would then raise
  // OnTransitionEnded twice.
  if (_initialized) return;

  if (_defineInitiallyActive) _state = ToStateType(_initiallyActive);
  EndWith(_animatedActiveStateHelper, true);
  if (_instantActiveStateHelper) EndWith(_instantActiveStateHelper, true);
  EndWith(_animatedInactiveStateHelper, false);
  if (_instantInactiveStateHelper) EndWith(_instantInactiveStateHelper, false);
  _initialized = true;
}

/// Lets every player that the helper has, or will have, end a switch.
void AnimatedBistateUiElement::EndWith(Ref<TimelineDirectorHelper> helper, bool active) {
  const Ref<TimelineDirector> director = helper->GetTimelineDirector();
  if (!director) return;

  const auto end = [this, active](const Shared<ITimelineDirector>&) {
    _currentStateHelper = nullptr;
    _state = ToStateType(active);
    OnTransitionEnded.Raise(active);
  };
  const auto listen = [this, end](const Shared<ITimelineDirector>& player) { player->Completed.Add(this, end).Keep(); };
  // InterruptHelper destroys players, so the listener must also go onto each one made later.
  // Without that, a switch begun after an interruption would never leave its switching state.
  listen(director->GetPlayer());
  director->OnPlayerCreated.Add(this, listen).Keep();
}

void AnimatedBistateUiElement::SetActiveState(bool active, bool animate, bool force) {
  InitializeSafe();
  const bool turnsRound = active != GetIsActiveOrSwitchingToActive();
  // Being active and being on the way there count alike, so a repeated request changes nothing
  // unless forced.
  if (!turnsRound && !force) return;

  const Ref<TimelineDirectorHelper> next = active ? GetActiveStateHelper(animate) : GetInactiveStateHelper(animate);
  // A forced repeat with the same helper just starts it again. With another helper, as when an
  // animated switch is repeated as an instant one, the running one must go first.
  if (IsSwitching() && (turnsRound || next != _currentStateHelper)) InterruptHelper();
  active ? SwitchToActiveState(animate) : SwitchToInactiveState(animate);
  // Listeners already find the new switching state here. When a switch was interrupted, they have
  // heard of that before.
  OnTransitionStarted.Raise(active, animate);
}

void AnimatedBistateUiElement::GetSwitchingData(bool& isSwitching, bool& targetActive) const {
  isSwitching = IsSwitching();
  targetActive = _state == StateType::SwitchingToActive;
}

void AnimatedBistateUiElement::SwitchToActiveState(bool animate) {
  SetSwitchingToActive();
  StartHelper(GetActiveStateHelper(animate), animate || _instantActiveStateHelper);
}

void AnimatedBistateUiElement::SwitchToInactiveState(bool animate) {
  SetSwitchingToInactive();
  StartHelper(GetInactiveStateHelper(animate), animate || _instantInactiveStateHelper);
}

Ref<TimelineDirectorHelper> AnimatedBistateUiElement::GetActiveStateHelper(bool animate) const {
  return !animate && _instantActiveStateHelper ? _instantActiveStateHelper : _animatedActiveStateHelper;
}

Ref<TimelineDirectorHelper> AnimatedBistateUiElement::GetInactiveStateHelper(bool animate) const {
  return !animate && _instantInactiveStateHelper ? _instantInactiveStateHelper : _animatedInactiveStateHelper;
}

void AnimatedBistateUiElement::StartHelper(Ref<TimelineDirectorHelper> helper, bool plays) {
  _currentStateHelper = helper;
  plays ? helper->PlayFromStart(true) : helper->PlayLastFrame();
}

void AnimatedBistateUiElement::InterruptHelper() {
  // There may be no helper, since the public setters can mark a switch without starting one. The
  // event is raised even then.
  const Ref<TimelineDirectorHelper> helper = std::exchange(_currentStateHelper, nullptr);
  if (helper && helper->GetTimelineDirector()) {
    // It stays where it is. A stopped player would jump to one of its ends, and a paused one that was kept would go on
    // writing its pose over that of the next switch.
    helper->Pause();
    helper->GetTimelineDirector()->GetPlayer()->SetDestroyBehaviour(DestroyPlaybackBehaviour::LeaveAsIs);
    helper->GetTimelineDirector()->DestroyPlayer();
  }
  OnTransitionInterrupted.Raise();
}

REGISTER(AnimatedBistateUiElement)

}  // namespace Corvane::World
