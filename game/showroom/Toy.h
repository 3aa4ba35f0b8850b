#pragma once

#include "engine/graphics/SpriteRenderer.h"
#include "engine/queries/Queries.h"
#include "game/showroom/Draggable.h"

namespace Corvane::Showroom {

/// Carries a prop, which falls onto the trigger below it when it is let go, bounces, and is there again in the next
/// run. Its position is the prop's foot, and its box collider takes the place of the prop's.
class Toy : public Draggable {
 public:
  AuthoredEvent<> OnLanded;

  /// Takes this object instead of its authored prop. Before its first frame only.
  void SetProp(Ref<Transform> prop);

  /// None while it is held or falling.
  Ref<Collider> GetSurface() const { return IsHeld() || _isFalling ? nullptr : _surface; }

 protected:
  void Started() override;
  void Update() override;
  void Released() override;

 private:
  void FitToProp();
  /// Where it is, when there is nothing below.
  RayHit FindLanding() const;
  void Fall();
  void ShowBounce();
  void ShowDepth();
  std::string GetPreferenceKey(char axis) const;

  Ref<Transform> _prop;
  Ref<SpriteRenderer> _shadow;
  float _bounceHeight = 0.15f;  // units
  bool _isRemembered = true;

  List<Ref<SpriteRenderer>> _pictures;
  Ref<Collider> _surface;
  float _landingY = 0;
  bool _isFalling = false;
  float _fallSpeed = 0;
  float _bounceLeft = 0;  // from 1 at the landing to 0

  FIELDS(Draggable, OnLanded, _prop, _shadow, _bounceHeight, _isRemembered)
};

}  // namespace Corvane::Showroom
