/*
 * Turns a sprite to the side its prop is dragged to, and keeps that side in the save. The
 * direction has no field of its own: it is read back from the picture's rotation, which
 * ChangeDirection flips by a half turn.
 */
#include "game/Gameplay/looks/FacingDirectionComponent.h"

#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

int FacingDirectionComponent::DetermineCurrentFacingDirection() const {
  // Unturned, the local x axis gives x = 1, which means Left; after a half turn it gives -1, which
  // means Right.
  return _affectedSpriteRenderer->GetTransform()->TransformDirection({1, 0, 0}).x < 0 ? Right : Left;
}

// Within its prop, which may just sway: turned in the world, the picture would keep twice that slant.
void FacingDirectionComponent::ChangeDirection() {
  constexpr Quaternion HalfTurnAboutY(0, 0, 1, 0);

  const Ref<Transform> picture = _affectedSpriteRenderer->GetTransform();
  picture->SetLocalRotation(HalfTurnAboutY * picture->GetLocalRotation());
}

void FacingDirectionComponent::OnInit(Shared<SavedProp> savedProp) {
  // Without a saved direction the prop is made to face left, even if its template is turned.
  const bool wantsRight =
      savedProp && savedProp->FacingDirection && savedProp->FacingDirection->CurrentDirection == Right;
  if (wantsRight != IsFacingRight()) ChangeDirection();
}

void FacingDirectionComponent::OnSave(Shared<SavedProp> savedProp) {
  savedProp->FacingDirection = MakeShared<SavedFacingDirectionTag>();
  savedProp->FacingDirection->CurrentDirection = GetCurrentFacingDirection();
}

void FacingDirectionComponent::Update() {
  const Ref<MovableComponent> movable = GetProp() ? GetProp()->GetMovableComponent() : nullptr;
  if (!movable || !movable->IsDragActive()) return;

  const float move = movable->GetActiveDragXDelta();
  // A move of 0 fits neither case, so the side stays.
  if ((move < 0 && IsFacingRight()) || (move > 0 && IsFacingLeft())) ChangeDirection();
}

REGISTER(FacingDirectionComponent, &FacingDirectionComponent::ChangeDirection)

}  // namespace Corvane::World
