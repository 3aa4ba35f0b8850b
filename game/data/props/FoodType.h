#pragma once

#include "engine/core/Enum.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// What a food does to whoever eats it.
ENUM(FoodType, Normal, Spicy, Potion1, Potion2, Potion3, Potion4, Potion5, Potion6, Potion7);

/// What a liquid does to whoever drinks it.
ENUM(FoodTaste, Normal, Spicy, Potion1, Potion2, Potion3, Potion4, Potion5, Potion6, Potion7);

}  // namespace Corvane::World
