#pragma once

#include "game/data/saved/DiskSavedUserData.h"

/// Where the saved world puts its characters. A place reads "CHARACTER PROP MAP": the character that holds it, if one
/// does; the catalog id of what it rests on; the map, unless that lies in a character's record. Several holders on one
/// character are one place.
namespace Corvane::World::CharacterParentExtensions {

/// By character id, from one walk through the world. A character that is nowhere has no entry.
OrderedMap<std::string, List<std::string>> GetAllCharacterParents(const Shared<DiskSavedUserData>& diskSavedUserData);

inline List<std::string> GetCharacterParents(const Shared<DiskSavedUserData>& diskSavedUserData,
                                             const Text& characterId) {
  return GetAllCharacterParents(diskSavedUserData).GetOrDefault(*characterId);
}

/// Whether its record names a map that has been saved. With no place, such a character is lost.
bool BelongsToSavedMap(const Shared<DiskSavedUserData>& diskSavedUserData, const Shared<SavedProp>& character);

}  // namespace Corvane::World::CharacterParentExtensions
