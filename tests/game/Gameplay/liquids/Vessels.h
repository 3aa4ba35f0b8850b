/*
 * Lets the liquid tests read the parts of a prop as plain strings and flags, found by their path.
 * The part must exist, since the result of the search is used unchecked.
 */
#pragma once

#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/liquids/LiquidComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/props/LiquidCatalog.h"
#include "tests/support/PlayRoom.h"

namespace Testing {

inline std::string LiquidIn(Prop prop, std::string_view path = "Spout") {
  const Ref<LiquidCatalogEntry> liquid = PartOf<LiquidComponent>(prop, path)->GetCurrentLiquid();
  return liquid ? liquid->GetId().ToString() : "nothing";
}

// Cuts off the alpha, so "#F7F4EF80" gives "#F7F4EF".
inline std::string ColorOf(Prop prop, std::string_view path) {
  return PartOf<SpriteRenderer>(prop, path)->GetColor().ToString().substr(0, 7);
}

inline std::string StateOf(Prop prop, std::string_view path) {
  return PartOf<StateMachineComponent>(prop, path)->GetCurrentStateName();
}

inline bool Shows(Prop prop, std::string_view path) { return prop->GetTransform()->Find(path)->GetOwner()->IsActive(); }

// Changes the first occurrence; text that isn't there ends the test.
inline void Replace(std::string& saved, std::string_view from, std::string_view to) {
  REQUIRE(saved.find(from) != std::string::npos);
  saved.replace(saved.find(from), from.size(), to);
}

}  // namespace Testing
