/*
 * Asks the phone for the ids of the store and the publisher, turns them into enum values through
 * two tables, and keeps the results in static fields. The questions about kinds of store all go
 * through IsStoreGroupAnyOf to GetGroup, so the first of them may call the phone and may throw.
 * Reset empties both fields, after which the phone is asked again.
 */
#include "game/platform/plugins/Publishing.h"

#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {
namespace {

// Ids are compared whole and by case, so "GooglePlay" is unknown. Two ids lead to GooglePlayPc.
constexpr std::pair<std::string_view, StoreGroup> StoreGroupsById[] = {
    {"googleplay", StoreGroup::GooglePlay},
    {"googleplaypc", StoreGroup::GooglePlayPc},
    {"googlepc", StoreGroup::GooglePlayPc},
    {"googleplayauto", StoreGroup::GooglePlayAuto},
    {"amazon", StoreGroup::Amazon},
    {"bemobi", StoreGroup::Bemobi},
    {"chinageneral", StoreGroup::ChinaAndroid},
    {"flexion", StoreGroup::Flexion},
    {"ghuawei", StoreGroup::Huawei},
    {"gameloft", StoreGroup::Gameloft},
    {"amazonkids", StoreGroup::AmazonKids},
};

// Capitals need an entry of their own: "lunaris" and "LUNARIS" are found, but "Lunaris" would give
// Corvane.
constexpr std::pair<std::string_view, Publisher> PublishersById[] = {
    {"lunaris", Publisher::Lunaris}, {"LUNARIS", Publisher::Lunaris}, {"brookfen", Publisher::Brookfen},
    {"ostrel", Publisher::Ostrel},   {"OSRQ", Publisher::Ostrel},     {"pemba", Publisher::Ostrel},
    {"fenwold", Publisher::Ostrel},  {"quenby", Publisher::Ostrel},   {"pinemark", Publisher::Pinemark},
    {"PMK", Publisher::Pinemark},
};

// An absent id is compared as an empty one, which no entry matches, so it throws too.
StoreGroup ToStoreGroup(const Text& id) {
  for (auto [known, group] : StoreGroupsById) {
    if (known == id.OrEmpty()) return group;
  }
  throw InvalidOperationError(Format("Unknown store group \"{0}\".", id));
}

Publisher ToPublisher(const Text& id) {
  for (auto [known, publisher] : PublishersById) {
    if (known == id.OrEmpty()) return publisher;
  }
  return Publisher::Corvane;
}

}  // namespace

std::optional<StoreGroup> Publishing::_group;
std::optional<Publisher> Publishing::_publisher;

// When ToStoreGroup throws, the field stays empty and the next question asks the phone again.
StoreGroup Publishing::GetGroup() {
  if (!_group) _group = ToStoreGroup(AndroidPluginManager::Instance().ActivityCall<Text>("getStoreGroup"));
  return *_group;
}

// The fallback is kept as well: after an unknown id the answer stays Corvane until Reset.
Publisher Publishing::GetPublisher() {
  if (!_publisher) _publisher = ToPublisher(AndroidPluginManager::Instance().ActivityCall<Text>("getPublisherId"));
  return *_publisher;
}

bool Publishing::IsSubscriptionBasedGroup() {
  return IsStoreGroupAnyOf({StoreGroup::Bemobi, StoreGroup::Gameloft, StoreGroup::AppleArcade, StoreGroup::AmazonKids});
}

// GooglePlayPc and GooglePlayAuto count as custom too; only the two groups listed don't.
bool Publishing::IsCustomBuild() { return !IsStoreGroupAnyOf({StoreGroup::AppStore, StoreGroup::GooglePlay}); }

bool Publishing::IsChina() { return IsStoreGroupAnyOf({StoreGroup::ChinaAppStore, StoreGroup::ChinaAndroid}); }

bool Publishing::IsStoreGroupAnyOf(const List<StoreGroup>& storeGroups) { return storeGroups.Contains(GetGroup()); }

void Publishing::Reset() {
  _group.reset();
  _publisher.reset();
}

// Static fields outlive an engine reset, so they must be emptied by hand.
ON_RESET(Engine, &Publishing::Reset)

}  // namespace Corvane::Enterprise
