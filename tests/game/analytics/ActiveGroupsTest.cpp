/*
 * Posts events of many kinds and sees which of them reach the simulated phone, depending on the
 * groups that the remote configuration names. The analytics manager takes the groups from the
 * configuration, at its start and whenever a new one is received, and the event builder keeps them
 * for all events. Post empties the phone's log, posts, and reads the lines back out of the calls
 * that were told to it.
 */
#include "game/analytics/events/AppEvents.h"
#include "game/analytics/events/ObjectEvents.h"
#include "game/analytics/events/SceneEvents.h"
#include "game/analytics/events/VideoOfferEvents.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/events/BigQueryManager.h"
#include "game/serialization/AnalyticsRecords.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::World::ActiveGroupsTest {

using namespace Testing;

Shared<BigQueryManager> StartAnalytics(const Shared<BackendConfigurationManager>& configuration) {
  return MakeShared<BigQueryManager>(NativePlatformContext::GetBigQueryPlugin(), configuration);
}

/// Posts one of each kind, and gives "group/id " for each line that reached the phone.
template <class... Events>
std::string Post() {
  // Drops calls made earlier, so that just the lines of these events are read.
  TakeTold();
  (Events().Post(), ...);

  std::string sent;
  const std::string told = TakeTold("addBqEvent");
  for (size_t start = told.find('{'); start != told.npos; start = told.find('{', start)) {
    // A line ends at the first closing brace with a round bracket after it, which belongs to the
    // call. From ({"a":1}) this cuts {"a":1}; a text holding that pair would cut it too early.
    const size_t end = told.find("})", start) + 1;
    const auto line = FromJson<BigQueryEventData>(told.substr(start, end - start));
    sent += *line.GroupId + "/" + *line.EventId + " ";
    start = end;
  }
  return sent;
}

std::string PostAllOnDemand() {
  return Post<ObjectDrop, ObjectHover, ObjectTap, SceneShow, WorldMapTap, PropTrainButtonClick, VideoOffersClick,
              VideoOffersFail, VideoOffersNoFill, VideoOffersNoFillLoaded, VideoOffersShow, NoVideoOffersNoInternet,
              NoVideoOffersShow, AddonPopupComplete>();
}

TEST("On-demand events reach the phone only while the latest configuration names their group") {
  auto configuration = MakeRemoteConfiguration();
  auto manager = StartAnalytics(configuration);
  CHECK(PostAllOnDemand() == "");
  // These two aren't on demand, so they go out although no group is active, their own groups
  // included.
  CHECK(Post<SceneSelect, VideoOffersComplete>() == "scene/select video-offers/complete ");

  ReceiveConfiguration(R"({"activeEventGroups": ["object", "scene", "world-map", "prop-train-button", "video-offers",
                                                 "no-video-offers", "addon-popup"]})");
  CHECK(PostAllOnDemand() ==
        "object/drop object/hover object/tap scene/show world-map/tap prop-train-button/click video-offers/click "
        "video-offers/fail video-offers/no-fill video-offers/no-fill-loaded video-offers/show "
        "no-video-offers/no-internet no-video-offers/show addon-popup/complete ");

  // The new list replaces the old one and isn't added to it; a configuration without a list then
  // clears it.
  ReceiveConfiguration(R"({"activeEventGroups": ["scene"]})");
  CHECK(PostAllOnDemand() == "scene/show ");

  ReceiveConfiguration("{}");
  CHECK(PostAllOnDemand() == "");
}

TEST("The cached configuration's groups hold at once, as they are written, and each configuration is announced") {
  const std::string groups =
      R"({"activeEventGroups": [" scene ", "", null, "  ", "Object", "world-map", "world-map"]})";
  auto configuration = MakeRemoteConfiguration(groups);
  auto manager = StartAnalytics(configuration);
  // Null, empty and blank entries are dropped and the repeated one counts once. The rest isn't
  // trimmed or changed in case, so " scene " and "Object" match no event and only world-map/tap
  // goes out.
  CHECK(BigQueryEventBuilder::GetActiveGroupIds() == BigQueryEventBuilder::GroupIds{" scene ", "Object", "world-map"});
  CHECK(PostAllOnDemand() == "world-map/tap ");

  std::vector<size_t> counts;
  // The size is read inside the handler, so the counts also show that the new groups are in place
  // before the announcement.
  Connection changed =
      manager->OnActiveGroupsChanged.Add([&] { counts.push_back(BigQueryEventBuilder::GetActiveGroupIds().size()); });
  ReceiveConfiguration(groups);
  ReceiveConfiguration(R"({"activeEventGroups": null})");
  // The same groups received again are announced again, hence the 3, and null leaves none.
  CHECK(counts == std::vector<size_t>{3, 0});
}

}  // namespace Corvane::World::ActiveGroupsTest
