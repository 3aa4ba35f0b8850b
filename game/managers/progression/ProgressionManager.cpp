/*
 * Moves a saved segment index forward as the player visits scenes, plays sessions, buys packs or
 * lets days pass, and answers from that index what is hidden. SceneVisited, OnNewSession and
 * IapPurchased change a counter in the saved data and then call CheckIncreaseIndexConditions. That
 * method and IncreaseIndex call each other until no condition holds or the last segment is
 * reached. The hiding queries only read. CheckNewUnlockedMaps compares the index with the last one
 * announced, and is the one method here that calls SaveUserData itself.
 */
#include "game/managers/progression/ProgressionManager.h"

#include <algorithm>
#include <limits>

#include "engine/core/Clock.h"
#include "engine/core/WhileAlive.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/unlocks/ProgressionSegmentsConfiguration.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/platform/timing/AppSession.h"
#include "game/platform/timing/AppTiming.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {
namespace {

/// The segment index of a player who has got everything at once.
constexpr int EverySegment = std::numeric_limits<int>::max();

// A reference into the user data, so that writing through it changes what gets saved.
ProgressionData& SavedProgression() { return *Current::UserData()->ProgressionData; }
const ProgressionAbTestData& ProgressionGroup() { return *Current::UserData()->ProgressionTestData; }

const ProgressionSegmentsConfiguration& AuthoredProgression() {
  return *ApplicationConfig::Instance()->GetProgressionSegmentsConfiguration();
}

// Local time, so that a day of progression turns at the player's midnight. Ticks saved from it may
// only be compared with this clock, not with UTC.
DateTime ProgressionNow() { return Clock::GetUtcNow().ToLocalTime(); }

/// A map that was entered stays visible, even if only an earlier subscription had shown it.
bool WasMapEntered(const std::string& mapId) { return Current::UserData()->PreviouslyEnteredMapIds.ContainsKey(mapId); }

/// Whether one of the segments up to this index lists the map or the pack. Either may be none.
bool IsListedUpTo(const ProgressionManager::Segments& segments, int index, const Text& mapId, Ref<WorldIapPack> pack) {
  // The second bound matters for EverySegment, which lies far beyond the list. A negative index
  // lists nothing.
  for (int i = 0; i <= index && i < segments.Count(); ++i) {
    if (mapId && segments[i]->GetLockedScenes().Contains(mapId)) return true;
    // Segments name a pack by its main suffix, so a variant has to be looked up by that and not by
    // its own.
    if (pack && segments[i]->GetLockedIaps().Contains(IapPacks::GetMainSuffix(pack))) return true;
  }
  return false;
}

}  // namespace

ProgressionManager::ProgressionManager() {
  const auto managers = ManagerSystem::Instance();
  managers->GetAppSession()->RegisterAndTriggerOnNewSessionEvent(WhileAlive(this, [this](int) { OnNewSession(); }));
  _purchasedPacksChanged = managers->GetGamePurchaseManager()->OnPurchasedPacksChanged.Add(
      this, &ProgressionManager::CheckIncreaseIndexConditions);
  // Days pass without raising any event, so the conditions are also checked once at the start.
  CheckIncreaseIndexConditions();
}

// Advancing

void ProgressionManager::SceneVisited() {
  // Counts the visits within the current segment only, as IncreaseIndex sets the counter back to
  // 0.
  ++SavedProgression().CurrentSegmentSceneVisits;
  CheckIncreaseIndexConditions();
}

void ProgressionManager::OnNewSession() {
  ++SavedProgression().CurrentSegmentSessionsPlayed;
  CheckIncreaseIndexConditions();
}

void ProgressionManager::IapPurchased(Ref<WorldIapPack> worldIapPack) {
  // Without a price nothing is recorded, neither for the segment conditions nor for the whale
  // conditions.
  const std::optional<float> price = ManagerSystem::Instance()->GetGamePurchaseManager()->FindPrice(worldIapPack);
  if (!price) return;

  ProgressionData& saved = SavedProgression();
  // The time is the key, so a second purchase at the same tick would not be added. If 500 is
  // taken, the loop stores it under 501.
  int64_t ticks = ProgressionNow().GetTicks();
  while (!saved.MoneySpentByTimeOfPurchase.TryAdd(ticks, *price)) ++ticks;  // restored purchases come all at once
  ++saved.IapCountAvailableForSegmentProgressionUse;
  CheckIncreaseIndexConditions();
}

// The whale check comes first because it may set the index to EverySegment, after which IsUnderWay
// is false and there is no next segment to read.
void ProgressionManager::CheckIncreaseIndexConditions() {
  CheckWhaleConditions();
  if (!IsUnderWay()) return;

  ProgressionData& saved = SavedProgression();
  const Segments segments = GetApplicableSegments();
  const int index = saved.CurrentSegmentIndex;
  // IsUnderWay has made sure that index + 1 is within the list. A negative index leads to the
  // first segment.
  const Shared<ProgressionSegment> next = segments[std::max(index + 1, 0)];
  // A needed count of 0 switches a condition off, otherwise it would be met at once.
  const auto isMet = [](int needed, int count) { return needed > 0 && count >= needed; };

  // An advance sets visits, sessions and the start date back, so once this one has advanced, the
  // visits and days tests below find 0 and do not hold.
  if (isMet(next->_additionalSessionsPlayed, saved.CurrentSegmentSessionsPlayed)) IncreaseIndex();
  if (isMet(next->_additionalSceneVisits, saved.CurrentSegmentSceneVisits)) IncreaseIndex();
  // A date to come is one of a clock that was ahead.
  const DateTime today = ProgressionNow().GetDate();
  // Without this the days would be negative, and the condition would wait until the calendar had
  // caught up with the wrong date.
  if (GetCurrentSegmentStartDate() > today) saved.CurrentSegmentStartDateTicks = today.GetTicks();
  // Both sides are dates without a time, so calendar days are counted: a start late on the 3rd
  // makes 2 days early on the 5th.
  const int days = (today - GetCurrentSegmentStartDate()).GetDays();
  if (isMet(next->_additionalDaysSinceFirstOpen, days)) IncreaseIndex();
  if (isMet(next->_additionalIapsPurchased, saved.IapCountAvailableForSegmentProgressionUse)) {
    // Purchases are used up, not reset: with 3 bought and 2 needed, 1 is left for the next
    // segment. The subtraction has to come before IncreaseIndex, which checks the conditions again
    // and would count the same purchases twice.
    saved.IapCountAvailableForSegmentProgressionUse -= next->_additionalIapsPurchased;
    IncreaseIndex();
  }
  // A bought map must not stay hidden. The check that IncreaseIndex makes comes here again, so the
  // index climbs until a reached segment lists every bought map or the last segment is reached.
  if (!saved.NewPurchasedMaps.IsEmpty() && !AreMapsAlreadyUnlocked(segments, saved.NewPurchasedMaps.Keys(), index)) {
    IncreaseIndex();
  }
}

void ProgressionManager::IncreaseIndex() {
  ProgressionData& saved = SavedProgression();
  // One more step from the largest int would overflow.
  if (saved.CurrentSegmentIndex == EverySegment) return;

  saved.CurrentSegmentSceneVisits = 0;
  saved.CurrentSegmentSessionsPlayed = 0;
  saved.CurrentSegmentStartDateTicks = ProgressionNow().GetDate().GetTicks();
  ++saved.CurrentSegmentIndex;
  // Runs after the counters are reset and the index has moved, so that it tests the following
  // segment with fresh values. The shop is refreshed afterwards, when the index has settled.
  CheckIncreaseIndexConditions();
  ManagerSystem::Instance()->GetGamePurchaseManager()->TryRefreshIapUi(true);
}

void ProgressionManager::UnlockAll() {
  // The value lies above any list's last index, so players keep everything even if the
  // configuration gains segments.
  SavedProgression().CurrentSegmentIndex = EverySegment;
  ManagerSystem::Instance()->GetGamePurchaseManager()->TryRefreshIapUi(true);
}

void ProgressionManager::CheckWhaleConditions() {
  const ProgressionData& saved = SavedProgression();
  if (!ProgressionGroup().IsSlowProgression() || saved.CurrentSegmentIndex == EverySegment) return;
  const ProgressionSegmentsConfiguration::WhaleConditions& whale = AuthoredProgression()._whaleConditions;

  float spent = 0;
  for (float price : saved.MoneySpentByTimeOfPurchase.Values()) spent += price;
  // The limit is what the listed packs cost in this store, for example 5 + 10 = 15. A pack without
  // a price adds 0.
  float valueLimit = 0;
  for (Ref<WorldIapPack> pack : whale._iapsForValueLimitCalculation) {
    valueLimit += ManagerSystem::Instance()->GetGamePurchaseManager()->FindPrice(pack).value_or(0);
  }

  // One of three is enough: packs bought in all, money spent, or packs bought within a short time.
  // Without any known price the limit is 0, which every sum would reach, hence the test for more
  // than 0.
  if (saved.MoneySpentByTimeOfPurchase.Count() >= whale._lifetimeIapsCount || (valueLimit > 0 && spent >= valueLimit) ||
      CountPurchasedPacksInLimitedTime(whale._shortTimeMinutes) >= whale._shortTimeIapsCount) {
    UnlockAll();
  }
}

int ProgressionManager::CountPurchasedPacksInLimitedTime(int64_t minutes) const {
  int count = 0;
  for (int64_t ticks : SavedProgression().MoneySpentByTimeOfPurchase.Keys()) {
    // With 60 minutes, a purchase of 12:00 counts up to and including 13:00.
    if (DateTime(ticks).AddMinutes(static_cast<double>(minutes)) >= ProgressionNow()) ++count;
  }
  return count;
}

DateTime ProgressionManager::GetCurrentSegmentStartDate() const {
  // Before the first advance no date is saved, and the segment counts from the day the app was
  // first started.
  if (const std::optional<int64_t> ticks = SavedProgression().CurrentSegmentStartDateTicks) return DateTime(*ticks);
  return ManagerSystem::Instance()->GetAppTiming()->GetFirstStartTime().ToLocalTime().GetDate();
}

// Hiding

ProgressionManager::Segments ProgressionManager::GetApplicableSegments() const {
  if (ProgressionGroup().IsSlowProgression()) return AuthoredProgression()._groupB;
  if (ProgressionGroup().IsFastProgression()) return AuthoredProgression()._groupC;
  return nullptr;
}

bool ProgressionManager::IsUnderWay() const {
  // With four segments, indexes up to 2 are under way and 3 is not. From then on nothing is
  // hidden, not even a map that no segment lists.
  const Segments segments = GetApplicableSegments();
  return !segments.IsNullOrEmpty() && SavedProgression().CurrentSegmentIndex < segments.Count() - 1;
}

bool ProgressionManager::IsEverythingShown() {
  return ManagerSystem::Instance()->GetGameSubscriptionManager()->IsSubscriptionActive();
}

bool ProgressionManager::IsMapHiddenByProgression(const Text& mapId) const {
  // The id must be present, as it is dereferenced.
  return IsUnderWay() && !IsEverythingShown() && !WasMapEntered(*mapId) &&
         !AreMapsAlreadyUnlocked(GetApplicableSegments(), {*mapId}, SavedProgression().CurrentSegmentIndex);
}

bool ProgressionManager::IsIapHiddenByProgression(Ref<WorldIapPack> worldIapPack) const {
  // One entered map is enough to keep its whole pack visible. No pack at all counts as not hidden.
  return worldIapPack && IsUnderWay() && !IsEverythingShown() &&
         !CollectionExtensions::Contains(IapPacks::GetMapIds(worldIapPack), WasMapEntered) &&
         !IsListedUpTo(GetApplicableSegments(), SavedProgression().CurrentSegmentIndex, nullptr, worldIapPack);
}

bool ProgressionManager::IsCharacterSelectorBuildingHidden() const {
  // Independent of IsUnderWay. With a configured index of 2 the building is hidden at 1 and shown
  // from 2 on.
  int shownFrom = 0;
  if (ProgressionGroup().IsSlowProgression()) shownFrom = AuthoredProgression()._groupBCharacterSelectorSegmentIndex;
  if (ProgressionGroup().IsFastProgression()) shownFrom = AuthoredProgression()._groupCCharacterSelectorSegmentIndex;
  return SavedProgression().CurrentSegmentIndex < shownFrom && !IsEverythingShown();
}

bool ProgressionManager::AreMapsAlreadyUnlocked(const Segments& segments, const List<std::string>& maps, int index) {
  // A map counts if it is listed itself or through the pack that unlocks it. An empty list gives
  // true, so callers test for emptiness first where it matters.
  for (const std::string& mapId : maps) {
    if (!IsListedUpTo(segments, index, mapId, IapPacks::FindUnlockingPack(mapId))) return false;
  }
  return true;
}

// Announcing

void ProgressionManager::CheckNewUnlockedMaps() {
  const Segments segments = GetApplicableSegments();
  if (segments.IsNullOrEmpty()) return;

  // Capped to the last segment, since EverySegment would index far outside the list.
  const int reached = std::min(SavedProgression().CurrentSegmentIndex, segments.Count() - 1);
  int& processed = SavedProgression().LastProcessedUnlockedMapsSegmentIndex;
  // Has to be read before processed moves on below, because it asks about the segments announced
  // earlier.
  _canPlayProgressionBuildingsAnimation = !AreAllNewUnlockedMapsInPreviousSegment(segments, processed);

  if (!ManagerSystem::Instance()->GetFtueManager()->IsWorldMapTutorialComplete() || IsEverythingShown()) {
    processed = reached;  // nothing to announce: the first tour shows these maps, or they were visible before
    return;
  }
  if (processed >= reached) return;
  // With 1 processed and 3 reached, this handles 3 and then 2. The test against 0 covers a
  // negative processed index.
  for (int i = reached; i > processed && i >= 0; --i) UnlockMapsForSegment(*segments[i]);
  processed = reached;
  Current::SaveUserData();
}

void ProgressionManager::UnlockMapsForSegment(const ProgressionSegment& segment) {
  const auto unlockNewMap = [](const std::string& mapId) {
    if (WasMapEntered(mapId)) return;
    SavedProgression().NewUnlockedMapsToAnimate.Set(mapId, true);
    Current::UserData()->NewBadgeIds.Set(mapId, true);
  };
  for (const Text& mapId : segment.GetLockedScenes()) unlockNewMap(*mapId);
  // Packs are announced through their maps, as badges and animations are kept by map id.
  for (const Text& suffix : segment.GetLockedIaps()) {
    for (const std::string& mapId : IapPacks::GetMapIds(IapPacks::FindBySuffix(suffix))) unlockNewMap(mapId);
  }
}

bool ProgressionManager::AreAllNewUnlockedMapsInPreviousSegment(const Segments& segments, int index) {
  const auto savedGames = Current::UserData()->SavedGamePerMap;
  List<std::string> unvisited = SavedProgression().NewPurchasedMaps.Keys();
  // Bought maps without a saved game remain. If there are no saved games at all, every bought map
  // remains.
  unvisited.RemoveAll([&](const std::string& mapId) { return savedGames && savedGames.ContainsKey(mapId); });
  // True only when there is such a map and all of them were in segments already processed, in
  // which case the caller turns the animation off.
  return !unvisited.IsEmpty() && AreMapsAlreadyUnlocked(segments, unvisited, index);
}

}  // namespace Corvane::World
