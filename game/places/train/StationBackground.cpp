#include "game/places/train/StationBackground.h"

#include "engine/graphics/Sprite.h"
#include "engine/math/Random.h"
#include "game/Gameplay/states/StateMachineComponent.h"

namespace Corvane::World {

void BackgroundScrollBehaviour::RandomizeBackground() {
  const int index = Random::Below(_backgroundVariations.Count());
  _stations->EnterState(_stations->GetAllStates()[index].GetState());
}

void BackgroundScrollBehaviour::ShowBackground(int index) {
  _backgroundVariationIndex = index;
  _backgroundSurface->SetBackground(_backgroundVariations[index]);
}

REGISTER(Background)
REGISTER(TrainBackgroundSurface)
REGISTER(BackgroundScrollBehaviour, &BackgroundScrollBehaviour::ShowBackground)

}  // namespace Corvane::World
