#include "engine/graphics/Material.h"
#include "engine/particles/ParticleSystem.h"
#include "game/data/saved/SavedProp.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/places/play-hall/puzzles/PictureDialComponent.h"
#include "game/places/play-hall/puzzles/SlidingPuzzleComponent.h"
#include "tests/support/PlayRoom.h"

namespace Testing::PuzzlesTest {

Vector2 PlaceOfPart(Prop prop, const std::string& path) { return prop->GetTransform()->Find(path)->GetPosition(); }

bool Shows(Prop prop, const std::string& path) {
  return prop->GetTransform()->Find(path)->GetOwner()->IsActiveInHierarchy();
}

bool Plays(Prop prop, const std::string& path) {
  return PartOf<TimelineDirector>(prop, path)->GetPlayer()->GetState() == GraphPlaybackState::Playing;
}

/// Hangs it in the middle of the picture.
Prop Hang(PlayRoom& room, Prop prop) {
  room.Session->GetGroundSurface()->ForceAddChild(prop, {}, /*animate=*/false);
  Step();
  return prop;
}

TEST("a bead pushes the others to the end of the rod, wherever the abacus stands") {
  PlayRoom room;
  const Prop abacus = room.Put("Abacus", {4, 0});
  const auto bead = [&](int number) {
    return PlaceOfPart(abacus, "Picture/Front/Orange/Bead" + std::to_string(number));
  };

  const int finger = room.Press(bead(3));
  room.Move(finger, {8, 0});
  CHECK(bead(2).x == doctest::Approx(4 - 0.73));
  CHECK(bead(3).x == doctest::Approx(4 + 1.2 - 2 * 0.47));
  CHECK(bead(4).x == doctest::Approx(4 + 1.2 - 0.47));
  room.Move(finger, {0, 0});
  room.Lift(finger);
  CHECK(bead(3).x == doctest::Approx(4 - 1.2 + 2 * 0.47));
  CHECK(bead(4).x == doctest::Approx(4 + 1.2 - 0.47));
  CHECK(room.Session->GetPotentialDragIds().IsEmpty());
}

TEST("a bead that isn't moved and a tile that can't be answer a tap all the same") {
  PlayRoom room;
  const Prop abacus = room.Put("Abacus", {4, 0});
  const Vector2 bead = PlaceOfPart(abacus, "Picture/Front/Orange/Bead3");
  const int finger = room.Press(bead);
  room.Move(finger, bead + Vector2(1, 0));
  room.Lift(finger);
  CHECK(!Plays(abacus, "Tap"));
  room.Tap(PlaceOfPart(abacus, "Picture/Front/Orange/Bead1"));
  CHECK(Plays(abacus, "Tap"));

  const Prop puzzle = Hang(room, room.Spawn("TilePuzzle"));
  room.Tap(PlaceOfPart(puzzle, "Picture/Front/Tile1"));
  CHECK(Plays(puzzle, "Tap"));
}

TEST("the tile puzzle celebrates a solution once, and again only after two tiles were out of place") {
  PlayRoom room;
  Prop puzzle = Hang(room, room.Spawn("TilePuzzle"));
  const auto tile = [&](int number) { return PlaceOfPart(puzzle, "Picture/Front/Tile" + std::to_string(number)); };
  const auto celebratesAfter = [&](std::vector<int> numbers) {
    for (const int number : numbers) {
      room.Tap(tile(number));
      Wait(0.3);
    }
    const bool celebrates = Plays(puzzle, "Solved");
    if (celebrates) Wait(2.5);
    return celebrates;
  };

  room.Tap(tile(1));  // across the corner from the hole
  room.Tap(tile(5));
  room.Tap(tile(8));  // too soon
  Wait(0.5);
  CHECK(IsNear(tile(1), {-0.88f, 0.88f}));
  CHECK(IsNear(tile(5), {0, 0}));
  CHECK(IsNear(tile(8), {0.88f, -0.88f}));

  room.Reopen();
  puzzle = room.Find("TilePuzzle");
  CHECK(celebratesAfter({8}));
  CHECK(!celebratesAfter({8, 8}));
  CHECK(celebratesAfter({8, 5, 5, 8}));
  CHECK(room.Count("Crown") == 1);
}

TEST("saved tiles that are no layout, and a result that the dial doesn't have, give the first look") {
  PlayRoom room;
  const auto restore = [&](const char* id, auto change) {
    const Shared<SavedProp> record = room.Spawn(id)->Save();
    change(*record);
    return Hang(room, room.GetLifeTime()->LoadProp(Text(), record));
  };
  for (const List<int>& locations : {List<int>{0, 1, 2},
                                     {0, 1, 2, 3, 4, 5, 6, 6},
                                     {0, 1, 2, 3, 4, 5, 6, 9},
                                     {-1, 1, 2, 3, 4, 5, 6, 7},
                                     {0, 1, 2, 3, 4, 5, 6, 7, 8}}) {
    const Prop puzzle = restore("TilePuzzle", [&](SavedProp& record) { record.TileLocations = locations; });
    CHECK(puzzle->GetTag<SlidingPuzzleComponent>()->GetFreeLocation() == 4);
  }
  for (const int index : {-1, 8}) {
    const Prop dial =
        restore("PictureDial", [&](SavedProp& record) { record.PictureDial->CurrentDialResultIndex = index; });
    CHECK(Shows(dial, "Picture/Result/Lion"));
  }
}

TEST("each spin of the dial ends at another animal, on the wheel as in the middle, and that one is saved") {
  PlayRoom room;
  Hang(room, room.Spawn("PictureDial"));
  const auto shown = [&](const std::string& group) {
    std::string names;
    for (const char* name : {"Lion", "Frog", "Penguin", "Fox", "Pig", "Owl", "Elephant", "Bee"}) {
      if (Shows(room.Find("PictureDial"), "Picture/" + group + "/" + name)) names += name;
    }
    return names;
  };

  for (int spin = 0; spin < 12; ++spin) {
    const std::string before = shown("Result");
    room.Tap({0, 0});
    Wait(1);
    const std::string coming = shown("Wheel");
    room.Tap({0, 0});
    Wait(2.3);
    CHECK(coming != before);
    CHECK(shown("Wheel") == coming);
    CHECK(shown("Result") == coming);
    if (spin % 4 < 3) continue;
    room.Reopen();
    CHECK(shown("Result") == coming);
  }
}

TEST("a dial with two wheels spins those that change, and leaves the others as they are") {
  PlayRoom room;
  std::string parts, tracks;
  for (const char* part : {"Hat", "Cap", "Shoe", "Boot", "HatShoe", "HatBoot", "CapBoot"}) {
    parts +=
        std::string(R"({ "add": true, "name": ")") + part +
        R"(", "active": false, "components": [{ "is": "SpriteRenderer" }, { "is": "TimelineRendererShaderComponent" }] }, )";
  }
  for (const char* wheel : {"DialGameObject0", "DialGameObject1", "ImageGameObject"}) {
    for (const auto& [role, ends] : {std::pair("Current", "Inactive"), {"New", "Active"}}) {
      tracks += std::string(tracks.empty() ? "" : ", ") + R"({ "is": "GameObjectActivationTrack", "name": ")" + role +
                wheel + R"(", "postPlaybackState": ")" + ends + R"(", "clips": [{ "for": 0.2 }] })";
    }
  }
  const Prop dial = room.Put(R"({ "name": "Dial", "components": [
    { "add": true, "is": "PictureDialComponent", "timelineDirector": "#Spin",
      "dialGameObjects": [{ "gameObjects": ["#Hat", "#Cap"] }, { "gameObjects": ["#Shoe", "#Boot"] }],
      "resultSpriteObjects": ["#HatShoe", "#HatBoot", "#CapBoot"],
      "dialResults": [{ "dialIndexes": [0, 0] }, { "dialIndexes": [0, 1] }, { "dialIndexes": [1, 1] }] }],
    "children": [)" + parts + R"({ "add": true, "name": "Spin", "components": [{ "is": "TimelineDirector",
      "stopBehaviour": "LeaveAsIs", "destroyBehaviour": "LeaveAsIs",
      "timelineBinder": { "timelineAsset": { "is": "TimelineAsset", "tracks": [)" +
                             tracks + "] } } }] }] }");

  std::string last = "HatShoe";
  for (int spin = 0; spin < 12; ++spin) {
    dial->GetTag<PictureDialComponent>()->SpinDial();
    Wait(0.3);
    std::string wheels, result;
    for (const char* part : {"Hat", "Cap", "Shoe", "Boot"}) wheels += Shows(dial, part) ? part : "";
    for (const char* part : {"HatShoe", "HatBoot", "CapBoot"}) result += Shows(dial, part) ? part : "";
    CHECK(wheels == result);
    CHECK(std::exchange(last, result) != result);
  }
}

struct MemoryRoom : PlayRoom {
  static inline const std::vector<std::string> Buttons{"Picture/Rose", "Picture/Sun", "Picture/Teal", "Picture/Violet",
                                                       "Picture/Front/Face"};
  Prop Flower = Put("MemoryGame");

  void Push(const std::string& button) { Tap(PlaceOfPart(Flower, button)); }

  /// The buttons that light up until it is the player's turn.
  std::vector<std::string> Watch(int count) {
    std::vector<std::string> lit;
    Wait(0.42);  // the player's own goes out
    for (int frame = 0; frame < 40 + 32 * count; ++frame) {
      for (const std::string& button : Buttons) {
        if (Shows(Flower, button + "/Lit") && (lit.empty() || lit.back() != button)) lit.push_back(button);
      }
      Step();
    }
    return lit;
  }
};

TEST("the memory game is won by its five rounds, and lost by one wrong button") {
  MemoryRoom room;
  room.Push("Picture/Front/Pulse/Start");
  std::vector<std::string> known;
  for (int round = 1; round <= 5; ++round) {
    const std::vector<std::string> sequence = room.Watch(round);
    REQUIRE(sequence.size() == static_cast<size_t>(round));
    CHECK(std::equal(known.begin(), known.end(), sequence.begin()));
    CHECK(std::ranges::count(sequence, sequence.back()) == 1);
    CHECK(!Plays(room.Flower, "Won"));
    known = sequence;
    for (const std::string& button : sequence) room.Push(button);
    if (round < 5) room.Push(sequence[0]);  // it isn't listening now
  }
  CHECK(Plays(room.Flower, "Won"));
  CHECK(!Plays(room.Flower, "Lost"));

  Wait(3);
  room.Push("Picture/Front/Pulse/Start");
  const std::string right = room.Watch(1).at(0);
  room.Push(MemoryRoom::Buttons[right == MemoryRoom::Buttons[0] ? 1 : 0]);
  CHECK(Plays(room.Flower, "Lost"));
  room.Push(right);
  CHECK(room.Watch(2).empty());
}

TEST("the lava has the colour of its lamp's state, also after a restart") {
  PlayRoom room;
  const auto color = [&] {
    return PartOf<ParticleSystem>(room.Find("LavaLamp"), "Picture/Rising")
        ->GetMaterial()
        ->GetColor("_Color")
        .ToString();
  };
  const Prop lamp = room.Put("LavaLamp");
  CHECK(color() == "#8C6BD6FF");
  room.Tap(lamp);
  CHECK(color() == "#FF7F6BFF");
  room.Reopen();
  CHECK(color() == "#FF7F6BFF");
}

}  // namespace Testing::PuzzlesTest
