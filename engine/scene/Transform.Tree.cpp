/*
 * Moves transforms about the tree and finds them in it. The tree itself is held by the scene
 * objects; a transform reaches its parent and children through its owner, so replacing an object's
 * transform leaves no link to mend. SetParent makes its checks before it changes anything, and
 * tells the objects concerned last.
 */
#include "engine/scene/Transform.h"

#include <algorithm>
#include <limits>

#include "engine/core/Format.h"

namespace Engine {

Transform* Transform::PeekParent() const {
  SceneObject* parent = _owner->_parent;
  return parent ? parent->_transform : nullptr;
}

Ref<Transform> Transform::GetParent() const { return PeekParent(); }

void Transform::SetParent(Ref<Transform> parent, Keep keep) {
  SceneObject& object = *_owner;
  SceneObject* from = object._parent;
  SceneObject* to = parent ? parent->_owner.Get() : nullptr;
  if (from == to || object._isEnding) return;

  SceneObject::CheckCanBeParent(to);
  if (object.IsPartOfTemplate()) throw InvalidOperationError(Format("{0} belongs to a template.", object._name));
  // IsChildOf counts the transform itself, so this also stops it from becoming its own parent.
  if (parent && parent->IsChildOf(this)) throw ArgumentError(Format("{0} can't lie below itself.", object._name));

  // Read before Leave, while the old parent still counts; the setters below turn them into local
  // values under the new one.
  const Vector3 position = GetPosition();
  const Quaternion rotation = GetRotation();
  const Vector3 scale = GetWorldScale();
  object.Leave();
  object.Join(to);
  Joined();
  if (keep == Keep::WorldPlace) {
    SetPosition(position);
    SetRotation(rotation);
    SetWorldScale(scale);
  }

  object.UpdateActivity();
  object.TellParentChanged();
  if (from) from->TellChildrenChanged();
  if (to) to->TellChildrenChanged();
}

Ref<Transform> Transform::GetRoot() const {
  Transform* parent = PeekParent();
  return parent ? parent->GetRoot() : GetTransform();
}

bool Transform::IsChildOf(Ref<Transform> other) const {
  for (const Transform* above = this; above; above = above->PeekParent()) {
    if (above == other.Get()) return true;
  }
  return false;
}

int Transform::GetChildCount() const { return static_cast<int>(_owner->_children.size()); }

Ref<Transform> Transform::GetChild(int index) const {
  if (index < 0 || index >= GetChildCount()) ThrowOutOfRange(index, GetChildCount());
  return _owner->_children[index]->_transform;
}

List<Ref<Transform>> Transform::GetChildren() const {
  List<Ref<Transform>> children;
  for (SceneObject* child : _owner->_children) children.Add(child->_transform);
  return children;
}

Ref<Transform> Transform::Find(std::string_view path) const {
  if (path.empty()) return GetTransform();

  // "Box/Lid" splits into "Box" and "Lid"; for "Lid" alone, min keeps the start of the rest within
  // the path, and the empty rest answers the child itself.
  const std::string_view name = path.substr(0, path.find('/'));
  const std::string_view rest = path.substr(std::min(name.size() + 1, path.size()));
  for (SceneObject* child : _owner->_children) {
    if (child->_name != name) continue;
    // Names may repeat: if the first "Box" has no "Lid", the next "Box" is tried.
    if (Ref<Transform> found = child->_transform->Find(rest)) return found;
  }
  return nullptr;
}

Ref<Transform> Transform::FindDeep(std::string_view name) const {
  for (SceneObject* child : _owner->_children) {
    if (child->_name == name) return child->_transform;
    // A child's whole subtree comes before its next sibling, so a deep match can win over a
    // shallower one.
    if (Ref<Transform> found = child->_transform->FindDeep(name)) return found;
  }
  return nullptr;
}

int Transform::GetSiblingIndex() const {
  if (_owner->_isTemplateRoot) return 0;
  const std::vector<SceneObject*>& siblings = _owner->GetSiblings();
  return static_cast<int>(std::ranges::find(siblings, _owner.Get()) - siblings.begin());
}

void Transform::SetSiblingIndex(int index) {
  SceneObject& object = *_owner;
  if (object._isTemplateRoot) return;

  std::vector<SceneObject*>& siblings = object.GetSiblings();
  index = std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  if (siblings[index] == &object) return;

  // The index counts after removal: of A, B, C, D, moving A to 2 leaves B, C, D and gives B, C, A,
  // D. The highest index thus lands at the end.
  object.Leave();
  siblings.insert(siblings.begin() + index, &object);
  if (object._parent) object._parent->TellChildrenChanged();
}

void Transform::SetAsLastSibling() { SetSiblingIndex(std::numeric_limits<int>::max()); }

}  // namespace Engine
