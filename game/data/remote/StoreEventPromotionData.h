#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The promoted event for which the store opened the game.
struct StoreEventPromotionData {
  Text _eventId;

  template <class Json>
  void Members(Json& json) {
    json("event-id", _eventId);
  }
};

}  // namespace Corvane::World
