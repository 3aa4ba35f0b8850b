#include "game/managers/saving/CharacterParentExtensions.h"

#include "engine/core/Format.h"

namespace Corvane::World::CharacterParentExtensions {
namespace {

using Places = OrderedMap<std::string, List<std::string>>;

/// Adds the places below a prop. In a character's record that character is the owner; in a map's there is none. The
/// whole world is walked through at every save, so this makes no lists on its way.
void CollectPlaces(const Shared<SavedProp>& prop, bool isOwner, const std::string& ownerId, const std::string& mapId,
                   const Places& places) {
  if (!prop || !prop->PropParents) return;
  for (const auto& surface : prop->PropParents) {
    if (!surface || surface->Children.IsNullOrEmpty()) continue;
    for (const auto& child : surface->Children) {
      if (!child->CharacterId.IsNullOrEmpty() && *child->CharacterId != ownerId) {
        const std::string place =
            Format("{0} {1} {2}", isOwner ? ownerId : "", prop->PropCatalogEntryId.OrEmpty(), mapId);
        List<std::string> known = places.GetOrAdd(*child->CharacterId);
        if (!isOwner || !known.Contains(place)) known.Add(place);
      }
      CollectPlaces(child->PersistentSavedProp, false, ownerId, mapId, places);
    }
  }
}

}  // namespace

Places GetAllCharacterParents(const Shared<DiskSavedUserData>& diskSavedUserData) {
  Places places;
  if (diskSavedUserData->SavedGamePerMap) {
    for (const auto& [mapId, game] : diskSavedUserData->SavedGamePerMap) {
      CollectPlaces(game->Map->GetSavedProp(), false, "", mapId, places);
    }
  }
  for (const auto& [id, character] : diskSavedUserData->Characters) CollectPlaces(character, true, id, "", places);
  return places;
}

bool BelongsToSavedMap(const Shared<DiskSavedUserData>& diskSavedUserData, const Shared<SavedProp>& character) {
  return diskSavedUserData->FindSavedGame(character->CharacterCustomization->CurrentMapID) != nullptr;
}

}  // namespace Corvane::World::CharacterParentExtensions
