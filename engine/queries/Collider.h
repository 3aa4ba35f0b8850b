#pragma once

#include <vector>

#include "engine/queries/Shape.h"
#include "engine/scene/Component.h"

namespace Engine {

/// An area that queries find while it is enabled. It moves, turns and scales with its object, in x and y.
class Collider : public Component {
 public:
  /// A query may leave triggers out; they are otherwise like the others.
  bool IsTrigger() const { return _isTrigger; }
  void SetIsTrigger(bool isTrigger) { _isTrigger = isTrigger; }
  /// Of the shape's middle, in the object's own units.
  Vector2 GetOffset() const { return _offset; }
  void SetOffset(Vector2 offset) { Change(_offset, offset); }

  // These are in the world, and answer also while the collider is off.
  Bounds GetBounds() const;
  bool Contains(Vector2 point) const { return GetShape().Contains(point); }
  /// The point itself when it is inside.
  Vector2 ClosestPoint(Vector2 point) const { return GetShape().ClosestPoint(point); }
  /// Between the edges; below 0 by as much as the two overlap.
  float DistanceTo(const Collider& other) const { return GetShape().DistanceTo(other.GetShape()); }
  const Shape& GetShape() const;

  /// For the engine: the enabled ones whose bounds reach into the box, in any order. Lasts until the next search.
  static const std::vector<Collider*>& FindNear(Vector2 min, Vector2 max);

 protected:
  void Enabled() override;
  void Disabled() override;
  void FieldsChanged() override;

  /// The matrix leads from the shape's middle into the world.
  virtual Shape MakeShape(const Matrix4& toWorld) const = 0;

  template <class T>
  void Change(T& field, T value) {
    field = std::move(value);
    FieldsChanged();
  }

 private:
  /// All that a search reads of a collider that lies elsewhere and hasn't moved.
  struct Place {
    Collider* Holder;
    Ref<Transform> Mover;
    uint32_t ChangeCount = 0;  // the mover's, when the bounds were read; 0 once they must be read anew
    Vector2 Min, Max;

    void ReadBounds();
  };

  bool _isTrigger = false;
  Vector2 _offset;

  static std::vector<Place> _places;  // of all that are enabled
  size_t _place = 0;                  // its own there

  mutable Shape _shape;
  mutable Bounds _bounds;
  mutable uint32_t _shapeChangeCount = 0;  // the transform's, when the shape was made
  mutable bool _isShapeCurrent = false;

  FIELDS(Component, _isTrigger, _offset)
};

/// A collider that is given by width and height.
class SizedCollider : public Collider {
 public:
  Vector2 GetSize() const { return _size; }
  void SetSize(Vector2 size) { Change(_size, size); }

 private:
  Vector2 _size{1, 1};

  FIELDS(Collider, _size)
};

class BoxCollider : public SizedCollider {
 protected:
  Shape MakeShape(const Matrix4& toWorld) const override;

  FIELDS(SizedCollider)
};

/// Fills a box, with round ends along its longer side.
class CapsuleCollider : public SizedCollider {
 protected:
  Shape MakeShape(const Matrix4& toWorld) const override;

  FIELDS(SizedCollider)
};

/// Stays round: the larger of the two scales counts.
class CircleCollider : public Collider {
 public:
  void SetRadius(float radius) { Change(_radius, radius); }

 protected:
  Shape MakeShape(const Matrix4& toWorld) const override;

 private:
  float _radius = 0.5f;

  FIELDS(Collider, _radius)
};

/// One outline, in either direction; it may have dents.
class PolygonCollider : public Collider {
 public:
  void SetPoints(const List<Vector2>& points) { Change(_points, points.Clone()); }

 protected:
  Shape MakeShape(const Matrix4& toWorld) const override;

 private:
  List<Vector2> _points;

  FIELDS(Collider, _points)
};

}  // namespace Engine
