/*
 * Keeps the taste of a prop across saves and tells content when the prop is eaten. SignalEaten
 * raises one event at once and sets a flag; the despawn raises the other only if that flag is set,
 * so a food that goes for another reason stays silent. OnSave writes the taste but not the flag.
 */
#include "game/Gameplay/eating/FoodPropComponent.h"

#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

FoodType FoodPropComponent::GetFoodTypeOf(Ref<PropComponent> prop) {
  const Ref<FoodPropComponent> food = prop->GetFoodPropComponent();
  return food ? food->_foodType : FoodType::Normal;
}

void FoodPropComponent::OnInit(Shared<SavedProp> savedProp) {
  // Without a saved entry under this tag's id the authored taste stays.
  if (!savedProp || !savedProp->PropFoodTypes) return;
  if (const auto saved = savedProp->PropFoodTypes.GetOrDefault(GetTagId())) {
    _foodType = static_cast<FoodType>(saved->FoodType);
  }
}

void FoodPropComponent::OnSave(Shared<SavedProp> savedProp) {
  const auto saved = MakeShared<SavedPropFoodTypeTag>();
  saved->FoodType = static_cast<int>(_foodType);
  savedProp->PropFoodTypes.Set(GetTagId(), saved);
}

void FoodPropComponent::SignalEaten() {
  _wasEaten = true;
  _onEaten.Raise();
}

void FoodPropComponent::OnDespawn() {
  if (_wasEaten) _onEatenDespawned.Raise();
}

void OnGotEatenComponent::OnPropGotEaten(Ref<PropComponent> eater) {
  if (Passes(_condition, GetProp(), eater)) _onPropGotEaten.Raise(eater);
}

REGISTER(FoodPropComponent, &FoodPropComponent::SetFoodType)
REGISTER(OnGotEatenComponent)

}  // namespace Corvane::World
