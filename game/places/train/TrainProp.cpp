#include "game/places/train/TrainProp.h"

#include "engine/core/WhileAlive.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "game/Gameplay/audio/MapAmbienceComponent.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/places/train/ScrollingSpriteComponent.h"
#include "game/places/train/StationBackground.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/ScreenManager.h"

namespace Corvane::World {

void TrainProp::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(GetGameEventBus()->OnMapInitCompleted.Add(this, &TrainProp::ApplyMode));
  const Ref<ScreenManager> screens = PresentationSystem::Instance()->GetScreenManager();
  UntilDespawn(screens->OnScreenSizeChanged.Add(this, [this](int, int) { SetCameraClamped(IsAtStation(), true); }));
}

void TrainProp::OnDespawn() {
  if (_inTransition) PlayerTouchManager::SetIsRideOn(*GetGameplaySession(), false);
}

bool TrainProp::IsAtStation() const { return _trainStateMachineComponent->IsCurrentState(_trainOnStationState); }

void TrainProp::OnTrainButtonPressed() {
  PlayerTouchManager::BeginRide(*GetGameplaySession(), WhileAlive(this, &TrainProp::Ride));
}

void TrainProp::Ride() {
  if (std::exchange(_inTransition, true)) return;

  GetGameplaySession()->EndAllDrags(true);
  PlayerTouchManager::SetIsRideOn(*GetGameplaySession(), true);
  const bool isArriving = !IsAtStation();
  SetCameraClamped(isArriving, false);
  // While it is still out of the picture.
  if (isArriving) _backgroundScrollBehaviour->RandomizeBackground();

  const Vector3 door = _trainDoorPosition->GetPosition();
  _cameraTargetTransform->SetPosition(_cameraDragComponent->ClampVector3XPosition(door, false));
  const Ref<Transform> camera = GetGameplaySession()->GetWorldCamera()->GetTransform();
  for (const Ref<TimelineDirector>& director : _timelineDirectors) {
    director->DestroyPlayer();
    director->SetTrackBinding("CameraTransform", camera);
    director->BuildPlayer();
  }
  _trainStateMachineComponent->EnterNextState();
}

void TrainProp::OnTrainHidden() {
  if (IsAtStation()) PlaceCharactersOnDoorArea();
}

void TrainProp::OnTrainStopped() {
  ApplyMode();
  _inTransition = false;
  PlayerTouchManager::SetIsRideOn(*GetGameplaySession(), false);
}

void TrainProp::ApplyMode() {
  const bool isAtStation = IsAtStation();
  SetCameraClamped(isAtStation, isAtStation);
  _mapAmbienceComponent->SetInsideAudioEventData(isAtStation ? _trainStationAudioEventData
                                                             : _trainMovingAudioEventData);
  const Shared<GameplaySession> session = GetGameplaySession();
  session->SetGroundSurface(isAtStation ? session->GetMap()->GetGroundSurface() : _insideSurface);
}

void TrainProp::SetCameraClamped(bool clamped, bool resetPosition) const {
  if (!clamped) return _cameraDragComponent->SetClampMinMaxX(std::nullopt, std::nullopt, resetPosition);

  const float halfView = GetGameplaySession()->GetWorldCamera()->GetViewSize().x / 2;
  _cameraDragComponent->SetClampMinMaxX(std::min(_stationMinX + halfView, 0.0f),
                                        std::max(_stationMaxX - halfView, 0.0f), resetPosition);
}

void TrainProp::PlaceCharactersOnDoorArea() {
  List<Ref<PropComponent>> characters;
  GetCharactersRecursive(GetProp(), characters);
  for (const Ref<PropComponent> character : characters) {
    const Vector2 place = _moveToArea.GetMin() + _moveToArea.GetSize() * Vector2(Random::Value(), Random::Value());
    SetDown(character, _doorSurface, Vector3(place, 0), /*animate=*/false, Mover::Game);
  }
}

void TrainProp::GetCharactersRecursive(Ref<PropComponent> prop, List<Ref<PropComponent>> characters) const {
  for (const Ref<PropComponent> child : prop->GetChildren()) {
    if (!child->GetCharacterPropComponent()) {
      GetCharactersRecursive(child, characters);
      continue;
    }
    const Vector2 place = child->GetTransform()->GetPosition();
    const bool isStanding = child->GetParentSurface()->GetVisualType() == ParentVisualType::Default;
    if (isStanding && _moveFromArea.Contains(place) && !_moveToArea.Contains(place)) characters.Add(child);
  }
}

void TrainProp::SetMaterialScrollSpeed(float value) {
  const auto scroll = [](Ref<ScrollingSpriteComponent> layer, float speed) { layer->SetVelocity({speed, 0, 0, 0}); };
  scroll(_environmentScrollingSprite, _environmentSpeedMultiplier * value);
  scroll(_skyScrollingSprite, _skySpeedMultiplier * value);
  scroll(_cloudScrollingSprite, _cloudSpeedMultiplier * value);
  const float railSpeed = Clamp(_railScrollMultiplier * value, 0, _railMaxScrollSpeed);
  for (const Ref<ScrollingSpriteComponent>& rail : _railScrollingSprites) scroll(rail, railSpeed);
}

REGISTER(TrainProp, &TrainProp::OnTrainButtonPressed, &TrainProp::OnTrainHidden, &TrainProp::OnTrainStopped,
         &TrainProp::SetMaterialScrollSpeed)

}  // namespace Corvane::World
