/*
 * Turns the safe area, real or simulated, less the extra offset, from pixels into fractions of the
 * window and uses them as anchors. This is worked out again at each Update, so a change of the
 * static settings or of the window is picked up without an event. A game reset clears both
 * settings.
 */
#include "game/presentation/widgets/SafeAreaComponent.h"

#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/device/Window.h"
#include "engine/ui/Placing.h"
#include "engine/ui/RectTransform.h"

namespace Corvane::World {

std::optional<SimulatedSafeArea> SimulatedSafeArea::Current;
UIOffset UIOffset::Current;

std::span<const SimulatedSafeArea> SimulatedSafeArea::GetAll() {
  // Static, so the span that is returned stays valid after the call.
  static constexpr SimulatedSafeArea all[] = {{1, 1},  {3, 2},  {4, 3},   {16, 9},     {18.5f, 9}, {19.5f, 9},
                                              {21, 9}, {22, 9}, {16, 10}, {23.5f, 10}, {23.4f, 10}};
  return all;
}

std::string SimulatedSafeArea::GetName() const { return Format("{0}:{1}", RatioX, RatioY); }

Rect SimulatedSafeArea::GetRect() const {
  const Rect area = Window::GetSafeArea();
  // For example, 4:3 within an area of 2000 by 1000 gives about 1333 by 1000.
  return Rect::FromCenter(area.GetCenter(), FitInside(area.GetSize(), RatioX / RatioY));
}

Rect SafeAreaComponent::GetSafeArea() {
  return SimulatedSafeArea::Current ? SimulatedSafeArea::Current->GetRect() : Window::GetSafeArea();
}

Rect SafeAreaComponent::ApplyOffset(Rect area) {
  const auto [left, right, top, bottom] = UIOffset::Current;
  // Left and bottom also move the origin: with 10 at the left and 20 at the right, a width of 1000
  // from 0 becomes 970 from 10.
  return {area.X + left, area.Y + bottom, area.Width - left - right, area.Height - bottom - top};
}

void SafeAreaComponent::Refresh() {
  const Rect area = ApplyOffset(GetSafeArea());
  const Vector2 min = area.GetMin() / Window::GetSize();
  const Vector2 max = area.GetMax() / Window::GetSize();
  // Compares with what was last set here, not with the rectangle, so anchors changed elsewhere
  // stay until the area changes. The first call finds no value and goes on.
  if (_lastAnchors == Rect::FromMinMax(min, max)) return;

  const Ref<RectTransform> rect = GetTransform().As<RectTransform>();
  if (!rect) throw InvalidOperationError("Safe area component needs rect transform");
  rect->SetAnchors(min, max);
  _lastAnchors = Rect::FromMinMax(min, max);
}

ON_RESET(Game, [] {
  SimulatedSafeArea::Current.reset();
  UIOffset::Current = {};
})

REGISTER(SafeAreaComponent)

}  // namespace Corvane::World
