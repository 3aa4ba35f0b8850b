/*
 * Moves a content rectangle behind a viewport by drag, wheel, script and momentum. The current
 * offset is read from the rectangles, and changes go through MoveTo, which raises OnScrolled.
 * While a finger holds the content, _grip gathers its travel; without one, LateUpdate coasts with
 * _velocity. ScrollMotion decides for each axis what happens at the ends, and OnValueChanged
 * follows at the end of the frame's update.
 */
#include "engine/ui/lists/ScrollView.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/ui/controls/PointerEvents.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {
namespace {

/// The offset grows as the content goes left and up.
constexpr Vector2 ContentStepPerOffset{-1, 1};
/// How quickly the velocity follows a finger: in a tenth of a second.
constexpr float VelocityFollowRate = 10;

}  // namespace

bool ScrollView::Scrolls(Axis axis) const {
  return _axes != (axis == Axis::Horizontal ? ScrollAxes::Vertical : ScrollAxes::Horizontal);
}

// By local values, so that it is exact however far from the origin the canvas stands, and also while that is scaled
// to nothing.
Rect ScrollView::GetContentRect() const {
  Vector2 min = _content->GetRect().GetMin();
  Vector2 max = _content->GetRect().GetMax();
  const Ref<RectTransform> viewport = GetViewport();
  // Each step takes the corners from one space into its parent's, until they can be compared with
  // the viewport's own rectangle. Rotation is left out.
  for (Ref<Transform> step = _content; step && step != viewport; step = step->GetParent()) {
    min = Vector2(step->GetLocalPosition()) + min * Vector2(step->GetLocalScale());
    max = Vector2(step->GetLocalPosition()) + max * Vector2(step->GetLocalScale());
  }
  return Rect::FromMinMax(min, max);
}

Vector2 ScrollView::GetOffset() const {
  if (!_content) return {};
  const Rect view = GetViewport()->GetRect();
  const Rect content = GetContentRect();
  // A content that is smaller than the viewport rests on the side of its pivot.
  const Vector2 slack = glm::max(view.GetSize() - content.GetSize(), 0.0f);
  const Vector2 pivot = _content->GetPivot();
  // A content of 60 in a view of 100 with a pivot of 0.5 has a slack of 40: standing 20 from the
  // view's left edge is offset 0.
  return {view.X + slack.x * pivot.x - content.X, content.GetYMax() + slack.y * (1 - pivot.y) - view.GetYMax()};
}

void ScrollView::SetOffset(Axis axis, float offset) {
  Vector2 target = GetOffset();
  // A NaN would otherwise end up in the content's position.
  Along(target, axis) = GetMotion(axis).Limit(std::isnan(offset) ? 0 : offset);
  Along(_velocity, axis) = 0;
  // The finger goes on from the new place; otherwise its next move would pull the content back to
  // the old one.
  if (_grip) Along(_grip->Pulled, axis) = Along(target, axis);
  MoveTo(target);
}

Vector2 ScrollView::GetRange() const {
  return _content ? glm::max(GetContentRect().GetSize() - GetViewport()->GetSize(), 0.0f) : Vector2();
}

Vector2 ScrollView::GetNormalizedPosition() const {
  const Vector2 offset = GetOffset();
  const Vector2 range = GetRange();
  // Vertically 1 is the top: offset 100 in a range of 400 gives 0.75. An axis without range gives
  // 0.
  return {range.x > 0 ? offset.x / range.x : 0, range.y > 0 ? 1 - offset.y / range.y : 0};
}

void ScrollView::SetHorizontalPosition(float normalized) {
  // The range depends on the content's size, so the layout has to be settled before it is read.
  Layout::Settle(_content);
  SetOffset(Axis::Horizontal, normalized * GetRange().x);
}

void ScrollView::SetVerticalPosition(float normalized) {
  Layout::Settle(_content);
  SetOffset(Axis::Vertical, (1 - normalized) * GetRange().y);
}

bool ScrollView::WantsDrag(const PointerEvent& event) const {
  return Scrolls(std::abs(event.Delta.x) > std::abs(event.Delta.y) ? Axis::Horizontal : Axis::Vertical);
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
  if (!_content || !event.PressCamera || !IsActiveAndEnabled()) return;

  // Unresist keeps a content that is caught beyond its end where it is. With the plain offset, the
  // first move would apply the resistance a second time.
  const Vector2 offset = GetOffset();
  _grip = {event.FingerId,
           ScreenToLocalPoint(GetViewport(), event.Position, event.PressCamera),
           {GetMotion(Axis::Horizontal).Unresist(offset.x), GetMotion(Axis::Vertical).Unresist(offset.y)}};
  OnGrabbed.Raise();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!_grip || _grip->FingerId != event.FingerId || !event.PressCamera) return;

  const Vector2 point = ScreenToLocalPoint(GetViewport(), event.Position, event.PressCamera);
  // Adds up the finger's full way, also beyond the ends, so that going back retraces the same
  // positions. A finger that moves left by 10 adds 10 to the horizontal offset.
  _grip->Pulled += (point - std::exchange(_grip->Point, point)) * ContentStepPerOffset;

  Vector2 target = GetOffset();
  for (Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    if (Scrolls(axis)) Along(target, axis) = GetMotion(axis).Resist(Along(_grip->Pulled, axis));
  }
  MoveTo(target);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
  if (!_grip || _grip->FingerId != event.FingerId) return;
  _grip.reset();
  if (event.IsCanceled) StopMovement();
}

bool ScrollView::WantsWheel(const PointerEvent& event) const {
  const Axis axis = std::abs(event.Wheel.x) > std::abs(event.Wheel.y) ? Axis::Horizontal : Axis::Vertical;
  return Scrolls(axis) && Along(GetRange(), axis) > 0;
}

void ScrollView::OnWheel(const PointerEvent& event) {
  // Told first, so that a list's running jump has ended before the offset is read.
  OnGrabbed.Raise();
  if (!IsAlive()) return;

  // Most mice have one wheel. It also serves a row that stands alone.
  const Vector2 notches =
      Scrolls(Axis::Vertical) ? Vector2(event.Wheel.x, -event.Wheel.y) : Vector2(event.Wheel.x - event.Wheel.y, 0);
  const Vector2 target = GetOffset() + notches * _wheelStep;
  for (Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    if (IsAlive() && Scrolls(axis)) SetOffset(axis, Along(target, axis));
  }
}

void ScrollView::LateUpdate() {
  // A drag that is passed on by hand may lose its end with the object that passed it.
  if (_grip && !Input::FindTouch(_grip->FingerId)) _grip.reset();

  const float deltaTime = Clock::GetUnscaledDeltaTime();
  // MeasureVelocity divides by the time and needs the last frame's offset in _told, so TellChanges
  // has to come after it.
  if (deltaTime > 0) _grip ? MeasureVelocity(deltaTime) : Coast(deltaTime);
  if (IsAlive()) TellChanges();
}

void ScrollView::Disabled() {
  _grip.reset();
  // The first update after switching on then tells the position again, and no speed is measured
  // against an old offset.
  _told.reset();
  StopMovement();
}

ScrollMotion ScrollView::GetMotion(Axis axis) const {
  return {_movement, Along(GetRange(), axis), Along(GetViewport()->GetSize(), axis)};
}

void ScrollView::MoveTo(Vector2 offset) {
  const Vector2 step = (offset - GetOffset()) * ContentStepPerOffset;
  // A content at rest raises nothing, though Coast comes here frame after frame.
  if (!_content || step == Vector2()) return;
  _content->SetAnchoredPosition(_content->GetAnchoredPosition() + step);
  OnScrolled.Raise();
}

void ScrollView::MeasureVelocity(float deltaTime) {
  // Going from 30 to 40 in 0.02 seconds is 500 a second, of which a fifth is taken: a speed of 0
  // becomes 100. Holding still before letting go drains the speed in the same way.
  if (_told) _velocity = Lerp(_velocity, (GetOffset() - _told->Offset) / deltaTime, deltaTime * VelocityFollowRate);
}

void ScrollView::Coast(float deltaTime) {
  Vector2 offset = GetOffset();
  for (Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    if (!Scrolls(axis)) continue;
    Along(offset, axis) = GetMotion(axis).Coast(Along(offset, axis), Along(_velocity, axis), deltaTime);
  }
  MoveTo(offset);
}

void ScrollView::TellChanges() {
  // Range and view size count too, so listeners also hear of a content that grows while its offset
  // stays.
  const Notice now{GetOffset(), GetRange(), GetViewport()->GetSize()};
  if (std::exchange(_told, now) != now) OnValueChanged.Raise(GetNormalizedPosition());
}

REGISTER(ScrollView, &ScrollView::SetHorizontalPosition, &ScrollView::SetVerticalPosition, &ScrollView::StopMovement)

}  // namespace Engine
