/*
 * Slides the talk-back button between its three places and picks the images that it shows.
 * `MoveTo` records the goal as soon as a slide starts, so later calls decide by where the button
 * is heading and not by what is on the screen.
 */
#include "game/screens/talkback/TalkbackUiComponent.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/screens/actions/CharacterActionsAndEmojisController.h"
#include "game/screens/talkback/TalkbackController.h"

namespace Corvane::World {

void TalkbackUiComponent::TryExpandTalkbackUi(bool areActionsAvailable) {
  using enum TalkbackButtonPosition;
  if (_talkbackButtonPosition == Hidden) {
    areActionsAvailable ? MoveTo(High, _talkbackExpandUiHighTimeline) : MoveTo(Low, _talkbackExpandUiLowTimeline);
  } else if (_talkbackButtonPosition == Low && areActionsAvailable) {
    MoveTo(High, _talkbackUpTimeline);
  }
}

void TalkbackUiComponent::TryCollapseTalkbackUi() {
  using enum TalkbackButtonPosition;
  if (!_characterActionsAndEmojisController->IsCollapsed() || _talkbackButtonPosition == Hidden) return;

  if (_talkbackController->IsInactiveState()) {
    MoveTo(Hidden, _talkbackCollapseUiTimeline);
  } else if (_talkbackButtonPosition == High) {
    MoveTo(Low, _talkbackDownTimeline);
  }
}

// Unlike `TryCollapseTalkbackUi`, this asks neither whether the panel is shut nor whether
// talk-back is on.
void TalkbackUiComponent::ForceCollapseTalkbackUi() {
  MoveTo(TalkbackButtonPosition::Hidden, _talkbackCollapseUiTimeline);
  TimelineDirectorExtensions::PlayInstant(_talkbackCollapseUiTimeline->GetPlayer());
}

void TalkbackUiComponent::EnableTalkbackButton(bool isEnabled) { _talkbackButton->SetActive(isEnabled); }

void TalkbackUiComponent::Show(std::initializer_list<Ref<SceneObject>> shown) {
  // Each look is set either on or off, so callers name only what they want. For talking, two are
  // on and the other six go off.
  for (const Ref<SceneObject>& look : {_buttonImageOn, _buttonImageOff, _micImageOn, _micImageOff, _volumeMutedIcon,
                                       _talkingButton, _listeningButtonVfx, _recordingButtonVfx})
    look->SetActive(std::ranges::find(shown, look) != shown.end());
}

void TalkbackUiComponent::MoveTo(TalkbackButtonPosition position, Ref<TimelineDirector> move) {
  // Stopped before the new one starts: both may be the same timeline, and the other order would
  // then halt the slide just begun.
  if (const Ref<TimelineDirector> last = std::exchange(_lastMove, move)) last->Stop();
  move->PlayFromStart();
  _talkbackButtonPosition = position;
}

REGISTER(TalkbackUiComponent)

}  // namespace Corvane::World
