/*
 * Puts props into a PlayRoom, lets game time pass or touches them, and compares what their
 * renderers then hold: colours and textures from the property block, points of a line, or the name
 * of the current sprite. No drawn pixels are read. Where time matters, the waits add up, and each
 * look is placed between two expected changes, so altering one wait shifts every later look in
 * that test.
 */
#include "engine/core/Clock.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/Texture.h"
#include "engine/math/Math.h"
#include "tests/support/Pictures.h"
#include "tests/support/PlayRoom.h"

namespace Testing::Looks {

// Reads what was set on the renderer's property block and wraps it in a Shade, which the tests
// compare with a plain Color. Where single channels are needed, its Value is used.
Shade ColorOf(Prop prop, std::string_view part, PropertyId id) {
  return {PartOf<Renderer>(prop, part)->GetPropertyBlock().GetColor(id)};
}

TEST("a chameleon takes the colours behind it, and its own while it is carried") {
  PlayRoom room;
  const Color own = *Color::Parse("#FFD25A");
  // One square stands left and one right of the chameleon, both sorted behind it, so that two of
  // its colour slots can end up different.
  for (const auto& [color, x] : {std::pair(Color::Red, -1.2f), {Color::Blue, 0.8f}}) {
    AddSquare(color, {x, PlayRoom::GroundY, 0})->SetSortingOrder(-5);
  }

  // Lifted before it has looked, it keeps its colours.
  const Prop chameleon = room.Put("Chameleon", {0, 0});
  int finger = room.Carry(chameleon, {0, PlayRoom::GroundY + 0.1f});
  CHECK(ColorOf(chameleon, "Picture", "_Color0") == own);
  Wait(2);
  CHECK(ColorOf(chameleon, "Picture", "_Color0") == own);

  // A point beyond the camera's edge reads the last column.
  chameleon->GetTransform()->Find("Head")->SetLocalPosition({5, 0.5f, 0});
  room.Lift(finger);
  // The look has to fall between 0.9 and 1.7 seconds after the finger lifts: its own colours still
  // show at 0.9, the squares' colours after another 0.8.
  Wait(0.9);
  CHECK(ColorOf(chameleon, "Picture", "_Color0") == own);
  Wait(0.8);
  CHECK(ColorOf(chameleon, "Picture", "_Color0") == Color::Red);
  CHECK(ColorOf(chameleon, "Picture", "_Color2") == Color::Blue);

  finger = room.Carry(chameleon, {0, 2});
  Wait(0.6);
  CHECK(ColorOf(chameleon, "Picture", "_Color0") == own);
  room.Lift(finger);

  // Out of view it doesn't look.
  Wait(0.8);
  // The 0.8 seconds before this are shorter than the 0.9 in which it kept its colours above, so it
  // is moved away before it looks.
  chameleon->GetTransform()->SetPosition({15, 0, 0});
  Wait(2);
  CHECK(ColorOf(chameleon, "Picture", "_Color0") == own);
}

TEST("a cushion steps through its covers, and round again") {
  PlayRoom room;
  const Prop cushion = room.Put("PatternCushion");
  std::vector<Ref<Texture>> covers;
  for (int tap = 0; tap < 5; ++tap) {
    // The cover is read before the tap, so covers[0] is the one it starts with and covers[4] the
    // one after four taps. A count of two then means that the three in between differ from the
    // first, which rules out a shorter round.
    covers.push_back(PartOf<Renderer>(cushion, "Picture")->GetPropertyBlock().GetTexture("_MainTex"));
    room.Tap(cushion);
    room.Settle();
  }
  CHECK(std::ranges::count(covers, covers[0]) == 2);
  CHECK(covers[4] == covers[0]);
}

TEST("a string waves from its anchor, and keeps its length") {
  PlayRoom room;
  const Prop balloon = room.Put("Balloon");
  const Ref<LineRenderer> string = PartOf<LineRenderer>(balloon, "Picture/Float/Sway/String");
  float widest = 0;
  for (int look = 0; look < 10; ++look) {
    Wait(0.3);
    float length = 0;
    for (int i = 1; i < string->GetPointCount(); ++i) length += distance(string->GetPoint(i - 1), string->GetPoint(i));
    // doctest multiplies epsilon by one plus the larger value, so the length may be off by about
    // 0.01 * 2.5 = 0.025.
    CHECK(length == doctest::Approx(1.5f).epsilon(0.01));
    CHECK(IsNear(string->GetPoint(0), string->GetTransform()->GetPosition()));

    // The points are in world space. In the string's own space it stretches along x, and y is how
    // far it swings; the widest swing of ten looks counts, as a single look may catch it near the
    // middle.
    const Vector3 end = TransformPoint(string->GetTransform()->GetWorldToLocal(), string->GetPoint(13));
    CHECK(end.x > 1);
    widest = std::max(widest, std::abs(end.y));
  }
  CHECK(widest > 0.05f);
}

TEST("a cycler's three hues go round with the game's time") {
  PlayRoom room;
  const Prop lamp = room.Put(R"({ "name": "Lamp", "components": [{ "add": true, "is": "RgbGradientLightCycler",
      "randomizeStart": false, "midOffset": 0.25, "brightOffset": 0.75 }] })");
  // Brings the clock to half a second into a two-second round. At 3.2 the remainder is 1.2, so it
  // waits 1.3 and arrives at 4.5. The hues are then 0.25, 0.25 + 0.25 = 0.5 and 0.25 + 0.75 = 1,
  // which is red again.
  Wait(2.5 - std::fmod(Clock::GetTime(), 2.0));
  const auto isAbout = [&](PropertyId id, Color color) {
    const Color off = ColorOf(lamp, "", id).Value - color;
    // A wait may end slightly late. Near these hues one channel changes by 6 per round, so 0.12
    // allows 0.02 of a round, or 0.04 seconds.
    return std::abs(off.R) + std::abs(off.G) + std::abs(off.B) < 0.12f;
  };
  CHECK(isAbout("_MainColorDark", {0.5f, 1, 0}));
  CHECK(isAbout("_MainColorMid", Color::Cyan));
  CHECK(isAbout("_MainColorBright", Color::Red));
}

TEST("both animators flip through their pictures at their own pace") {
  struct Row {
    std::string Animator;
    std::string Shown;  // in the middle of each half second
  };
  // The component's closing brace is left out, so that a row can append further fields before Put
  // closes it.
  const std::string frames = R"("is": "Corvane.World.Gameplay.SpriteSheetAnimator", "frames": [
      { "sprite": "art/home/fireplace-flame-1", "duration": 0.5 },
      { "sprite": "art/home/fireplace-flame-2", "useRandomDuration": true, "minDuration": 0.95, "maxDuration": 1 }])";
  // Looks come at 0.25, 0.75, 1.25 seconds and so on. The first picture lasts 0.5 and the second
  // 0.95 to 1, so a round ends between 1.45 and 1.5 and the look at 1.75 shows the first again,
  // whatever the random duration. The last row shares 1.5 seconds among three sprites, 0.5 each.
  const Row rows[] = {
      {frames, "122122"},
      {frames + R"(, "loop": false)", "122222"},
      {R"("is": "Corvane.World.Utils.SpriteSheetAnimator", "duration": 1.5, "spritesList": [
          "art/home/fireplace-flame-1", "art/home/fireplace-flame-2", "art/home/fireplace-flame-3"])",
       "123123"},
  };
  PlayRoom room;
  for (const Row& row : rows) {
    const Prop fire =
        room.Put(R"({ "name": "Fire", "components": [{ "add": true, "spriteRenderer": "#", )" + row.Animator + "}] }");
    std::string shown;
    for (Wait(0.25); shown.size() < row.Shown.size(); Wait(0.5)) {
      shown += PartOf<SpriteRenderer>(fire)->GetSprite()->GetName().back();
    }
    CHECK(shown == row.Shown);
    room.GetLifeTime()->Despawn(fire, false);
    Step();
  }
}

}  // namespace Testing::Looks
