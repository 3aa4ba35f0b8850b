#pragma once

#include "engine/assets/Asset.h"
#include "game/serialization/GameWallOffers.h"

namespace Corvane::Enterprise {

/// A small game inside the application that the wall can lead to.
class MiniGame : public Asset {
 public:
  Text id;
  Text localizedName;

  FIELDS(Asset, id, localizedName)
};

/// Its tile on the wall.
struct GameWallMiniGame : GameWallOffer {
  Ref<MiniGame> Game;
  MiniGameProperties RuntimeProperties;

  explicit GameWallMiniGame(Ref<MiniGame> game) : Game(game) {}

  Text GetId() const override { return Game->id; }
  Text GetName() const override { return Game->localizedName; }
  GameWallOfferType GetOfferType() const override { return GameWallOfferType::MINI_GAME; }
};

/// All mini-games of an application.
class MiniGameGroup : public Asset {
 public:
  List<Ref<MiniGame>> MiniGameList;

  /// New tiles each time.
  List<Shared<GameWallOffer>> GetMiniGameList() const;
  /// Throws for a missing entry, and for an id that comes twice.
  void Loaded() override;

  FIELDS(Asset, MiniGameList)
};

}  // namespace Corvane::Enterprise
