/*
 * Holds the puzzle's state in a list that gives each tile its location; the transforms only follow
 * it. A tap compares the tile's location with the hole, writes the new location at once and starts
 * a timer, which slides the transform and at its end checks for a solution. The fields of a slide
 * exist once for the whole puzzle, so two slides must not overlap.
 */
#include "game/places/play-hall/puzzles/SlidingPuzzleComponent.h"

#include <bitset>

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "game/data/saved/SavedProp.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void SlidingPuzzleComponent::OnInit(Shared<SavedProp> savedProp) {
  if (savedProp && IsLayout(savedProp->TileLocations)) _tileLocations = savedProp->TileLocations.Clone();

  // Read before the loop, which may move tile 0 itself. A tile at location 5 goes two offsets
  // right of it and one down.
  const Vector3 origin = _tiles[0]->GetLocalPosition();
  for (int i = 0; i < TileCount; ++i) _tiles[i]->SetLocalPosition(origin + GetStep(0, _tileLocations[i]));

  UntilDespawn(_animateTimer.OnUpdate.Add(this, &SlidingPuzzleComponent::MoveTile));
  UntilDespawn(_animateTimer.OnComplete.Add(this, [this] {
    _movingTransform->SetLocalPosition(_endPosition);
    CheckPuzzleCorrectness();
  }));
}

// A duplicate, or a value outside 0 to 8, leaves fewer than eight bits set and the layout is
// refused. GetFreeLocation relies on this to find exactly one hole.
bool SlidingPuzzleComponent::IsLayout(const List<int>& locations) {
  if (!locations || locations.Count() != TileCount) return false;
  std::bitset<Side * Side> taken;
  for (const int location : locations) {
    if (location >= 0 && location < Side * Side) taken.set(location);
  }
  return taken.count() == TileCount;
}

void SlidingPuzzleComponent::OnSave(Shared<SavedProp> savedProp) { savedProp->TileLocations = _tileLocations.Clone(); }

void SlidingPuzzleComponent::Update() { _animateTimer.Update(Clock::GetDeltaTime()); }

Vector2Int SlidingPuzzleComponent::GetMoveDirection(int fromLoc, int toLoc) {
  return {toLoc % Side - fromLoc % Side, fromLoc / Side - toLoc / Side};
}

Vector3 SlidingPuzzleComponent::GetStep(int fromLoc, int toLoc) const {
  return {Vector2(GetMoveDirection(fromLoc, toLoc)) * _tileOffset, 0};
}

int SlidingPuzzleComponent::GetFreeLocation() const {
  int location = 0;
  while (_tileLocations.Contains(location)) ++location;
  return location;
}

void SlidingPuzzleComponent::OnTileTapped(int tileIndex) {
  const int from = _tileLocations[tileIndex], hole = GetFreeLocation();
  const Vector2Int direction = GetMoveDirection(from, hole);
  if (_animateTimer.IsPlaying()) return;
  // From 5 to 8 the direction is (0, -1), a neighbour. From 2 to 3 it is (-2, -1), so a row's end
  // does not touch the next row's start.
  if (std::abs(direction.x) + std::abs(direction.y) != 1) return _stuckTimeline->PlayFromStart();

  _movingTransform = _tiles[tileIndex];
  _startPosition = _movingTransform->GetLocalPosition();
  _endPosition = _startPosition + GetStep(from, hole);
  _animateTimer.Start(_slideDuration, /*loop=*/false);
  // Set before the tile arrives, so a save during the slide already holds its new location.
  _tileLocations.Set(tileIndex, hole);
  _slideSoundTimeline->PlayFromStart();
}

void SlidingPuzzleComponent::MoveTile(float progress) {
  _movingTransform->SetLocalPosition(Lerp(_startPosition, _endPosition, _positionAnimationCurve.Evaluate(progress)));
}

int SlidingPuzzleComponent::CountMisplacedTiles() const {
  int count = 0;
  for (int i = 0; i < TileCount; ++i) count += _tileLocations[i] != i;
  return count;
}

void SlidingPuzzleComponent::CheckPuzzleCorrectness() {
  const int misplaced = CountMisplacedTiles();
  // Sliding tile 7 out of a solved puzzle and back counts 1, then 0, and leaves this unset.
  if (misplaced > 1) _canPlayCelebration = true;
  if (misplaced == 0 && std::exchange(_canPlayCelebration, false)) _celebrationTimeline->PlayFromStart();
}

REGISTER(SlidingPuzzleComponent, &SlidingPuzzleComponent::OnTileTapped)

}  // namespace Corvane::World
