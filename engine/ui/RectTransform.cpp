/*
 * Works out a rectangle from its parent's rectangle, the anchors, the pivot, the anchored position
 * and the size delta. The setters change these fields and end in Place, which stores the local
 * position, rebuilds the rectangle and goes on to the children if it has changed. A local position
 * set from outside takes the opposite way, through LocalPositionSet, back into the anchored
 * position.
 */
#include "engine/ui/RectTransform.h"

#include "engine/math/Bounds.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

uint32_t rectResizeCount = 0;

}  // namespace

void RectTransform::SetSize(Vector2 size) {
  // Takes off the room between the anchors: for 150 in a parent 200 wide with anchors 0 and 1 the
  // delta is -50.
  SetSizeDelta(size - GetParentRect().GetSize() * (_anchorMax - _anchorMin));
}

void RectTransform::SetSizeAlong(Axis axis, float size) {
  Along(_sizeDelta, axis) = size - Along(GetParentRect().GetSize() * (_anchorMax - _anchorMin), axis);
  Place();
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
  _anchorMin = min;
  _anchorMax = max;
  Place();
}

void RectTransform::SetPivot(Vector2 pivot) {
  _pivot = pivot;
  Place();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
  _anchoredPosition = position;
  Place();
}

void RectTransform::SetAnchoredPosition3D(Vector3 position) {
  // The z goes in first, because Place takes it over from the local position.
  StoreLocalPosition({Vector2(GetLocalPosition()), position.z});
  SetAnchoredPosition(position);
}

void RectTransform::SetSizeDelta(Vector2 sizeDelta) {
  _sizeDelta = sizeDelta;
  Place();
}

void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
  _sizeDelta = max - min;
  SetAnchoredPosition(min + _sizeDelta * _pivot);
}

void RectTransform::PlaceAlong(Axis axis, float start, float size) {
  const bool isHorizontal = axis == Axis::Horizontal;
  Along(_anchorMin, axis) = Along(_anchorMax, axis) = isHorizontal ? 0 : 1;
  Along(_sizeDelta, axis) = size;
  // Vertically lengths run down from the top edge: start 10, size 40 and pivot 0.5 give -50 + 20 =
  // -30.
  Along(_anchoredPosition, axis) = (isHorizontal ? start : -start - size) + size * Along(_pivot, axis);
  Place();
}

void RectTransform::StretchAlong(Axis axis, const Padding& padding) {
  Along(_anchorMin, axis) = 0;
  Along(_anchorMax, axis) = 1;
  Along(_sizeDelta, axis) = -PaddingAlong(padding, axis);
  // The first two numbers of a padding are left and bottom, the sides where both axes have their
  // lower anchor.
  Along(_anchoredPosition, axis) = Along(Vector2(padding) + _sizeDelta * _pivot, axis);
  Place();
}

std::array<Vector3, 4> RectTransform::GetWorldCorners() const {
  return {TransformPoint({_rect.X, _rect.Y, 0}), TransformPoint({_rect.X, _rect.GetYMax(), 0}),
          TransformPoint({_rect.GetMax(), 0}), TransformPoint({_rect.GetXMax(), _rect.Y, 0})};
}

Rect RectTransform::ToWorld(const Rect& local) const {
  // Padding larger than the rectangle can make a size negative; it counts as zero here, around the
  // same center.
  const Bounds box =
      Bounds({local.GetCenter(), 0}, {glm::max(local.GetSize(), 0.0f), 0}).Transformed(GetLocalToWorld());
  return Rect::FromCenter(box.Center, box.GetSize());
}

Rect RectTransform::GetParentRect() const {
  const SceneObject* above = _owner->PeekParent();
  const auto* parent = above ? dynamic_cast<const RectTransform*>(&above->PeekTransform()) : nullptr;
  return parent ? parent->_rect : Rect();
}

uint32_t RectTransform::GetResizeCount() { return rectResizeCount; }

void RectTransform::FieldsChanged() {
  Transform::FieldsChanged();
  Place();
}

void RectTransform::LocalPositionSet() {
  // The inverse of the first step in Place, so that the next Place finds the same position again.
  _anchoredPosition = Vector2(GetLocalPosition()) - GetAnchorPoint(GetParentRect());
}

Vector2 RectTransform::GetAnchorPoint(const Rect& parent) const {
  return parent.GetMin() + parent.GetSize() * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
}

void RectTransform::Place() {
  const Rect parent = GetParentRect();
  // Stands before the early return, since a rectangle can move without changing its size or pivot.
  StoreLocalPosition({GetAnchorPoint(parent) + _anchoredPosition, GetLocalPosition().z});

  const Vector2 size = parent.GetSize() * (_anchorMax - _anchorMin) + _sizeDelta;
  const Rect rect{-size.x * _pivot.x, -size.y * _pivot.y, size.x, size.y};
  // Children depend on this rectangle, not on where it lies, so an equal one ends the walk down.
  if (rect == _rect) return;

  _rect = rect;
  ++rectResizeCount;
  for (SceneObject* child : _owner->PeekChildren()) {
    if (auto* below = dynamic_cast<RectTransform*>(&child->PeekTransform())) below->Place();
  }
}

REGISTER(RectTransform, &RectTransform::SetAnchoredPosition, &RectTransform::SetSize)

}  // namespace Engine
