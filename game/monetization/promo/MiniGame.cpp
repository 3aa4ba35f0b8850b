/*
 * Turns the authored mini-games into tiles for the wall, and checks the list on loading. The tiles
 * read the id and name of their game without a null check, so they rely on Loaded having refused
 * missing entries.
 */
#include "game/monetization/promo/MiniGame.h"

#include "engine/core/Format.h"

namespace Corvane::Enterprise {

List<Shared<GameWallOffer>> MiniGameGroup::GetMiniGameList() const {
  List<Shared<GameWallOffer>> offers;
  for (auto game : MiniGameList) offers.Add(MakeShared<GameWallMiniGame>(game));
  return offers;
}

void MiniGameGroup::Loaded() {
  List<Text> ids;
  for (auto game : MiniGameList) {
    if (!game) throw NullReferenceError("Mini Game is null");
    if (ids.Contains(game->id)) {
      throw InvalidOperationError(
          Format("Mini Game with id {0} is declared multiple times, expected to be only once", game->id));
    }
    ids.Add(game->id);
  }
}

REGISTER(MiniGame)
REGISTER(MiniGameGroup)

}  // namespace Corvane::Enterprise
