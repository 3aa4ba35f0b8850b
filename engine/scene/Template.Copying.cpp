/*
 * Copies a tree of objects and puts the copy under its new parent. One relinker, living as long as
 * the copying, pairs each original with its copy; it serves the copying of fields and finds the
 * counterpart of the element that was asked for. The copy is joined and placed before its activity
 * is worked out, so components start in a tree that is already whole.
 */
#include "engine/scene/Template.h"

namespace Engine {

/// Makes one copy of a tree: first all its objects and components, then their fields, so that references find them.
class TreeCopier {
 public:
  static Ref<SceneElement> Instantiate(const SceneElement& source, const Placement& placement) {
    SceneObject* parent = placement.Parent ? placement.Parent->GetOwner().Get() : nullptr;
    SceneObject::CheckCanBeParent(parent);

    Ref<SceneElement> copy = TreeCopier().Copy(source);
    SceneObject& root = *copy->GetOwner();
    root._isAsleep = placement.IsAsleep;
    root.Join(parent);
    root._transform->Joined();
    if (placement.Position) root._transform->SetPosition(*placement.Position);
    if (placement.Rotation) root._transform->SetRotation(*placement.Rotation);

    root.UpdateActivity();
    if (parent) parent->TellChildrenChanged();
    return copy;
  }

 private:
  /// The copy is no part of the scene yet.
  SceneElement* Copy(const SceneElement& source) {
    const SceneObject& original = *source.GetOwner();
    auto* root = new SceneObject;
    try {
      CopyOutline(original, *root);
      CopyFields(original, *root);
    } catch (...) {
      // End takes the root out of its sibling list, so the half-made copy must first stand in one;
      // without a parent that is the scene's roots.
      root->Join(nullptr);
      root->End();
      throw;
    }
    return static_cast<SceneElement*>(_relinker.FindCopy(source.GetObjectId()));
  }

  void CopyOutline(const SceneObject& original, SceneObject& copy) {
    _relinker.Add(original, copy);
    copy._name = original._name;
    copy._active = original._active;
    copy._layer = original._layer;

    copy._components.reserve(original._components.size());
    // The original's transform comes first, so the copy has the right kind before other components
    // ask for one, and both lists keep the same order for CopyFields.
    for (Component* component : original._components) _relinker.Add(*component, copy.Attach(*component->_type));

    copy._children.reserve(original._children.size());
    for (SceneObject* child : original._children) {
      auto* childCopy = new SceneObject;
      childCopy->Join(&copy);
      CopyOutline(*child, *childCopy);
    }
  }

  void CopyFields(const SceneObject& original, SceneObject& copy) {
    for (size_t i = 0; i < original._components.size(); ++i) {
      const Component& from = *original._components[i];
      Component& to = *copy._components[i];
      _relinker.CopyFields(to, from, *from._type);
      to.Copied(from);
      to.FieldsChanged();
    }
    for (size_t i = 0; i < original._children.size(); ++i) CopyFields(*original._children[i], *copy._children[i]);
  }

  Relinker _relinker;
};

Ref<SceneElement> InstantiateElement(const SceneElement& source, const Placement& placement) {
  return TreeCopier::Instantiate(source, placement);
}

}  // namespace Engine
