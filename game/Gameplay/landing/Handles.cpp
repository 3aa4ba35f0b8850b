/*
 * Samples where fingers can grasp a prop and works out where those points will be once it rests on
 * a surface. The constructor stores them relative to the foot, along with the height and whether
 * the prop lies. FindOn reshapes them for the pose on another surface, while FindAtRest keeps the
 * pose and shifts them to where the prop is headed. They are a snapshot and don't follow later
 * changes of pose.
 */
#include "game/Gameplay/landing/Handles.h"

#include <algorithm>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/timeline/RestPose.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/TouchArea.h"

namespace Corvane::World {

using enum ParentVisualType;

namespace {

/// Whether one of these shows something there. People are drawn by meshes, which fill their colliders.
bool IsDrawnAt(const ReadOnlyList<Ref<Renderer>>& pictures, Vector2 point) {
  for (const Ref<Renderer>& renderer : pictures) {
    const Ref<SpriteRenderer> picture = renderer.As<SpriteRenderer>();
    if (!picture || picture->IsOpaqueAt(point)) return true;
  }
  return false;
}

/// About a hundred points of the world, spread over all that is drawn of the prop and takes fingers.
std::vector<Vector2> FindGraspedPoints(Ref<PropComponent> prop) {
  constexpr float wanted = 100;
  std::vector<Vector2> drawn, others;
  const List<Ref<Collider>> colliders = FindTouchColliders(prop);
  // Nothing takes fingers, and the bounds below need a first collider to start from.
  if (colliders.IsEmpty()) return drawn;

  Bounds all = colliders.First()->GetBounds();
  for (const Ref<Collider>& collider : colliders) all.Encapsulate(collider->GetBounds());
  // Cells of equal area, whatever the size: bounds of 4 by 1 give a step of sqrt(4 / 100) = 0.2,
  // so 20 columns and 5 rows. Points outside the colliders are dropped, so fewer may remain.
  const float step = std::sqrt(all.GetSize().x * all.GetSize().y / wanted);
  const Ref<OrderableComponent> faces = prop->GetOrderableComponent();
  for (float y = all.GetMin().y + step / 2; y < all.GetMax().y; y += step) {
    for (float x = all.GetMin().x + step / 2; x < all.GetMax().x; x += step) {
      const Vector2 point(x, y);
      const auto isIn = [&](const Ref<Collider>& collider) { return collider->Contains(point); };
      if (std::ranges::none_of(colliders.Items(), isIn)) continue;
      const bool isDrawn =
          IsDrawnAt(faces->GetBackFaceRenderers(), point) || IsDrawnAt(faces->GetFrontFaceRenderers(), point);
      (isDrawn ? drawn : others).push_back(point);
    }
  }
  return drawn.empty() ? others : drawn;  // no picture of it is solid
}

}  // namespace

// Not zero as long as the transform isn't yet where the prop's local position on its surface puts
// it.
Vector2 FindWayToRest(Ref<PropComponent> prop) {
  if (!prop->GetParentSurface()) return {};
  const Ref<Transform> surface = prop->GetParentSurface()->GetTransform();
  return surface->TransformPoint(prop->GetLocalPositionInternal()) - prop->GetTransform()->GetPosition();
}

Vector2 FindFoot(Ref<PropComponent> prop) {
  return prop->GetTransform()->GetPosition() + prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition();
}

Handles::Handles(Ref<PropComponent> prop)
    : Prop(prop),
      _position(prop->GetTransform()->GetPosition()),
      _foot(prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition()),
      _growth(prop->GetTransform()->GetLocalScale().y / prop->GetMovableComponent()->GetDefaultScale().y) {
  // Holds the rest pose until the constructor ends, so the points must be sampled within it.
  const RestPose::Visit visit(prop->GetVfxRootGameObject()->GetTransform());  // a tap may have made it hop
  Points = FindGraspedPoints(prop);
  const Ref<PropParent> surface = prop->GetParentSurface();
  const ParentVisualType type = surface && prop->GetCharacterPropComponent() ? surface->GetVisualType() : Default;
  // Only characters lie. The sign makes `_lying * x` grow upwards along the body on either kind of
  // bed.
  _lying = type == BedLeft ? -1 : type == BedRight ? 1 : 0;
  float lowest = 0;
  for (Vector2& point : Points) {
    point = FromFoot(point);
    const float up = _lying ? _lying * point.x : point.y;
    lowest = std::min(lowest, up);
    _height = std::max(_height, up);
  }
  // Lying, the body reaches to both sides of the foot, so its height is the whole span: in
  // BedLeft, x from -1.5 to 0.5 gives `up` from 1.5 to -0.5 and a height of 2.
  if (_lying) _height -= lowest;
}

Vector2 Handles::Settle(Vector2 point, Ref<PropParent> surface) const {
  // All of these shares are measured: whoever sits, swims or lies down there takes that pose.
  constexpr float heightOfBaby = 2, landed = 0.95f;
  const ParentVisualType type = surface->GetVisualType();
  // Things and small characters keep their pose and are only pressed down a little. This also
  // keeps a height of 0 away from the division below.
  if (!Prop->GetCharacterPropComponent() || _height < heightOfBaby) return {point.x, landed * point.y};
  // Turns a lying body upright first, by inverting the bed cases below. In BedLeft with a height
  // of 4, x = -1 becomes y = 4 / 2 + 1 = 3.
  if (_lying) point = {(point.y - 0.2f) / 1.35f, _height / 2 + _lying * point.x};
  // A share of the height, from the foot up. On a Seat, a height of 4 and y = 2 give 0.475, which
  // ends at (0.475 - 0.22) * 4 = 1.02.
  const float up = landed * point.y / _height;

  switch (type) {
    case Seat:
    case Toilet:
      return {point.x, (up - 0.22f) * _height};  // the legs hang down
    case Pool:
      return {point.x - 0.1f, (up - 0.27f) * _height};
    case DeepWater:
      return {2 * point.x + 0.3f, (0.85f * up - 0.24f) * _height};
    case BedLeft:
      return {(0.5f - up) * _height, 1.35f * point.x + 0.2f};
    case BedRight:
      return {(up - 0.5f) * _height, 1.35f * point.x + 0.2f};
    default:
      return {point.x, up * _height};
  }
}

std::vector<Vector2> Handles::FindOn(Ref<PropParent> surface) const {
  std::vector<Vector2> points = Points;
  // On its own surface it was sampled in the pose it has there, so nothing is reshaped.
  if (Prop->GetParentSurface() == surface) return points;

  // A baby's legs hang down only as long as it is in the air.
  if (Prop->GetCurrentAttachPoint() == Prop->GetAttachPoint())
    std::erase_if(points, [](Vector2 point) { return point.y < 0; });
  for (Vector2& point : points) point = Settle(point, surface);
  return points;
}

std::vector<Vector2> Handles::FindAtRest() const {
  const Vector2 foot = FindFoot(Prop) + FindWayToRest(Prop);
  std::vector<Vector2> points = Points;
  for (Vector2& point : points) point += foot;
  return points;
}

}  // namespace Corvane::World
