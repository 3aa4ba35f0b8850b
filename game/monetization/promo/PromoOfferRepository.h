#pragma once

#include <deque>
#include <map>

#include "game/serialization/GameWallRecords.h"

namespace Corvane::Enterprise {

/// The tile that opens the video gallery.
struct GameWallOfferVideoGallery : GameWallOffer {
  Text GetId() const override { return "video_gallery"; }
  Text GetName() const override { return "Video Gallery"; }
  GameWallOfferType GetOfferType() const override { return GameWallOfferType::VIDEO_GALLERY; }
};

/// The tile that opens the hub.
struct GameWallHub : GameWallOffer {
  Text GetId() const override { return "hub"; }
  Text GetName() const override { return "Hub"; }
  GameWallOfferType GetOfferType() const override { return GameWallOfferType::HUB; }
};

class IPromoOfferRepository {
 public:
  virtual ~IPromoOfferRepository() = default;

  virtual void RegenerateGameWallOffers() = 0;
};

/// Lays the game wall out by the server's plans.
class PromoOfferRepository : public SharedObject, public IPromoOfferRepository {
 public:
  /// What there is to show.
  struct Sources {
    Shared<GameWallBEConfig> Configuration;  // may be none
    List<Shared<GameWallOffer>> MiniGameOffers;
    List<Shared<GameWallOffer>> AdOffers;
    bool HubOfferActive = false;
    int HubSlotIndex = -1;  // unless a plan places the hub; below 0 it is the third
  };

  explicit PromoOfferRepository(Sources sources) : _sources(std::move(sources)) {}

  ReadOnlyList<Shared<GameWallOffer>> GetGameWallOffers() const { return _gameWallOffers; }
  void RegenerateGameWallOffers() override;

 private:
  using Queue = std::deque<Shared<GameWallOffer>>;
  using Queues = std::map<GameWallOfferType, Queue>;

  Queues MakeQueues() const;
  void InsertOfferIntoPriorityPlan(GameWallOfferType type) const;
  /// -1 for none.
  int FindHubPosition(const Queues& queues) const;
  Shared<GameWallLayoutUnit> FindFirstUnitWith(GameWallOfferType type) const;
  static Shared<GameWallOffer> TakeNextByPlan(const GameWallLayoutUnit& unit, Queues& queues);

  Sources _sources;
  List<Shared<GameWallOffer>> _gameWallOffers;
};

}  // namespace Corvane::Enterprise
