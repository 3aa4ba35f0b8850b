#pragma once

#include "engine/math/Rect.h"
#include "samples/components/Touchable.h"

namespace Corvane::Showroom {

/// Lets a finger carry its object, which stays where it is let go.
class Draggable : public Touchable {
 public:
  AuthoredEvent<> OnLifted;
  AuthoredEvent<> OnDropped;

  /// Goes as near to a point of the world as its area lets it.
  void MoveTo(Vector2 point);

 protected:
  void Pressed(Vector2 point) override;
  void Held(Vector2 point) override { MoveTo(point - _grip); }
  void Released() override { OnDropped.Raise(); }

 private:
  Rect _area{-8, -4.6f, 16, 8.2f};  // of the world, for the object's position

  Vector2 _grip;  // from the object to the finger

  FIELDS(Touchable, OnLifted, OnDropped, _area)
};

}  // namespace Corvane::Showroom
