/*
 * Sends gift boxes from a start point to an end point at random intervals and reuses them. Update
 * first launches a box when its time has come, then advances all boxes in flight. A box that
 * arrives is hidden and its record moves to _inactiveMovements, where TakeBox looks before it
 * creates a new one.
 */
#include "game/places/christmas-workshop/GiftBoxLauncherComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/looks/ThumbnailDataDisplay.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

void GiftBoxLauncherComponent::Update() {
  if (_launching && Clock::GetTime() >= _nextLaunchTime) {
    // The first time round, _nextLaunchTime is 0 and only a delay is drawn, so the first box
    // doesn't appear at once.
    if (_nextLaunchTime > 0) Launch();
    _nextLaunchTime = Clock::GetTime() + _launchDelayRange.RandomValue();
  }

  // Goes backwards, so erasing an entry only shifts those already advanced.
  for (size_t i = _movements.size(); i-- > 0;) {
    if (Advance(_movements[i], Clock::GetDeltaTime())) continue;
    _inactiveMovements.push_back(_movements[i]);
    _movements.erase(_movements.begin() + static_cast<ptrdiff_t>(i));
  }
}

void GiftBoxLauncherComponent::Launch() {
  LaunchMovement movement = TakeBox();
  movement.Display->Show(GetThumbnailData(CollectionExtensions::RandomElement(_giftBoxPropCatalogEntries)), nullptr, 0);

  movement.Start = Vector2(_startPoint->GetPosition()) + _startPointScatterRadius * Random::InsideUnitDisc();
  movement.End = Vector2(_endPoint->GetPosition()) + _endPointScatterRadius * Random::InsideUnitDisc();
  movement.Acceleration = _accelerationRange.RandomValue();
  // Placed before it is shown, as a reused box still stands where its last flight ended.
  movement.Box->GetTransform()->SetPosition(Vector3(movement.Start, 0));
  movement.Box->SetActive(true);
  _movements.push_back(movement);
}

auto GiftBoxLauncherComponent::TakeBox() -> LaunchMovement {
  // Only box and display are taken over from an old record. Speed, Progress and XOffset start at 0
  // again.
  LaunchMovement movement;
  if (!_inactiveMovements.empty()) {
    movement.Box = _inactiveMovements.back().Box;
    movement.Display = _inactiveMovements.back().Display;
    _inactiveMovements.pop_back();
    return movement;
  }
  movement.Box = Instantiate(_giftBoxPrefab, _giftBoxesParent->GetTransform());
  movement.Display = movement.Box->RequireComponent<ThumbnailDataDisplayComponent>();
  movement.Display->Initialize(GetGameplaySession(), GetProp());
  return movement;
}

bool GiftBoxLauncherComponent::Advance(LaunchMovement& movement, float deltaTime) const {
  // Speed grows first and then moves the box. With an acceleration of 2 and steps of 0.5 seconds,
  // Progress is 0.5, then 1.5. On a way of 6 units that makes a part of 0.25.
  movement.Speed += movement.Acceleration * deltaTime;
  movement.Progress += movement.Speed * deltaTime;
  movement.XOffset += _xDriftOverTime * deltaTime;

  const float part = movement.Progress / glm::distance(movement.Start, movement.End);
  const Vector2 place = movement.Start + (movement.End - movement.Start) * Clamp01(part);
  movement.Box->GetTransform()->SetPosition(
      {place.x + movement.XOffset, place.y + _movementYOffsetCurve.Evaluate(part), 0});
  if (part < 1) return true;
  movement.Box->SetActive(false);
  return false;
}

REGISTER(GiftBoxLauncherComponent, &GiftBoxLauncherComponent::StartLaunching, &GiftBoxLauncherComponent::StopLaunching)

}  // namespace Corvane::World
