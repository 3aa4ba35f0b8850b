/*
 * Writes the scene's objects as JSON text, one line for each transform. An object's line gets the
 * engine's own fields first, and then each registered writer adds to it. Writers come from static
 * ObjectTreeDetail objects and stay for the whole run.
 */
#include "engine/run/ObjectTree.h"

#include "engine/json/JsonValue.h"
#include "engine/math/Math.h"
#include "engine/run/ScriptPlace.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

// Built on first use, so static details in other files can register before this file's statics
// exist.
std::vector<ObjectTreeDetail::Writer>& ObjectTreeWriters() {
  static std::vector<ObjectTreeDetail::Writer> writers;
  return writers;
}

JsonValue MakeTreeList(std::vector<JsonValue> items) {
  JsonValue list = JsonValue::MakeArray();
  list.Items() = std::move(items);
  return list;
}

JsonValue DescribeTreeObject(Ref<SceneObject> object) {
  std::vector<JsonValue> classes;
  for (const Component* component : object->PeekComponents()) classes.push_back(component->GetType().GetName());
  const Vector3 world = object->GetTransform()->GetPosition();
  const Vector2 screen = ScriptPlace::ToReference(ScriptPlace::GetArea(object).GetCenter());

  JsonValue line = JsonValue::MakeObject();
  line.Set("path", object->GetPath());
  line.Set("active", object->IsActiveInHierarchy());
  line.Set("components", MakeTreeList(std::move(classes)));
  line.Set("world", MakeTreeList({world.x, world.y, world.z}));
  line.Set("screen", MakeTreeList({RoundToInt(screen.x), RoundToInt(screen.y)}));
  // Last, so writers find the fields above already set. Their order across files isn't fixed, so
  // none should count on another's.
  for (ObjectTreeDetail::Writer write : ObjectTreeWriters()) write(object, line);
  return line;
}

}  // namespace

std::string DescribeObjectTree() {
  std::string lines;
  // Inactive objects are listed too; "active" tells them apart.
  for (const Ref<Transform>& transform : Scene::FindComponents<Transform>(Inactive::Include)) {
    // The separator goes before each line, so no comma is left at the end. A scene without objects
    // gives "[", a line break and "]".
    lines += (lines.empty() ? "\n" : ",\n") + DescribeTreeObject(transform->GetOwner()).ToText();
  }
  return "[" + lines + "\n]\n";
}

ObjectTreeDetail::ObjectTreeDetail(Writer write) { ObjectTreeWriters().push_back(write); }

}  // namespace Engine
