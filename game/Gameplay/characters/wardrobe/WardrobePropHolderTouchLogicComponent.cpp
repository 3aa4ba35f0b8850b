#include "game/Gameplay/characters/wardrobe/WardrobePropHolderTouchLogicComponent.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"

namespace Corvane::World {

bool WardrobePropHolderTouchLogicComponent::IsActive() const {
  return IsEnabled() && !_propParent->GetChildren().IsEmpty();
}

float WardrobePropHolderTouchLogicComponent::GetHeadgearHoldTimeBeforeDrag() {
  return ApplicationConfig::Instance()->GetGameplayConfig()->GetMovableConfig().GetHeadgearHoldTimeBeforeDrag();
}

void WardrobePropHolderTouchLogicComponent::OnPointerDown(Shared<TouchEventData> touch) {
  // Else what the first finger holds would never hear it lift.
  if (IsHolding()) return;

  _currentTouchData = touch;
  _pointerDownStartTime = Clock::GetTime();
}

void WardrobePropHolderTouchLogicComponent::Update() {
  if (!_currentTouchData || IsHolding() || _propParent->GetChildren().IsEmpty()) return;
  if (Clock::GetTime() - _pointerDownStartTime <= GetHeadgearHoldTimeBeforeDrag()) return;

  _isHoldingWardrobe = true;
  _currentHeldMovableComponent = _propParent->GetChildren().First()->GetMovableComponent();
  _currentHeldMovableComponent->SetEnabled(true);
  _currentHeldMovableComponent->OnPointerDown(_currentTouchData);
}

void WardrobePropHolderTouchLogicComponent::OnDrag(Shared<TouchEventData> touch) {
  if (!_currentTouchData || touch->GetPointerId() != _currentTouchData->GetPointerId()) return;

  if (!IsHolding()) {
    _isHoldingCharacter = true;
    _currentHeldMovableComponent = GetProp()->GetMovableComponent();
    _currentHeldMovableComponent->OnPointerDown(_currentTouchData);
  }
  if (_currentHeldMovableComponent) _currentHeldMovableComponent->OnDrag(_currentTouchData);
}

void WardrobePropHolderTouchLogicComponent::OnPointerUp(Shared<TouchEventData> touch) {
  if (touch != _currentTouchData) return;

  _currentTouchData = nullptr;
  _isHoldingWardrobe = _isHoldingCharacter = false;
  if (const auto held = std::exchange(_currentHeldMovableComponent, nullptr)) held->OnPointerUp(touch);
}

REGISTER(WardrobePropHolderTouchLogicComponent)

}  // namespace Corvane::World
