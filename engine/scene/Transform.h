#pragma once

#include <string_view>

#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace Engine {

/// What stays when an object gets another parent.
enum class Keep { WorldPlace, LocalValues };

/// Where an object is, and its place in the tree. The local values are what is stored and come back to the bit; world
/// values are computed when they are asked for. Angles are in degrees.
class Transform : public Component {
 public:
  Vector3 GetLocalPosition() const { return _localPosition; }
  void SetLocalPosition(Vector3 position);
  Quaternion GetLocalRotation() const { return _localRotation; }
  void SetLocalRotation(Quaternion rotation);
  Vector3 GetLocalEulerAngles() const;
  void SetLocalEulerAngles(Vector3 degrees);
  Vector3 GetLocalScale() const { return _localScale; }
  void SetLocalScale(Vector3 scale);

  Vector3 GetPosition() const { return Vector3(GetLocalToWorld()[3]); }
  void SetPosition(Vector3 position);
  Quaternion GetRotation() const;
  void SetRotation(Quaternion rotation);
  Vector3 GetEulerAngles() const;
  void SetEulerAngles(Vector3 degrees);
  /// Along the object's own axes; the nearest there is where turned and scaled parents shear it.
  Vector3 GetWorldScale() const;
  void SetWorldScale(Vector3 scale);

  const Matrix4& GetLocalToWorld() const {
    if (_isStale) Refresh();
    return _localToWorld;
  }
  Matrix4 GetWorldToLocal() const;
  Vector3 TransformPoint(Vector3 point) const;
  Vector3 InverseTransformPoint(Vector3 point) const;
  /// Only turns.
  Vector3 TransformDirection(Vector3 direction) const;
  /// Turns and scales.
  Vector3 InverseTransformVector(Vector3 vector) const;

  /// Is another number whenever this transform or one above it has changed; never 0.
  uint32_t GetChangeCount() const {
    if (_isStale) Refresh();
    return _changeCount;
  }

  Ref<Transform> GetParent() const;
  /// The object becomes the last child; with none, the last root. One that is being destroyed stays where it is.
  void SetParent(Ref<Transform> parent, Keep keep = Keep::WorldPlace);
  Ref<Transform> GetRoot() const;
  /// Also true of the other itself.
  bool IsChildOf(Ref<Transform> other) const;

  int GetChildCount() const;
  Ref<Transform> GetChild(int index) const;
  /// As they are now.
  List<Ref<Transform>> GetChildren() const;
  /// A child by its path "A/B/C", active or not; the empty path is this one.
  Ref<Transform> Find(std::string_view path) const;
  /// The first of that name at any depth below, depth first.
  Ref<Transform> FindDeep(std::string_view name) const;

  int GetSiblingIndex() const;
  /// An index beyond either end means that end.
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling();

 protected:
  void FieldsChanged() override { MarkStale(); }

  /// For a kind of transform that keeps its place in other terms: the local position was set from outside.
  virtual void LocalPositionSet() {}
  /// It has another parent, or as a copy its first; comes before any component hears of that.
  virtual void Joined() { MarkStale(); }
  /// Reads the keys of a template's object that say where it is.
  virtual void ReadPlace(const JsonValue& json, ContentReader& reader);
  /// Sets the local position without LocalPositionSet.
  void StoreLocalPosition(Vector3 position);
  /// Counts as a change, here and below.
  void MarkStale();

 private:
  friend class SceneObject;
  friend class Template;
  friend class TreeCopier;

  Transform* AsTransform() final { return this; }
  Transform* PeekParent() const;
  void TakeOver(Transform& old);
  void Refresh() const;
  Quaternion InverseTransformRotation(Quaternion rotation) const;
  static Quaternion Mirrored(Quaternion rotation, Vector3 scale);

  Vector3 _localPosition;
  Quaternion _localRotation;
  Vector3 _localScale = Vector3(1);

  mutable bool _isStale = true;  // and then so is everything below
  mutable uint32_t _changeCount = 0;
  mutable Matrix4 _localToWorld;

  FIELDS(Component, _localPosition, _localRotation, _localScale)
};

}  // namespace Engine
