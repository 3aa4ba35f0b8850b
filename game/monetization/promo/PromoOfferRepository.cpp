/*
 * Rebuilds the wall from scratch on each call. The offers that can be shown are sorted into one
 * queue per type, and the layout units then fill their positions from those queues by their plans.
 * An offer taken from a queue is gone for later units, so the order of the units matters. Without
 * a layout the wall is just the mini-games and the hub.
 */
#include "game/monetization/promo/PromoOfferRepository.h"

#include <algorithm>

namespace Corvane::Enterprise {

void PromoOfferRepository::RegenerateGameWallOffers() {
  _gameWallOffers.Clear();
  const Shared<GameWallBEConfig> configuration = _sources.Configuration;
  if (!configuration || configuration->GameWallLayoutUnits.IsNullOrEmpty()) {
    _gameWallOffers.AddRange(_sources.MiniGameOffers);
    if (_sources.HubOfferActive) _gameWallOffers.Add(MakeShared<GameWallHub>());
    return;
  }

  Queues queues = MakeQueues();
  for (const auto type : {GameWallOfferType::REWARD, GameWallOfferType::VIDEO_GALLERY}) {
    // A type has a queue only if something was put in it, so a disabled reward or gallery never
    // enters a plan.
    if (queues.contains(type)) InsertOfferIntoPriorityPlan(type);
  }
  const int hubPosition = FindHubPosition(queues);

  for (auto unit : configuration->GameWallLayoutUnits) {
    for (int position = 0; unit && position < unit->MaxPositions; ++position) {
      // The hub stays in its queue here, but can't be taken twice: a position of 0 or more means
      // that no plan names it.
      const bool isHub = _gameWallOffers.Count() == hubPosition;
      const auto offer = isHub ? queues[GameWallOfferType::HUB].front() : TakeNextByPlan(*unit, queues);
      if (!offer) break;
      _gameWallOffers.Add(offer);
    }
  }
}

PromoOfferRepository::Queues PromoOfferRepository::MakeQueues() const {
  using enum GameWallOfferType;
  const GameWallBEConfig& configuration = *_sources.Configuration;

  Queues queues;
  if (configuration.VideoGalleryEnabled) queues[VIDEO_GALLERY].push_back(MakeShared<GameWallOfferVideoGallery>());
  if (configuration.RewardEnabled)
    queues[REWARD].push_back(MakeShared<GameWallOfferReward>(configuration.RewardAmount));
  if (_sources.HubOfferActive) queues[HUB].push_back(MakeShared<GameWallHub>());
  for (auto offer : _sources.MiniGameOffers) queues[MINI_GAME].push_back(offer);
  for (auto offer : _sources.AdOffers) queues[AD].push_back(offer);

  if (configuration.GameWallAppOffers) {
    for (auto offer : configuration.GameWallAppOffers) {
      if (offer && offer->IsIconReady && offer->IsAppInstalled()) queues[APP].push_back(offer);
    }
  }
  if (configuration.GameWallCrossPromoOffers) {
    for (auto offer : configuration.GameWallCrossPromoOffers) {
      // An installed application is offered for opening among the APP tiles instead of being
      // promoted.
      if (offer && offer->IsIconReady) queues[offer->IsAppInstalled() ? APP : CP].push_back(offer);
    }
  }
  return queues;
}

/// The server's plans don't know the reward and the gallery: they go before the first mini-games.
void PromoOfferRepository::InsertOfferIntoPriorityPlan(GameWallOfferType type) const {
  const Shared<GameWallLayoutUnit> unit = FindFirstUnitWith(GameWallOfferType::MINI_GAME);
  if (!unit) return;
  List<Text> plan = unit->PriorityPlansData.Clone();
  // Called for the reward first and then the gallery, CP, MINI_GAME becomes CP, REWARD,
  // VIDEO_GALLERY, MINI_GAME.
  plan.Insert(plan.IndexOf(ToString(GameWallOfferType::MINI_GAME)), ToString(type));
  unit->PriorityPlansData = plan;
}

int PromoOfferRepository::FindHubPosition(const Queues& queues) const {
  if (!_sources.HubOfferActive || FindFirstUnitWith(GameWallOfferType::HUB)) return -1;

  int others = 0;
  for (const auto& [type, queue] : queues) others += type == GameWallOfferType::HUB ? 0 : std::ssize(queue);
  // Keeps the hub from waiting for a position that the other offers can't reach: with one other
  // offer and no set index, min(1, 2) puts it second.
  return std::min(others, _sources.HubSlotIndex < 0 ? 2 : _sources.HubSlotIndex);
}

Shared<GameWallLayoutUnit> PromoOfferRepository::FindFirstUnitWith(GameWallOfferType type) const {
  for (auto unit : _sources.Configuration->GameWallLayoutUnits) {
    if (unit && unit->PriorityPlansData && unit->PriorityPlansData.Contains(ToString(type))) return unit;
  }
  return nullptr;
}

Shared<GameWallOffer> PromoOfferRepository::TakeNextByPlan(const GameWallLayoutUnit& unit, Queues& queues) {
  if (!unit.PriorityPlansData) return nullptr;
  // The plan is a ranking, read from its top for each position. With CP, MINI_GAME, one CP offer
  // and three mini-games, three positions get the CP offer and two mini-games. Names without a
  // queued offer are passed over.
  for (const Text& name : unit.PriorityPlansData) {
    for (auto& [type, queue] : queues) {
      if (queue.empty() || name != Text(ToString(type))) continue;
      const Shared<GameWallOffer> offer = queue.front();
      queue.pop_front();
      return offer;
    }
  }
  return nullptr;
}

}  // namespace Corvane::Enterprise
