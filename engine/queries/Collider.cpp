#include "engine/queries/Collider.h"

#include <algorithm>

#include "engine/core/Frame.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

Vector2 GetAxisLengths(const Matrix4& matrix) {
  return {glm::length(Vector2(matrix[0])), glm::length(Vector2(matrix[1]))};
}

Shape MoveIntoWorld(Shape shape, const Matrix4& toWorld) {
  for (Vector2& point : shape.Points) point = TransformPoint(toWorld, point);
  return shape;
}

}  // namespace

Bounds Collider::GetBounds() const {
  GetShape();
  return _bounds;
}

const Shape& Collider::GetShape() const {
  const Transform& transform = _owner->PeekTransform();
  if (_isShapeCurrent && transform.GetChangeCount() == _shapeChangeCount) return _shape;

  Matrix4 toWorld = transform.GetLocalToWorld();
  toWorld[3] = toWorld * Vector4(_offset, 0, 1);
  _shape = MakeShape(toWorld);
  _bounds = _shape.GetBounds();
  _bounds.Center.z = toWorld[3].z;
  _shapeChangeCount = transform.GetChangeCount();
  _isShapeCurrent = true;
  return _shape;
}

// Places

std::vector<Collider::Place> Collider::_places;

const std::vector<Collider*>& Collider::FindNear(Vector2 min, Vector2 max) {
  static std::vector<Collider*> found;
  found.clear();
  for (Place& place : _places) {
    const Transform* mover = place.Mover.Get();
    if (!mover || mover->GetChangeCount() != place.ChangeCount) place.ReadBounds();
    if (place.Min.x <= max.x && place.Min.y <= max.y && place.Max.x >= min.x && place.Max.y >= min.y)
      found.push_back(place.Holder);
  }
  return found;
}

void Collider::Place::ReadBounds() {
  const Bounds bounds = Holder->GetBounds();
  Min = Vector2(bounds.GetMin());
  Max = Vector2(bounds.GetMax());
  Mover = Holder->GetTransform();
  ChangeCount = Mover->GetChangeCount();
}

void Collider::Enabled() {
  _place = _places.size();
  _places.push_back({.Holder = this});
}

void Collider::Disabled() {
  _places[_place] = _places.back();
  _places[_place].Holder->_place = _place;
  _places.pop_back();
}

void Collider::FieldsChanged() {
  _isShapeCurrent = false;
  if (IsActiveAndEnabled()) _places[_place].ChangeCount = 0;
}

Shape BoxCollider::MakeShape(const Matrix4& toWorld) const {
  return MoveIntoWorld(Shape::MakeBox({}, GetSize()), toWorld);
}

Shape CircleCollider::MakeShape(const Matrix4& toWorld) const {
  const Vector2 scale = GetAxisLengths(toWorld);
  return {{Vector2(toWorld[3])}, std::abs(_radius) * std::max(scale.x, scale.y)};
}

Shape CapsuleCollider::MakeShape(const Matrix4& toWorld) const {
  const Vector2 half = glm::abs(GetSize()) * GetAxisLengths(toWorld) / 2.0f;
  const Vector2 toEnd = Normalized(Vector2(toWorld[half.x > half.y ? 0 : 1])) * std::abs(half.x - half.y);
  const Vector2 middle(toWorld[3]);
  return {{middle - toEnd, middle + toEnd}, std::min(half.x, half.y)};
}

Shape PolygonCollider::MakeShape(const Matrix4& toWorld) const {
  return _points ? MoveIntoWorld({_points.Items()}, toWorld) : Shape();
}

REGISTER(Collider, &Collider::SetOffset)
REGISTER(SizedCollider, &SizedCollider::SetSize)
REGISTER(BoxCollider)
REGISTER(CircleCollider)
REGISTER(CapsuleCollider)
REGISTER(PolygonCollider)

}  // namespace Engine
