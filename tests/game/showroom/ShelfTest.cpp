/*
 * Compares the toys of the shelf scene with the catalog, then plays random fingers over them and
 * checks that each still has a surface.
 */
#include "engine/graphics/Camera.h"
#include "engine/run/SceneLoader.h"
#include "engine/run/Script.h"
#include "game/showroom/SceneDoor.h"
#include "game/showroom/Toy.h"
#include "tests/support/StarterSet.h"

using namespace Testing;
using Corvane::Showroom::SceneDoor;
using Corvane::Showroom::Toy;

TEST("Every prop of the catalog has a place of its own on the shelves, and none is lost among thirty fingers") {
  SceneLoader::Open("showroom/shelf");
  Step(3);
  const List<Text> ids = PublishStarterSet()->GetPropCatalog()->GetAllEntryIds();
  const List<Ref<Toy>> toys = Scene::FindComponents<Toy>();
  REQUIRE(toys.Count() == ids.Count());

  List<Bounds> taken;
  for (const Ref<Toy>& toy : toys) {
    INFO(toy->GetName());
    // Each id is struck off when its toy is found. As the counts are equal, a toy that appears
    // twice fails here.
    CHECK(ids.Remove(toy->GetName()));
    CHECK(toy->GetSurface()->GetTransform()->GetParent()->GetName() == "Boards");
    const Bounds place = toy->GetComponent<Collider>()->GetBounds();
    for (const Bounds& other : taken) CHECK(!place.Intersects(other));
    taken.Add(place);
  }

  // Without the door no random tap can leave the scene.
  DestroyNow(Scene::FindComponent<SceneDoor>());
  Script("lines", "random 4 30\npause 0:01:00\nwait 2").Play();
  for (const Ref<Toy>& toy : toys) CHECK_MESSAGE(toy->GetSurface(), toy->GetName());
  // The camera has to end up level with the aisle again.
  CHECK(Camera::GetMain()->GetTransform()->GetPosition().x ==
        doctest::Approx(Scene::Find("Aisle")->GetTransform()->GetPosition().x).epsilon(0.001));
}
