#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/VfxCatalog.h"
#include "tests/support/PlayRoom.h"

namespace ShowerTest {

using namespace Testing;

bool IsMuddy(Prop prop) { return prop->GetTag<MudMachineVFXHolder>()->CanClearVfx(); }

void Soil(Prop prop) {
  const Ref<VfxCatalogEntry> mud = CatalogIndex::Instance()->GetVfx().GetCatalog()->GetEntry("Mud");
  prop->GetTag<MudMachineVFXHolder>()->ApplyVfx(mud, false, true, true);
  REQUIRE(IsMuddy(prop));
}

TEST("the shower over the bath washes those in it while it runs: when it is turned on, and when they land") {
  PlayRoom room;
  room.Put("HomeBathtub", {0, -3});
  const Prop cat = room.Put("Cat", {-6, -3});
  const Prop dog = room.Put("Dog", {6, -3});
  Soil(cat);
  Soil(dog);
  room.Drag(cat, {0.8f, 0});
  CHECK(IsMuddy(cat));

  room.Tap({-1.8f, -0.5f});
  CHECK(!IsMuddy(cat));
  CHECK(IsMuddy(dog));
  room.Drag(dog, {-0.5f, 0});
  CHECK(!IsMuddy(dog));

  Soil(cat);
  room.Reopen();
  CHECK(!IsMuddy(room.Find("Cat")));
}

TEST("a shower with an effect gives it also to what is held, on a surface that it knows by its id") {
  PlayRoom room;
  const Prop table = room.Put(R"({ "name": "Table", "from": "test/furniture" })", {0, -3});
  room.Put("Chair", {0, 0});
  const Prop cat = room.Put("Cat", {0, 2});
  REQUIRE(cat->GetParentProp()->GetParentProp() == table);

  std::string effect;
  SUBCASE("mud") { effect = R"("vfxCatalogEntry": "catalogs/effects/mud",)"; }
  SUBCASE("none is an error") {}
  const Prop shower = room.Put(R"({ "name": "Shower", "from": "test/furniture", "components": [
      { "add": true, "is": "StateMachineComponent", "allStates": [{ "state": "#Off" }, { "state": "#On" }] },
      { "add": true, "is": "ShowerComponent", "applyNewVfx": true, "showerSurfaceId": "Table/Top:Surface", )" +
                                   effect + R"(
        "waterStateMachine": "#", "waterOnStateComponent": "#On" }],
    "children": [{ "add": true, "name": "Off", "components": [{ "is": "PropState" }] },
      { "add": true, "name": "On", "components": [{ "is": "PropState" }] }] })",
                               {5, -3});
  const Ref<StateMachineComponent> water = shower->GetTag<StateMachineComponent>();
  CHECK(!IsMuddy(cat));
  if (effect.empty()) {
    CHECK_THROWS_WITH(water->EnterNextState(),
                      "_vfxCatalogEntry is null. It may not be null if _applyNewVfx is set to true.");
  } else {
    water->EnterNextState();
    CHECK(IsMuddy(cat));
  }
}

}  // namespace ShowerTest
