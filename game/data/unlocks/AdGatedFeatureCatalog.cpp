/*
 * Registers the catalog of features behind rewarded videos, and its generic entry.
 */
#include "game/data/unlocks/AdGatedFeatureCatalog.h"

namespace Corvane::World {

REGISTER(GenericAdGatedFeatureCatalogEntry)
REGISTER(AdGatedFeatureCatalog)

}  // namespace Corvane::World
