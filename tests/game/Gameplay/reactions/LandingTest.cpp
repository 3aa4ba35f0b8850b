#include "tests/support/PlayRoom.h"

namespace Testing::Landing {

TEST("a toy has no shadow until it is down again, and is squashed by its own landing only") {
  PlayRoom room;
  const Prop teddy = room.Put("Teddy");
  const Prop bunny = room.Put("Bunny", {-3, 0});
  const Ref<SceneObject> shadow = teddy->GetTransform()->Find("Shadow")->GetOwner();
  const auto heightOf = [](Prop toy) { return toy->GetTransform()->Find("Picture")->GetLocalScale().y; };
  CHECK(shadow->IsActiveInHierarchy());

  const int finger = room.Carry(teddy, {2, 2});
  CHECK(!shadow->IsActiveInHierarchy());
  room.Lift(finger);
  REQUIRE(teddy->IsFallingDown());
  CHECK(!shadow->IsActiveInHierarchy());

  while (teddy->IsFallingDown()) Step();
  CHECK(shadow->IsActiveInHierarchy());
  Wait(0.06);
  CHECK(heightOf(teddy) < 0.9f);
  CHECK(heightOf(bunny) == 1);
  room.Settle();
  CHECK(heightOf(teddy) == 1);
}

}  // namespace Testing::Landing
