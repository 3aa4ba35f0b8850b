#pragma once

#include <optional>

#include "engine/types/AuthoredEvent.h"
#include "engine/ui/UiComponent.h"
#include "engine/ui/controls/PointerHandlers.h"
#include "engine/ui/lists/ScrollMotion.h"

namespace Engine {

ENUM(ScrollAxes, Vertical, Horizontal, Both);

/// Lets fingers and the wheel move a large content behind a small viewport. The finger that began to drag last holds
/// it. Drags and wheels across its axis are left to whatever takes them further up, so scroll views nest.
class ScrollView : public UiComponent, public IDragHandler, public IWheelHandler {
 public:
  /// Late in a frame in which the content has moved or a size has changed; with the normalized position.
  AuthoredEvent<Vector2> OnValueChanged;
  /// At once, whenever the view itself has moved the content.
  Event<> OnScrolled;
  /// A finger or the wheel has taken over.
  Event<> OnGrabbed;

  Ref<RectTransform> GetContent() const { return _content; }
  Ref<RectTransform> GetViewport() const { return _viewport ? _viewport : GetRectTransform(); }
  ScrollAxes GetAxes() const { return _axes; }
  bool Scrolls(Axis axis) const;
  ScrollMovement GetMovement() const { return _movement; }
  void SetMovement(ScrollMovement movement) { _movement = movement; }

  /// How much of the content lies beyond the left and the top edge; from 0 to the range while it rests.
  Vector2 GetOffset() const;
  /// Stops there, or at the nearest end; at the beginning for what is no number.
  void SetOffset(Axis axis, float offset);
  /// How much larger than the viewport the content is.
  Vector2 GetRange() const;

  /// x is 0 at the left end and 1 at the right, y is 1 at the top and 0 at the bottom; 0 where all of it shows.
  Vector2 GetNormalizedPosition() const;
  /// These settle the content's layout first.
  void SetHorizontalPosition(float normalized);
  void SetVerticalPosition(float normalized);

  /// Of the offset, in units a second.
  Vector2 GetVelocity() const { return _velocity; }
  void StopMovement() { _velocity = {}; }
  bool IsDragging() const { return _grip.has_value(); }

  void OnDragPossible(const PointerEvent&) override { StopMovement(); }
  bool WantsDrag(const PointerEvent& event) const override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  bool WantsWheel(const PointerEvent& event) const override;
  void OnWheel(const PointerEvent& event) override;

 protected:
  void LateUpdate() override;
  void Disabled() override;

 private:
  struct Grip {
    int FingerId;
    Vector2 Point;   // where the finger last was, in the viewport
    Vector2 Pulled;  // the offset that it has asked for
  };

  /// What listeners were last told.
  struct Notice {
    Vector2 Offset;
    Vector2 Range;
    Vector2 ViewSize;

    bool operator==(const Notice&) const = default;
  };

  /// In the viewport's units.
  Rect GetContentRect() const;
  ScrollMotion GetMotion(Axis axis) const;
  void MoveTo(Vector2 offset);
  void MeasureVelocity(float deltaTime);
  void Coast(float deltaTime);
  void TellChanges();

  Ref<RectTransform> _content;
  Ref<RectTransform> _viewport;  // unless set, this object
  ScrollAxes _axes = ScrollAxes::Vertical;
  ScrollMovement _movement = ScrollMovement::Elastic;
  float _wheelStep = 100;  // units a notch

  std::optional<Grip> _grip;
  Vector2 _velocity;
  std::optional<Notice> _told;

  FIELDS(UiComponent, _content, _viewport, _axes, _movement, _wheelStep, OnValueChanged)
};

}  // namespace Engine
