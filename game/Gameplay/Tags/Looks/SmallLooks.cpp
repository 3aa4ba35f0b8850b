/*
 * Small components that change how a prop looks: its scale, the side it faces, a two-digit
 * counter, and whether an object shows at all. The facing side and the counter are written in
 * OnSave and restored in OnInit. The facing side has no field of its own, but is read from the
 * picture's rotation each time.
 */
#include "game/Gameplay/Tags/Looks/SmallLooks.h"

#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

void TransformSetScaleComponent::SetLocalScale(float scale) {
  (_targetTransform ? _targetTransform : GetTransform())->SetLocalScale(Vector3(scale));
}

int FacingDirectionComponent::DetermineCurrentFacingDirection() const {
  // The picture is drawn looking left, so its own x axis points to positive x while it faces left,
  // and to negative x after a half turn.
  return _affectedSpriteRenderer->GetTransform()->TransformDirection({1, 0, 0}).x < 0 ? Right : Left;
}

void FacingDirectionComponent::ChangeDirection() {
  constexpr Quaternion HalfTurnAboutY(0, 0, 1, 0);

  const Ref<Transform> picture = _affectedSpriteRenderer->GetTransform();
  picture->SetRotation(HalfTurnAboutY * picture->GetRotation());
}

void FacingDirectionComponent::OnInit(Shared<SavedProp> savedProp) {
  const bool wantsRight =
      savedProp && savedProp->FacingDirection && savedProp->FacingDirection->CurrentDirection == Right;
  // Without a saved direction the prop starts out facing left, even if its picture was authored
  // turned.
  if (wantsRight != IsFacingRight()) ChangeDirection();
}

void FacingDirectionComponent::OnSave(Shared<SavedProp> savedProp) {
  savedProp->FacingDirection = MakeShared<SavedFacingDirectionTag>();
  savedProp->FacingDirection->CurrentDirection = GetCurrentFacingDirection();
}

void FacingDirectionComponent::Update() {
  const Ref<MovableComponent> movable = GetProp() ? GetProp()->GetMovableComponent() : nullptr;
  if (!movable || !movable->IsDragActive()) return;

  const float move = movable->GetActiveDragXDelta();
  // A drag without sideways movement keeps the current side.
  if ((move < 0 && IsFacingRight()) || (move > 0 && IsFacingLeft())) ChangeDirection();
}

void NumericCounterComponent::SetCounter(int value) {
  // The clamp keeps the number within two digits and the divisor at one or more. With a maximum of
  // 12, a value of 13 shows 00 and 25 shows 12.
  _counter = std::max(value, 0) % (std::clamp(_maxValue, 0, 99) + 1);
  _tensPlace->SetSprite(_digitSprites[_counter / 10]);
  _onesPlace->SetSprite(_digitSprites[_counter % 10]);
}

void NumericCounterComponent::OnInit(Shared<SavedProp> savedProp) {
  // Without a saved value the authored digits stay until the first SetCounter.
  if (savedProp && savedProp->NumericCounter) SetCounter(savedProp->NumericCounter->Value);
}

void NumericCounterComponent::OnSave(Shared<SavedProp> savedProp) {
  savedProp->NumericCounter = MakeShared<SavedNumericCounterTag>();
  savedProp->NumericCounter->Value = _counter;
}

void CnDisableSceneObjectComponent::Created() {
  _isChina = true;
  GetOwner()->SetActive(false);
}

void CnDisableSceneObjectComponent::LateUpdate() {
  // Catches an object that was switched on again after Created.
  if (_isChina) GetOwner()->SetActive(false);
}

REGISTER(PropSizeComponent, &PropSizeComponent::SetSize)
REGISTER(TransformSetScaleComponent, &TransformSetScaleComponent::SetLocalScale)
REGISTER(FacingDirectionComponent, &FacingDirectionComponent::ChangeDirection)
REGISTER(NumericCounterComponent, &NumericCounterComponent::SetCounter, &NumericCounterComponent::IncreaseCounter)
REGISTER(CnDisableSceneObjectComponent)

}  // namespace Corvane::World
