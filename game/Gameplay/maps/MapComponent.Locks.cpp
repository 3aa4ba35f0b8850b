// Which part of a map is locked, and how videos open it section by section.

#include "game/Gameplay/maps/MapComponent.h"

#include <algorithm>

#include "engine/scene/Transform.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/log/CvLog.h"
#include "game/managers/Current.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/purchases/IapUtils.h"

namespace Corvane::World {

std::optional<LockedPart> MapComponent::GetLockedPart() const {
  return _gameplaySession && _gameplaySession->IsMapLocked() ? GetPartToLock() : std::nullopt;
}

// A contextual shop is answered before the configuration is asked, so its pack plays no part here.
std::optional<LockedPart> MapComponent::GetPartToLock() const {
  if (_mapLockedPart == LockedPart::ContextualShop) return LockedPart::ContextualShop;

  switch (GetLockConfig()) {
    case LockConfig::Partial:
      return GetPartialLockSide();
    case LockConfig::Full:
      // A full lock turns into a partial one as soon as a first rental exists, provided that
      // videos open sections singly. Otherwise the whole map stays shut.
      return AreSectionsRentedOneByOne() && FindRental() ? GetPartialLockSide() : LockedPart::All;
    case LockConfig::Free:
      // A locked map and a free configuration contradict each other: this is reported, and nothing
      // is blocked.
      CvLog::Report.NotifyException(InvalidDataError("Map is locked but config specifies this should be FREE on " +
                                                     GetUnlockingPackSuffix().ToString()));
      return std::nullopt;
  }
  throw OutOfRangeError();
}

bool MapComponent::IsPositionXInLockedPart(float x) const {
  return !LevelEditorHelper::IsActive() && IsIn(GetLockedPart(), x);
}

bool MapComponent::IsIn(std::optional<LockedPart> locked, float x) const {
  // The threshold itself counts as locked on either side. An empty value equals none of the parts,
  // so an open map gives false, as does a contextual shop.
  if (locked == LockedPart::Right) return x >= GetLockedPartXThreshold();
  if (locked == LockedPart::Left) return x <= GetLockedPartXThreshold();
  return locked == LockedPart::All;
}

float MapComponent::GetLockedPartXThreshold() const {
  const List<Ref<Transform>>& boundaries = _adSectionRentLockedThresholdLocators;
  if (boundaries.IsEmpty() || !AreSectionsRentedOneByOne())
    return _lockedThresholdLocator ? _lockedThresholdLocator->GetPosition().x : 0;

  // With three boundaries and a partial lock, no video gives one open section and index 0, and two
  // videos give index 2. The clamp keeps a third video at index 2, and a count of zero at index 0.
  return boundaries[std::clamp(CountOpenSections() - 1, 0, boundaries.Count() - 1)]->GetPosition().x;
}

float MapComponent::KeepOutOfLockedPart(float x) const {
  if (LevelEditorHelper::IsActive()) return x;
  const std::optional<LockedPart> locked = GetLockedPart();
  if (locked == LockedPart::Left) return std::max(x, GetLockedPartXThreshold());
  if (locked == LockedPart::Right) return std::min(x, GetLockedPartXThreshold());
  // A map that is shut whole has no open side to move x to, so x stays as it is.
  return x;
}

List<Ref<Transform>> MapComponent::GetNextAdSectionRentLockedThresholdLocators() const {
  const List<Ref<Transform>>& boundaries = _adSectionRentLockedThresholdLocators;
  List<Ref<Transform>> ahead;
  if (boundaries.IsEmpty() || !AreSectionsRentedOneByOne()) return ahead;

  // The threshold stands at the index one below the count, so the list begins just after it: with
  // one section open of three boundaries, those at 1 and 2 remain.
  for (int i = std::max(CountOpenSections(), 0); i < boundaries.Count(); ++i) ahead.Add(boundaries[i]);
  return ahead;
}

bool MapComponent::IsFullyRented() const {
  if (!GameVideoAdManager::AreVideoAdsEnabled() || !FindRental()) return false;

  const int boundaries = _adSectionRentLockedThresholdLocators.Count();
  // Three boundaries part four sections, so all are open at a count of four: three videos under a
  // partial lock, four under a full one. Where sections aren't rented singly, one rental opens
  // everything.
  return !AreSectionsRentedOneByOne() || boundaries == 0 || CountOpenSections() > boundaries;
}

/// One for each video, and one that a partial lock leaves open anyway.
int MapComponent::CountOpenSections() const {
  const Shared<RentedSceneData> rental = FindRental();
  return (rental ? rental->RentedSections : 0) + (GetLockConfig() == LockConfig::Partial ? 1 : 0);
}

LockedPart MapComponent::GetPartialLockSide() const {
  const bool isSide = _mapLockedPart == LockedPart::Right || _mapLockedPart == LockedPart::Left;
  // Only a full lock opened in part, or a map designated as All, needs the fallback, which
  // FieldsChanged holds to Left or Right.
  return isSide ? _mapLockedPart : _fallbackPartialLock;
}

Text MapComponent::GetUnlockingPackSuffix() const {
  return _prop->GetPropCatalogEntry()->GetUnlockingIapPack()->SuffixId;
}

LockConfig MapComponent::GetLockConfig() const { return IapUtils::GetSceneLockConfig(GetUnlockingPackSuffix()); }

Shared<RentedSceneData> MapComponent::FindRental() const {
  const Shared<DiskSavedUserData> saved = Current::UserData();
  // Rentals are keyed by the id of the map's prop. Callers test the result, as it is empty where
  // nothing was rented.
  return saved->_adRentedScenes.GetOrDefault(_prop->GetId().ToString());
}

bool MapComponent::AreSectionsRentedOneByOne() {
  return GameVideoAdManager::AreVideoAdsEnabled() &&
         Current::Section(&ConfigQ::_adSceneRentingConfiguration)->_multipleRewardedVideosPerSceneEnabled;
}

}  // namespace Corvane::World
