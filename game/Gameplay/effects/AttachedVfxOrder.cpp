/*
 * Listens to the bus of attached effects and enters their sort orders in the tags of the prop
 * above them, or takes them out when the effect stops.
 */
#include "game/Gameplay/effects/AttachedVfxOrder.h"

#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/media/effects/AttachedVfx.h"

namespace Corvane::World::AttachedVfxOrder {
namespace {

void Update(Ref<MapComponent> map, Ref<AttachedVfx> effect, bool isPlaying) {
  const Ref<PropComponent> prop =
      effect->GetParent() ? effect->GetParent()->GetComponentInParent<PropComponent>() : nullptr;
  // The bus is shared, so effects below no prop, or below a prop of another map, are ignored.
  if (!prop || !prop->GetGameplaySession() || prop->GetGameplaySession()->GetMap() != map) return;

  const PropTags& tags = prop->GetTags();
  for (const auto& order : effect->GetComponentsInChildren<RelativeRendererSortOrderComponent>(Inactive::Include)) {
    // Taken out first in both cases, so that an effect played again without a stop isn't entered
    // twice.
    tags.RemoveRelativeRendererSortOrder(order);
    if (isPlaying) tags.AddRelativeRendererSortOrder(order);
  }
  map->SetNeedsSortingOrderUpdate();
}

}  // namespace

void FollowFor(Ref<MapComponent> map) {
  const Shared<AttachedVfxEventBus> bus = AttachedVfxEventBus::Instance();
  bus->OnAttachedVfxPlayed.Add(&*map, [map](Ref<AttachedVfx> effect) { Update(map, effect, true); }).Keep();
  bus->OnAttachedVfxStopped.Add(&*map, [map](Ref<AttachedVfx> effect) { Update(map, effect, false); }).Keep();
}

}  // namespace Corvane::World::AttachedVfxOrder
