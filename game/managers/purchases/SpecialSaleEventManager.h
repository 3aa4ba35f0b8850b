#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class IapShopSpecialSaleListingCategory;
class WorldIapPack;
struct SpecialSaleEventConfiguration;

/// Keeps the sales that are running, and their countdowns: the offer of the first day, that of the sixth, and those
/// that the remote configuration schedules. It writes end, remaining time and packs into the authored definitions.
class SpecialSaleEventManager : public SharedObject {
 public:
  using Definition = Ref<IapShopSpecialSaleListingCategory>;

  /// Of game time.
  static constexpr float TimerUpdateIntervalSeconds = 10;

  /// Raised after the countdowns were computed.
  Event<> UpdateDurationTimersAction;

  SpecialSaleEventManager();

  void OnUpdate();
  /// A sale is seen to start only here: after a new configuration, at the end of another, or when the rotation asks.
  void RefreshCurrentActiveEvents();
  /// Computes the countdowns. A sale that has ended leaves the list, and the shop is refreshed.
  void TryTriggerUpdateDurationTimersAction();

  /// The welcome or hesitant players' offer first. A refresh makes another list.
  ReadOnlyList<Definition> GetCurrentActiveEvents() const { return _currentActiveEvents; }
  bool TryGetActiveEventById(const Text& eventId, Definition& definition) const;
  /// The cheapest variant of the pack's offer in any sale; of equal ones the first.
  bool TryGetCheapestActiveEventDiscountForPack(Ref<WorldIapPack> worldIapPack, Ref<WorldIapPack>& discountedPack,
                                                Text& relatedSpecialSaleEventId) const;
  /// In whole per cent, among the packs that can still be bought.
  float GetMaxDiscountPercentage(Definition specialSaleEventDefinition) const;

  bool HasEventStarted(const Shared<SpecialSaleEventConfiguration>& configuration) const;
  bool IsEventExpired(const Shared<SpecialSaleEventConfiguration>& configuration) const;
  bool TryFindEventDefinition(const Shared<SpecialSaleEventConfiguration>& configuration, Definition& definition) const;
  bool TryGetWelcomeOrHesitantPlayersOffer(Definition& offer) const;

  void DebugIncrementMockedTimeDelta(TimeSpan delta) { _mockedTimeDelta += delta; }

 private:
  /// Unix milliseconds, with the developer's shift.
  int64_t GetNowMillis() const;
  void RebuildList();
  void AddRemoteEvent(const Shared<SpecialSaleEventConfiguration>& configuration);
  /// False when a sale has ended.
  bool UpdateCountdowns();
  void RaiseUpdateDurationTimersAction();

  List<Definition> _currentActiveEvents;
  List<Text> _reportedEventIds;
  double _lastUpdateTime = 0;
  TimeSpan _mockedTimeDelta;
  bool _isRaising = false;
};

}  // namespace Corvane::World
