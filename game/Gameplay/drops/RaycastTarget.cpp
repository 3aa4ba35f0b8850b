/*
 * Ties a target to a collider, keeps it registered with the session's raycast system from init to
 * despawn, and answers that system during a search. A candidate must pass the type flags, then the
 * authored condition, then the dynamic ones. These are listeners of an event, which returns
 * nothing, so they leave their answer in a member.
 */
#include "game/Gameplay/drops/RaycastTarget.h"

#include "engine/graphics/Renderer.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/drops/RaycastSystem.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"

namespace Corvane::World {

Ref<Collider> RaycastTarget::GetCollider() const {
  if (_collider) return _collider;
  for (Ref<Transform> place = GetTransform(); place; place = place->GetParent()) {
    if (const Ref<Collider> collider = place->GetComponent<Collider>()) return collider;
    // Checked after the collider, so one on the prop's own object still counts, while those of
    // whatever carries the prop do not.
    if (place->GetComponent<PropComponent>()) break;
  }
  throw MissingComponentError("RaycastTarget " + GetName() + " has no collider!");
}

void RaycastTarget::OnInit(Shared<SavedProp>) {
  // Kept from here on, so that OnDespawn removes the same collider that was added, even if the
  // hierarchy has changed.
  _collider = GetCollider();
  _surface = GetDerivedTag<PropParent>();

  // A collider that is there for this target alone must not catch fingers.
  const Ref<SceneObject> object = GetOwner();
  const bool isMoreThanATarget =
      object == GetProp()->GetOwner() || GetComponent<Renderer>() || GetComponent<ITouchHandler>();
  // Must come before AddCollider, which reads the layer to know where rays should look.
  if (_collider->GetOwner() == object && !isMoreThanATarget) object->SetLayer(RaycastSystemLayer);
  GetGameplaySession()->GetRaycastSystem()->AddCollider(_collider, this);
}

void RaycastTarget::OnDespawn() { GetGameplaySession()->GetRaycastSystem()->RemoveCollider(_collider, this); }

int RaycastTarget::GetSortingOrder() const {
  const Ref<OrderableComponent> orderable = GetProp()->GetOrderableComponent();
  // For a prop that spans orders 3 to 7, the front face gives 7 and the back face 3.
  return _sortingOrderSource == Face::FrontFace ? orderable->GetHighestSortingOrder()
                                                : orderable->GetLowestSortingOrder();
}

bool RaycastTarget::CheckCondition(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp,
                                   Ref<RaycastSource> source) const {
  // The default source allows 1 | 8 = 9, so a target of type CharacterHands (8) passes and one of
  // type Food (4096) does not.
  if (!HasFlag(source->GetAllowedRaycastTargetTypes(), _raycastTargetType)) return false;
  if (!Passes(_condition, thisProp, otherProp)) return false;

  // Reset each time, so that without listeners the answer is yes and none is carried over from the
  // previous candidate.
  _dynamicAnswer = true;
  _dynamicConditions.Raise(thisProp, otherProp);
  return _dynamicAnswer;
}

bool RaycastTarget::CanBeAddedToFallDownAreas(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const {
  return Passes(_addToFallDownAreasCondition, thisProp, otherProp);
}

Connection RaycastTarget::AddDynamicCondition(DynamicCondition condition) {
  return _dynamicConditions.Add(this, [this, condition](Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) {
    _dynamicAnswer = condition(thisProp, otherProp);
  });
}

REGISTER(RaycastTarget)

}  // namespace Corvane::World
