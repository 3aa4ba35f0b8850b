/*
 * Makes a random prop at each tap and sends it to the snap point. If the point has no room, its
 * first child is pushed out before the new prop is attached, and that child looks for another
 * place to land.
 */
#include "game/Gameplay/spawners/TappableSpawnerComponent.h"

#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

void TappableSpawnerComponent::HandleTap(Shared<TouchEventData>) {
  const auto& waiting = _targetSnapPoint->GetChildren();
  if (_disableOnContainerOccupied && !waiting.IsEmpty()) return;

  const Ref<PropComponent> prop = GetPropLifeTimeUtils()->Spawn(
      CollectionExtensions::RandomElement(_propsToSpawn), /*animated=*/true, nullptr, PropSpawnSource::PropSpawner);
  const Vector3 position = GetTransform()->GetPosition() + _offset;
  // Set before the prop is attached, so that the animated way to the snap point begins at the
  // offset.
  prop->GetTransform()->SetPosition(position);

  if (!waiting.IsEmpty() && !_targetSnapPoint->HasRoom()) PushOut(waiting.First());
  _targetSnapPoint->ForceAddChild(prop, _targetSnapPoint->GetFallPosition(position), /*animate=*/true,
                                  prop->GetAttachPoint()->GetAttachPivotLocalPosition());
  _onSpawn.Raise();
}

// The point is still full while the child looks for a new place, so it isn't offered its old one.
void TappableSpawnerComponent::PushOut(Ref<PropComponent> child) const {
  const Ref<GravityComponent> gravity = child->GetGravityComponent();
  std::optional<PotentialLanding> landing = gravity->GetPotentialPropParentAndPosition();
  // The first search is open to any target. If it finds nothing, or just this point again, the
  // second leaves out the prop that the point belongs to. If that fails too, the child falls under
  // the same restriction, without scatter.
  if (!landing || landing->Surface == _targetSnapPoint) {
    const auto isElsewhere = [this](Ref<PropComponent> target) { return target != _targetSnapPoint->GetProp(); };
    landing = gravity->GetPotentialPropParentAndPosition(isElsewhere);
    if (!landing) return gravity->FallToSurfaceFromPoint(true, isElsewhere);
  }

  // Each axis is drawn on its own and depth is left alone: (-1, 0) to (1, 0) scatters sideways
  // only.
  const Vector3 scatter{Random::Range(_dropMinRandomOffset.x, _dropMaxRandomOffset.x),
                        Random::Range(_dropMinRandomOffset.y, _dropMaxRandomOffset.y), 0};
  SetDown(child, landing->Surface, landing->WorldPosition + scatter, /*animate=*/true, Mover::Fall);
}

REGISTER(TappableSpawnerComponent)

}  // namespace Corvane::World
