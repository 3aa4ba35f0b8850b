#pragma once

#include <array>

#include "engine/scene/Transform.h"
#include "engine/ui/Placing.h"

namespace Engine {

/// The transform of a UI object: a rectangle that is tied to its parent's. The anchors are shares of the parent's
/// rectangle, the pivot is a share of its own; both run from (0, 0) at the bottom left to (1, 1). Every change
/// reaches the rectangles below at once.
class RectTransform : public Transform {
 public:
  /// In its own units, with the pivot at the origin.
  Rect GetRect() const { return _rect; }
  Vector2 GetSize() const { return _rect.GetSize(); }
  /// Whatever the anchors are.
  void SetSize(Vector2 size);
  void SetSizeAlong(Axis axis, float size);

  Vector2 GetAnchorMin() const { return _anchorMin; }
  void SetAnchorMin(Vector2 anchor) { SetAnchors(anchor, _anchorMax); }
  Vector2 GetAnchorMax() const { return _anchorMax; }
  void SetAnchorMax(Vector2 anchor) { SetAnchors(_anchorMin, anchor); }
  void SetAnchors(Vector2 min, Vector2 max);
  Vector2 GetPivot() const { return _pivot; }
  void SetPivot(Vector2 pivot);

  /// From the anchors to the pivot.
  Vector2 GetAnchoredPosition() const { return _anchoredPosition; }
  void SetAnchoredPosition(Vector2 position);
  /// With the local z.
  Vector3 GetAnchoredPosition3D() const { return {_anchoredPosition, GetLocalPosition().z}; }
  void SetAnchoredPosition3D(Vector3 position);
  /// How much larger it is than the room between its anchors: where they meet, its size.
  Vector2 GetSizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vector2 sizeDelta);

  /// From the lower anchors to the bottom left corner, and from the upper ones to the top right.
  Vector2 GetOffsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }
  void SetOffsetMin(Vector2 offset) { SetOffsets(offset, GetOffsetMax()); }
  Vector2 GetOffsetMax() const { return _anchoredPosition + _sizeDelta * (1.0f - _pivot); }
  void SetOffsetMax(Vector2 offset) { SetOffsets(GetOffsetMin(), offset); }
  void SetOffsets(Vector2 min, Vector2 max);

  /// Along one axis: ties it to the parent's left or top edge, so far from there and so long.
  void PlaceAlong(Axis axis, float start, float size);
  /// Along one axis: ties it to both edges of the parent.
  void StretchAlong(Axis axis, const Padding& padding = {});

  /// Bottom left, top left, top right, bottom right.
  std::array<Vector3, 4> GetWorldCorners() const;
  /// The smallest upright rectangle of the world around a rectangle in this one's units.
  Rect ToWorld(const Rect& local) const;
  /// Empty below a plain transform.
  Rect GetParentRect() const;

  /// Counts up whenever any rectangle changes its size or pivot.
  static uint32_t GetResizeCount();

 protected:
  void FieldsChanged() override;
  void Joined() override { FieldsChanged(); }
  void LocalPositionSet() override;
  void ReadPlace(const JsonValue& json, ContentReader& reader) override;

 private:
  void Place();
  /// Where in the parent an anchored position of zero puts the pivot.
  Vector2 GetAnchorPoint(const Rect& parent) const;
  void ReadAnchor(const JsonValue& json, ContentReader& reader);
  void ReadInset(const JsonValue& json, ContentReader& reader);

  Vector2 _anchorMin{0.5f};
  Vector2 _anchorMax{0.5f};
  Vector2 _pivot{0.5f};
  Vector2 _anchoredPosition;
  Vector2 _sizeDelta;

  Rect _rect;

  FIELDS(Transform, _anchorMin, _anchorMax, _pivot, _anchoredPosition, _sizeDelta)
};

}  // namespace Engine
