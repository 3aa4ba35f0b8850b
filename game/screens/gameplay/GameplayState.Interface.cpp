// The buttons over a location.

#include "game/screens/gameplay/GameplayState.h"

#include "engine/graphics/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/camera/CameraSplineFollower.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/log/CvLog.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/progression/FtueManager.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/presentation/widgets/ExpandableButtonComponent.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/screens/actions/CharacterActionsAndEmojisController.h"
#include "game/screens/gameplay/GameplayStateBuilderFTUE.h"
#include "game/screens/gameplay/GameplayStateCharacterTrayFTUE.h"
#include "game/screens/gameplay/LocationStateData.h"
#include "game/screens/locks/LocationLock.h"
#include "game/screens/locks/LockedSceneOverlayComponent.h"

namespace Corvane::World {

void GameplayState::OpenCharacterTray() {
  // The tray and the builder exclude each other. The attempt is reported and dropped before the
  // wobble is stopped or the flag set, so the screen's state is untouched.
  if (_gameplaySession->IsBuilderModeActive()) {
    CvLog::Report.NotifyException(Error("Tried to open character tray while in builder mode."));
    return;
  }

  _characterTrayFTUE->StopCharacterTrayButtonWobbleTimeline();
  _willCharacterTrayOpen = true;
  const auto data = MakeShared<CharacterTrayStateData>();
  data->CharacterTray = _characterTray;
  data->GameplaySession = _gameplaySession;
  data->TouchManager = _touchManager;
  data->GameplayState = this;
  QueueStateChange(SceneSM::CharacterTray::CharacterTrayState, data);
}

// Only raises an event and does not ask whether a tray is open, so callers use it without checking
// first.
void GameplayState::CloseCharacterTray() { _gameplaySession->GetGameEventBus()->OnCloseCharacterTray.Raise(); }

void GameplayState::OpenBuilder() {
  if (_gameplaySession->IsBuilderModeActive()) return;

  // The game is saved before the builder is queued, so the location is on record as it stood
  // before any building.
  SaveGame();
  _builderFTUE->StopBuilderButtonWobbleTimeline();
  const auto data = MakeShared<BuilderStateData>();
  data->GameplaySession = _gameplaySession;
  data->TouchManager = _touchManager;
  QueueStateChange(SceneSM::Dialog::BuilderState, data);
}

void GameplayState::SetBottomUiActive(bool active) {
  // When the camera swings to and fro both timelines could run, and the longer one would decide.
  (active ? _hideBottomUiTimelineDirectorHelper : _showBottomUiTimelineDirectorHelper)->Stop();
  if (active) {
    // Whether the tray button belongs here may have changed while the buttons were hidden, so it
    // is decided again before they are shown.
    TryEnableCharacterTrayButton();
    _showBottomUiTimelineDirectorHelper->PlayFromStart();
    _characterActionsAndEmojisController->TrySubscribeToPropEvents();
  } else {
    // An open tray has to go along with the buttons that are being hidden.
    CloseCharacterTray();
    _hideBottomUiTimelineDirectorHelper->PlayFromStart();
    _characterActionsAndEmojisController->PlayTransitionOut();
    _characterActionsAndEmojisController->OnExit();
  }
}

// OnMapUnlocked uses this when the screen is not in front, so that the unlocking is shown as the
// screen comes in.
void GameplayState::SetTransitionInOverride(Ref<TimelineDirector> director) {
  GetStateTransitionComponent()->SetNextTransitionInOverride(director);
}

void GameplayState::UpdatePropInfoTextVisibility() {
  _propInfoText->GetOwner()->SetActive(GameplaySettings::Current.PropInfoTextVisible);
}

// Has no condition, unlike the builder and tray buttons, which depend on the map.
void GameplayState::TryEnableExitButton() { _exitButton->SetActive(true); }

void GameplayState::TryEnableBuilderButton() { _builderButton->SetActive(GetMap()->IsBuilderAllowedAndUnlocked()); }

void GameplayState::TryEnableCharacterTrayButton() {
  const bool isShown = ShouldShowCharacterTrayButton();
  _characterTrayButton->SetActive(isShown);
  // Never reset here: once the button has been shown, the last line of
  // ShouldShowCharacterTrayButton keeps answering true.
  _hasShownCharacterTrayButton |= isShown;
}

/// In their own size, to which they spring up.
List<Rect> GameplayState::FindButtons() const {
  List<Rect> areas;
  for (const Ref<SceneObject>& button :
       {_exitButton, _expandableButton->GetOwner(), _characterTrayButton, _builderButton}) {
    // A place where building is allowed but still locked keeps its area in the list. Whether a
    // button is active at the moment plays no part.
    if (button == _builderButton && !GetMap()->IsBuilderAllowed()) continue;
    const Ref<RectTransform> place = button->GetTransform().As<RectTransform>();
    // Worked out in the parent's space, so the button's own scale is left out. The local position
    // is that of the pivot, and the rectangle's minimum leads from there to the corner: position
    // (100, 40) with minimum (-30, -30) gives (70, 10), and a size of 60 by 60 reaches to (130,
    // 70).
    const Vector2 corner = Vector2(place->GetLocalPosition()) + place->GetRect().GetMin();
    const Rect area =
        place->GetParent().As<RectTransform>()->ToWorld({corner.x, corner.y, place->GetSize().x, place->GetSize().y});
    // The camera is looked up for each button, through the canvas it lies in. The resulting areas
    // are in viewport units, not pixels.
    const Ref<Camera> camera = button->GetComponentInParent<Canvas>()->GetCamera();
    areas.Add(Rect::FromMinMax(camera->WorldToViewportPoint(Vector3(area.GetMin(), 0)),
                               camera->WorldToViewportPoint(Vector3(area.GetMax(), 0))));
  }
  return areas;
}

// The order decides. A wholly locked map or a hidden interface overrules everything, even a button
// shown before. After that, one reason is enough: a usable builder whose tutorial is done, a
// completed tray tutorial, an earlier showing or a half-open map. An unlocked map with neither
// tutorial done and no earlier showing gets no button.
bool GameplayState::ShouldShowCharacterTrayButton() const {
  const std::optional<LockedPart> locked = GetMap()->GetLockedPart();
  if (locked == LockedPart::All || _lock->GetOverlay()->GetUiCurrentlyHidden()) return false;
  if (GetMap()->IsBuilderAllowedAndUnlocked() && !GetShowBuilderFTUE()) return true;
  if (ManagerSystem::Instance()->GetFtueManager()->IsCharacterTrayTutorialComplete()) return true;
  // A place that is open in part needs no hint, and keeps the button when the rest opens.
  return _hasShownCharacterTrayButton || locked == LockedPart::Right || locked == LockedPart::Left;
}

void GameplayState::StartCameraZoomInAnimation() {
  // Not every map has a follower for sun and moon, hence the check. Where there is one, it is
  // switched off before the camera starts to move.
  if (const Ref<CameraSplineFollower> sunAndMoon = GetMap()->GetSunMoonCameraFollower()) sunAndMoon->SetEnabled(false);

  const float size = _worldCamera->GetOrthographicSize();
  // The target is relative to the present size: a size of 5 and a multiplier of 0.8 end at 4. With
  // an orthographic camera a smaller size means closer, so the multiplier has to be below 1 to
  // zoom in.
  _gameplaySession->GetWorldCameraAnimator()->PlayAnimation(
      _worldCamera->GetTransform()->GetLocalPosition(), GetMap()->GetCameraTransitionPosition(), size,
      size * _cameraZoomOrthographicSizeMultiplier, _zoomInDuration, nullptr);
}

// False also where there is no builder to use yet, so a false answer does not mean that the
// tutorial is done.
bool GameplayState::GetShowBuilderFTUE() const {
  return GetMap()->IsBuilderAllowedAndUnlocked() &&
         !ManagerSystem::Instance()->GetFtueManager()->IsBuilderTutorialComplete();
}

// What the offers ask for is the lock's.

Ref<LockedSceneOverlayComponent> GameplayState::GetLockedSceneOverlayComponent() const { return _lock->GetOverlay(); }

void GameplayState::OnExploreIapShopButtonPressed() { _lock->OnExploreIapShopButtonPressed(); }

void GameplayState::OnIapShopButtonPressed() { _lock->OnIapShopButtonPressed(); }

void GameplayState::OnIapOfferCreativeClickAction(ActionData offer) { _lock->OnIapOfferCreativeClickAction(offer); }

void GameplayState::OnIapPackBuyButtonPressed(ActionData offer) { _lock->OnIapPackBuyButtonPressed(offer); }

void GameplayState::OnSubscribeButtonPressed() { _lock->OnSubscribeButtonPressed(); }

void GameplayState::OnSubscriptionOfferCreativeClickAction() { _lock->OnSubscriptionOfferCreativeClickAction(); }

void GameplayState::OnIapPackBuyPressedInCharacterTray() { _lock->OnIapPackBuyPressedInCharacterTray(); }

void GameplayState::OnIapOfferCreativePressedInCharacterTray() { _lock->OnIapOfferCreativePressedInCharacterTray(); }

}  // namespace Corvane::World
