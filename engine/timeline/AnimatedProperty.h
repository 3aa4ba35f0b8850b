#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Transform.h"

namespace Engine {

/// Names one number at or below an object: "at.y", "Arm/Hand:turn", "scale", "Glow:active",
/// "Glow:SpriteRenderer.color.a". Without an axis, a rotation means z and a vector all its axes.
struct PropertyPath {
  /// Throws ContentError for a wrong form, class or axis.
  static PropertyPath Parse(std::string_view text);

  std::string Object;
  const Type* Class = nullptr;  // null for the object's own "active"
  std::string Field;
  int Axis = -1;
};

/// One field of one living object, as up to four numbers. A rotation is its Euler angles; a flag is on above a half.
class AnimatedProperty {
 public:
  /// Notes the value at rest as the original. Throws ContentError when the path names nothing that can be animated.
  AnimatedProperty(const SceneObject& root, const PropertyPath& path);

  bool IsSameAs(const AnimatedProperty& other) const { return _element == other._element && _field == other._field; }
  /// A 1 for each of the numbers that a path with this axis drives.
  Vector4 GetMask(int axis) const;
  Vector4 GetOriginal() const { return _original; }

  /// Sets the masked numbers; those that an earlier call has set and this one doesn't go back to the original. Does
  /// nothing once the object is gone.
  void Write(Vector4 value, Vector4 mask);

 private:
  enum class Kind { Active, Flag, Integer, Floats, Rotation };

  void FindField(const SceneObject& object, const PropertyPath& path);
  Vector4 Read() const;
  void Store(Vector4 value);

  Ref<SceneElement> _element;
  void* _field = nullptr;
  Kind _kind = Kind::Active;
  int _count = 1;

  Vector4 _original;
  Quaternion _originalRotation;  // angles don't come back to the bit
  Vector4 _writtenMask;
};

}  // namespace Engine
