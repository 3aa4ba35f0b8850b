/*
 * Tests the workshop's belt, wish post, train and sleigh by letting time run and comparing
 * positions with what speeds and durations demand. The belt tests mostly use a belt described here
 * with round numbers, so that a toy's place can be worked out by hand. Its station writes each toy
 * it treats into the belt's Diary, and taking the notes out shows how often a toy was treated
 * since the last look. Another test uses the catalogue's own belt to cover a reopened room.
 */
#include "engine/scene/Transform.h"
#include "game/places/christmas-workshop/ConveyorBeltComponent.h"
#include "tests/game/Gameplay/pets/Animals.h"
#include "tests/support/Diary.h"

namespace Testing::Christmas {

/// Notes what passes below it.
class NotingStation : public ConveyorBeltPropModifierComponent {
  // Writes into the Diary of the prop that the station belongs to, so that prop must have one, as
  // the belt below does.
  void CommitModification(Ref<PropComponent> prop) override { GetProp()->GetComponent<Diary>()->Note(prop); }

  FIELDS(ConveyorBeltPropModifierComponent)
};

// Lets the belt's description below name this type in its "is" field.
REGISTER(NotingStation)

/// From x = -3 to 3, with a station in the middle and a shelf above its end. A unit takes a second.
Prop PutBelt(PlayRoom& room) {
  // The strap is centred on the belt with a length of 6, and speed 1 makes distance and seconds
  // the same number. Both curves are straight, with no offset in height, so the last half second
  // is an even glide to the shelf at (5, 3).
  return room.Put(R"({ "name": "Belt", "from": "test/prop", "components": [
    { "add": true, "is": "Diary" },
    { "add": true, "is": "ConveyorBeltComponent", "beltSurface": "#Strap/Line", "beltSurfaceSnapLine": "#Strap/Line",
      "propModifiers": ["#Station"], "toEndPositionMovementSpeed": 1, "shelfSurfaceSnapLine": "#Shelf/Line",
      "endToShelfPointMovementDuration": 0.5, "endToShelfPointMovementXInterpolationCurve": [[0, 0], [1, 1]],
      "endToShelfPointMovementYOffsetCurve": [[0, 0], [1, 0]] }],
    "children": [
      { "add": true, "name": "Strap", "from": "kinds/parts/board", "at": [0, 1], "width": 7, "length": 6 },
      { "add": true, "name": "Shelf", "from": "kinds/parts/board", "at": [5, 3], "width": 1, "length": 0 },
      { "add": true, "name": "Station", "components": [
        { "is": "NotingStation", "detectionAreaWidth": 0.5, "applyAnimationHelper": "#" }, { "is": "TimelineDirectorHelper" }] }] })",
                  {0, -2.9f});
}

TEST("the belt takes each toy past its stations to the shelf, and treats it once a pass") {
  PlayRoom room;
  const Prop belt = PutBelt(room);
  const Prop toy = room.Put("Toy", {-6, -3.5f});
  room.Drag(toy, {-2, -1});
  REQUIRE(toy->GetParentProp() == belt);

  Wait(1);
  CHECK(PlaceOf(toy).x == doctest::Approx(-2));  // it stands still until it is switched on
  PartOf<ConveyorBeltComponent>(belt)->StartOperating();
  // From x = -2 the toy reaches about 0.5, just past the station at 0. A toy treated on every
  // frame spent below the station would have left more than one note.
  Wait(2.5f);
  CHECK(Diary::Take(belt) == "Toy");

  // Lifted off and put back, also where it had only just passed, it begins anew.
  room.Drag(toy, {-1, -1});
  // From -1 it comes to about 0.5 again and is noted a second time, so lifting it off has made the
  // station forget it.
  Wait(1.5f);
  CHECK(Diary::Take(belt) == "Toy");
  PartOf<ConveyorBeltComponent>(belt)->StopOperating();
  // Remembered exactly, as a stopped belt must not let the toy creep on at all.
  const Vector2 halt = PlaceOf(toy);
  Wait(1);
  CHECK(PlaceOf(toy) == halt);

  PartOf<ConveyorBeltComponent>(belt)->StartOperating();
  // From about 0.5 the end at 3 is 2.5 seconds away, and the shelf another 0.5, so four seconds
  // are enough.
  Wait(4);
  CHECK(toy->GetParentSurface() == PartOf<PropParent>(belt, "Shelf/Line"));
  CHECK(IsNear(PlaceOf(toy), PlaceOf(belt) + Vector2(5, 3)));
  // Stopping and starting the belt isn't a new pass: the toy had already been treated and must not
  // be noted again.
  CHECK(Diary::Take(belt) == "");
}

TEST("a toy that lands on the belt while it still rides begins its ride anew") {
  PlayRoom room;
  const Prop belt = PutBelt(room);
  const Prop toy = room.Put("Toy", {-6, -3.5f});
  room.Drag(toy, {-2, -1});
  PartOf<ConveyorBeltComponent>(belt)->StartOperating();
  Wait(2.5f);
  CHECK(Diary::Take(belt) == "Toy");
  // Raises the landing by hand while the toy is still riding, which could start a second movement
  // beside the first.
  PartOf<PropParent>(belt, "Strap/Line")->OnChildLanded.Raise(toy);
  Wait(0.1f);
  const float x = PlaceOf(toy).x;
  Wait(0.5f);
  // One ride covers 0.5 units in half a second. Two at once would cover a whole unit, which is
  // well outside the tolerance.
  CHECK(PlaceOf(toy).x == doctest::Approx(x + 0.5f).epsilon(0.1));  // no faster than before
}

TEST("a toy that the place was left with on the belt rides on at the next visit") {
  PlayRoom room;
  room.Put("ToyBelt", {-2, PlayRoom::GroundY});
  const Prop toy = room.Put("WoodenHorse", {-6, -3.5f});
  room.Drag(toy, {-4, 0});
  REQUIRE(toy->GetParentProp() == room.Find("ToyBelt"));
  // The belt has not been started yet. After the reopening no toy lands on it, so it has to find
  // the one that is already lying there.
  room.Reopen();
  PartOf<ConveyorBeltComponent>(room.Find("ToyBelt"))->StartOperating();
  Wait(9);
  CHECK(room.Find("WoodenHorse")->GetParentSurface() == PartOf<PropParent>(room.Find("ToyBelt"), "Shelf/Line"));
}

TEST("every letter wishes for two different toys") {
  PlayRoom room;
  const Prop post = room.Put("WishPost", {0, -2.9f});
  // Gives the name of the toy in that window, or an empty text while the window has none.
  const auto shown = [&](std::string_view window) {
    const Ref<Transform> toy = post->GetTransform()->Find(window);
    return toy->GetChildCount() == 0 ? std::string() : toy->GetChild(0)->GetName();
  };
  Wait(2);
  CHECK(shown("Board/First/Toy") == "");  // the one that was there wishes for nothing yet

  // One letter could show two different toys by luck, so twelve are looked at in a row.
  for (int letter = 0; letter < 12; ++letter) {
    room.Drag(room.Find("WishList"), {4, -3.5f});
    // Once the old letter is gone, a new one has two seconds to arrive with its wishes.
    room.GetLifeTime()->Despawn(room.Find("WishList"));
    Wait(2);
    CHECK(shown("Board/First/Toy") != "");
    CHECK(shown("Board/First/Toy") != shown("Board/Second/Toy"));
  }
}

TEST("the toy train goes to and fro, and hides for a while at each end") {
  PlayRoom room;
  const Prop track = room.Put("TrainTrack", {-5.5f, -2.9f});
  // All distances are taken from the track's real place, which spares the test from knowing where
  // it came to stand.
  const float left = PlaceOf(track).x;
  const auto tapTunnel = [&] { room.Tap(PlaceOf(track) + Vector2(0, 0.8f)); };
  tapTunnel();
  Wait(1);
  const Prop train = room.Find("ShuttleTrain");
  REQUIRE(train);
  CHECK(PlaceOf(train).x > left + 5.5f);

  Wait(5);
  CHECK(PlaceOf(train).x == doctest::Approx(left + 11.16f));
  // Taps again while the train is at the far end. This must not bring a second train: five seconds
  // later there is still one, on its way back, and after seven more it stands at the start.
  tapTunnel();
  Wait(5);
  CHECK(room.Count("ShuttleTrain") == 1);
  CHECK(PlaceOf(train).x < left + 11);
  Wait(7);
  CHECK(PlaceOf(train).x == doctest::Approx(left));
}

TEST("the reindeer eats, and leaves something behind now and then") {
  PlayRoom room;
  const Prop sleigh = room.Put("ChristmasSleigh", {-3, PlayRoom::GroundY});
  const auto reindeer = PartOf<Animator>(sleigh, "Picture/Front/Reindeer");
  constexpr int meals = 12;
  for (int meal = 0; meal < meals; ++meal) {
    const Prop food = room.Put("CandyCane", {-6, PlayRoom::GroundY});
    // Lets go of the food right at the mouth; the finger that HoldAt returns has to be lifted for
    // that.
    room.Lift(HoldAt(room, food, sleigh, "Picture/Front/Reindeer/Eating"));
    Wait(0.2f);
    CHECK(reindeer->GetCurrentState(0).Number == AnimatorHash("Eat"));  // also before it squats
    Wait(2.8f);
    // The reference turns empty once the food has been eaten and removed.
    CHECK(!food);
  }
  // Neither never nor after every meal: among twelve meals there must be at least one dropping and
  // at most eleven.
  CHECK(room.Count("ReindeerDroppings") > 0);
  CHECK(room.Count("ReindeerDroppings") < meals);
}

}  // namespace Testing::Christmas
