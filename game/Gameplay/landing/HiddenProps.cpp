#include "game/Gameplay/landing/HiddenProps.h"

#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/IPassesBy.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/landing/Sight.h"
#include "game/Gameplay/pets/PetPropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {
namespace {

constexpr float FoundByNobody = 0.05f;

/// Whether a part stays before whatever lies in that holder, or on the ground without one. What a state shows is gone
/// in the next, the holder's own doors open, and what drifts by is gone by itself.
bool CanHide(Ref<Component> part, Ref<PropComponent> holder) {
  const Ref<PropComponent> owner = part->GetComponentInParent<PropComponent>();
  if (owner->IsMovableByUser() || part->GetComponentInParent<StateComponent>()) return false;
  const bool isOfHolder = holder && (owner == holder || holder->HasChildRecursive(owner));
  if (!isOfHolder) return owner->GetTags().GetTagsByInterface<IPassesBy>().IsEmpty();
  return !part->GetComponentInParent<StateMachineComponent>();
}

/// As in a bed, whose sleeper was deleted elsewhere, and has let go of it.
bool IsInSomebodysPlace(Ref<PropComponent> prop) {
  const auto place = prop->GetParentSurface().As<SnapPoint>();
  return place && place->GetVisualType() != ParentVisualType::Default && !prop->GetCharacterPropComponent() &&
         !place->Wants(place->GetProp(), prop);
}

bool IsHidden(const Sight& sight, Ref<PropComponent> prop, float share) {
  return prop->GetOwner()->IsActiveInHierarchy() && sight.IsLost(prop, share);
}

/// Also before furniture that stands as far in front.
void MoveBeforeOthers(Ref<PropComponent> prop) {
  if (prop->GetMovableComponent()) prop->GetMovableComponent()->UpdateLastPositionChangeTime();
}

void BringForward(const Sight& sight, Ref<PropComponent> prop) {
  const float found = IsSomebody(prop) ? 0.3f : FoundByNobody;  // a cat whose ears show may lie down
  const Ref<PropParent> ground = prop->GetGameplaySession()->GetGroundSurface();
  if (prop->GetParentSurface() != ground || !IsHidden(sight, prop, found)) return;
  SetDown(prop, ground, Vector3(FindFoot(prop), 0), /*animate=*/false, Mover::Game);
  MoveBeforeOthers(prop);
  prop->GetGameplaySession()->RequestSortingOrderUpdate();  // for the next one, who may come to the same place
}

void BringOut(const Sight& sight, Ref<PropComponent> holder) {
  for (const Ref<PropComponent> held : holder->GetChildren().Clone()) {
    // What goes along with a toy, a pet or a person can be had with it.
    const bool isHidden = !holder->IsMovableByUser() && IsHidden(sight, held, FoundByNobody);
    if (!isHidden && !IsInSomebodysPlace(held)) continue;
    MoveBeforeOthers(held);
    held->GetGravityComponent()->FallToSurfaceFromPoint(false, &FoldedClothingPropSpawnUtils::CanAttachToProp,
                                                        Mover::Game);
  }
}

}  // namespace

// One that fails must not keep the place shut.
void BringHiddenPropsForward(Ref<PropComponent> map, Ref<PropComponent> newPiece) {
  constexpr float widest = 5;
  Ref<PropComponent> holder;
  const Sight sight(map->GetGameplaySession(), [&](Ref<Component> part) {
    const Ref<PropComponent> owner = part->GetComponentInParent<PropComponent>();
    const bool isNew = newPiece && (owner == newPiece || newPiece->HasChildRecursive(owner));
    return isNew || CanHide(part, holder);
  });
  for (const Ref<PropComponent> prop : map->GetChildren().Clone()) {
    const Vector3 way =
        newPiece ? prop->GetTransform()->GetPosition() - newPiece->GetTransform()->GetPosition() : Vector3();
    if (std::abs(way.x) > widest) continue;
    Barrier([&] {
      holder = nullptr;
      BringForward(sight, prop);
      holder = prop;
      if (!newPiece || !newPiece->IsMovableByUser()) BringOut(sight, prop);
    });
  }
  map->GetGameplaySession()->RequestSortingOrderUpdate();
}

}  // namespace Corvane::World
