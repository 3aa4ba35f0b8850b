/*
 * Raises the error for a failed lookup, outside the template that all catalogs share.
 */
#include "game/data/catalog/Catalog.h"

namespace Corvane::World {

void CatalogBase::ThrowEntryNotFound(const Text& id) {
  // Has to come before the next line, which reads the text behind the id.
  if (!id) ThrowArgumentNull("id");
  throw ArgumentError("Could not find entry for ID " + *id + ".");
}

REGISTER(CatalogBase)

}  // namespace Corvane::World
