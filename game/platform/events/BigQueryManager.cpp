/*
 * Feeds the event builder's static state from two sources: the transport once, at construction,
 * and the active groups again whenever a configuration is delivered. Listeners are told after the
 * builder has the new groups, so they may ask it at once.
 */
#include "game/platform/events/BigQueryManager.h"

#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/events/BigQueryEventBuilder.h"
#include "game/serialization/CommonBackendConfiguration.h"

namespace Corvane::Enterprise {

BigQueryManager::BigQueryManager(Shared<IBigQueryPlugin> bigQueryPlugin,
                                 const Shared<BackendConfigurationManager>& backendConfigurationManager)
    : _bigQueryPlugin(std::move(bigQueryPlugin)) {
  // First, because a configuration that can't be read is reported by an event.
  BigQueryEventBuilder::SetBigQueryPlugin(_bigQueryPlugin);
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(
      this, &BigQueryManager::ApplyActiveGroups);
}

void BigQueryManager::ApplyActiveGroups(const Shared<CommonBackendConfiguration>& gridData) {
  BigQueryEventBuilder::GroupIds groupIds;
  // An absent list leaves the set empty, and then no on-demand event is sent.
  if (gridData->ActiveBqEventGroups) {
    for (const Text& groupId : gridData->ActiveBqEventGroups) {
      // Blank entries are dropped and duplicates merge: "a", " ", "a" gives a set of one.
      if (!groupId.IsNullOrWhiteSpace()) groupIds.insert(*groupId);
    }
  }
  BigQueryEventBuilder::SetActiveGroupIds(std::move(groupIds));
  OnActiveGroupsChanged.Raise();
}

}  // namespace Corvane::Enterprise
