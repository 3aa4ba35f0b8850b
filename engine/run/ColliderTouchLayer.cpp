/*
 * Links fingers on the screen to colliders in the world, in both directions. From a finger, the
 * point goes through each camera that draws to the screen into the world, and the colliders found
 * there compete by drawing order. From a collider, its bounds go through the nearest such camera
 * that sees its layer and come back as a rectangle on the screen. The static touch layer hands
 * both functions on as plain pointers, so they keep no state between calls.
 */
#include "engine/run/ColliderTouchLayer.h"

#include <utility>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Drawable.h"
#include "engine/queries/Queries.h"
#include "engine/run/TouchLayer.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

std::optional<Rect> FindColliderArea(Ref<SceneObject> object) {
  const Ref<Collider> collider = object->GetComponent<Collider>();
  return collider ? FindScreenArea(collider->GetBounds(), object->GetLayer()) : std::nullopt;
}

// Pairs compare by layer first: (1, -5) is in front of (0, 9). An object that draws nothing counts
// as (0, 0).
std::pair<int, int> GetDrawingOrder(Ref<SceneObject> object) {
  const Ref<Drawable> drawn = object->GetComponentInChildren<Drawable>();
  return drawn ? std::pair(drawn->GetSortingLayer(), drawn->GetSortingOrder()) : std::pair(0, 0);
}

Ref<SceneObject> FindFrontCollider(Vector2 screenPoint) {
  Ref<SceneObject> frontOfAll;
  for (const Ref<Camera>& camera : Camera::GetAll()) {
    if (!camera->DrawsToScreen()) continue;

    Ref<SceneObject> front;
    const QueryFilter seen{.Layers = camera->GetLayers(), .WithTriggers = false};
    for (const Ref<Collider>& collider : Queries::OverlapPoint(camera->ScreenToWorldPoint(screenPoint), seen)) {
      // With >= the later of two equals wins, in the order in which the query lists them.
      if (!front || GetDrawingOrder(collider->GetOwner()) >= GetDrawingOrder(front)) front = collider->GetOwner();
    }
    // What a later camera finds replaces an earlier find whatever their drawing orders, while a
    // camera that finds nothing leaves it.
    if (front) frontOfAll = front;
  }
  return frontOfAll;
}

/// Screens keep their cameras far apart, and all of them see all layers. Of two equally near, the one that draws later.
Ref<Camera> FindNearestCamera(Vector2 point, int layer) {
  const auto distanceOf = [&](Ref<Camera> camera) {
    return glm::distance(Vector2(camera->GetTransform()->GetPosition()), point);
  };
  Ref<Camera> nearest;
  for (const Ref<Camera>& camera : Camera::GetAll()) {
    if (!camera->DrawsToScreen() || !camera->SeesLayer(layer)) continue;
    if (!nearest || distanceOf(camera) <= distanceOf(nearest)) nearest = camera;
  }
  return nearest;
}

const TouchLayer colliderTouchLayer(TouchLayer::Colliders, &FindColliderArea, &FindFrontCollider);

}  // namespace

std::optional<Rect> FindScreenArea(const Bounds& bounds, int layer) {
  const Ref<Camera> camera = FindNearestCamera(bounds.Center, layer);
  if (!camera) return std::nullopt;

  const Vector2 one = camera->WorldToScreenPoint(bounds.GetMin());
  const Vector2 other = camera->WorldToScreenPoint(bounds.GetMax());
  // Sorted anew, because a projection may flip an axis and swap the corners.
  return Rect::FromMinMax(glm::min(one, other), glm::max(one, other));
}

}  // namespace Engine
