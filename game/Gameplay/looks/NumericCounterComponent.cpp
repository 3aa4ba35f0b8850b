/*
 * Shows a number on two digit sprites and saves it; loading and counting up both go through
 * SetCounter.
 */
#include "game/Gameplay/looks/NumericCounterComponent.h"

#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

void NumericCounterComponent::SetCounter(int value) {
  // The clamp keeps the divisor at 1 or more and the tens digit within 9. With a maximum of 59, 60
  // becomes 0 and 75 becomes 15.
  _counter = std::max(value, 0) % (std::clamp(_maxValue, 0, 99) + 1);
  _tensPlace->SetSprite(_digitSprites[_counter / 10]);
  _onesPlace->SetSprite(_digitSprites[_counter % 10]);
}

void NumericCounterComponent::OnInit(Shared<SavedProp> savedProp) {
  if (savedProp && savedProp->NumericCounter) SetCounter(savedProp->NumericCounter->Value);
}

void NumericCounterComponent::OnSave(Shared<SavedProp> savedProp) {
  savedProp->NumericCounter = MakeShared<SavedNumericCounterTag>();
  savedProp->NumericCounter->Value = _counter;
}

REGISTER(NumericCounterComponent, &NumericCounterComponent::SetCounter, &NumericCounterComponent::IncreaseCounter)

}  // namespace Corvane::World
