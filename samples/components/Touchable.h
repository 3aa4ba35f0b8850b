#pragma once

#include <optional>

#include "engine/input/Input.h"
#include "engine/scene/Component.h"
#include "engine/types/AuthoredEvent.h"
#include "game/util/Namespaces.h"

namespace Corvane::Showroom {

/// Takes one finger that goes down on its object's collider, and changes its size while it is held.
class Touchable : public Component {
 public:
  /// Raised when the finger is lifted where it went down.
  AuthoredEvent<> OnTapped;

  bool IsHeld() const { return _fingerId.has_value(); }

 protected:
  void Created() override;
  void Update() override;
  void Disabled() override;

  // The points are in the world.
  virtual void Pressed(Vector2 /*point*/) {}
  virtual void Held(Vector2 /*point*/) {}
  /// Also when the finger was lost, or this was switched off.
  virtual void Released() {}

 private:
  void TakeNewFinger();
  void FollowFinger();
  void LetGo();
  Vector2 ToWorld(Vector2 screenPoint) const;

  float _heldScale = 0.93f;

  std::optional<int> _fingerId;
  Vector3 _restScale;
  float _scale = 1;

  FIELDS(Component, OnTapped, _heldScale)
};

}  // namespace Corvane::Showroom
