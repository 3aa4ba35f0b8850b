/*
 * Runs a street on which cars arrive, leave and go on a test ride, with each drive played as a
 * timeline by Animate. That method binds the timeline to a car and keeps the car untouchable until
 * the timeline stops, then runs the caller's closing step and searches the street's edges again.
 * The cars found there, and whether a timeline is playing, decide which buttons are enabled; the
 * same check keeps a second drive from starting. The washing brushes and the scrolling land have
 * their own setters and take no part in this.
 */
#include "game/places/garage/CarMechanicSceneProp.h"

#include "engine/core/Clock.h"
#include "engine/core/WhileAlive.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/landing/HiddenProps.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/rendering/ScrollingPicture.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/places/garage/CarPropComponent.h"
#include "game/places/garage/CarWheelComponent.h"

namespace Corvane::World {

void CarMechanicSceneProp::OnPropLoaded() {
  const Shared<GameEventBus>& bus = GetGameEventBus();
  UntilDespawn(bus->OnPropMoveEnded.Add(this, [this](Ref<PropComponent> prop, const auto&, Ref<PropParent> surface) {
    // Moves that end on other surfaces cannot change which cars stand at the street's edges.
    if (surface != _spawnSurface) return;
    BringHiddenPropsForward(GetProp(), prop);
    UpdateCarsOnEdges();
  }));
  // Whoever stood under a car that was on the lift is behind it now.
  UntilDespawn(bus->OnMapInitCompleted.Add(this, [this] {
    for (Ref<PropComponent> car : _spawnSurface->GetChildren()) BringHiddenPropsForward(GetProp(), car);
  }));
  SetEnabled(false);
  // Cars are brought back onto the street first, so that the search for edge cars reads their
  // corrected positions.
  KeepCarsOnStreet();
  UpdateCarsOnEdges();
}

void CarMechanicSceneProp::OnDespawn() {
  // PlayerTouchManager is told of the ride too, so it has to be withdrawn when the place goes in
  // the middle of one.
  if (_isRideOn) SetIsRideOn(false);
}

// The street

// Whoever left in the middle of a drive finds the car at the street's end.
void CarMechanicSceneProp::KeepCarsOnStreet() {
  const auto [start, end] = _spawnSurface->GetStartEndPositions();
  for (Ref<PropComponent> car : _spawnSurface->GetChildren()) {
    SetX(car->GetTransform(), Clamp(car->GetTransform()->GetPosition().x, start.x, end.x));
  }
}

// Finds the outermost car in each edge area. The bound moves out to each car found, so with a left
// area up to -5, cars at -6 and -8 leave the one at -8. Both results start from null, so a car
// that has left its area is forgotten.
void CarMechanicSceneProp::UpdateCarsOnEdges() {
  _currentCarOnLeftArea = _currentCarOnRightArea = nullptr;
  float left = _despawnLeftMaxX;
  float right = _despawnRightMinX;
  for (Ref<PropComponent> car : _spawnSurface->GetChildren()) {
    const float x = car->GetTransform()->GetPosition().x;
    if (x <= left) {
      _currentCarOnLeftArea = car;
      left = x;
    } else if (x >= right) {
      _currentCarOnRightArea = car;
      right = x;
    }
  }
  UpdateButtons();
}

// Has to run after each change of the edge cars, of the number of cars or of a timeline's state,
// as the buttons don't follow these by themselves.
void CarMechanicSceneProp::UpdateButtons() {
  const bool isFree = !IsAnyTimelinePlaying();
  _despawnLeftButton->SetButtonEnabled(isFree && _currentCarOnLeftArea);
  _despawnRightButton->SetButtonEnabled(isFree && _currentCarOnRightArea);
  _carTestButton->SetButtonEnabled(isFree && _currentCarOnRightArea);
  _spawnLeftButton->SetButtonEnabled(isFree && _spawnSurface->GetChildren().Count() < _maxCarsInScene);
}

// Tries the usual place first, then the places exactly one car length to either side of each car,
// nearest to the usual one first. With a length of 4, the usual place at 0 and a car at 1, it
// tries 0, -3 and 5: 0 is too close, and -3 is taken if the street reaches that far.
float CarMechanicSceneProp::FindParkingPlace() const {
  const auto [start, end] = _spawnSurface->GetStartEndPositions();
  std::vector<float> cars;
  for (Ref<PropComponent> car : _spawnSurface->GetChildren()) cars.push_back(car->GetTransform()->GetPosition().x);

  std::vector<float> places = {_parkingPositionX};
  for (float car : cars) places.insert(places.end(), {car - CarLength, car + CarLength});
  // The sort is stable, so of two places equally far away the one inserted first wins. For a
  // single car right on the usual place, that is the one on its left.
  std::ranges::stable_sort(places, {}, [&](float place) { return std::abs(place - _parkingPositionX); });
  for (float place : places) {
    // The small tolerance lets cars stand exactly one length apart. Without it, rounding could
    // make a place beside a car look taken by that very car.
    const auto isTaken = [&](float car) { return std::abs(car - place) < CarLength - 0.01f; };
    if (place >= start.x && place <= end.x && std::ranges::none_of(cars, isTaken)) return place;
  }
  // With no free place on the street, the usual one is given even though a car stands there.
  return _parkingPositionX;
}

// Drives

bool CarMechanicSceneProp::IsAnyTimelinePlaying() const {
  for (Ref<TimelineDirector> timeline :
       {_spawnTimeline, _despawnTimelineLeft, _despawnTimelineRight, _carTestTimeline}) {
    if (timeline->GetPlayer()->GetState() == GraphPlaybackState::Playing) return true;
  }
  return false;
}

// Plays one drive for one car, which must have a CarPropComponent. The closing step may be empty.
void CarMechanicSceneProp::Animate(Ref<TimelineDirector> timeline, Ref<PropComponent> car,
                                   std::function<void()> onStopped) {
  const Ref<CarPropComponent> tag = car->GetTag<CarPropComponent>();
  // A car may lack a wheel. Its track is then bound to null.
  const auto wheel = [](Ref<CarWheelComponent> of) { return of ? of->GetTransform() : nullptr; };
  // The old player goes before the tracks are bound and a new one is built, since the same
  // timeline serves a different car each time.
  timeline->DestroyPlayer();
  timeline->SetTrackBinding("CarPosition", car->GetTransform());
  timeline->SetTrackBinding("WheelBack TransformTrack", wheel(tag->GetCurrentWheelRear()));
  timeline->SetTrackBinding("WheelFront TransformTrack", wheel(tag->GetCurrentWheelFront()));
  timeline->SetTrackBinding("CarEngineAudioHelper", tag->GetCarEngineAudioHelper());
  timeline->SetTrackBinding("CarSmoke ParticleTrack", tag->GetMoveSmokeParticles());
  timeline->SetTrackBinding("CarDrivingSmoke particleTrack", tag->GetDriveSmokeParticles());
  timeline->SetTrackBinding("Camera TransformTrack", GetGameplaySession()->GetWorldCamera()->GetTransform());

  const auto setTouchable = [car](bool isTouchable) {
    // The car may be gone by the time the timeline stops.
    if (!car) return;
    car->GetMovableComponent()->SetEnabled(isTouchable);
    PropLifeTimeUtils::SetTakesDrops(car, isTouchable);
  };
  setTouchable(false);
  const Shared<ITimelineDirector> player = timeline->BuildPlayer();
  player->Stopped
      .Add(this,
           [this, timeline, setTouchable, onStopped](const auto&) {
             timeline->DestroyPlayer();  // it still counts as playing
             setTouchable(true);
             // The car is touchable again before the closing step runs, and the edges are searched
             // after it, so that they take in what it did.
             if (onStopped) onStopped();
             UpdateCarsOnEdges();
           })
      .Keep();
  player->PlayFromStart();
  // Only now does the timeline count as playing, so this is what switches the buttons off for the
  // drive.
  UpdateButtons();
}

void CarMechanicSceneProp::SpawnCar() {
  if (_spawnSurface->GetChildren().Count() >= _maxCarsInScene || IsAnyTimelinePlaying()) return;

  // The place is sought before the new car joins the street, or the car would count as an obstacle
  // to itself.
  SetX(_parkingPosition, FindParkingPlace());
  const Ref<PropComponent> car = GetPropLifeTimeUtils()->Spawn(_carProps[Random::Below(_carProps.Count())]);
  // A car without a colour component keeps the colour that it comes with.
  if (const auto color = car->GetTag<PropColorComponent>()) {
    const ReadOnlyList<Shared<ColorVariation>> paints = _colorVariationSet->GetVariations();
    color->SetColorVariation(paints[Random::Below(paints.Count())]->GetGuid());
  }
  _spawnSurface->ForceAddChild(car, _spawnPosition->GetPosition(), /*animate=*/false);
  Animate(_spawnTimeline, car, [this, car] { BringHiddenPropsForward(GetProp(), car); });
}

void CarMechanicSceneProp::DespawnCarFromLeft() { DespawnCar(_currentCarOnLeftArea, _despawnTimelineLeft); }

void CarMechanicSceneProp::DespawnCarFromRight() { DespawnCar(_currentCarOnRightArea, _despawnTimelineRight); }

void CarMechanicSceneProp::DespawnCar(Ref<PropComponent> car, Ref<TimelineDirector> timeline) {
  // The car is null when its edge area is empty. One that a finger is holding is not driven away.
  if (IsAnyTimelinePlaying() || !car || car->GetMovableComponent()->IsDragActive()) return;
  car->GetTag<CarPropComponent>()->DisableInteractionsAndUnparentChildren();
  Animate(timeline, car, [this, car] { GetPropLifeTimeUtils()->Despawn(car); });
}

void CarMechanicSceneProp::PlayCarTest() {
  // Drive is handed over and not called here, so it makes its own checks when it runs.
  PlayerTouchManager::BeginRide(*GetGameplaySession(), WhileAlive(this, &CarMechanicSceneProp::Drive));
}

void CarMechanicSceneProp::Drive() {
  if (IsAnyTimelinePlaying()) return;
  // Letting go of a car can change which one stands on the right, so drags end before that car is
  // read.
  GetGameplaySession()->EndAllDrags(/*animated=*/true);
  if (!_currentCarOnRightArea) return;

  SetIsRideOn(true);
  const float carX = _currentCarOnRightArea->GetTransform()->GetPosition().x;
  SetX(_cameraTargetPositionMin, _cameraDragComponent->GetMinX());
  // The camera goes no further right than its own limit: with a limit of 10, a car at 12 gives 10
  // and a car at 8 gives 8.
  SetX(_cameraTargetPositionMax, std::min(carX, _cameraDragComponent->GetMaxX()));
  Animate(_carTestTimeline, _currentCarOnRightArea, [this] { SetIsRideOn(false); });
}

void CarMechanicSceneProp::SetX(Ref<Transform> point, float x) {
  const Vector3 position = point->GetPosition();
  point->SetPosition({x, position.y, position.z});
}

void CarMechanicSceneProp::SetIsRideOn(bool isOn) {
  _isRideOn = isOn;
  PlayerTouchManager::SetIsRideOn(*GetGameplaySession(), isOn);
}

// The washing brushes

void CarMechanicSceneProp::SetBrushSpeed(float value) {
  for (Ref<TimelineDirector> brush : _carWashBrushesTimelineDirectors) brush->GetPlayer()->SetSpeed(value);
}

void CarMechanicSceneProp::OnBrushNormalizedValueChanged(float normalizedValue) {
  const auto min = static_cast<float>(_carWashBrushesDropsParticlesMinEmissionRate);
  const auto max = static_cast<float>(_carWashBrushesDropsParticlesMaxEmissionRate);
  for (Ref<ParticleSystem> drops : _carWashBrushesDropsParticles) drops->SetRate(Lerp(min, max, normalizedValue));

  const int last = _carWashBrushesAudioPlayers.Count() - 1;
  // Zero means silence, with no player active. Otherwise the value picks one player: with 4 of
  // them, 0.5 gives floor(1.5) = 1, and the last one, 3, is reached only at 1.
  const int index = normalizedValue == 0 ? -1 : FloorToInt(static_cast<float>(last) * Clamp01(normalizedValue));
  const int previous = std::exchange(_currentCarWashBrushesAudioPlayerIndex, index);
  // While the index stays the same, the active player is left alone and its sound is not
  // interrupted.
  if (index == previous) return;
  if (previous >= 0) _carWashBrushesAudioPlayers[previous]->SetActive(false);
  if (index >= 0) _carWashBrushesAudioPlayers[index]->SetActive(true);
}

// The land

// It comes up to speed gently, as the car does.
void CarMechanicSceneProp::Update() {
  // The share grows from 0 to 1 within the start duration: with 2 seconds and frames of 0.02, it
  // gains 0.01 a frame. At 1 there is nothing more to do.
  if (_scrollSpeed < 1) SetScrollSpeed(MoveTowards(_scrollSpeed, 1, Clock::GetDeltaTime() / _scrollStartDuration));
}

// One share scales all three layers, so their speeds keep the same ratio while the land starts
// moving. At 0.5, speeds of 10 and 2 become 5 and 1.
void CarMechanicSceneProp::SetScrollSpeed(float share) {
  _scrollSpeed = share;
  ScrollingPicture::SetVelocity(_streetSpriteRenderer, _streetMoveSpeed * share);
  ScrollingPicture::SetVelocity(_backgroundSpriteRenderer, _backgroundMoveSpeed * share);
  ScrollingPicture::SetVelocity(_cloudsSpriteRenderer, _cloudsMoveSpeed * share);
}

REGISTER(CarMechanicSceneProp, &CarMechanicSceneProp::SpawnCar, &CarMechanicSceneProp::DespawnCarFromLeft,
         &CarMechanicSceneProp::DespawnCarFromRight, &CarMechanicSceneProp::PlayCarTest,
         &CarMechanicSceneProp::SetBrushSpeed, &CarMechanicSceneProp::OnBrushNormalizedValueChanged)

}  // namespace Corvane::World
