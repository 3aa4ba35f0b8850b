/*
 * Works out which sales run now and writes their end and remaining time into definitions that
 * belong to the shared catalog. RebuildList starts from an empty list, puts the local offer first
 * and then adds the remote events that pass the time test. OnUpdate recomputes the countdowns at
 * intervals; one that has run out leads to a rebuild and a shop refresh before the handlers are
 * told. Lookups by id and for a discounted pack read the list as last built, so a sale that has
 * started since is unknown to them.
 */
#include "game/managers/purchases/SpecialSaleEventManager.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapShopListingCategoryConfig.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/log/CvLog.h"
#include "game/managers/Current.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/purchases/Prices.h"
#include "game/platform/timing/AppTiming.h"

namespace Corvane::World {
namespace {

using SaleDefinition = SpecialSaleEventManager::Definition;

Ref<IapShopListingCategoryConfig> GetAuthoredSales() {
  return CatalogIndex::Instance()->GetIapShopListingCategoryConfig();
}

/// Without the entries that name no pack.
List<Ref<WorldIapPack>> GetPacksOfSale(SaleDefinition sale) {
  List<Ref<WorldIapPack>> packs;
  for (Shared<IapListingEntry> entry : PresentItems(sale->GetIapListingEntries())) {
    if (const Ref<WorldIapPack> pack = IapPacks::FindBySuffix(entry->_iapSuffix)) packs.Add(pack);
  }
  return packs;
}

// An id that tests false matches nothing, not even a sale with an equally empty id. The first
// match wins.
SaleDefinition FindSale(const ReadOnlyList<SaleDefinition>& sales, const Text& id) {
  for (SaleDefinition sale : sales) {
    if (id && sale->GetId() == id) return sale;
  }
  return nullptr;
}

}  // namespace

SpecialSaleEventManager::SpecialSaleEventManager() {
  // The callback ignores its argument: RebuildList reads the configuration afresh through Current.
  ManagerSystem::Instance()->GetGameBackendConfigurationManager()->RegisterAndTriggerBackendConfigurationChanged(
      this, [this](const auto&) { RefreshCurrentActiveEvents(); });
}

// Starts, ends and countdowns are all compared with this one value, so the shift moves them
// together.
int64_t SpecialSaleEventManager::GetNowMillis() const {
  return (Clock::GetUtcNow() + _mockedTimeDelta).ToUnixMilliseconds();
}

void SpecialSaleEventManager::OnUpdate() {
  if (Clock::GetTime() - _lastUpdateTime <= TimerUpdateIntervalSeconds) return;
  // Noted before the work, so that an update that throws isn't tried again in the next frame but
  // after another interval.
  _lastUpdateTime = Clock::GetTime();
  TryTriggerUpdateDurationTimersAction();
}

// Which sales run

void SpecialSaleEventManager::RefreshCurrentActiveEvents() {
  RebuildList();
  // Silent when no sale is left, unlike TryTriggerUpdateDurationTimersAction, which raises in any
  // case.
  if (!_currentActiveEvents.IsEmpty()) RaiseUpdateDurationTimersAction();
}

void SpecialSaleEventManager::RebuildList() {
  // The definitions outlive the list, so a sale that drops out would go on showing its old
  // countdown if it weren't cleared here.
  for (Definition sale : std::exchange(_currentActiveEvents, {})) sale->SetCurrentRemainingTimeSpan(std::nullopt);
  // Players in the price test get no sales at all. The return comes after the clearing, so that a
  // list from before is gone too.
  if (Current::UserData()->IapPricesTestData->IsPartOfIapPricesAbTest()) return;

  Definition offer;
  if (TryGetWelcomeOrHesitantPlayersOffer(offer)) _currentActiveEvents.Add(offer);
  for (auto configuration : PresentItems(Current::LiveOps()->_specialSaleEventConfiguration)) {
    // The start belongs to the sale and the end doesn't: one from 1000 to 2000 runs at 1000 and at
    // 1999, but not at 2000.
    if (HasEventStarted(configuration) && !IsEventExpired(configuration)) AddRemoteEvent(configuration);
  }
  // Gives the new sales their remaining time at once. The result can be ignored, as one that ends
  // in this very moment is found by the next update.
  UpdateCountdowns();
}

void SpecialSaleEventManager::AddRemoteEvent(const Shared<SpecialSaleEventConfiguration>& configuration) {
  Definition sale;
  // If two configurations name the same sale, the first one keeps it, and the second changes
  // neither its packs nor its end.
  if (!TryFindEventDefinition(configuration, sale) || _currentActiveEvents.Contains(sale)) return;

  if (sale->TrySetIapListingEntries(PresentItems(configuration->_iapListingEntries))) {
    sale->SetEndTimeMillis(configuration->_endTimeMillis);
    _currentActiveEvents.Add(sale);
  } else if (!_reportedEventIds.Contains(sale->GetId())) {
    // The list is rebuilt again and again, so each id is remembered and reported once in the life
    // of this manager.
    _reportedEventIds.Add(sale->GetId());
    CvLog::Report.NotifyException(InvalidOperationError(
        Format("Cannot set the IapListingEntries for {0} which has Iap Pack List defined locally", sale->GetId())));
  }
}

// Picks one of two windows that are counted from the first start and can't overlap. After a first
// start on Monday at noon, the welcome offer runs until Tuesday noon, and the other from Saturday
// noon to Sunday noon. Offer is null whenever the result is false.
bool SpecialSaleEventManager::TryGetWelcomeOrHesitantPlayersOffer(Definition& offer) const {
  const DateTime firstStart = ManagerSystem::Instance()->GetAppTiming()->GetFirstStartTime();
  const auto afterDays = [&](int days) { return firstStart.AddDays(days).ToUnixMilliseconds(); };
  const int64_t now = GetNowMillis();
  const auto enabled = Current::Section(&ConfigQ::_welcomeAndHesitantOfferConfiguration);

  // The date may have been ahead at the first start, and been set right since.
  const bool isWelcome = enabled->_welcomeOfferEnabled && now >= afterDays(0) && now < afterDays(1);
  const bool isHesitant = enabled->_hesitantPlayersOfferEnabled && now > afterDays(5) && now < afterDays(6);
  offer = nullptr;
  if (!isWelcome && !isHesitant) return false;

  const Definition sale =
      isWelcome ? GetAuthoredSales()->GetWelcomeOffer() : GetAuthoredSales()->GetHesitantPlayersOffer();
  const List<Ref<WorldIapPack>> packs = GetPacksOfSale(sale);
  // Only the first pack decides whether the player already has the offer; the others aren't looked
  // at.
  if (packs.IsEmpty() || IapPacks::IsOwnedOrBought(packs.First())) return false;

  // The end is that of the window itself, so the countdown reaches zero just when the test above
  // turns false.
  sale->SetEndTimeMillis(afterDays(isWelcome ? 1 : 6));
  offer = sale;
  return true;
}

bool SpecialSaleEventManager::HasEventStarted(const Shared<SpecialSaleEventConfiguration>& configuration) const {
  return configuration->_startTimeMillis <= GetNowMillis();
}

bool SpecialSaleEventManager::IsEventExpired(const Shared<SpecialSaleEventConfiguration>& configuration) const {
  return configuration->_endTimeMillis <= GetNowMillis();
}

bool SpecialSaleEventManager::TryFindEventDefinition(const Shared<SpecialSaleEventConfiguration>& configuration,
                                                     Definition& definition) const {
  // A missing configuration yields a null id, for which FindSale returns null.
  const Text id = configuration ? configuration->_eventId : nullptr;
  definition = FindSale(GetAuthoredSales()->GetSpecialSaleEventListingCategories(), id);
  return definition != nullptr;
}

bool SpecialSaleEventManager::TryGetActiveEventById(const Text& eventId, Definition& definition) const {
  definition = FindSale(_currentActiveEvents, eventId);
  return definition != nullptr;
}

// Countdowns

void SpecialSaleEventManager::TryTriggerUpdateDurationTimersAction() {
  // A rebuild drops the sale that has ended and may bring in one that has started meanwhile. An
  // empty list counts as running, so it causes no rebuild here.
  if (!UpdateCountdowns()) {
    RebuildList();
    ManagerSystem::Instance()->GetGamePurchaseManager()->TryRefreshIapUi(true);
  }
  RaiseUpdateDurationTimersAction();
}

bool SpecialSaleEventManager::UpdateCountdowns() {
  bool areAllRunning = true;
  for (Definition sale : _currentActiveEvents) {
    // An end at 5000 seen at 2000 leaves 3 seconds. At 5000 nothing is left and the sale has
    // ended, which agrees with IsEventExpired, so the rebuild leaves it out.
    const auto remaining = TimeSpan::FromMilliseconds(static_cast<double>(sale->GetEndTimeMillis()) - GetNowMillis());
    const bool isRunning = remaining > TimeSpan::Zero();
    sale->SetCurrentRemainingTimeSpan(isRunning ? std::optional(remaining) : std::nullopt);
    // The loop goes on after an ended sale, since the others need their new remaining time as
    // well.
    areAllRunning &= isRunning;
  }
  return areAllRunning;
}

void SpecialSaleEventManager::RaiseUpdateDurationTimersAction() {
  // A handler may ask the rotation, which refreshes the sales.
  if (std::exchange(_isRaising, true)) return;
  // The flag is reset by a plain statement, so this call has to return before handlers can be told
  // again.
  UpdateDurationTimersAction.RaiseThrough(Barrier);
  _isRaising = false;
}

// Discounts

bool SpecialSaleEventManager::TryGetCheapestActiveEventDiscountForPack(Ref<WorldIapPack> worldIapPack,
                                                                       Ref<WorldIapPack>& discountedPack,
                                                                       Text& relatedSpecialSaleEventId) const {
  discountedPack = nullptr;
  relatedSpecialSaleEventId = nullptr;
  const Shared<GamePurchaseManager> purchases = ManagerSystem::Instance()->GetGamePurchaseManager();
  for (Definition sale : _currentActiveEvents) {
    for (Ref<WorldIapPack> pack : GetPacksOfSale(sale)) {
      // One that the store doesn't sell would take the regular pack off the shelves.
      if (!purchases->DoIapPacksBelongTogether(worldIapPack, pack) || !purchases->FindPrice(pack)) continue;
      // Both packs have a price by now. Of candidates at 4, 3 and 3, the second replaces the
      // first, and the third, being no cheaper, changes nothing.
      if (discountedPack && !purchases->IsSecondPackCheaper(discountedPack, pack)) continue;
      discountedPack = pack;
      // Set together with the pack, so that the id names the sale which that pack came from.
      relatedSpecialSaleEventId = sale->GetId();
    }
  }
  return discountedPack != nullptr;
}

float SpecialSaleEventManager::GetMaxDiscountPercentage(Definition specialSaleEventDefinition) const {
  const Shared<GamePurchaseManager> purchases = ManagerSystem::Instance()->GetGamePurchaseManager();
  int largest = 0;
  for (Ref<WorldIapPack> pack : GetPacksOfSale(specialSaleEventDefinition)) {
    if (IapPacks::IsOwned(pack) || !purchases->CanShowBundleMainIap(pack->_iapOfferLocalData->_mainPack)) continue;
    // A pack counts only if the store knows both prices; a missing one must not pass for a price
    // of zero. Discounts of 20 and 35 give 35, and without a usable pack the result is 0.
    const std::optional<float> full = purchases->FindPrice(pack->GetFullPricePack());
    const std::optional<float> sale = purchases->FindPrice(pack);
    if (full && sale) largest = std::max(largest, Prices::GetDiscountPercentage(*full, *sale));
  }
  return static_cast<float>(largest);
}

}  // namespace Corvane::World
