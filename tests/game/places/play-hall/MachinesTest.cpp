/*
 * Feeds a claw machine with coins and a gift machine with queued gifts, and checks that no toy is
 * lost or doubled. Arcade sets up the claw machine, and its Insert returns the coin, whose handle
 * becomes empty once the machine has used it up. The gift test fills the queue in the user's data
 * and raises the inventory's signal to let the machine know.
 */
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/inventory/InventoryManager.h"
#include "tests/support/PlayRoom.h"

namespace Testing::MachinesTest {

struct Arcade : PlayRoom {
  Arcade() { Put("ClawMachine", {2, 0}); }

  Prop Insert() {
    const Prop coin = Put("Coin", {-3, 0});
    Lift(Carry(coin, {2, -1}));
    return coin;
  }
  ReadOnlyList<Prop> GetTray() const { return PartOf<PropParent>(Find("ClawMachine"), "Tray")->GetChildren(); }
  /// All but the machine.
  int CountProps() const {
    // A toy in the tray is counted too, not just what stands on the map itself, so a lost or
    // doubled toy changes this number wherever it is. The machine is the 1 that is taken off.
    return Map->GetChildrenCount([](Prop) { return true; }) - 1;
  }
};

TEST(
    "the claw machine gives one toy for a coin, takes no second coin meanwhile, and the next toy pushes the last out") {
  Arcade arcade;
  const Prop coin = arcade.Insert();
  CHECK(!coin->GetMovableComponent()->IsEnabled());
  const Prop spare = arcade.Insert();
  CHECK(spare->GetParentProp() == arcade.Map);

  // After 1.5 s the coin is gone and the toy exists, but can't be taken yet. After 4 s it lies in
  // the tray and can be moved.
  Wait(1.5);
  REQUIRE(!coin);
  const Prop toy = arcade.Find("ClawMachine")->GetChildren().First();
  CHECK(!toy->GetMovableComponent()->IsEnabled());
  Wait(2.5);
  CHECK(toy->GetMovableComponent()->IsEnabled());
  CHECK(IsNear(PlaceOf(toy), {1.33f, -2.3f}));

  // The spare coin would otherwise be counted with the two toys at the end.
  arcade.GetLifeTime()->Despawn(spare);
  arcade.Insert();
  Wait(4.5);
  CHECK(toy->GetParentProp() == arcade.Map);
  CHECK(arcade.GetTray().Count() == 1);
  CHECK(arcade.CountProps() == 2);
}

TEST("leaving or closing the game while the claw works loses no toy and doubles none") {
  for (const bool leaves : {true, false}) {
    // All four moments lie before the 4 s at which the toy is free. On leaving, the signal before
    // the exit save is raised, and the toy must be ready right after Reopen. On closing there is
    // no signal, so the machine gets 4.5 s to finish.
    for (const double seconds : {0.05, 1.0, 2.5, 3.7}) {
      SUBCASE((std::to_string(seconds) + (leaves ? " leaves" : " closes")).c_str()) {
        Arcade arcade;
        arcade.Insert();
        Wait(seconds);
        if (leaves) arcade.GetBus()->OnBeforeGamePlayStateExitSave.Raise();
        arcade.Reopen();
        if (!leaves) Wait(4.5);

        CHECK(arcade.CountProps() == 1);
        REQUIRE(arcade.GetTray().Count() == 1);
        CHECK(IsNear(PlaceOf(arcade.GetTray()[0]), {1.33f, -2.3f}));
        CHECK(arcade.GetTray()[0]->GetMovableComponent()->IsEnabled());
        CHECK(arcade.Insert()->GetParentProp() == arcade.Find("ClawMachine"));
      }
    }
  }
}

TEST("the gift machine hands out the waiting gifts one a tap, each in a capsule, and passes over an unknown one") {
  PlayRoom room;
  const Prop machine = room.Put("GiftMachine");
  const Ref<SceneObject> gifts = machine->GetTransform()->Find("Picture/Gifts")->GetOwner();
  // The second tap comes while the first is still being served, and must not take another gift
  // from the queue.
  const auto turn = [&] {
    room.Tap({0, 0});
    Wait(0.2);
    room.Tap({0, 0});
    Wait(1.3);
  };
  turn();
  CHECK(!gifts->IsActiveInHierarchy());
  CHECK(room.Count("GiftCapsule") == 0);

  // The list shares its contents with the user's data: the machine sees what is added here, and
  // the count below falls as it hands gifts out.
  List<Text> queue = Current::UserData()->ClaimedDailyGiftWardrobeQueue;
  queue.AddRange(List<Text>{"CompanionTeddy", "Gone", "Diaper"});
  room.Game->GetInventoryManager()->OnInventoryChanged.Raise();
  CHECK(gifts->IsActiveInHierarchy());

  turn();
  CHECK(queue.Count() == 2);
  const Prop capsule = room.Find("Teddy")->GetParentProp();
  CHECK(capsule->GetParentProp() == machine);
  // This turn meets the unknown "Gone". It still pushes the first capsule out, but makes no new
  // one, so the diaper comes with the turn after.
  turn();
  CHECK(capsule->GetParentProp() == room.Map);
  CHECK(room.Count("GiftCapsule") == 1);
  turn();
  const Prop last = room.Find("FoldedDiaper")->GetParentProp();
  CHECK(last->GetParentProp() == machine);
  CHECK(!gifts->IsActiveInHierarchy());
  turn();
  CHECK(last->GetParentProp() == room.Map);
  const Vector3 apart = last->GetTransform()->GetPosition() - capsule->GetTransform()->GetPosition();
  CHECK(std::abs(apart.x) > 0.5f);

  // With the machine gone, the capsule has to open and release its toy without it.
  room.GetLifeTime()->Despawn(machine);
  Step();
  room.Tap(capsule);
  Wait(1.5);
  CHECK(room.Find("Teddy")->GetParentProp() == room.Map);
}

}  // namespace Testing::MachinesTest
