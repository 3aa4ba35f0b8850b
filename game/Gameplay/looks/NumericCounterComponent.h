#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Sprite;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

/// Two digits that count up, and round to 00.
class NumericCounterComponent : public PropTag {
 public:
  /// Below zero counts as zero.
  void SetCounter(int value);
  void IncreaseCounter() { SetCounter(_counter + 1); }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  Ref<SpriteRenderer> _tensPlace;
  Ref<SpriteRenderer> _onesPlace;
  List<Ref<Sprite>> _digitSprites;  // 0 to 9
  int _maxValue = 99;

  int _counter = 0;

  FIELDS(PropTag, _tensPlace, _onesPlace, _digitSprites, _maxValue)
};

}  // namespace Corvane::World
