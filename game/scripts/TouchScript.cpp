// Tells scripts who would get a finger. `rummage 5` carries one thing in the picture onto another, five times.

#include "engine/math/Random.h"
#include "engine/run/ColliderTouchLayer.h"
#include "engine/run/Script.h"
#include "engine/run/ScriptPlace.h"
#include "engine/run/TouchLayer.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/Gameplay/touch/TouchArea.h"

namespace Corvane::World {
namespace {

Ref<SceneObject> FindObjectTouchedInPlay(Vector2 point) {
  for (Ref<PlayerTouchManager> manager : Scene::FindComponents<PlayerTouchManager>()) {
    const Ref<SceneObject> touched = manager->IsEnabled() ? manager->FindTouchedObject(point) : nullptr;
    if (touched) return touched;
  }
  return nullptr;
}

/// A prop is aimed at by the collider that takes fingers: not by its shadow, nor by what rests on it.
std::optional<Rect> FindTouchAreaOfProp(Ref<SceneObject> object) {
  const Ref<PropComponent> prop = object->GetComponent<PropComponent>();
  if (!prop) return std::nullopt;

  const Ref<Collider> collider = FindTouchCollider(prop);
  if (collider) return FindScreenArea(collider->GetBounds(), collider->GetOwner()->GetLayer());
  return std::nullopt;
}

/// Where fingers can lay hold of the props in the picture.
List<Vector2> FindHandles(bool isMovable) {
  List<Vector2> handles;
  for (Ref<PropComponent> prop : Scene::FindComponents<PropComponent>()) {
    const auto area = prop->IsMovableByUser() || !isMovable ? FindTouchAreaOfProp(prop->GetOwner()) : std::nullopt;
    if (!area) continue;
    const Vector2 middle = area->GetCenter();
    const Ref<SceneObject> touched = FindObjectTouchedInPlay(middle);
    if (touched && touched->GetComponentInParent<PropComponent>() == prop) handles.Add(middle);
  }
  return handles;
}

void Rummage(ScriptWords& words) {
  for (int times = words.TakeWholeNumber("how often"); times > 0; --times) {
    const List<Vector2> things = FindHandles(true), places = FindHandles(false);
    if (things.IsEmpty()) return Script::Wait(1);
    ScriptWords way(ScriptPlace::Describe(things[Random::Below(things.Count())]) + " " +
                    ScriptPlace::Describe(places[Random::Below(places.Count())]) + " 0.3");
    ScriptCommand::Find("drag")(way);
    Script::Wait(0.5f);
  }
}

const ScriptCommand rummageCommand("rummage", &Rummage);

const TouchLayer gameplayTouchLayer(TouchLayer::Game, &FindTouchAreaOfProp, &FindObjectTouchedInPlay);

}  // namespace
}  // namespace Corvane::World
