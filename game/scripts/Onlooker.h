#pragma once

#include <bitset>

#include "game/Gameplay/props/PropComponent.h"

namespace Engine {
class Camera;
class RenderTexture;
struct Pixels;
}  // namespace Engine

namespace Corvane::World {

/// How much of a prop a child sees and can take hold of, in points spread all over it.
struct Glimpse {
  int Whole = 0;
  int Beyond = 0;  // no scrolling brings these into the picture
  int Shown = 0;   // nothing covers these of the others
  int Taken = 0;   // and a finger that is put there gets the prop
  int Held = 0;    // of what doesn't stand on the ground: these would show if what it rests on were transparent

  Ref<SceneObject> Taker;  // what got one of the other fingers

  /// A quarter of it. A basket, a bed or a car may hide more, but for what a finger needs.
  bool IsEnough() const { return 4 * Taken >= Whole || (12 * Taken >= Whole && 4 * Held >= Whole); }
};

/// Looks at the props of a place with eyes of its own. It asks nobody where things are or what is before them: it
/// compares small pictures with and without the prop, and puts fingers where they differ.
class Onlooker {
 public:
  explicit Onlooker(Shared<GameplaySession> session);
  ~Onlooker();

  /// Scrolls there.
  Glimpse LookAt(Ref<PropComponent> prop);

 private:
  /// A point for each pixel.
  static constexpr int Side = 36;
  using Points = std::bitset<Side * Side>;

  struct Views {
    Points IsDrawn;    // of the prop alone
    Points IsReached;  // scrolling brings it into the picture; beside the prop too
    Points IsShown;    // and it isn't covered in the place
    Points IsHeld;     // in the picture and the place, without what it rests on
  };

  /// Aims at all that is drawn of it. False when that is nothing.
  bool Aim(Ref<PropComponent> prop);
  Views FilmAll(Ref<PropComponent> prop);
  static Points FindDrawn(const Pixels& alone);
  Points FindReached() const;
  Points FindShown(const Pixels& alone, int layers);
  template <class Test>
  static Points FindPoints(Test test);
  Pixels Film(int layers);
  /// What a finger there would get in the place, or none.
  Ref<SceneObject> FindTaker(Vector2 place) const;

  Shared<GameplaySession> _session;
  Ref<Camera> _camera;
  Ref<RenderTexture> _film;
};

}  // namespace Corvane::World
