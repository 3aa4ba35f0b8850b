#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneElement.h"

namespace Engine {

/// A thing in the scene: a name, a transform, components in order, and children. Made by Create or Instantiate, ended
/// by Destroy.
class SceneObject final : public SceneElement {
 public:
  /// An empty, active object at its parent's origin.
  static Ref<SceneObject> Create(std::string name, Ref<Transform> parent = nullptr);

  void SetName(std::string name) { _name = std::move(name); }
  /// The names from the root down: "Home/Box/Lid".
  std::string GetPath() const;

  /// 0 to 31.
  int GetLayer() const { return _layer; }
  void SetLayer(int layer);

  bool IsActive() const { return _active; }
  /// Active itself and through all its parents. Never true in a template, or while asleep.
  bool IsActiveInHierarchy() const { return _isActiveInHierarchy; }
  void SetActive(bool active);

  /// Lets what InstantiateAsleep has made begin.
  void Wake();
  /// Of a root: Scene::Open leaves it standing.
  void KeepAcrossScenes() { _isKept = true; }
  bool IsPartOfTemplate() const;

  /// `Created` and `Enabled` run inside the call if the object is active. A kind of Transform takes the place of the
  /// present one, and its local values, unless that is of this kind already.
  template <class T>
  Ref<T> AddComponent() {
    return AddComponent(TypeOf<T>()).template As<T>();
  }
  Ref<Component> AddComponent(const Type& type);

  /// For the engine's own walks, during which no callback may run. The transform is the first component.
  std::span<Component* const> PeekComponents() const { return _components; }
  std::span<SceneObject* const> PeekChildren() const { return _children; }
  SceneObject* PeekParent() const { return _parent; }
  Transform& PeekTransform() const { return *_transform; }

  Object* FindStandIn(const Test& isWanted) override;
  Object* FindInside(std::string_view path) override;

 private:
  friend class Component;
  friend class Scene;
  friend class SceneElement;
  friend class Template;
  friend class Transform;
  friend class TreeCopier;

  SceneObject() { _owner = this; }

  Component& Attach(const Type& type);
  void ReplaceTransform(Transform& transform);
  Component* FindByClassName(std::string_view name) const;

  /// Becomes the last child, or the last root of the scene.
  void Join(SceneObject* parent);
  void Leave();
  std::vector<SceneObject*>& GetSiblings() const;
  static void CheckCanBeParent(const SceneObject* parent);

  /// Works out anew what is active here and below, then lets the components know.
  void UpdateActivity();
  void MarkActivity(std::vector<Component*>& changed);
  /// Parents before children.
  void CollectTree(std::vector<SceneObject*>& objects, std::vector<Component*>& components);
  void TellParentChanged();
  void TellChildrenChanged();

  void End() override;

  std::string _name;
  bool _active = true;
  int _layer = 0;

  bool _isActiveInHierarchy = false;
  bool _isAsleep = false;
  bool _isTemplateRoot = false;
  bool _isKept = false;
  bool _isEnding = false;
  SceneObject* _parent = nullptr;
  Transform* _transform = nullptr;
  std::vector<Component*> _components;
  std::vector<SceneObject*> _children;

  FIELDS(SceneElement, _name, _active, _layer)
};

}  // namespace Engine
