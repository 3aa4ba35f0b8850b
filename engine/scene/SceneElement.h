#pragma once

#include <string>
#include <vector>

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/types/Fields.h"

namespace Engine {

class Component;
class SceneObject;
class Transform;
class Type;

/// Whether a search goes into children that are switched off.
enum class Inactive { Skip, Include };

/// What scene objects and components have in common: an object to search from. T is a class of components, a base of
/// one, or an interface.
class SceneElement : public Object {
 public:
  /// The object of a component; of an object, itself.
  Ref<SceneObject> GetOwner() const { return _owner; }
  Ref<Transform> GetTransform() const;
  const std::string& GetName() const;

  /// The first of this object's components that is a T, or none.
  template <class T>
  Ref<T> GetComponent() const {
    return First<T>(Reach::Own);
  }
  /// Like GetComponent, but throws MissingComponentError.
  template <class T>
  Ref<T> RequireComponent() const {
    Ref<T> found = GetComponent<T>();
    if (!found) ThrowMissing(typeid(T));
    return found;
  }
  /// On this object or below it, depth first.
  template <class T>
  Ref<T> GetComponentInChildren(Inactive inactive = Inactive::Skip) const {
    return First<T>(Below(inactive));
  }
  /// On this object or above it, nearest first.
  template <class T>
  Ref<T> GetComponentInParent() const {
    return First<T>(Reach::Above);
  }

  template <class T>
  List<Ref<T>> GetComponents() const {
    return All<T>(Reach::Own);
  }
  template <class T>
  List<Ref<T>> GetComponentsInChildren(Inactive inactive = Inactive::Skip) const {
    return All<T>(Below(inactive));
  }

 protected:
  Ref<SceneObject> _owner;

 private:
  friend void DestroyNow(Ref<SceneElement> element);

  enum class Reach { Own, ActiveBelow, AllBelow, Above };

  /// Is shown each component in turn, until it answers true.
  using Visitor = bool (*)(Object& component, void* result);

  static Reach Below(Inactive inactive) { return inactive == Inactive::Skip ? Reach::ActiveBelow : Reach::AllBelow; }

  template <class T>
  Ref<T> First(Reach reach) const {
    T* first = nullptr;
    Search(reach, &first, [](Object& component, void* result) {
      return (*static_cast<T**>(result) = dynamic_cast<T*>(&component)) != nullptr;
    });
    return first;
  }

  template <class T>
  List<Ref<T>> All(Reach reach) const {
    List<Ref<T>> all;
    Search(reach, &all, [](Object& component, void* result) {
      if (T* found = dynamic_cast<T*>(&component)) static_cast<List<Ref<T>>*>(result)->Add(found);
      return false;
    });
    return all;
  }

  bool Search(Reach reach, void* result, Visitor visit) const;
  [[noreturn]] void ThrowMissing(const std::type_info& type) const;

  /// Says `Disabled` and `Destroyed`, and retires. May be entered again from those callbacks.
  virtual void End() = 0;
};

/// Ends an object with all below it, or one component, after all `LateUpdate` of this frame. Until then it is as
/// before. None is ignored.
void Destroy(Ref<SceneElement> element);
/// Like Destroy, but before it returns.
void DestroyNow(Ref<SceneElement> element);

}  // namespace Engine
