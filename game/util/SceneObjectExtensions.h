#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Corvane::World::ComponentExtensions {

/// On the object of a component, or on the object itself.
template <class T>
Ref<T> GetOrAddComponent(Ref<SceneElement> element) {
  const Ref<T> found = element->GetComponent<T>();
  return found ? found : element->GetOwner()->AddComponent<T>();
}

}  // namespace Corvane::World::ComponentExtensions

namespace Corvane::World::SceneObjectExtensions {

template <class T>
bool HasComponent(Ref<SceneElement> element) {
  return element->GetComponent<T>() != nullptr;
}

inline void SetLayerRecursively(Ref<SceneObject> object, int layer) {
  object->SetLayer(layer);
  for (const Ref<Transform> child : object->GetTransform()->GetChildren())
    SetLayerRecursively(child->GetOwner(), layer);
}

/// They are switched off at once, so that no layout counts them beside those that take their place.
inline void DestroyChildren(Ref<Transform> parent) {
  for (const Ref<Transform> child : parent->GetChildren()) {
    child->GetOwner()->SetActive(false);
    Destroy(child->GetOwner());
  }
}

}  // namespace Corvane::World::SceneObjectExtensions
