/*
 * Fills new user data with a default record behind every member that is a single shared record, so
 * none of them starts as null, while the map of saved games does.
 */
#include "game/data/saved/DiskSavedUserData.h"

namespace Corvane::World {

// Inside the class a member's name hides the type of the same name, hence World::;
// ProgressionTestData differs from its type and needs none.
DiskSavedUserData::DiskSavedUserData()
    : WaitingCharacters(MakeShared<World::WaitingCharacters>()),
      DailyGiftsData(MakeShared<World::DailyGiftsData>()),
      WelcomeGiftData(MakeShared<World::WelcomeGiftData>()),
      LimitedTimeGiftData(MakeShared<World::LimitedTimeGiftData>()),
      ProgressionData(MakeShared<World::ProgressionData>()),
      GradualReleaseData(MakeShared<World::GradualReleaseData>()),
      IapRotationData(MakeShared<World::IapRotationData>()),
      SharedAbTestData(MakeShared<World::SharedAbTestData>()),
      CoverPageData(MakeShared<World::CoverPageData>()),
      SubscriptionAbTestData(MakeShared<World::SubscriptionAbTestData>()),
      ProgressionTestData(MakeShared<ProgressionAbTestData>()),
      IapPricesTestData(MakeShared<World::IapPricesTestData>()),
      BundlesInScenesAbTestData(MakeShared<World::BundlesInScenesAbTestData>()),
      FtueData(MakeShared<World::FtueData>()),
      RateUsPopUpData(MakeShared<World::RateUsPopUpData>()) {}

}  // namespace Corvane::World
