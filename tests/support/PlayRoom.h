#pragma once

#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"

namespace Testing {

using Prop = Ref<PropComponent>;

/// An empty room in the real game, with a session, a camera and fingers, for props that a test writes itself:
///
///   PlayRoom room;
///   Prop table = room.Put(R"({ "name": "Table", "from": "test/furniture" })", {2, 0});
///   Prop bell = room.Put(R"({ "name": "Bell", "components": [{ "add": true, "is": "BellComponent" }] })", {-2, 0});
///   room.Drag(bell, {2, 1});
///   CHECK(bell->GetParentProp() == table);
///
/// A prop begins "from" a kind of the content, or one of tests/support/room ("test/toy" when it doesn't say). Its name
/// is its id; "entry" holds its labels. The room is 40 units wide, the camera shows x from -8.5 to 8.5 and y from -4.8
/// to 4.8, and things stand on the ground from y = -3 down to -4. All places are in the world. A test has one room:
/// the rows of a table take a SUBCASE each.
class PlayRoom {
 public:
  static constexpr float GroundY = -3;

  TestGame Game;
  /// Both are new after Reopen.
  Shared<GameplaySession> Session;
  Prop Map;

  explicit PlayRoom(TestGame::Setup setup = {});

  Shared<GameEventBus> GetBus() const { return Session->GetGameEventBus(); }
  Shared<PropLifeTimeUtils> GetLifeTime() const { return Session->GetPropLifeTimeUtils(); }
  Ref<PlayerTouchManager> GetTouchManager() const { return _touchManager; }

  // Props. `what` is JSON text, or the id of a prop that is defined or shipped, or else just a name for a plain toy.

  /// Makes a template and enters it into the catalog, in place of any with that id.
  Prop Define(std::string_view json);
  /// Gives the map two drop-off points, "West" at x = -6 and "East" at x = 6, and reopens it.
  void AddDropOffPoints();
  /// Takes it out of the catalog again.
  void Forget(const std::string& id);
  /// It rests on nothing yet.
  Prop Spawn(std::string_view what, PropSpawnSource source = PropSpawnSource::None);
  /// Spawns it there, puts it down on what is below, and runs a frame.
  Prop Put(std::string_view what, Vector2 place = {}, PropSpawnSource source = PropSpawnSource::None);
  /// The oldest with that id which is in the room and not despawning, or none.
  Prop Find(std::string_view id) const;
  int Count(std::string_view id) const { return FindAll(id).Count(); }
  List<Prop> FindAll(std::string_view id) const;

  // Fingers. Each step takes a frame.

  int Press(Vector2 place);
  /// In the middle of its collider.
  int Press(Prop prop) { return Press(GetMiddle(prop)); }
  void Move(int finger, Vector2 place);
  void Lift(int finger);
  void Tap(Vector2 place) { Lift(Press(place)); }
  void Tap(Prop prop) { Lift(Press(prop)); }
  /// Lifts it, and holds it with its origin at that place. Answers the finger.
  int Carry(Prop prop, Vector2 place);
  /// The finger takes what it carries on to that place.
  void CarryOn(int finger, Prop prop, Vector2 place);
  /// Carries it there, lets go, and settles.
  void Drag(Prop prop, Vector2 place);
  /// Waits until all that was dropped has landed and bounced.
  void Settle() { Wait(1); }

  // Saving

  /// The map's record as JSON, after all drags are ended.
  std::string Save();
  /// Leaves, and comes back to a new session with what was saved.
  void Reopen() { Reopen(Save()); }
  void Reopen(const std::string& saved);

 private:
  Ref<PropCatalogEntry> GetEntry(std::string_view what);
  void ChangeCatalog(const Text& leavingId, Ref<PropCatalogEntry> newEntry);
  void BeginSession();
  void InitMap();
  static Vector2 GetMiddle(Prop prop);

  Ref<Camera> _camera;
  Ref<PlayerTouchManager> _touchManager;
  List<Prop> _templates;
};

/// A component of the object at that path below the prop's.
template <class T>
Ref<T> PartOf(Prop prop, std::string_view path = "") {
  return prop->GetTransform()->Find(path)->template RequireComponent<T>();
}

/// The name of the state that its machine is in.
std::string StateOf(Prop prop);

inline Vector2 PlaceOf(Prop prop) { return prop->GetTransform()->GetPosition(); }

/// Within a hundredth of a unit: `CHECK(IsNear(PlaceOf(ball), {2, -3}))`.
bool IsNear(Vector2 place, Vector2 expected);

}  // namespace Testing
