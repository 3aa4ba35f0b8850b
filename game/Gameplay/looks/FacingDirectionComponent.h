#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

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

}  // namespace Corvane::World
