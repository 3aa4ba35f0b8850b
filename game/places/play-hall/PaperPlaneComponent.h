#pragma once

#include "engine/math/Bounds.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/rendering/RenderFollowTarget.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

class FacingDirectionComponent;
class RelativeRendererSortOrderComponent;
class StateComponent;
class StateMachineComponent;

/// The gravity of a prop that, in one of its states, glides off when it is let go in the air.
class PaperPlaneComponent : public GravityComponent {
 public:
  static constexpr float FloorOffset = 2.2f;  // a height in the world, wherever the ground is
  static constexpr float WallOffset = 1.3f;   // from the ground's ends

  bool GetPropInPlaneState() const { return _propInPlaneState; }
  void SetPropInPlaneState(bool isInPlaneState) { _propInPlaneState = isInPlaneState; }
  bool IsGliding() const { return _isGliding; }

  bool IsWithinFlyingBounds(Vector3 position) const;
  /// While falling is disabled its ray finds no surface.
  void EnableFalling();
  void DisableFalling();
  void StopGliding();
  void HandleStateChange(int stateMachineIndex);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  void OnDragBegan();
  void OnDragEnded();
  void OnMoveEnded();
  void OnStateChanged(Ref<StateComponent> state);
  /// Before a shelf, a hand or a mouth, say, and not just above it.
  bool IsWithinAnotherProp() const;
  void Glide();
  void SetTilt(float degrees);
  void DrawAt(RenderFollowTarget layer);

  Ref<SpriteRenderer> _planeSpriteRenderer;
  Ref<RelativeRendererSortOrderComponent> _relativeRendererSortOrderComponent;
  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<FacingDirectionComponent> _facingDirectionComponent;
  int _glidingStateIndex = 0;
  float _gravityDecay = 0.75f;  // what is left of it after a second
  float _speedDecay = 0.96f;
  float _glideGravity = -200;  // times the square of the frame time, both give a frame's way in units
  float _glideSpeed = 500;

  bool _propInPlaneState = false;
  bool _isGliding = false;
  double _glideStartTimeSeconds = 0;
  Bounds _groundSurfaceBounds;
  Ref<RaycastSource> _defaultRaycastSource;
  Shared<PropInteractionCondition> _alwaysFalseCondition;

  FIELDS(GravityComponent, _planeSpriteRenderer, _relativeRendererSortOrderComponent, _stateMachineComponent,
         _facingDirectionComponent, _glidingStateIndex, _gravityDecay, _speedDecay, _glideGravity, _glideSpeed)
};

}  // namespace Corvane::World
