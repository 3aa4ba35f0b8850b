#pragma once

#include "game/showroom/Touchable.h"

namespace Corvane::Showroom {

/// Moves the view along a row that is wider than the screen: by a finger on its collider, by the wheel, by pages, and
/// while something is carried to an edge. Its object goes along, and keeps the middle of the view.
class Aisle : public Touchable {
 public:
  /// How far to the right the view's middle may go, in units.
  void SetLength(float length) { _length = length; }
  /// Glides by so many views; a negative number is to the left.
  void TurnPages(float pages);

 protected:
  void Update() override;
  void Pressed(Vector2 point) override { _grip = point.x; }
  void Held(Vector2 point) override;
  void Released() override;

 private:
  float GetPlace() const;
  void MoveView(float x);
  void GlideTo(float x);
  /// From -1 to 1: how far into the left or the right edge of the view something is carried.
  float GetPull() const;

  List<Ref<Transform>> _passengers;  // they go along too: the camera, and what belongs to the screen
  Ref<SceneObject> _leftArrow;       // each is shown while there is more on its side
  Ref<SceneObject> _rightArrow;

  float _length = 0;
  float _grip = 0;   // the point of the world that stays under the finger
  float _speed = 0;  // of the finger, in units per second
  float _goal = 0;

  FIELDS(Touchable, _passengers, _leftArrow, _rightArrow)
};

}  // namespace Corvane::Showroom
