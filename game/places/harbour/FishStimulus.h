#pragma once

#include <optional>

#include "engine/queries/Shape.h"
#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// What the fish of a tank react to for a while: a threat, or food. A new one replaces the old.
class FishStimulus {
 public:
  void SetPoint(Vector2 position, float duration, float radius);
  void SetStripe(Vector2 position, float duration, Vector2 size);
  /// As large as all that can be dropped on of the prop; without that, a point.
  void SetProp(Ref<PropComponent> source, float duration);

  bool IsValid() const { return _creationTime.has_value(); }
  /// By which a fish knows whether it has reacted to this one already. None while there is no stimulus.
  std::optional<double> GetCreationTime() const { return _creationTime; }
  Vector2 GetPosition() const { return _position; }
  Vector2 GetSize() const { return _size; }

  /// Nothing for a prop that isn't its source.
  void ClearProp(Ref<PropComponent> source);
  void ClearIfExpired();

  bool Overlaps(const Shape& shape) const { return IsValid() && _shape.Overlaps(shape); }

 private:
  void Set(Ref<PropComponent> source, Vector2 position, Vector2 size, Shape shape, float duration);

  std::optional<double> _creationTime;
  float _duration = 0;  // seconds
  Ref<PropComponent> _source;
  Vector2 _position;
  Vector2 _size;
  Shape _shape;
};

}  // namespace Corvane::World
