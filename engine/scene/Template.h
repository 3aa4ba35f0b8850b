#pragma once

#include <optional>

#include "engine/assets/Asset.h"
#include "engine/scene/Transform.h"

namespace Engine {

/// An authored tree of objects that never runs; Instantiate makes copies that do. In content an object has "name",
/// "at", "turn", "scale", "active", "layer", "components" and "children"; one of the UI also "anchor", "pivot", "size"
/// and "inset".
class Template : public Asset {
 public:
  Ref<SceneObject> GetRoot() const { return _root; }

  template <class T>
  Ref<T> GetComponent() const {
    return _root->GetComponent<T>();
  }

  void Outline(const JsonValue& json) override;
  void Read(const JsonValue& json, ContentReader& reader) override;
  void Unload() override;

  Object* FindStandIn(const Test& isWanted) override;
  Object* FindInside(std::string_view path) override { return _root->FindInside(path); }

 private:
  static void OutlineObject(SceneObject& object, const JsonValue& json);
  static void ReadObject(SceneObject& object, const JsonValue& json, ContentReader& reader);
  static void ReadComponents(SceneObject& object, const JsonValue& json, ContentReader& reader);

  Ref<SceneObject> _root;

  FIELDS(Asset)
};

/// Where and how a copy begins.
struct Placement {
  Ref<Transform> Parent;
  std::optional<Vector3> Position;  // in the world; without it the local one is the original's
  std::optional<Quaternion> Rotation;
  bool IsAsleep = false;
};

/// For the functions below. Answers what stands for `source` in the copy of its object.
Ref<SceneElement> InstantiateElement(const SceneElement& source, const Placement& placement);

/// What a copy of a T is.
template <class T>
using CopyOf = std::conditional_t<std::is_same_v<T, Template>, SceneObject, T>;

/// Copies a template, or an object with all below it; of a component it copies the object and answers the copy's
/// component. The copy has the authored fields as they are now; references inside the tree point into the copy.
/// `Created` and `Enabled` run inside the call if the copy is active.
template <class T>
Ref<CopyOf<T>> Instantiate(Ref<T> source, const Placement& placement) {
  if constexpr (std::is_same_v<T, Template>) {
    return Instantiate(source->GetRoot(), placement);
  } else {
    return InstantiateElement(dynamic_cast<const SceneElement&>(*source), placement).template As<T>();
  }
}

template <class T>
Ref<CopyOf<T>> Instantiate(Ref<T> source, Ref<Transform> parent = nullptr) {
  return Instantiate(source, Placement{parent});
}

template <class T>
Ref<CopyOf<T>> Instantiate(Ref<T> source, Ref<Transform> parent, Vector3 position, Quaternion rotation = {1, 0, 0, 0}) {
  return Instantiate(source, Placement{parent, position, rotation});
}

/// No callback of the copy runs before its object is told to Wake.
template <class T>
Ref<CopyOf<T>> InstantiateAsleep(Ref<T> source, Ref<Transform> parent = nullptr) {
  return Instantiate(source, Placement{.Parent = parent, .IsAsleep = true});
}

}  // namespace Engine
