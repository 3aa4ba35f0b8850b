#pragma once

#include <string>
#include <vector>

#include "engine/math/Bounds.h"
#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

struct Glimpse;
class GameplayState;

/// What the scripts share that let things and people go in the place in front, and look where they come to rest.
struct LettingGo {
  struct Dropped {
    Ref<PropComponent> Prop;
    Vector2 From;
    Vector3 Position;
  };

  /// Until nothing covers the place and keeps fingers from it. An ad ends by itself, a question is closed.
  static void WaitUntilFree();
  /// Goes back there when a door has led elsewhere.
  static void StayIn(const std::string& place);
  static Ref<GameplayState> GetLocation();
  static Shared<GameplaySession> GetSession();
  static Bounds GetRoom();

  /// Of a character it makes a second one with a copy of the record, so that the saved one stays as it is.
  static Ref<PropComponent> Make(const std::string& id);
  static void WaitUntilAllRest(std::vector<Dropped>& dropped);
  /// What is eaten or put away is gone, and a lock may shut a part of the place.
  static bool IsThere(const Dropped& one);
  static void Despawn(const std::vector<Dropped>& dropped);

  static std::string Describe(const Glimpse& glimpse);
};

}  // namespace Corvane::World
