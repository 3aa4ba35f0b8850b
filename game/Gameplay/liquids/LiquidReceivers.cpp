/*
 * Decides what happens to a liquid that is poured into a drain or a character. The drain plays its
 * timelines and fades its colours towards the liquid's. The character picks a drinking animation
 * by taste; a potion also starts a timer, and its effect follows when that runs out. The liquid is
 * kept in a field for that later step.
 */
#include "game/Gameplay/liquids/LiquidReceivers.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/colors/ColorReplacer.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/props/LiquidCatalog.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void LiquidDrainerComponent::ReceiveLiquid(Ref<LiquidCatalogEntry> liquid) {
  for (const Ref<TimelineDirector>& director : _drainTimelineDirectors) director->PlayFromStart();

  const ColorPair colors = liquid->GetColorPair();
  // The replacers get the liquid's own colours together with the id of the nearest variation in
  // the set.
  const Guid variation = _colorVariationSet->GetClosestVariationToColor(colors)->GetGuid();
  for (const auto& replacer : _colorReplacerComponents) replacer->StartTransitionTo(colors, variation);
}

void CharacterLiquidDrinkComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(
      _potionAnimationTimer.OnComplete.Add(this, &CharacterLiquidDrinkComponent::PlayRandomPotionAnimationAfterDelay));
}

void CharacterLiquidDrinkComponent::Update() { _potionAnimationTimer.Update(Clock::GetDeltaTime()); }

Ref<CharacterAnimatorController> CharacterLiquidDrinkComponent::GetAnimatorController() const {
  return GetProp()->GetCharacterPropComponent()->GetCharacterAnimatorController();
}

void CharacterLiquidDrinkComponent::ReceiveLiquid(Ref<LiquidCatalogEntry> liquid) {
  // Overwritten by each drink, so the delayed potion effect goes by the latest one and not by the
  // one that started the timer.
  _liquid = liquid;
  if (liquid->GetTaste() == FoodTaste::Normal) return PlayNormalDrinkAnimation();
  if (liquid->GetTaste() == FoodTaste::Spicy) return PlaySpicyDrinkAnimation();
  // Every taste other than normal and spicy counts as a potion.
  PlayPotionDrinkAnimation();
}

float CharacterLiquidDrinkComponent::GetEndOfStream() const {
  return _liquidReceiverTarget->GetTransform()->GetPosition().y;  // the mouth
}

void CharacterLiquidDrinkComponent::PlayNormalDrinkAnimation() {
  _normalLiquidTimeline->PlayFromStart();
  GetAnimatorController()->SetEatTrigger();
}

void CharacterLiquidDrinkComponent::PlaySpicyDrinkAnimation() {
  _spicyLiquidTimeline->PlayFromStart();
  GetAnimatorController()->SetEatChilliTrigger();
}

void CharacterLiquidDrinkComponent::PlayPotionDrinkAnimation() {
  constexpr float SecondsUntilItWorks = 1;

  GetAnimatorController()->SetEatTrigger();
  _potionLiquidTimeline->PlayFromStart();
  _potionAnimationTimer.Start(SecondsUntilItWorks, /*loop=*/false);
}

void CharacterLiquidDrinkComponent::PlayRandomPotionAnimationAfterDelay() {
  // Counts from Potion1: that taste gives 0, and the one numbered two higher gives 2. This relies
  // on the potions standing together in FoodTaste, after the other tastes.
  const int index = static_cast<int>(_liquid->GetTaste()) - static_cast<int>(FoodTaste::Potion1);
  if (index < 0) return;  // since the potion it has drunk something else

  GetAnimatorController()->SetPotionIndex(static_cast<float>(index));
  GetAnimatorController()->SetPotionTrigger();
}

REGISTER(LiquidDrainerComponent)
REGISTER(CharacterLiquidDrinkComponent)

}  // namespace Corvane::World
