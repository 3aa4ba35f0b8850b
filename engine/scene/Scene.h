#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/Template.h"

namespace Engine {

/// All objects that are in play, by their roots.
class Scene {
 public:
  /// Ends, at once, every root that isn't kept across scenes, and makes a copy of the template in their place.
  static Ref<SceneObject> Open(Ref<Template> scene);
  /// The first half of Open.
  static void Close();

  /// As they are now, in order.
  static List<Ref<SceneObject>> GetRoots();

  /// The first active object of that name, or whose path ends so: "Lid", "Box/Lid".
  static Ref<SceneObject> Find(std::string_view path);
  static List<Ref<SceneObject>> FindAll(std::string_view path, Inactive inactive = Inactive::Skip);

  /// Walks the whole scene: not for every frame.
  template <class T>
  static List<Ref<T>> FindComponents(Inactive inactive = Inactive::Skip) {
    List<Ref<T>> found;
    for (SceneObject* root : Roots()) {
      if (inactive == Inactive::Include || root->IsActiveInHierarchy()) {
        found.AddRange(root->GetComponentsInChildren<T>(inactive));
      }
    }
    return found;
  }
  template <class T>
  static Ref<T> FindComponent(Inactive inactive = Inactive::Skip) {
    List<Ref<T>> found = FindComponents<T>(inactive);
    return found.IsEmpty() ? nullptr : found.First();
  }

  /// Calls every component of that active object which has registered the receiver as an operation, with one text or
  /// without parameters; its transform takes no messages. Each call is a barrier. False when there was none.
  static bool Send(std::string_view objectName, std::string_view receiver, const std::string& text);

  /// For the application: tells every component of an active object.
  static void TellPaused(bool isPaused);
  static void TellFocused(bool isFocused);

  /// Ends every object, also the kept ones.
  static void Reset();

 private:
  friend class SceneObject;

  static std::vector<SceneObject*>& Roots();
  static void TellAll(void (Component::*callback)(bool), bool value);
};

}  // namespace Engine
