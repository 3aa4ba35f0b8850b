/*
 * Indexes the catalog's entries by id and answers look-ups from that index. Initialize must run
 * before FindEntry, which otherwise throws.
 */
#include "game/data/props/PropCatalog.h"

namespace Corvane::World {

void PropCatalog::Initialize() {
  // Repeated calls do nothing, so entries added after the first successful call don't reach the
  // index.
  if (_entriesById) return;

  // Filled as a local and moved into the member last. If an entry is refused, the catalog stays
  // uninitialized instead of keeping half an index.
  Index index(_entries.Count());
  for (const Ref<PropCatalogEntry>& entry : _entries) {
    if (!entry->GetId()) ThrowArgumentNull("id");
    if (!index.emplace(entry->GetId(), entry).second) {
      throw Error("PropCatalog Initialize error: there are 2 or more entries with same id: " + *entry->GetId());
    }
  }
  _entriesById = std::move(index);
}

Ref<PropCatalogEntry> PropCatalog::FindEntry(const Text& id) const {
  ThrowIfNotInitialized();
  const auto found = _entriesById->find(id);
  // An unknown id is an ordinary answer, null, and not an error.
  return found == _entriesById->end() ? nullptr : found->second;
}

void PropCatalog::ThrowIfNotInitialized() const {
  if (!_entriesById) throw Error("PropCatalog not initialized");
}

REGISTER(PropCatalog)
REGISTER(NewBuildingsCatalog)

}  // namespace Corvane::World
