/*
 * Slides a tray open and shut with two timers, one for each direction. TryExpand and TryCollapse
 * set the state first, which stops both timers and works out the new target width, and then start
 * their own. Each step passes through ShowStep, which moves the widths, scales the buttons and
 * raises WidthChanged.
 */
#include "game/presentation/widgets/ExpandableButtonComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

namespace Corvane::World {

void ExpandableButtonComponent::Created() {
  _expandedButtonsTrayRectTransform->SetSizeAlong(Axis::Horizontal, _emptyExpandedWidth);
  _backgroundRectTransform->SetSizeAlong(Axis::Horizontal, _emptyExpandedWidth / 2);

  const auto expand = [this](float progress) {
    ShowStep(progress, _currentWidth, Clamp01(_showButtonCurve.Evaluate(progress)));
  };
  const auto collapse = [this](float progress) {
    // The curve tells how much has gone: at 0.25 the buttons still have a scale of 0.75.
    ShowStep(progress, _emptyExpandedWidth / 2, 1 - Clamp01(_hideButtonCurve.Evaluate(progress)));
  };
  _expandTimer.OnUpdate.Add(this, expand).Keep();
  _collapseTimer.OnUpdate.Add(this, collapse).Keep();
  _collapseTimer.OnComplete.Add(this, [this] { _openedState->SetActive(false); }).Keep();
  Resize();
}

void ExpandableButtonComponent::Update() {
  _expandTimer.Update(Clock::GetDeltaTime());
  _collapseTimer.Update(Clock::GetDeltaTime());
}

void ExpandableButtonComponent::TryExpand() {
  if (_isExpanded) return;

  SetIsExpanded(true);
  // Shrunk before they are shown, or they could appear for a moment at the size they had last.
  ScaleButtons(0);
  _openedState->SetActive(true);
  _expandTimer.Start(Duration, false);
}

void ExpandableButtonComponent::TryCollapse() {
  if (!_isExpanded) return;

  SetIsExpanded(false);
  _collapseTimer.Start(Duration, false);
}

void ExpandableButtonComponent::SetRecordButtonActive(bool active) {
  _isRecordingButtonActive = active;
  _startRecordingButton->SetActive(active);
  // An open tray isn't widened or narrowed in place. It shuts, and the next opening counts the
  // buttons anew.
  TryCollapse();
}

Vector3 ExpandableButtonComponent::GetStopRecordingButtonLocatorPosition() const {
  // Without its own scale: it shrinks away with the other buttons, and the stop button stays.
  const Ref<Transform> parent = GetTransform()->GetParent();
  Vector3 place(0);
  // The locator must lie somewhere below that parent, since the walk upwards ends there. Rotations
  // and scales on the way are left out.
  for (Ref<Transform> part = _stopRecordingButtonLocator; part != parent; part = part->GetParent())
    place += part->GetLocalPosition();
  return parent->TransformPoint(place);
}

void ExpandableButtonComponent::SetIsExpanded(bool isExpanded) {
  _isExpanded = isExpanded;
  _openButton->SetActive(!isExpanded);
  _closeButton->SetActive(isExpanded);
  Resize();
}

void ExpandableButtonComponent::Resize() {
  // Otherwise the timer of the other direction would go on pulling the widths its own way.
  _expandTimer.Stop();
  _collapseTimer.Stop();
  // With the default widths the target is 200 when shut, 420 when open, and 640 with the record
  // button.
  const int buttons = !_isExpanded ? 0 : _isRecordingButtonActive ? 2 : 1;
  _currentWidth = _emptyExpandedWidth + _defaultButtonWidth * buttons;
}

void ExpandableButtonComponent::ShowStep(float progress, float backgroundWidth, float buttonScale) {
  // Each step starts from the present width, so a turn halfway goes on without a jump. From 200
  // towards 420, a share of 0.5 gives 310, and the same share again gives 365.
  const auto approach = [share = _trayCurve.Evaluate(progress)](Ref<RectTransform> rect, float width) {
    rect->SetSizeAlong(Axis::Horizontal, Lerp(rect->GetSize().x, width, share));
  };
  approach(_expandedButtonsTrayRectTransform, _currentWidth);
  approach(_backgroundRectTransform, backgroundWidth);
  ScaleButtons(buttonScale);
  WidthChanged.Raise();
}

void ExpandableButtonComponent::ScaleButtons(float scale) {
  for (const Ref<RectTransform> button : _buttons) button->SetLocalScale(Vector3(scale));
}

REGISTER(ExpandableButtonComponent, &ExpandableButtonComponent::TryExpand, &ExpandableButtonComponent::TryCollapse)

}  // namespace Corvane::World
