/*
 * Puts props on empty snap points. The first tag moves the points of its container to random
 * locations, then fills them all at once or one by one on a timer, and its Update is enabled just
 * for as long as that timer plays. The second has a single point and steps through a list, one
 * item whenever the point is found empty. It saves how far it came, so that a later visit goes on
 * from there.
 */
#include "game/Gameplay/spawners/StockSpawners.h"

#include "engine/core/Clock.h"
#include "engine/math/Random.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SnapContainer.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

void SpawnPropOnRandomLocationsComponent::OnPropInitialized(Shared<SavedProp> savedProp) {
  if (!savedProp) OnPropLoaded();
}

void SpawnPropOnRandomLocationsComponent::OnPropLoaded() {
  RandomiseSpawnPointPositions();
  if (_spawnAtStart) SpawnContent(false);
  // Update has nothing to do until SpawnSequentially starts the timer and enables the tag again.
  SetEnabled(false);
}

void SpawnPropOnRandomLocationsComponent::RandomiseSpawnPointPositions() {
  const auto& points = _spawnToSurface->GetSnapPoints();
  if (_possibleLocations.Count() < points.Count())
    throw Error("Not enough possible locations for amount of snap points");

  // Drawn from a copy that shrinks with each point, so that no entry is used twice and the
  // authored list stays whole for the next call. The check above keeps the copy from running out:
  // 3 points and 5 locations leave 2 over.
  List<Ref<Transform>> remaining = _possibleLocations.Clone();
  for (Ref<SnapPoint> point : points) {
    const int index = Random::Below(remaining.Count());
    point->GetTransform()->SetPosition(remaining[index]->GetPosition());
    remaining.RemoveAt(index);
  }
}

void SpawnPropOnRandomLocationsComponent::SpawnContent(bool animate) {
  for (Ref<SnapPoint> point : FindPointsToFill()) Fill(point, animate);
}

void SpawnPropOnRandomLocationsComponent::SpawnSequentially(bool animate) {
  const List<Ref<SnapPoint>> points = FindPointsToFill();
  if (points.IsEmpty()) return;

  _spawnTimer.ClearTimedEvents();
  for (int i = 0; i < points.Count(); ++i) {
    // Events are timed as fractions of the whole run. 4 points get 0, 0.25, 0.5 and 0.75; with an
    // interval of 2 seconds the run takes 8, and they are filled at 0, 2, 4 and 6 seconds.
    const float when = static_cast<float>(i) / points.Count();
    _spawnTimer.AddTimedEvent(when, [this, point = points[i], animate] { Fill(point, animate); });
  }
  // Without any duration the timer would pass its events by.
  _spawnTimer.Start(std::max(_spawnInterval * points.Count(), 0.001f), /*loop=*/false);
  SetEnabled(true);
}

void SpawnPropOnRandomLocationsComponent::Update() {
  _spawnTimer.Update(Clock::GetDeltaTime());
  if (!_spawnTimer.IsPlaying()) SetEnabled(false);
}

List<Ref<SnapPoint>> SpawnPropOnRandomLocationsComponent::FindPointsToFill() const {
  List<Ref<SnapPoint>> points;
  for (Ref<SnapPoint> point : _spawnToSurface->GetSnapPoints()) {
    // A maximum of 2 takes the first two empty points in the container's order, and 0 takes none.
    // A negative one never equals the count, so it doesn't stop the search.
    if (points.Count() != _maxSpawnCount && point->GetChildren().IsEmpty()) points.Add(point);
  }
  return points;
}

void SpawnPropOnRandomLocationsComponent::Fill(Ref<SnapPoint> point, bool animate) const {
  if (!point->GetChildren().IsEmpty()) return;  // the player was quicker
  const Ref<PropComponent> prop = GetPropLifeTimeUtils()->Spawn(_spawnProp, animate);
  point->ForceAddChild(prop, point->GetTransform()->GetPosition(), /*animate=*/false);
}

void OneTimePerSessionPropSpawner::OnPropInitialized(Shared<SavedProp> savedProp) {
  if (!savedProp) return OnPropLoaded();
  if (!savedProp->SavedOneTimePerSessionPropSpawner) return;
  const auto& [didSpawnFirstItem, lastIndex] = *savedProp->SavedOneTimePerSessionPropSpawner;
  _didAlreadySpawnFirstSceneEnterItem = didSpawnFirstItem;
  // An index that no longer fits the list is dropped, which leaves -1, and the list starts again
  // at its first item.
  if (lastIndex >= 0 && lastIndex < _availableItems.Count()) _lastSpawnedItemIndex = lastIndex;
}

// An item still waiting keeps the index where it is, so that none is skipped. With 3 items, 0 is
// followed by 1, while 2 leads to 3, which is past the end: back to 0, or to 1 once the first item
// has had its only turn. If the list has no item at that index either, the point stays empty.
void OneTimePerSessionPropSpawner::OnPropLoaded() {
  if (!_snapPoint->GetChildren().IsEmpty()) return;
  int index = _lastSpawnedItemIndex + 1;
  if (index >= _availableItems.Count()) index = _didAlreadySpawnFirstSceneEnterItem ? 1 : 0;
  if (index >= _availableItems.Count()) return;

  _lastSpawnedItemIndex = index;
  if (_spawnFirstItemOnlyOnFirstSceneEnter) _didAlreadySpawnFirstSceneEnterItem = true;
  const Ref<PropComponent> item = GetPropLifeTimeUtils()->Spawn(_availableItems[index]);
  _snapPoint->ForceAddChild(item, _snapPoint->GetTransform()->GetPosition(), /*animate=*/false);
}

void OneTimePerSessionPropSpawner::OnSave(Shared<SavedProp> savedProp) {
  savedProp->SavedOneTimePerSessionPropSpawner =
      MakeShared<SavedOneTimePerSessionPropSpawner>(_didAlreadySpawnFirstSceneEnterItem, _lastSpawnedItemIndex);
}

REGISTER(SpawnPropOnRandomLocationsComponent, &SpawnPropOnRandomLocationsComponent::RandomiseSpawnPointPositions,
         &SpawnPropOnRandomLocationsComponent::SpawnContent, &SpawnPropOnRandomLocationsComponent::SpawnSequentially)
REGISTER(OneTimePerSessionPropSpawner)

}  // namespace Corvane::World
