// Tells scripts who would get a finger.

#include "engine/run/ColliderTouchLayer.h"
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

const TouchLayer gameplayTouchLayer(TouchLayer::Game, &FindTouchAreaOfProp, &FindObjectTouchedInPlay);

}  // namespace
}  // namespace Corvane::World
