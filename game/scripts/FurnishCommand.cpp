// `furnish 300` in a script: so many pieces out of the builder stand about in the place, whichever chance chooses.

#include "engine/math/Random.h"
#include "engine/run/Script.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/screens/gameplay/GameplayState.h"

namespace Corvane::World {

// Fills the place in front with random pieces, as a load for scripts. It first narrows the prop
// catalog to what the builder offers and the player has available, then spawns each piece at a
// random point across the room and lets it fall to a surface. It throws when the base screen is no
// place.
static const ScriptCommand furnishCommand("furnish", [](ScriptWords& words) {
  const int count = words.TakeWholeNumber("how many");
  const Ref<GameplayState> location = BaseState::GetBaseScreen().As<GameplayState>();
  if (!location) throw ScriptError("found no place in front");

  const Ref<CatalogIndex> catalogs = CatalogIndex::Instance();
  // A copy, because the removal below would otherwise take entries out of the catalog itself.
  List<Ref<PropCatalogEntry>> offers = catalogs->GetPropCatalog()->GetEntries().Clone();
  offers.RemoveAll([&](const Ref<PropCatalogEntry>& entry) {
    return !catalogs->GetBuilder().GetPropGroupCatalog()->Offers(entry) ||
           !ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(entry).IsAvailable;
  });
  const Shared<GameplaySession> session = location->GetGameplaySession();
  const Bounds room = session->GetMap()->GetCameraDragComponent()->GetBounds();
  for (int i = 0; i < count; ++i) {
    const Ref<PropComponent> piece = session->GetPropLifeTimeUtils()->Spawn(
        offers[Random::Below(offers.Count())], /*animated=*/false, nullptr, PropSpawnSource::Builder);
    // Keeps two units from either end, so a room from -10 to 10 gets pieces from -8 to 8. All
    // start at half height and fall from there.
    piece->GetTransform()->SetPosition({Random::Range(room.GetMin().x + 2, room.GetMax().x - 2), room.Center.y, 0});
    // What no finger moves outside the builder stands and hangs on nothing but the place.
    const bool isFurniture = !piece->GetMovableComponent()->IsMovableByUser();
    piece->GetGravityComponent()->FallToSurfaceFromPoint(false, [&](const Ref<PropComponent>& below) {
      return !isFurniture || below->GetPropCatalogEntry()->IsRoot();
    });
    // Lets the game run between batches: 300 pieces take 15 steps, after the first, the 21st and
    // so on.
    if (i % 20 == 0) Script::Step();
  }
  Script::Wait(1);
});

}  // namespace Corvane::World
