#pragma once

#include "engine/assets/Asset.h"
#include "engine/math/Color.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Sprite;
}

namespace Corvane::World {

/// How the world map looks in one season.
class WorldMapSeasonConfig : public Asset {
 public:
  Color CloudsColor{1, 1, 1, 0.8f};
  List<Ref<Sprite>> SeasonalSprites;

  /// By the local calendar.
  bool IsNow() const;

 private:
  int _firstMonth = 1;
  int _lastMonth = 12;  // an earlier one than the first lies in the next year

  FIELDS(Asset, CloudsColor, SeasonalSprites, _firstMonth, _lastMonth)
};

}  // namespace Corvane::World
