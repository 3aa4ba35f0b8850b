/*
 * Gives the application config the parts that need full types: it reads the starting characters'
 * text and empties the published instance on a reset.
 */
#include "game/data/config/ApplicationConfig.h"

#include "engine/assets/TextAsset.h"
#include "engine/core/Frame.h"
#include "game/data/catalog/AnimationCurveCatalog.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/remote/BackendConfigurationObject.h"
#include "game/data/shop/IapConfig.h"
#include "game/data/unlocks/GiftDefinition.h"
#include "game/data/unlocks/LockedScenesAndIaps.h"
#include "game/data/unlocks/ProgressionSegmentsConfiguration.h"
#include "game/media/audio/AudioEventData.h"
#include "game/platform/localization/LocalizationSettings.h"

namespace Corvane::World {

// The text asset must be set, as it is read without a test.
std::string ApplicationConfig::GetDefaultCharacterStateJson() const { return _defaultCharactersTextAsset->GetText(); }

// The static reference would otherwise outlive the game that published it.
ON_RESET(Game, [] { ApplicationConfig::SetInstance(nullptr); })

REGISTER(ApplicationConfig)

}  // namespace Corvane::World
