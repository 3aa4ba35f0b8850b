#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/doors/InterSceneTransporterComponent.h"
#include "game/Gameplay/landing/Sight.h"
#include "game/Gameplay/pets/DinoPropComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "tests/game/Gameplay/pets/Animals.h"
#include "tests/support/Pictures.h"
#include "tests/support/Templates.h"
#include "tests/support/Town.h"

namespace Testing::PetTest {

constexpr Vector2 Middle(0, PlayRoom::GroundY);

/// A duck with other numbers.
std::string Animal(const std::string& numbers, const std::string& entry = "{}") {
  return R"({ "name": "Beast", "from": "animals/kinds/wild-animal", "picture": "art/park/duck", "voice": "sounds/quack",
    "mouth": [0.8, 0.95], "rear": -1.1, "entry": )" +
         entry + R"(, "components": [{ "is": "PetPropComponent", )" + numbers + " }] }";
}

TEST("an animal dangles while it is carried or levitates, and lands on the floor, but not when it is restored") {
  for (const char* id : {"Cat", "Parrot", "Squirrel"}) {
    SUBCASE(id) {
      PlayRoom room;
      const Prop animal = room.Put(id, Middle);
      const int finger = room.Carry(animal, {2, -2.5f});
      CHECK(Does(animal, "Dangle"));
      room.Lift(finger);
      Wait(0.3f);
      CHECK(Does(animal, "Land"));

      room.Reopen();
      CHECK(Does(room.Find(id), "Idle"));

      room.Put(R"({ "name": "Fan", "children": [{ "add": true, "name": "Top", "at": [0, 1.5],
        "from": "kinds/parts/board", "width": 1.2, "pose": "Levitate" }] })",
               {-4, PlayRoom::GroundY});
      room.Drag(room.Find(id), {-4, 0});
      CHECK(Does(room.Find(id), "Dangle"));
    }
  }
}

TEST("a pet that is mirrored is its own mirror image") {
  PlayRoom room;
  const Prop dog = room.Put("Dog", {0, -3});
  const StillCamera camera(/*pixelsPerUnit=*/10);
  const Pixels before = camera.Take();
  dog->MirrorProp(true);
  Step();
  const Pixels after = camera.Take();
  int seen = 0, differing = 0;
  for (int y = 0; y < before.Height; ++y) {
    for (int x = 0; x < before.Width; ++x) {
      seen += before.Get(x, y).A > 0 ? 1 : 0;
      differing += AreAlike(before.Get(x, y), after.Get(before.Width - 1 - x, y)) ? 0 : 1;
    }
  }
  CHECK(seen > 200);
  CHECK(differing < seen / 5);  // along the edges
}

TEST("a meal is followed by one poop behind the animal, as often as its chances say") {
  const struct {
    const char *Case, *Numbers, *Entry;
    int Plain, Special;
  } cases[] = {
      {"always", R"("poopChance": 1, "specialPoopChance": 0)", "{}", 2, 0},
      {"special", R"("poopChance": 1, "specialPoopChance": 1.1)", "{}", 0, 2},
      {"no special one", R"("poopChance": 1, "specialPoopChance": 1.1, "specialPoopProp": null)", "{}", 2, 0},
      {"never", R"("poopChance": 0)", "{}", 0, 0},
      {"the entry goes first", R"("poopChance": 1)", R"({ "is": "PetPropCatalogEntry", "poopChance": 0 })", 0, 0}};
  for (const auto& row : cases) {
    SUBCASE(row.Case) {
      PlayRoom room;
      const Prop animal = room.Put(Animal(row.Numbers, row.Entry), Middle);
      Feed(room, animal, "Apple");
      Wait(1.9f);
      CHECK(room.Count("Poop") + room.Count("RainbowPoop") == 0);
      Wait(2);
      Feed(room, animal, "Apple");
      Wait(6);
      CHECK(room.Count("Poop") == row.Plain);
      CHECK(room.Count("RainbowPoop") == row.Special);
      for (Prop poop : room.FindAll("Poop")) CHECK(distance(PlaceOf(poop), Vector2(-1.1f, PlayRoom::GroundY)) < 1);
    }
  }
}

TEST("a pet's graph asks for one poop only") {
  PlayRoom room;
  room.Put("Hamster", Middle)->GetTag<PetPropComponent>()->GetAnimalAnimatorComponent()->SetPoopFlag(true);
  Wait(5);
  CHECK(room.Count("Poop") + room.Count("RainbowPoop") == 1);
}

TEST("hearts rise under brush and sponge; a pet moves for the brush only, a wild animal for both") {
  const std::tuple<const char*, const char*, bool> cases[] = {{"Dog", "PetBrush", true},
                                                              {"Dog", "PetSponge", false},
                                                              {"ParkDuck", "PetBrush", true},
                                                              {"ParkDuck", "PetSponge", true}};
  for (const auto& [id, tool, moves] : cases) {
    SUBCASE((std::string(id) + tool).c_str()) {
      PlayRoom room;
      const Prop animal = room.Put(id, Middle);
      const auto hearts = PartOf<ParticleSystem>(animal, "Fur/Joy");
      const int finger = HoldAt(room, room.Put(tool, {-5, -3}), animal, "Fur");
      Wait(0.3f);
      CHECK(Does(animal, "Brushed") == moves);
      CHECK(hearts->GetParticleCount() > 0);

      room.Lift(finger);
      Wait(1.5f);
      CHECK(!Does(animal, "Brushed"));
      CHECK(hearts->GetParticleCount() == 0);
    }
  }
}

TEST("a wild animal can't be poked while it shakes itself after brushing") {
  PlayRoom room;
  const Prop duck = room.Put("ParkDuck", Middle);
  const Prop brush = room.Put("PetBrush", {-5, -3});
  const int finger = HoldAt(room, brush, duck, "Fur");
  room.CarryOn(finger, brush, {-5, 0});
  Wait(0.1f);
  REQUIRE(Does(duck, "Shake"));
  room.Tap(duck);
  Step();
  CHECK(!Does(duck, "Poked"));
  Wait(1);
  room.Tap(duck);
  Step();
  CHECK(Does(duck, "Poked"));
}

/// It waits to come back.
void Lose(const Text& id) {
  const auto prop = MakeShared<SavedProp>();
  prop->PropCatalogEntryId = id;
  Current::UserData()->PropsThatNeedRespawning.Add(MakeShared<SavedPropHolder>(SavedPropHolder{prop}));
}

TEST("each pet on the list comes back at home, once, beside the others, also behind one that is unknown") {
  Town town;
  const auto placesOf = [&](const char* id) {
    std::vector<Vector2> places;
    for (Prop prop : town.GetSession()->GetMap()->GetProp()->GetChildren()) {
      if (prop->GetId() == id) places.push_back(PlaceOf(prop));
    }
    return places;
  };
  for (const char* id : {"Cat", "Unicorn", "Tortoise", "Cat"}) Lose(id);

  for (int visit = 0; visit < 2; ++visit) {
    town.Enter(Town::Home);
    ExpectError("Unicorn");
    REQUIRE(placesOf("Cat").size() == 2);
    REQUIRE(placesOf("Tortoise").size() == 1);
    float last = 0;
    for (Vector2 place : {placesOf("Cat")[0], placesOf("Cat")[1], placesOf("Tortoise")[0]}) {
      CHECK(distance(place, Vector2(2.2f, -3.4f)) < 1);
      CHECK(std::abs(std::exchange(last, place.x) - place.x) > 0.5f);
    }
    town.Leave();
  }
}

TEST("a pet that comes back after a toy leaves it in view") {
  Town town;
  for (const char* id : {"Football", "Rabbit"}) Lose(id);
  town.Enter(Town::Home);
  const Sight sight(town.GetSession());
  int count = 0;
  for (Prop prop : town.GetSession()->GetGroundSurface()->GetChildren()) {
    if (prop->GetId() != "Football" && prop->GetId() != "Rabbit") continue;
    ++count;
    CHECK(!sight.IsLost(prop, 0.4f));
  }
  CHECK(count == 2);
}

TEST("a garment that comes back from its hanger lies folded beside whoever stands on the doormat") {
  Town town;
  Current::UserData()->Characters["Amos"]->LocalPosition = {2.2f, -3.4f, 0};
  Lose("FoldedRaincoat");
  const Shared<SavedProp> raincoat = Current::UserData()->PropsThatNeedRespawning.First()->PersistentSavedProp;
  raincoat->CurrentAttachPointId = "FoldedRaincoat/Hook:SurfaceAttachPointComponent";
  raincoat->StateMachines.Set("FoldedRaincoat:StateMachineComponent", MakeShared<SavedStateMachineTag>("Hung"));
  town.Enter(Town::Home);
  const Ref<PropParent> ground = town.GetSession()->GetGroundSurface();
  int count = 0;
  for (Prop prop : ground->GetChildren()) {
    if (prop->GetId() != "FoldedRaincoat") continue;
    ++count;
    CHECK(StateOf(prop) == "Folded");
    CHECK(distance(PlaceOf(prop), Vector2(2.2f, -3.4f)) < 3);
  }
  CHECK(count == 1);
}

TEST("a pet that has come back may leave through the door at once, and isn't there twice then") {
  Town town;
  const auto find = [&](const char* id) {
    const auto pets = town.GetSession()->GetMap()->GetProp()->GetChildren().Clone();
    pets.RemoveAll([&](Prop prop) { return prop->GetId() != id; });
    return pets;
  };
  Lose("Tortoise");
  town.Enter(Town::Home);
  REQUIRE(find("Tortoise").Count() == 1);

  const auto door = Scene::Find("FrontDoor")->GetComponent<InterSceneTransporterComponent>();
  const auto destination = door->GetDestinationMap();
  const Ref<PropParent> doorway = door->GetTransporterParent();
  doorway->ForceAddChild(find("Tortoise")[0], doorway->GetTransform()->GetPosition(), true);
  Wait(4);
  town.Settle();
  REQUIRE(town.GetSession()->GetMap()->GetProp()->GetPropCatalogEntry() == destination);
  CHECK(find("Tortoise").Count() == 1);
  town.Enter(Town::Home);
  CHECK(find("Tortoise").Count() == 0);
}

TEST("a dinosaur tells its graph how it feeds whenever it is enabled") {
  const auto dino = Build(R"({ "name": "Dino", "components": [
    { "is": "Animator", "controller": { "is": "AnimatorController", "parameters": { "AdditiveFeed": "Bool" },
      "layers": [{ "name": "Base", "states": [{ "name": "Idle" }] }] } },
    { "is": "DinoAnimatorController", "animator": "#", "isFeedingAdditive": true }] })")
                        ->GetComponent<DinoAnimatorController>();
  CHECK(dino->GetAdditiveFeed());
  dino->GetOwner()->SetActive(false);
  dino->SetAdditiveFeed(false);
  dino->GetOwner()->SetActive(true);
  CHECK(dino->GetAdditiveFeed());
}

}  // namespace Testing::PetTest
