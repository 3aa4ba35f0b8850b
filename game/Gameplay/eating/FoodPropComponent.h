#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/data/props/FoodType.h"

namespace Corvane::World {

/// Says how a prop tastes, and lets content act when it is eaten.
class FoodPropComponent : public PropTag {
 public:
  /// Normal for a prop without this tag.
  static FoodType GetFoodTypeOf(Ref<PropComponent> prop);

  FoodType GetFoodType() const { return _foodType; }
  void SetFoodType(FoodType foodType) { _foodType = foodType; }
  /// For the eater, at the first bite.
  void SignalEaten();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;

 private:
  AuthoredEvent<> _onEaten;
  AuthoredEvent<> _onEatenDespawned;
  FoodType _foodType = FoodType::Normal;

  bool _wasEaten = false;

  FIELDS(PropTag, _onEaten, _onEatenDespawned, _foodType)
};

/// Lets a food do something to whoever eats it.
class OnGotEatenComponent : public PropTag {
 public:
  void OnPropGotEaten(Ref<PropComponent> eater);

 private:
  Shared<PropInteractionCondition> _condition;  // of the food and the eater
  AuthoredEvent<Ref<PropComponent>> _onPropGotEaten;

  FIELDS(PropTag, _condition, _onPropGotEaten)
};

}  // namespace Corvane::World
