/*
 * Gives the talk-back controller a button whose look and place change separately: the `Show...`
 * methods swap images, the expand and collapse methods play a timeline. Collapsing reads the
 * controller's state in turn, so the controller has to change its state before it calls.
 */
#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CharacterActionsAndEmojisController;
class TalkbackController;
class TimelineDirector;

/// The microphone's button. It slides out of the panel: `Low` next to the big button, `High` past the small one.
class TalkbackUiComponent : public Component {
 public:
  enum class TalkbackButtonPosition { Hidden, Low, High };

  void ShowStateInactiveButton() { Show({_buttonImageOff, _micImageOff}); }
  // The button still looks switched on; only the microphone gives way to the muted icon.
  void ShowVolumeMutedStateButton() { Show({_buttonImageOn, _volumeMutedIcon}); }
  void ShowStateListeningButton() { Show({_buttonImageOn, _micImageOn, _listeningButtonVfx}); }
  void ShowStateRecordingButton() { Show({_buttonImageOn, _micImageOn, _recordingButtonVfx}); }
  void ShowStateTalkingButton() { Show({_buttonImageOn, _talkingButton}); }

  // A hidden button goes straight to `High` or `Low`, depending on the actions. One at `Low` moves
  // up once they are available, and one at `High` stays.
  void TryExpandTalkbackUi(bool areActionsAvailable);
  /// Only once the panel is shut. While talk-back is on, the button stays in reach.
  void TryCollapseTalkbackUi();
  void ForceCollapseTalkbackUi();
  // Switches the button's whole object, and leaves the recorded place and the chosen images alone.
  void EnableTalkbackButton(bool isEnabled);

 private:
  void Show(std::initializer_list<Ref<SceneObject>> shown);
  void MoveTo(TalkbackButtonPosition position, Ref<TimelineDirector> move);

  Ref<TalkbackController> _talkbackController;
  Ref<CharacterActionsAndEmojisController> _characterActionsAndEmojisController;
  Ref<SceneObject> _talkbackButton;
  Ref<SceneObject> _buttonImageOn;
  Ref<SceneObject> _buttonImageOff;
  Ref<SceneObject> _micImageOn;
  Ref<SceneObject> _micImageOff;
  Ref<SceneObject> _volumeMutedIcon;
  Ref<SceneObject> _talkingButton;
  Ref<SceneObject> _listeningButtonVfx;
  Ref<SceneObject> _recordingButtonVfx;
  Ref<TimelineDirector> _talkbackExpandUiHighTimeline;
  Ref<TimelineDirector> _talkbackExpandUiLowTimeline;
  Ref<TimelineDirector> _talkbackCollapseUiTimeline;
  Ref<TimelineDirector> _talkbackUpTimeline;
  Ref<TimelineDirector> _talkbackDownTimeline;

  // The goal of the last slide, which may still be playing.
  TalkbackButtonPosition _talkbackButtonPosition = TalkbackButtonPosition::Hidden;
  // None until the first slide. `MoveTo` keeps it in order to stop it before the next one.
  Ref<TimelineDirector> _lastMove;

  FIELDS(Component, _talkbackController, _characterActionsAndEmojisController, _talkbackButton, _buttonImageOn,
         _buttonImageOff, _micImageOn, _micImageOff, _volumeMutedIcon, _talkingButton, _listeningButtonVfx,
         _recordingButtonVfx, _talkbackExpandUiHighTimeline, _talkbackExpandUiLowTimeline, _talkbackCollapseUiTimeline,
         _talkbackUpTimeline, _talkbackDownTimeline)
};

}  // namespace Corvane::World
