/*
 * Holds the root objects and works on the trees below them: it opens and closes scenes, finds
 * objects by path and passes messages on to components. Searches walk each tree from its root,
 * parents before children. Callbacks may destroy objects, so `Close`, `Send` and `TellAll` go
 * through lists of Refs made beforehand and test each Ref before they use it.
 */
#include "engine/scene/Scene.h"

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

// Compares from the end: for `room/door` the object must be called `door` and its parent `room`,
// while parents further up don't matter. Without a slash, `npos + 1` wraps to 0 and the whole path
// is the name.
bool HasPathEnding(const SceneObject& object, std::string_view path) {
  const size_t slash = path.rfind('/');
  if (object.GetName() != path.substr(slash + 1)) return false;
  return slash == path.npos || (object.PeekParent() && HasPathEnding(*object.PeekParent(), path.substr(0, slash)));
}

void CollectByPath(SceneObject& object, std::string_view path, Inactive inactive, List<Ref<SceneObject>>& found) {
  // What lies below an inactive object is inactive too, so the whole branch is left out.
  if (inactive == Inactive::Skip && !object.IsActiveInHierarchy()) return;
  if (HasPathEnding(object, path)) found.Add(&object);
  for (SceneObject* child : object.PeekChildren()) CollectByPath(*child, path, inactive, found);
}

/// The text as the operation takes it; null when it takes something else.
const void* MessageFor(const Operation& operation, const std::string& plain, const Text& text) {
  // Nothing will read it, but it must not be null, which would mean that the operation doesn't
  // fit.
  if (operation.Parameters.empty()) return &plain;
  if (operation.Parameters.size() > 1) return nullptr;

  const std::type_info& wanted = operation.Parameters.front().Type->Id;
  if (wanted == typeid(Text)) return &text;
  return wanted == typeid(std::string) ? &plain : nullptr;
}

}  // namespace

std::vector<SceneObject*>& Scene::Roots() {
  static std::vector<SceneObject*> roots;
  return roots;
}

Ref<SceneObject> Scene::Open(Ref<Template> scene) {
  // Copied first: what ends may take the template with it.
  Ref<SceneObject> root = InstantiateAsleep(scene);
  // Spares the new root while `Close` destroys the others. The flag is taken back afterwards, so
  // that the next `Open` closes this one too. `Wake` comes last, when the old scene is gone.
  root->_isKept = true;
  Close();
  root->_isKept = false;

  Clock::MarkLevelLoad();
  root->Wake();
  return root;
}

void Scene::Close() {
  for (Ref<SceneObject> root : GetRoots()) {
    if (root && !root->_isKept) DestroyNow(root);
  }
}

void Scene::Reset() {
  while (!Roots().empty()) DestroyNow(Roots().back());
}

List<Ref<SceneObject>> Scene::GetRoots() {
  return List<Ref<SceneObject>>(std::vector<Ref<SceneObject>>(Roots().begin(), Roots().end()));
}

Ref<SceneObject> Scene::Find(std::string_view path) {
  const List<Ref<SceneObject>> found = FindAll(path);
  return found.IsEmpty() ? nullptr : found.First();
}

List<Ref<SceneObject>> Scene::FindAll(std::string_view path, Inactive inactive) {
  List<Ref<SceneObject>> found;
  for (SceneObject* root : Roots()) CollectByPath(*root, path, inactive, found);
  return found;
}

// Goes to the first active object found, and there to each component but the transform that has a
// fitting operation. True means that one was called, even if it failed.
bool Scene::Send(std::string_view objectName, std::string_view receiver, const std::string& text) {
  const Ref<SceneObject> object = Find(objectName);
  if (!object) return false;

  bool wasReceived = false;
  const Text asText = text;
  for (Ref<Component> component : object->GetComponents<Component>()) {
    if (!component || component.As<Transform>()) continue;
    for (const Operation& operation : component->GetType().GetOperations()) {
      const void* message = operation.Name == receiver ? MessageFor(operation, text, asText) : nullptr;
      if (!message) continue;
      // `Call` takes an array of pointers to the arguments; the address of `message` serves as an
      // array of one.
      Barrier([&] { operation.Call(*component, &message); });
      wasReceived = true;
      // One call for each component, even if several operations share the name.
      break;
    }
  }
  return wasReceived;
}

void Scene::TellPaused(bool isPaused) { TellAll(&Component::ApplicationPaused, isPaused); }

void Scene::TellFocused(bool isFocused) { TellAll(&Component::ApplicationFocused, isFocused); }

void Scene::TellAll(void (Component::*callback)(bool), bool value) {
  for (Ref<Component> component : FindComponents<Component>()) {
    if (component && component->_isCreated) Barrier([&] { (component.Get()->*callback)(value); });
  }
}

ON_RESET(Scene, &Scene::Reset)

}  // namespace Engine
