/*
 * Builds, switches, searches and ends the objects of the scene tree. Components enter an object
 * through Attach, which keeps the transform first in the list. Activity is worked out for a whole
 * subtree before any component hears of it, so callbacks meet settled flags. End takes a subtree
 * through marking, callbacks and retirement, in that order. Join and Leave keep the sibling lists,
 * where an object without a parent stands among the scene's roots.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

namespace Engine {

Ref<SceneObject> SceneObject::Create(std::string name, Ref<Transform> parent) {
  SceneObject* above = parent ? parent->GetOwner().Get() : nullptr;
  CheckCanBeParent(above);

  // The object starts inactive in the hierarchy; UpdateActivity comes after Join because its
  // result depends on the parent.
  Ref<SceneObject> object = new SceneObject;
  object->_name = std::move(name);
  object->Attach(TypeOf<Transform>());
  object->Join(above);
  object->UpdateActivity();
  if (above) above->TellChildrenChanged();
  return object;
}

std::string SceneObject::GetPath() const { return _parent ? _parent->GetPath() + "/" + _name : _name; }

void SceneObject::SetLayer(int layer) {
  if (layer < 0 || layer > 31) throw OutOfRangeError("A layer is a number from 0 to 31.");
  _layer = layer;
}

void SceneObject::SetActive(bool active) {
  if (_active == active) return;
  _active = active;
  UpdateActivity();
}

void SceneObject::Wake() {
  _isAsleep = false;
  UpdateActivity();
}

bool SceneObject::IsPartOfTemplate() const { return _parent ? _parent->IsPartOfTemplate() : _isTemplateRoot; }

// Components

Ref<Component> SceneObject::AddComponent(const Type& type) {
  if (_isEnding) throw InvalidOperationError(Format("{0} is being destroyed.", _name));

  Ref<Component> component = &Attach(type);
  component->Sync();
  return component;
}

// Doesn't call Sync, so that templates and copies can attach before their fields are filled;
// AddComponent calls it afterwards.
Component& SceneObject::Attach(const Type& type) {
  // The UI's components rely on their rectangle, and others refer to it.
  if (_transform && (&type == &TypeOf<Transform>() || &type == _transform->_type)) return *_transform;

  // Owned here until the type has proved to be a component, as the throw would otherwise leak it.
  std::unique_ptr<Record> made(type.New());
  if (!type.GetCallbacks().IsComponent) throw InvalidCastError(Format("{0} is no component.", type.GetName()));

  auto& component = static_cast<Component&>(*made.release());
  component.Adopt(*this, type);
  if (Transform* transform = component.AsTransform()) {
    ReplaceTransform(*transform);
  } else {
    _components.push_back(&component);
  }

  // A needed transform only replaces a plain one; a special kind already in place stays, even if
  // it isn't the one asked for.
  const Type* needed = component.GetNeededTransform();
  if (needed && _transform->_type == &TypeOf<Transform>()) Attach(*needed);
  return component;
}

// Without an old transform the list is still empty, so the new one becomes its first entry.
// Otherwise it takes the first slot, and takes over the old values before that one retires.
void SceneObject::ReplaceTransform(Transform& transform) {
  Transform* old = std::exchange(_transform, &transform);
  if (!old) return _components.push_back(&transform);

  _components.front() = &transform;
  transform.TakeOver(*old);
  old->Retire();
}

Object* SceneObject::FindStandIn(const Test& isWanted) {
  const auto found = std::ranges::find_if(_components, [&](Component* component) { return isWanted(*component); });
  return found == _components.end() ? nullptr : *found;
}

// A leading slash climbs to the root and searches below it, so the root's own name isn't written.
// Any other path is tried here first, then from each parent in turn. In "Box/Lid:BoxCollider 2"
// the part before the colon finds the object and the rest picks its component; an empty first part
// means the object itself.
Object* SceneObject::FindInside(std::string_view path) {
  if (path.starts_with('/')) return _parent ? _parent->FindInside(path) : FindInside(path.substr(1));

  const size_t colon = path.find(':');
  Object* found = nullptr;
  if (Ref<Transform> below = _transform->Find(path.substr(0, colon))) {
    SceneObject& object = *below->GetOwner();
    found = &object;
    if (colon != path.npos) found = object.FindByClassName(path.substr(colon + 1));
  }
  return found || !_parent ? found : _parent->FindInside(path);
}

Component* SceneObject::FindByClassName(std::string_view name) const {
  // "BoxCollider 2" is the second of its class.
  const size_t space = name.find(' ');
  int number = 1;
  if (space != name.npos) std::from_chars(name.data() + space + 1, name.data() + name.size(), number);

  const Type* type = Type::Find(name.substr(0, space));
  // The plain name answers whatever kind of transform the object has.
  if (type == &TypeOf<Transform>()) return _transform;
  for (Component* component : _components) {
    // For "BoxCollider 2" the first match lowers the number to 1 and the second to 0, which
    // answers it. Without a number the first match does.
    if (&component->GetType() == type && --number == 0) return component;
  }
  return nullptr;
}

// The tree

void SceneObject::Join(SceneObject* parent) {
  _parent = parent;
  GetSiblings().push_back(this);
}

// Needs the object to be in its sibling list; a template's root is in none, hence the early
// return.
void SceneObject::Leave() {
  if (_isTemplateRoot) return;
  // From the back: what was made last goes first more often than not.
  std::vector<SceneObject*>& siblings = GetSiblings();
  siblings.erase(std::find(siblings.rbegin(), siblings.rend(), this).base() - 1);
}

std::vector<SceneObject*>& SceneObject::GetSiblings() const { return _parent ? _parent->_children : Scene::Roots(); }

void SceneObject::CheckCanBeParent(const SceneObject* parent) {
  if (!parent) return;
  if (parent->_isEnding) throw InvalidOperationError(Format("{0} is being destroyed.", parent->_name));
  if (parent->IsPartOfTemplate()) throw InvalidOperationError(Format("{0} belongs to a template.", parent->_name));
}

void SceneObject::UpdateActivity() {
  std::vector<Component*> changed;
  MarkActivity(changed);
  for (Component* component : changed) component->Sync();
}

void SceneObject::MarkActivity(std::vector<Component*>& changed) {
  const bool isActive = _active && !_isAsleep && !_isTemplateRoot && (!_parent || _parent->_isActiveInHierarchy);
  // Where the value stays the same, nothing below can differ either, so the walk stops: switching
  // a parent doesn't reach below a child that is itself off.
  if (_isActiveInHierarchy == isActive) return;

  _isActiveInHierarchy = isActive;
  changed.insert(changed.end(), _components.begin(), _components.end());
  for (SceneObject* child : _children) child->MarkActivity(changed);
}

void SceneObject::CollectTree(std::vector<SceneObject*>& objects, std::vector<Component*>& components) {
  objects.push_back(this);
  components.insert(components.end(), _components.begin(), _components.end());
  for (SceneObject* child : _children) child->CollectTree(objects, components);
}

void SceneObject::TellParentChanged() {
  // The callbacks of UpdateActivity, which SetParent runs first, may have ended the object.
  if (!IsAlive()) return;
  std::vector<SceneObject*> objects;
  std::vector<Component*> components;
  CollectTree(objects, components);
  for (Component* component : components) component->Tell(&Component::ParentChanged);
}

void SceneObject::TellChildrenChanged() {
  // By index: a callback may add and remove components.
  for (size_t i = 0; IsAlive() && i < _components.size(); ++i) _components[i]->Tell(&Component::ChildrenChanged);
}

// What is ending takes no new children or components and doesn't move, so the tree collected here stays whole.
void SceneObject::End() {
  std::vector<SceneObject*> objects;
  std::vector<Component*> components;
  CollectTree(objects, components);

  for (SceneObject* object : objects) object->_isEnding = true;
  for (Component* component : components) component->_isEnding = true;
  for (Component* component : components) component->Sync();
  for (Component* component : components) component->TellDestroyed();
  // A callback may have called DestroyNow on this object; that inner call has then done the rest,
  // and nothing may leave or retire twice.
  if (!IsAlive()) return;

  Leave();
  for (Component* component : components) component->Retire();
  for (SceneObject* object : objects) object->Retire();
  if (_parent) _parent->TellChildrenChanged();
}

REGISTER(SceneObject, &SceneObject::SetActive)

}  // namespace Engine
