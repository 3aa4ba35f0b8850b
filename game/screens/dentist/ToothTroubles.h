#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class BoxCollider;
class Sprite;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class TimelineDirectorHelper;

/// A hole in a tooth, and its filling.
class Cavity : public Component {
 public:
  Ref<SpriteRenderer> GetRenderer() const { return _mainRenderer; }
  Ref<BoxCollider> GetInteractionCollider() const { return _interactionCollider; }
  bool IsFilled() const { return _fillAmount >= _amountToFill; }

  /// An empty hole of any shape.
  void Open();
  /// In seconds of work.
  void Fill(float amount);
  void PlaySpawnAnimation() const;

 private:
  void ShowFilling() const;

  Ref<BoxCollider> _interactionCollider;
  Ref<SpriteRenderer> _mainRenderer;
  Ref<SpriteRenderer> _fillRenderer;
  List<Ref<Sprite>> _cavitySprites;
  List<Ref<Sprite>> _fillSprites;  // for each of those
  float _amountToFill = 1;
  Ref<TimelineDirectorHelper> _fillCompleteTimeline;
  Ref<TimelineDirectorHelper> _spawnTimeline;

  float _fillAmount = 0;

  FIELDS(Component, _interactionCollider, _mainRenderer, _fillRenderer, _cavitySprites, _fillSprites, _amountToFill,
         _fillCompleteTimeline, _spawnTimeline)
};

/// Something that is stuck to a tooth. It comes off when it is worked on without a break.
class Food : public Component {
 public:
  Ref<SpriteRenderer> GetRenderer() const { return _mainRenderer; }
  Ref<BoxCollider> GetInteractionCollider() const { return _interactionCollider; }

  /// Without sprites, one of its own.
  void Initialize(const ReadOnlyList<Ref<Sprite>>& sprites);
  /// True once it is coming off. Its object goes by itself.
  bool TryRemove(float amount);

 protected:
  void LateUpdate() override;

 private:
  Ref<BoxCollider> _interactionCollider;
  Ref<SpriteRenderer> _mainRenderer;
  List<Ref<Sprite>> _foodSprites;
  float _timeToRemove = 2;  // seconds
  Ref<TimelineDirectorHelper> _wobbleTimeline;
  Ref<TimelineDirectorHelper> _removedTimeline;

  bool _isRemoved = false;
  float _timeSpent = 0;
  bool _isWorkedOn = false;  // in this frame

  FIELDS(Component, _interactionCollider, _mainRenderer, _foodSprites, _timeToRemove, _wobbleTimeline, _removedTimeline)
};

}  // namespace Corvane::World
