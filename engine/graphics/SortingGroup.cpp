/*
 * Puts each group on a roster as it is constructed, from which GetAll answers the active ones.
 */
#include "engine/graphics/SortingGroup.h"

#include "engine/graphics/Roster.h"

namespace Engine {
namespace {

Roster<SortingGroup> allSortingGroups;

}  // namespace

SortingGroup::SortingGroup() { allSortingGroups.Join(this); }

List<Ref<SortingGroup>> SortingGroup::GetAll() { return allSortingGroups.GetActive(); }

REGISTER(SortingGroup)

}  // namespace Engine
