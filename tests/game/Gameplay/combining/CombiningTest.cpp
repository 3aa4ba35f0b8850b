#include "engine/core/Format.h"
#include "game/Gameplay/combining/PropCombinerComponent.h"
#include "game/Gameplay/combining/RevertableCombinedPropComponent.h"
#include "tests/support/Diary.h"

namespace Testing::CombiningTest {

/// Of a slice and the cheese, at x = 3.
Prop MakeSandwich(PlayRoom& room, const char* slice) {
  room.Put(slice, {3, 0});
  room.Drag(room.Put("Cheese", {-3, 0}), {3, -2});
  return room.Find("Sandwich");
}

void Cut(PlayRoom& room) {
  const Prop knife = room.Put(NotedProp{"Cutter", R"({ "is": "RevertCombinedPropComponent" })"}.ToJson(), {-6, 0});
  const int finger = room.Carry(knife, {3, -2});
  room.CarryOn(finger, knife, {-6, 0});
  room.CarryOn(finger, knife, {3, -2});
  room.Settle();
  room.CarryOn(finger, knife, {-6, 0});
  room.Lift(finger);
}

TEST("cheese on bread makes one sandwich, which after a visit splits into just those two") {
  PlayRoom room;
  std::string combined;
  const Connection heard = room.GetBus()->OnPropCombined.Add([&](Prop other, Prop own, Prop result) {
    combined += Format("{0}+{1}={2}", other->GetId(), own->GetId(), result->GetName());
  });
  REQUIRE(MakeSandwich(room, "Bread"));
  CHECK(combined == "Cheese+Bread=Sandwich");
  CHECK(room.Map->GetChildren().Count() == 1);
  CHECK(PlaceOf(room.Find("Sandwich")).x == doctest::Approx(3));

  room.Reopen();
  Cut(room);
  CHECK(room.Count("Sandwich") == 0);
  CHECK(room.Count("Bread") == 1);
  CHECK(room.Count("Cheese") == 1);
  CHECK(room.Find("Bread")->GetSpawnSource() == PropSpawnSource::PropSpawner);  // as the sandwich
}

TEST("what is made of two toys is no more sent away than they are") {
  PlayRoom room;
  room.Put("ToyBoat", {3, 0})->GetTag<PropCombinerComponent>()->CombineWithProp(room.Put("ToyElephant"));
  CHECK(room.Find("ElephantBoat")->GetSpawnSource() == PropSpawnSource::None);
  CHECK(MakeSandwich(room, "Bread")->GetSpawnSource() == PropSpawnSource::PropSpawner);
}

TEST("props without a recipe stay, and a pair combines only once") {
  PlayRoom room;
  const Prop toast = room.Put("Toast", {3, 0});
  const Prop cheese = room.Put("Cheese", {-3, 0});
  const auto combiner = toast->GetTag<PropCombinerComponent>();
  combiner->CombineWithProp(room.Put("Apple"));
  CHECK(room.Count("Apple") + room.Count("Toast") == 2);
  combiner->CombineWithProp(cheese);
  combiner->CombineWithProp(cheese);
  CHECK(room.Count("Sandwich") == 1);
}

TEST("saved sources that no longer fit give way to the authored ones") {
  for (const char* sources : {R"(["Brioche","Cheese"])", R"(["Bread"])", R"(["Bread","Cheese","Egg"])", "null"}) {
    SUBCASE(sources) {
      PlayRoom room;
      MakeSandwich(room, "Bread");
      std::string saved = room.Save();
      const std::string good = R"(["Bread","Cheese"])";
      room.Reopen(saved.replace(saved.find(good), good.size(), sources));
      Cut(room);
      CHECK(room.Count("Toast") + room.Count("Cheese") == 2);
    }
  }
}

}  // namespace Testing::CombiningTest
