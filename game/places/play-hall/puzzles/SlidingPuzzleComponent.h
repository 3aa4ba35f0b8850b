#pragma once

#include "engine/math/Curve.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

/// Eight tiles on three by three locations, which count by rows from the top left. Tile i belongs at location i.
class SlidingPuzzleComponent : public PropTag {
 public:
  /// In columns to the right and rows upwards.
  static Vector2Int GetMoveDirection(int fromLoc, int toLoc);

  /// A tile beside the hole slides into it, unless another is still on its way. Any other tile shakes the puzzle.
  void OnTileTapped(int tileIndex);
  int GetFreeLocation() const;
  /// Celebrates a solution once; again only after at least two tiles were out of place.
  void CheckPuzzleCorrectness();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  static constexpr int Side = 3;
  static constexpr int TileCount = Side * Side - 1;

  /// Whether each tile has a location, and one of its own.
  static bool IsLayout(const List<int>& locations);
  int CountMisplacedTiles() const;
  /// In the space of the tiles' parent, so that they stay in their frame when that is moved or turned.
  Vector3 GetStep(int fromLoc, int toLoc) const;
  void MoveTile(float progress);

  List<Ref<Transform>> _tiles;  // the first is authored at location 0
  float _tileOffset = 0;        // from one location to the next
  float _slideDuration = 0;     // seconds
  Curve _positionAnimationCurve;
  Ref<TimelineDirector> _slideSoundTimeline;
  Ref<TimelineDirector> _stuckTimeline;
  Ref<TimelineDirector> _celebrationTimeline;

  List<int> _tileLocations{0, 1, 2, 3, 7, 5, 6, 8};  // two moves from solved
  bool _canPlayCelebration = true;
  SimpleTimer _animateTimer;
  Ref<Transform> _movingTransform;
  Vector3 _startPosition;
  Vector3 _endPosition;

  FIELDS(PropTag, _tiles, _tileOffset, _slideDuration, _positionAnimationCurve, _slideSoundTimeline, _stuckTimeline,
         _celebrationTimeline)
};

}  // namespace Corvane::World
