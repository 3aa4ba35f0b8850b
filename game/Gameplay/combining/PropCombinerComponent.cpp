#include "game/Gameplay/combining/PropCombinerComponent.h"

#include "game/Gameplay/combining/CombinerManager.h"
#include "game/Gameplay/combining/RevertableCombinedPropComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/data/props/CombinerRecipeList.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

void PropCombinerComponent::CombineWithProp(Ref<PropComponent> otherProp) {
  // Both props may ask for it in one frame.
  const Ref<PropComponent> prop = GetProp();
  if (prop->IsDespawning() || otherProp->IsDespawning()) return;

  const auto [recipe, pair] = GetGameplaySession()->GetCombinerManager()->GetCombineItemsResult(otherProp, prop);
  if (!recipe || !recipe->GetResultingProp()) return;
  if (!prop->GetCurrentAttachPoint()) throw ArgumentError("Prop.AttachPoint is null!");
  const Ref<PropComponent> prefab = recipe->GetResultingProp()->RequireComponent<PropComponent>();
  const Vector3 position = prop->GetTransform()->GetPosition();
  const Ref<PropParent> surface = prop->GetParentSurface();

  GetPropLifeTimeUtils()->Despawn(otherProp);
  GetPropLifeTimeUtils()->Despawn(prop);
  GetGameEventBus()->OnPropCombined.RaiseThrough(Barrier, otherProp, prop, prefab);

  const auto result = GetPropLifeTimeUtils()->Spawn(prefab, /*animated=*/true, nullptr, PropSpawnSource::PropSpawner);
  if (const auto revertable = result->GetTag<RevertableCombinedPropComponent>()) {
    revertable->SetSourceProps({pair->GetProp1CatalogEntry(), pair->GetProp2CatalogEntry()});
  }
  result->GetTransform()->SetPosition(position - result->GetAttachPoint()->GetAttachPivotLocalPosition());
  // A fall could take it into what stands before its place, such as a pot of paint.
  if (surface && result->GetGravityComponent()->IsAbove(surface)) {
    SetDown(result, surface, position, /*animate=*/true, Mover::Fall);
  } else {
    result->GetGravityComponent()->FallToSurfaceFromPoint(true);
  }

  if (const auto other = otherProp->GetTag<PropCombinerComponent>()) other->_onCombinedPropSpawned.Raise(result);
  _onCombinedPropSpawned.Raise(result);
}

REGISTER(PropCombinerComponent, &PropCombinerComponent::CombineWithProp)

}  // namespace Corvane::World
