#pragma once

#include "game/Gameplay/lighting/TextureSwapHandlers.h"

namespace Corvane::World {

class StateMachineComponent;

struct Background : Record {
  Ref<Sprite> DaySprite;
  Ref<Sprite> NightSprite;

  FIELDS(Record, DaySprite, NightSprite)
};

/// Shows the station at which the train stands, by day and by night.
class TrainBackgroundSurface : public SpriteSwapHandler {
 public:
  void SetBackground(const Background& background) { SetSprites(background.DaySprite, background.NightSprite); }

  FIELDS(SpriteSwapHandler)
};

/// Chooses the station that the train comes to. A machine with a state for each remembers which one it was; the states
/// call ShowBackground.
class BackgroundScrollBehaviour : public Component {
 public:
  void RandomizeBackground();
  void ShowBackground(int index);
  int GetCurrentBackgroundIndex() const { return _backgroundVariationIndex; }

 private:
  Ref<TrainBackgroundSurface> _backgroundSurface;
  List<Background> _backgroundVariations;
  Ref<StateMachineComponent> _stations;

  int _backgroundVariationIndex = 0;

  FIELDS(Component, _backgroundSurface, _backgroundVariations, _stations)
};

}  // namespace Corvane::World
