// What is saved about the player, by name, and the one place where its large tree is compiled.

#include "game/data/saved/AbTestData.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/saved/FtueData.h"
#include "game/data/saved/GiftData.h"
#include "game/data/saved/GradualReleaseData.h"
#include "game/data/saved/IapRotationData.h"
#include "game/data/saved/ProgressionData.h"
#include "game/data/saved/RateUsPopUpData.h"
#include "game/data/saved/RentedSceneData.h"
#include "game/data/saved/SavedGame.h"
#include "game/data/saved/WorldUserEntity.h"
#include "game/serialization/RecordType.h"

// Pairs with the extern template at the end of DiskSavedUserData.h, which stops other files from
// instantiating it; without this line they would not link. It must stay outside Corvane::World, as
// Engine is not part of that namespace.
template struct Engine::JsonRecord<Corvane::World::DiskSavedUserData>;

namespace Corvane::World {

// SavedProp and its tag records are listed in SavedPropRecordTypes.cpp instead. A macro splits its
// arguments at commas, so BackendUserEntity passes whole only because it has one template
// argument.
RECORD_TYPES(SharedAbTestData, BundlesInScenesAbTestData, SubscriptionAbTestData, ProgressionAbTestData,
             IapPricesTestData, CoverPageData, DiskSavedUserData, FtueData, DailyGiftsData, WelcomeGiftData,
             LimitedTimeGiftData, GiftBuildingData, GradualReleasePartData, GradualReleaseData, IapRotationData,
             ProgressionData, RateUsPopUpData, RentedSceneData, SavedGame, WaitingCharacters, WorldUserEntity,
             BackendUserEntity<WorldUserEntity>)

}  // namespace Corvane::World
