/*
 * Keeps a transform's local place and derives its world place from the parents. Setters store
 * local values and mark the world matrix stale here and below; Refresh works it out again. The
 * setters of world position and rotation turn their value into the parent's space, so they depend
 * on the parents as they are at the call. World rotation is built up from the local ones, not read
 * from the matrix.
 */
#include "engine/scene/Transform.h"

#include "engine/math/Math.h"
#include "engine/types/ContentReader.h"

namespace Engine {

void Transform::SetLocalPosition(Vector3 position) {
  StoreLocalPosition(position);
  LocalPositionSet();
}

void Transform::StoreLocalPosition(Vector3 position) {
  if (_localPosition != position) MarkStale();
  _localPosition = position;
}

void Transform::SetLocalRotation(Quaternion rotation) {
  if (_localRotation != rotation) MarkStale();
  _localRotation = rotation;
}

void Transform::SetLocalScale(Vector3 scale) {
  if (_localScale != scale) MarkStale();
  _localScale = scale;
}

Vector3 Transform::GetLocalEulerAngles() const { return ToEuler(_localRotation); }
void Transform::SetLocalEulerAngles(Vector3 degrees) { SetLocalRotation(FromEuler(degrees)); }
Vector3 Transform::GetEulerAngles() const { return ToEuler(GetRotation()); }
void Transform::SetEulerAngles(Vector3 degrees) { SetRotation(FromEuler(degrees)); }

void Transform::SetPosition(Vector3 position) {
  Transform* parent = PeekParent();
  SetLocalPosition(parent ? parent->InverseTransformPoint(position) : position);
}

Quaternion Transform::GetRotation() const {
  Quaternion rotation = _localRotation;
  for (Transform* above = PeekParent(); above; above = above->PeekParent()) {
    rotation = above->_localRotation * Mirrored(rotation, above->_localScale);
  }
  return rotation;
}

void Transform::SetRotation(Quaternion rotation) {
  Transform* parent = PeekParent();
  SetLocalRotation(parent ? parent->InverseTransformRotation(rotation) : rotation);
}

// Undoes GetRotation step by step, from the root down: the parents' part first, then this
// rotation, then the mirroring, which is its own inverse.
Quaternion Transform::InverseTransformRotation(Quaternion rotation) const {
  if (Transform* parent = PeekParent()) rotation = parent->InverseTransformRotation(rotation);
  return Mirrored(glm::conjugate(_localRotation) * rotation, _localScale);
}

// In a mirror, things turn the other way round.
Quaternion Transform::Mirrored(Quaternion rotation, Vector3 scale) {
  // With x mirrored, the signs are -1, 1, 1: the x part keeps its sign while y and z flip.
  // Mirroring two axes flips their two parts.
  const float x = Sign(scale.x), y = Sign(scale.y), z = Sign(scale.z);
  return {rotation.w, rotation.x * y * z, rotation.y * x * z, rotation.z * x * y};
}

Vector3 Transform::GetWorldScale() const {
  // With the rotation taken out, the diagonal holds the scale; shear from turned, unevenly scaled
  // parents lies off it and is left out.
  const glm::mat3 unturned = glm::mat3_cast(glm::conjugate(GetRotation())) * glm::mat3(GetLocalToWorld());
  return {unturned[0].x, unturned[1].y, unturned[2].z};
}

void Transform::SetWorldScale(Vector3 scale) {
  // At a local scale of 1, what remains is the parents' share: if that is 2, a wanted 6 becomes 3.
  // Where that share is about zero, the wanted value is stored undivided.
  SetLocalScale(Vector3(1));
  const Vector3 inherited = GetWorldScale();
  for (int axis = 0; axis < 3; ++axis) {
    if (std::abs(inherited[axis]) > 1e-9f) scale[axis] /= inherited[axis];
  }
  SetLocalScale(scale);
}

Matrix4 Transform::GetWorldToLocal() const { return SafeInverse(GetLocalToWorld()); }
Vector3 Transform::TransformPoint(Vector3 point) const { return Engine::TransformPoint(GetLocalToWorld(), point); }
Vector3 Transform::TransformDirection(Vector3 direction) const { return GetRotation() * direction; }

Vector3 Transform::InverseTransformPoint(Vector3 point) const { return InverseTransformVector(point - GetPosition()); }

Vector3 Transform::InverseTransformVector(Vector3 vector) const {
  return Engine::TransformVector(GetWorldToLocal(), vector);
}

void Transform::ReadPlace(const JsonValue& json, ContentReader& reader) {
  const auto read = [&]<class T>(const char* key, T value, void (Transform::*set)(T)) {
    const JsonValue* written = json.Find(key);
    if (!written) return;
    reader.Within(key, [&] { ReadContent(value, *written, reader); });
    (this->*set)(value);
  };
  read("at", _localPosition, &Transform::SetLocalPosition);
  read("turn", _localRotation, &Transform::SetLocalRotation);
  read("scale", _localScale, &Transform::SetLocalScale);
}

void Transform::MarkStale() {
  // What lies below a stale transform is stale as well, since Refresh fetches the parent's matrix
  // before clearing its own flag; the walk can stop here.
  if (_isStale) return;
  _isStale = true;
  for (SceneObject* child : _owner->_children) child->_transform->MarkStale();
}

void Transform::Refresh() const {
  _localToWorld = MakeTransform(_localPosition, _localRotation, _localScale);
  if (Transform* parent = PeekParent()) _localToWorld = parent->GetLocalToWorld() * _localToWorld;
  _isStale = false;
  // Counts refreshes, not changes: several setters without a read between them add one. On
  // overflow 0 is left out.
  if (++_changeCount == 0) _changeCount = 1;
}

void Transform::TakeOver(Transform& old) {
  // The children still hold matrices from the old transform, so they are marked through it, before
  // it retires.
  old.MarkStale();
  _changeCount = old._changeCount;
  _localRotation = old._localRotation;
  _localScale = old._localScale;
  // Comes last, as this setter also calls LocalPositionSet, by which time rotation and scale are
  // in place.
  SetLocalPosition(old._localPosition);
}

REGISTER(Transform, &Transform::SetLocalPosition, &Transform::SetLocalEulerAngles, &Transform::SetLocalScale,
         &Transform::SetAsFirstSibling, &Transform::SetAsLastSibling)

}  // namespace Engine
