/*
 * Keeps a list of the fingers that went down on the control and derives its look from it. Pointer
 * events add, change and remove holds, and each change ends in ShowState, which updates the image
 * and shifts the face.
 */
#include "engine/ui/controls/Control.h"

#include <algorithm>

#include "engine/graphics/Sprite.h"
#include "engine/ui/CanvasContents.h"
#include "engine/ui/Image.h"

namespace Engine {
namespace {

constexpr Color PressedControlShade{0.88f, 0.88f, 0.88f, 1};
constexpr Color DisabledControlShade{0.8f, 0.8f, 0.8f, 0.5f};

}  // namespace

void Control::SetIsInteractable(bool isInteractable) {
  _isInteractable = isInteractable;
  // Otherwise a finger still down would show the control as pressed once it is unlocked.
  if (!isInteractable) _holds.clear();
  ShowState();
}

bool Control::AnswersFingers() const {
  return IsActiveAndEnabled() && _isInteractable && Surroundings::Of(*GetOwner()).IsInteractable;
}

bool Control::IsPressed() const { return std::ranges::any_of(_holds, &Hold::IsInside); }

void Control::OnPointerDown(const PointerEvent& event) {
  if (!AnswersFingers()) return;
  _holds.push_back({event.FingerId, true});
  ShowState();
  OnPressed.Raise();
}

void Control::OnPointerUp(const PointerEvent& event) {
  // Asks no AnswersFingers, so that a hold ends even if the control was locked by its surroundings
  // meanwhile.
  std::erase_if(_holds, [&](const Hold& hold) { return hold.FingerId == event.FingerId; });
  ShowState();
}

void Control::Disabled() {
  _holds.clear();
  ShowState();
}

void Control::SetIsInside(int fingerId, bool isInside) {
  const auto hold = std::ranges::find(_holds, fingerId, &Hold::FingerId);
  // A finger that went down elsewhere and slides over the control has no hold and presses nothing.
  if (hold == _holds.end()) return;
  hold->IsInside = isInside;
  ShowState();
}

void Control::ShowState() {
  if (const Ref<Image> image = _image ? _image : GetComponent<Image>()) ShowOn(*image);

  // The shift is added to the face's position, so the flag must let it through once each way.
  if (!_face || _isFaceShifted == IsPressed()) return;
  _isFaceShifted = IsPressed();
  _face->SetAnchoredPosition(_face->GetAnchoredPosition() + (_isFaceShifted ? _faceShift : -_faceShift));
}

void Control::ShowOn(Image& image) const {
  const auto show = [&](Ref<Sprite> sprite, Color shadeWithoutSprite) {
    image.SetOverrideSprite(sprite);
    image.SetShade(sprite ? Color::White : shadeWithoutSprite);
  };
  if (!_isInteractable) return show(_disabledSprite, DisabledControlShade);
  if (IsPressed()) return show(_pressedSprite, PressedControlShade);
  show(nullptr, Color::White);
}

REGISTER(Control, &Control::SetIsInteractable)

}  // namespace Engine
