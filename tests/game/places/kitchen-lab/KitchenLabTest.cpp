/*
 * Pours bottles into a mixing machine, drops things into a cauldron and puts bread into a toaster,
 * then reads back liquids, colours and states. Lab sets up the machine with its glass, and its
 * Fill brings two liquids as far as the start of a mix. Many checks come after Reopen, so they
 * read what was saved and restored, and props are looked up again by name for that.
 */
#include "tests/game/Gameplay/liquids/Vessels.h"

namespace Testing::KitchenLabTest {

/// A mixing machine at x = 2, with a glass under its spout.
struct Lab : PlayRoom {
  static constexpr Vector2 StarButton{3.28f, GroundY + 0.84f};

  Lab() {
    Put("MixingMachine", {2, 0});
    Put("Glass", {2, -2});
  }

  Prop GetMachine() const { return Find("MixingMachine"); }

  /// Until the mixing has just begun.
  void Fill(const char* left, const char* right) {
    // The bottles are held above the machine's left and right sides, at 0.7 and 3.7 around its x
    // of 2. Each is despawned while the finger still holds it, so it is never dropped onto the
    // machine and none is left over for the next Fill.
    for (const auto& [id, x] : {std::pair(left, 0.7f), std::pair(right, 3.7f)}) {
      const Prop bottle = Put(id, {-4, 0});
      const int finger = Carry(bottle, {x, 1.8f});
      Wait(1.5);
      GetLifeTime()->Despawn(bottle);
      Lift(finger);
    }
  }
};

TEST("the mixing machine serves what the rules say, smokes without one, and keeps both over a visit") {
  struct Row {
    const char *Left, *Right, *Result, *Color, *Smoke;
  };
  Lab lab;
  // The rows share one lab, so each mix also has to replace the drink, the colour and the smoke
  // that the row before left behind.
  for (const Row& row : {Row{"RedBottle", "BlueBottle", "FizzyPotion", "#8C6BD6", "Fresh"},
                         Row{"MilkJug", "BlueBottle", "Sludge", "#8A8450", "Stinking"},
                         Row{"RedBottle", "RedBottle", "BerryJuice", "#E5484D", "Fresh"}}) {
    CAPTURE(std::string(row.Result));
    lab.Fill(row.Left, row.Right);
    Wait(4);
    lab.Reopen();
    CHECK(LiquidIn(lab.GetMachine(), "Picture/LeftFunnel") == "nothing");
    CHECK(ColorOf(lab.GetMachine(), "Picture/Mix") == row.Color);
    CHECK(LiquidIn(lab.Find("Glass")) == row.Result);
    CHECK(StateOf(lab.GetMachine(), "Smoke") == row.Smoke);
  }
}

TEST("leaving in the middle loses neither a mix nor a slice of bread") {
  Lab lab;
  lab.Fill("RedBottle", "BlueBottle");
  // Water in the globe marks a mix that is still under way. After Reopen the result is expected at
  // once, with no wait for the rest of the mixing.
  REQUIRE(LiquidIn(lab.GetMachine(), "Globe") == "Water");
  lab.Reopen();
  CHECK(LiquidIn(lab.GetMachine(), "Globe") == "FizzyPotion");

  lab.Put("Toaster", {-6, -3});
  lab.Drag(lab.Put("Bread", {7, -3}), {-6, -1.5f});
  // Neither a slice nor a toast exists as a prop now, so the toaster alone has to remember the
  // bread. The second visit shows that the same slice doesn't give another toast.
  REQUIRE(lab.Count("Bread") + lab.Count("Toast") == 0);
  for (int visit = 0; visit < 2; ++visit) {
    lab.Reopen();
    Wait(2.3);
    CHECK(lab.Count("Toast") == 1);
  }
}

TEST("the tubes change at the button without losing a mix, and are those of the last visit") {
  Lab lab;
  lab.Fill("YellowBottle", "BlueBottle");
  // An empty funnel and water in the globe show that the button is tapped in the middle of a mix.
  REQUIRE(LiquidIn(lab.GetMachine(), "Picture/RightFunnel") == "nothing");
  REQUIRE(LiquidIn(lab.GetMachine(), "Globe") == "Water");
  lab.Tap(Lab::StarButton);
  Wait(2);
  CHECK(LiquidIn(lab.GetMachine(), "Globe") == "FrogPotion");
  CHECK(!Shows(lab.GetMachine(), "Picture/Tubes/Short/Left"));

  std::string saved = lab.Save();
  lab.Reopen(saved);
  CHECK(StateOf(lab.GetMachine(), "Picture/Tubes") == "Curly");
  lab.Fill("RedBottle", "BlueBottle");
  Wait(0.3);
  CHECK(Shows(lab.GetMachine(), "Picture/Tubes/Curly/Left"));
  lab.Tap(Lab::StarButton);
  CHECK(StateOf(lab.GetMachine(), "Picture/Tubes") == "Short");

  // The save that brought back the curly tubes gets a 7 in place of its 1. The tubes then come up
  // as Short, the style they had at first.
  Replace(saved, R"("lM":{"v":1})", R"("lM":{"v":7})");
  lab.Reopen(saved);
  CHECK(StateOf(lab.GetMachine(), "Picture/Tubes") == "Short");
}

TEST("a cauldron takes the first colour, mixes in the second, and is neutral again without a rule") {
  PlayRoom room;
  room.Put("Cauldron", {2, 0});
  // The order matters, because each crystal meets the brew of the one before. Blue on blue stays
  // blue, red turns it into the #8C6BD6 that red and blue also give in the machine, and yellow has
  // no rule with that, which leaves the neutral colour.
  for (const auto& [crystal, color] : {std::pair("BlueCrystal", "#4A97DC"), std::pair("BlueCrystal", "#4A97DC"),
                                       std::pair("RedCrystal", "#8C6BD6"), std::pair("YellowCrystal", "#9BD9F0")}) {
    CAPTURE(std::string(crystal));
    room.Drag(room.Put(crystal, {-3, 0}), {2, 0});
    CHECK(ColorOf(room.Find("Cauldron"), "Picture/Brew") == color);
    CHECK(room.Count(crystal) == 0);
    room.Reopen();
    CHECK(ColorOf(room.Find("Cauldron"), "Picture/Brew") == color);
  }
}

TEST("a toy that falls into a cauldron colours the brew, and is soon out again") {
  PlayRoom room;
  room.AddDropOffPoints();
  const Prop cauldron = room.Put("Cauldron", {2, 0});
  const std::string before = ColorOf(cauldron, "Picture/Brew");
  const Prop horse = room.Put("ToyHorse", {-3, 0});
  room.Drag(horse, {2, 0});
  CHECK(ColorOf(cauldron, "Picture/Brew") != before);
  Wait(2);
  // The cauldron must not use up the toy as it does a crystal, and the next line needs the handle
  // to be valid.
  REQUIRE(horse);
  CHECK(horse->GetParentProp() == room.Map);
}

}  // namespace Testing::KitchenLabTest
