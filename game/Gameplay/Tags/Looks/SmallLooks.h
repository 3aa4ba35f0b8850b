#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Sprite;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

/// A size for content and other tags to read.
class PropSizeComponent : public PropTag {
 public:
  Vector2 GetSize() const { return _size; }
  void SetSize(float x, float y) { _size = {x, y}; }

 private:
  Vector2 _size;

  FIELDS(PropTag, _size)
};

/// Scales evenly, when content tells it to.
class TransformSetScaleComponent : public Component {
 public:
  void SetLocalScale(float scale);

 private:
  Ref<Transform> _targetTransform;  // left out: its own

  FIELDS(Component, _targetTransform)
};

/// Turns a picture that is drawn looking left to the side to which its prop is dragged. A ropeway saves its direction
/// in the same field: no prop may have both.
class FacingDirectionComponent : public PropTag {
 public:
  static constexpr int Left = -1;
  static constexpr int Right = 1;

  int GetCurrentFacingDirection() const { return DetermineCurrentFacingDirection(); }
  bool IsFacingLeft() const { return GetCurrentFacingDirection() == Left; }
  bool IsFacingRight() const { return GetCurrentFacingDirection() == Right; }
  int DetermineCurrentFacingDirection() const;
  void ChangeDirection();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  Ref<SpriteRenderer> _affectedSpriteRenderer;

  FIELDS(PropTag, _affectedSpriteRenderer)
};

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

/// Keeps an object out of this regional edition, whoever switches it on.
class CnDisableSceneObjectComponent : public Component {
 protected:
  void Created() override;
  void LateUpdate() override;

 private:
  bool _isChina = false;

  FIELDS(Component)
};

}  // namespace Corvane::World
