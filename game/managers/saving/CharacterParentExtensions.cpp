#include "game/managers/saving/CharacterParentExtensions.h"

#include "engine/core/Format.h"
#include "game/managers/saving/SavedPropTree.h"

namespace Corvane::World::CharacterParentExtensions {
namespace {

using Places = OrderedMap<std::string, List<std::string>>;

/// The owner is the character whose record the tree is; empty for a map's.
void CollectPlaces(const Shared<SavedProp>& root, const std::string& ownerId, const std::string& mapId,
                   const Places& places) {
  for (auto prop : SavedPropTree::GetStoredProps(root)) {
    const bool isOwner = prop == root && !ownerId.empty();
    for (auto child : SavedPropTree::GetChildren(prop)) {
      if (child->CharacterId.IsNullOrEmpty() || *child->CharacterId == ownerId) continue;

      const std::string place =
          Format("{0} {1} {2}", isOwner ? ownerId : "", prop->PropCatalogEntryId.OrEmpty(), mapId);
      List<std::string> known = places.GetOrAdd(*child->CharacterId);
      if (!isOwner || !known.Contains(place)) known.Add(place);
    }
  }
}

}  // namespace

Places GetAllCharacterParents(const Shared<DiskSavedUserData>& diskSavedUserData) {
  Places places;
  if (diskSavedUserData->SavedGamePerMap) {
    for (const auto& [mapId, game] : diskSavedUserData->SavedGamePerMap) {
      CollectPlaces(game->Map->GetSavedProp(), "", mapId, places);
    }
  }
  for (const auto& [id, character] : diskSavedUserData->Characters) CollectPlaces(character, id, "", places);
  return places;
}

bool BelongsToSavedMap(const Shared<DiskSavedUserData>& diskSavedUserData, const Shared<SavedProp>& character) {
  return diskSavedUserData->FindSavedGame(character->CharacterCustomization->CurrentMapID) != nullptr;
}

}  // namespace Corvane::World::CharacterParentExtensions
