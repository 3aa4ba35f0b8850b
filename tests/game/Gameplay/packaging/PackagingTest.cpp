/*
 * Follows toys into parcels and out again, on the wrapping machine and in props that bring their
 * own content. Most tests act in the middle of an animation: they tap, carry or save before a wait
 * has let it finish, then check that exactly one toy is left and that it can be used. A save is
 * taken as a string and reopened later, which sets the room back to that moment. Props are looked
 * up again after reopening, since the room is built anew.
 */
#include "game/Gameplay/packaging/PackingComponent.h"
#include "tests/support/PlayRoom.h"

namespace Testing::PackagingTest {

/// A wrapping machine at x = 2.
struct Shop : PlayRoom {
  static constexpr Vector2 AboveBelt{2, -1.5f};

  Shop() { Put("WrappingMachine", {2, 0}); }

  // Looks the machine up on each call, so it works after reopening too. It takes the last child,
  // so something has to be on the belt.
  Prop GetWhatIsOnBelt() const { return Find("WrappingMachine")->GetChildren().Last(); }
  // Both are needed: a toy inside a parcel is inactive, and one that is being wrapped can't be
  // moved.
  static bool IsOut(Prop toy) {
    return toy->GetOwner()->IsActiveInHierarchy() && toy->GetMovableComponent()->IsEnabled();
  }
};

TEST("a toy that is saved while it is being wrapped comes out of its parcel after the next visit") {
  Shop shop;
  shop.Lift(shop.Carry(shop.Put("Teddy", {-3, 0}), Shop::AboveBelt));
  // Half a second is in the middle of the wrapping: the toy already belongs to the parcel, but the
  // parcel can't be moved yet, and a tap doesn't change that.
  Wait(0.5);
  const Prop wrapping = shop.GetWhatIsOnBelt();
  REQUIRE(shop.Find("Teddy")->GetParentProp() == wrapping);
  shop.Tap(wrapping);
  CHECK(!wrapping->GetMovableComponent()->IsEnabled());

  // Saved in mid-wrapping, while the running room goes on to finish its own parcel. The reopened
  // room starts from the unfinished state and still has to have the toy packed away.
  const std::string saved = shop.Save();
  Wait(1.5);
  CHECK(wrapping->GetMovableComponent()->IsEnabled());
  CHECK(!shop.Find("Teddy")->GetOwner()->IsActiveInHierarchy());

  shop.Reopen(saved);
  const Prop parcel = shop.GetWhatIsOnBelt();
  const Prop teddy = shop.Find("Teddy");
  CHECK(!teddy->GetOwner()->IsActiveInHierarchy());
  shop.Drag(parcel, {-3, 0});
  shop.Tap(parcel);
  // The second tap comes while the parcel is opening and must not bring out a second toy.
  shop.Tap(parcel);
  Wait(1.5);
  CHECK(!parcel);
  CHECK(shop.Count("Teddy") == 1);
  CHECK(Shop::IsOut(teddy));
  CHECK(PlaceOf(teddy).x == doctest::Approx(-3));
  // The toy has to be back at full size, whatever the wrapping did to its scale.
  CHECK(teddy->GetTransform()->GetWorldScale().x == doctest::Approx(1));
}

TEST("a toy comes to rest when its parcel is opened in a hurry") {
  Shop shop;
  shop.Drag(shop.Put("Teddy", {-3, 0}), Shop::AboveBelt);
  Wait(1);
  const Prop parcel = shop.GetWhatIsOnBelt();
  SUBCASE("by a second finger, while it is carried") {
    const int finger = shop.Carry(parcel, {-3, 2});
    Wait(0.3);
    shop.Tap(parcel);
    Wait(1.5);
    shop.Lift(finger);
    shop.Settle();
    // The tap under the carrying finger may or may not have opened the parcel. Either is fine, so
    // it is opened now only if it still exists.
    if (parcel) shop.Tap(parcel);
  }
  SUBCASE("while it falls") {
    shop.Lift(shop.Carry(parcel, {-3, 4}));
    // Tapped right after the finger lets go at a height of 4, with no wait between, so the parcel
    // is still in the air.
    shop.Tap(parcel);
  }
  Wait(2);
  const Prop teddy = shop.Find("Teddy");
  CHECK(Shop::IsOut(teddy));
  CHECK(teddy->GetParentSurface() == shop.Session->GetGroundSurface());
  CHECK(PlaceOf(teddy).x == doctest::Approx(-3));
  CHECK(shop.Session->GetActiveDrags().IsEmpty());
}

TEST("a parcel that is taken as it opens leaves nothing in the air") {
  PlayRoom room;
  const Prop parcel = room.Put("SurpriseParcel");
  room.Tap(parcel);
  // Pressed without a wait after the tap, so the finger takes hold while the parcel is opening and
  // still holds it when it disappears.
  const int finger = room.Press(parcel);
  room.Move(finger, {0, 0});
  room.Move(finger, {0, 2});
  Wait(2);
  room.Lift(finger);
  room.Settle();
  // Just the content is left: the parcel is gone, and the content lies on the ground instead of
  // hanging where the finger was.
  REQUIRE(room.Map->GetChildren().Count() == 1);
  CHECK(room.Map->GetChildren().First()->GetParentSurface() == room.Session->GetGroundSurface());
  CHECK(room.Session->GetActiveDrags().IsEmpty());
}

TEST("a parcel is wrapped in the other paper, and what lies bare on the machine is wrapped at the next visit") {
  Shop shop;
  shop.Drag(shop.Put("BlueParcel", {-3, 0}), Shop::AboveBelt);
  Wait(1);
  CHECK(shop.GetWhatIsOnBelt()->GetId() == "Parcel");
  CHECK(!shop.Find("BlueParcel")->GetOwner()->IsActiveInHierarchy());

  // What is on the belt is asked for again before the second tap, as opening the first parcel
  // changes it.
  shop.Tap(shop.GetWhatIsOnBelt());
  Wait(1.5);
  shop.Tap(shop.GetWhatIsOnBelt());
  Wait(1.5);
  shop.Put("Ball", Shop::AboveBelt);
  // Put doesn't start the machine, so the ball lies there unwrapped until the room is opened
  // again.
  REQUIRE(shop.GetWhatIsOnBelt()->GetId() == "Ball");
  shop.Reopen();
  CHECK(shop.Find("Ball")->GetParentProp()->HasTag<PackingComponent>());
}

TEST("the content comes out when its package says, whole, and once also across a save") {
  struct Row {
    const char* When;
    const char* Timeline;
    bool IsOutAtOnce;
  };
  // AtEnd waits for the half-second timeline, but with no timeline there is nothing to wait for
  // and the content is out at once. The timeline has a duration and no signal, so the OnSignal row
  // checks that the content still comes out when the signal never does.
  for (const Row& row : {Row{"AtStart", R"("#Unwrapping")", true}, Row{"AtEnd", R"("#Unwrapping")", false},
                         Row{"OnSignal", R"("#Unwrapping")", false}, Row{"AtEnd", "null", true}}) {
    // doctest tells cases on one line apart by their names, and AtEnd occurs twice, so the
    // timeline is part of the name.
    SUBCASE((std::string(row.When) + row.Timeline).c_str()) {
      PlayRoom room;
      const Prop box = room.Put(std::string(R"({ "name": "Box",
        "components": [{ "add": true, "is": "TappableEventComponent" },
          { "add": true, "is": "PackagedSpawnedComponent", "triggerComponent": "#:TappableEventComponent",
            "contentPropEntries": ["catalogs/props/ball", "catalogs/props/duck"], "childrenContainer": "#Inside",
            "unparentAt": ")") + row.When +
                                R"(", "unpackingTimeline": )" + row.Timeline + R"( }],
        "children": [{ "add": true, "name": "Inside", "components": [{ "is": "Surface" }] },
          { "add": true, "name": "Unwrapping", "components": [
            { "is": "TimelineDirector", "timelineBinder": { "timelineAsset": { "is": "TimelineAsset", "duration": 0.5 } } }] }] })");
      room.Tap(box);
      CHECK((room.Count("Ball") == 1) == row.IsOutAtOnce);
      const std::string saved = room.Save();
      Wait(1.5);
      CHECK(!box);
      CHECK(room.Map->GetChildren().Count() == 2);

      room.Reopen(saved);
      // After reopening there is either a box that is still packed or a duck that is out. Two
      // would mean content given twice, none that it was lost.
      CHECK(room.Count("Box") + room.Count("Duck") == 1);
    }
  }
}

TEST("a package that is filled at the start of a visit gives its content once, new or restored") {
  for (const int visits : {0, 1, 2}) {
    SUBCASE(std::to_string(visits).c_str()) {
      PlayRoom room;
      room.Put(R"({ "name": "Egg",
        "components": [{ "add": true, "is": "TappableEventComponent" },
          { "add": true, "is": "PackagedSpawnedComponent", "triggerComponent": "#:TappableEventComponent", "spawnAtStart": true,
            "disableContent": true, "contentPropEntries": ["catalogs/props/duck"], "childrenContainer": "#Inside" }],
        "children": [{ "add": true, "name": "Inside", "at": [0, 0.5], "components": [{ "is": "Surface" }] }] })");
      for (int i = 0; i < visits; ++i) room.Reopen();
      // A new egg is empty until the first reopening fills it. The second must not fill it again,
      // so the count stays at 1.
      CHECK(room.Count("Duck") == std::min(visits, 1));
      room.Tap(room.Find("Egg"));
      room.Settle();
      CHECK(room.Count("Egg") == 0);
      REQUIRE(room.Count("Duck") == 1);
      // The content was disabled inside the egg, so it has to be switched on as it comes out, also
      // when it is made only at the tap.
      CHECK(Shop::IsOut(room.Find("Duck")));
      CHECK(IsNear(PlaceOf(room.Find("Duck")), {0, PlayRoom::GroundY}));
    }
  }
}

TEST("a package without its tags is not made, and the toy stays") {
  PlayRoom room;
  const Prop machine = room.Put(R"({ "name": "Wrapper",
    "components": [{ "add": true, "is": "ItemPackagerComponent", "PackingContainer": "#Top",
      "packagedItemContainerEntries": ["catalogs/props/ball"] }],
    "children": [{ "add": true, "name": "Top", "components": [{ "is": "Surface" }] }] })");
  // The ball serves as wrapping here but has no PackingComponent. The two children counted
  // afterwards are the machine and the teddy, so the failed attempt leaves no ball behind.
  CHECK_THROWS_WITH(machine->GetTag<ItemPackagerComponent>()->PackageProp(room.Put("Teddy", {3, 0}), true),
                    "package item missing PackingComponent");
  CHECK(room.Map->GetChildren().Count() == 2);
  CHECK(machine->GetChildren().IsEmpty());
}

}  // namespace Testing::PackagingTest
