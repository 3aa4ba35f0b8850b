/*
 * Draws on a whiteboard with simulated fingers and carried tools, then reads single pixels back.
 * Studio puts the board into a play room and turns places in the world into pixels of the drawing,
 * so that strokes and checks can use the same coordinates. Saving is tested by reopening the room
 * or by spoiling a saved record before it is loaded. The stamping itself is tested by calling
 * DrawLine directly with a brush of one pixel, which makes the blended values exact.
 */
#include <array>

#include "engine/graphics/Png.h"
#include "engine/graphics/Texture.h"
#include "game/Gameplay/whiteboard/WhiteboardComponent.h"
#include "game/data/saved/SavedProp.h"
#include "tests/support/PlayRoom.h"

namespace Testing::WhiteboardTest {

using Bytes = std::array<int, 4>;

/// The board's middle is at about (0, 0).
struct Studio : PlayRoom {
  Studio() { Put("Whiteboard"); }

  Ref<WhiteboardComponent> GetBoard() const { return Find("Whiteboard")->GetTag<WhiteboardComponent>(); }
  std::vector<uint8_t> GetPicture() const { return GetBoard()->GetDrawingPixels().Bytes; }

  Bytes At(int x, int y) const {
    const Pixels& pixels = GetBoard()->GetDrawingPixels();
    // Pixels lie row after row, four bytes each, with alpha last.
    const uint8_t* pixel = &pixels.Bytes[(y * pixels.Width + x) * 4];
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
  }
  Bytes At(Vector2 place) const {
    // One world unit is about 140.8 pixels, counted from the pixel (256, 170) at the board's
    // middle. With the board at the origin, the place (1.5, 0) is 211 pixels to the right, at
    // (467, 170).
    const Vector2 pixel = (place - Vector2(GetBoard()->GetTransform()->GetPosition())) * (100 / 0.71f);
    return At(256 + static_cast<int>(pixel.x), 170 + static_cast<int>(pixel.y));
  }
  void Stroke(Vector2 from, Vector2 to) {
    const int finger = Press(from);
    Move(finger, to);
    Lift(finger);
  }
};

// Blank is white with no alpha, so a pixel whose colour was once changed can be transparent and
// still not equal it.
const Bytes Blank{255, 255, 255, 0}, Red{0xE5, 0x48, 0x4D, 255}, Green{0x5B, 0xB3, 0x7A, 255},
    Blue{0x4A, 0x97, 0xDC, 255};

/// The soft edges of later stamps round a colour down a little.
bool IsAbout(const Bytes& found, const Bytes& expected) {
  return std::ranges::equal(found, expected, [](int a, int b) { return std::abs(a - b) <= 3; });
}

/// A brush of one pixel with that opacity.
WhiteboardBrush MakeBrush(PlayRoom& room, int alpha, const std::string& fields) {
  // The fields are spliced in after a comma, so they must be one or more JSON members without a
  // comma at the end.
  const Prop pen = room.Spawn(R"({ "name": "Pen", "components": [{ "add": true, "is": "WhiteboardBrushComponent",
    "brush": { "texture": "art/play/stamp-pen", )" +
                              fields + " } }] }");
  WhiteboardBrush brush = pen->GetTag<WhiteboardBrushComponent>()->GetBrush();
  // The pixels are handed out as const, so the cast is what lets the stamp be replaced. A single
  // pixel has no soft edge to blur the expected numbers.
  const_cast<Pixels&>(brush.GetPixels()) = Pixels::Filled(1, 1, Color::FromBytes(0, 0, 0, alpha));
  return brush;
}

TEST("what fingers, a marker and the eraser made of the board is there to the bit at the next visit") {
  Studio studio;
  // Both fingers are down at once and their moves alternate, so the board has to remember a last
  // point for each finger.
  const int left = studio.Press({-1.5f, 0.8f}), right = studio.Press({1.5f, 0.8f});
  studio.Move(left, {-1.5f, -0.8f});
  studio.Move(right, {1.5f, -0.8f});
  studio.Lift(left);
  studio.Lift(right);
  CHECK(IsAbout(studio.At({-1.5f, 0}), Red));
  CHECK(IsAbout(studio.At({1.5f, 0}), Red));
  CHECK(studio.At({0, 0}) == Blank);  // no line from the one finger to the other

  // Picks blue, which the next stroke and the one after the save are drawn in.
  studio.Tap({-0.38f, -1.54f});
  studio.Stroke({-1, 0.8f}, {1, 0.8f});
  CHECK(IsAbout(studio.At({0, 0.8f}), Blue));

  // The first entry names std::tuple so that the type of the list can be deduced; the braces of
  // the second then convert to it.
  for (const auto& [id, from, to] :
       {std::tuple("GreenMarker", Vector2(-1, -0.5f), Vector2(1, -0.5f)), {"Eraser", {1.5f, 0.1f}, {1.5f, -0.2f}}}) {
    const Prop tool = studio.Put(id, {5, 0});
    const int finger = studio.Carry(tool, from);
    Wait(0.3);
    // The tool doesn't sit exactly at the finger. Taking its offset off the finger's targets makes
    // the tool itself run from one place to the other.
    const Vector2 grip = PlaceOf(tool) - from;
    studio.CarryOn(finger, tool, from - grip);
    studio.CarryOn(finger, tool, to - grip);
    studio.Lift(finger);
    studio.Settle();
  }
  CHECK(IsAbout(studio.At({0, -0.5f}), Green));
  // The eraser takes away the alpha and leaves the colour, so this pixel is a transparent red and
  // not Blank.
  CHECK(IsAbout(studio.At({1.5f, 0}), Bytes{Red[0], Red[1], Red[2], 0}));

  const std::vector<uint8_t> drawn = studio.GetPicture();
  studio.Reopen();
  // The inner brackets make this a plain bool, so doctest needn't print two whole pictures if it
  // fails.
  CHECK((studio.GetPicture() == drawn));

  // The colour is kept too, and a stroke after a save is in the next one.
  studio.Save();
  studio.Stroke({-1, 0.4f}, {1, 0.4f});
  studio.Reopen();
  CHECK(IsAbout(studio.At({0, 0.4f}), Blue));
}

TEST("a saved picture that doesn't fit the board gives a blank one, and an unknown colour the first") {
  Studio studio;
  // Without this stroke the saved picture would be blank anyway, and the checks below would prove
  // nothing.
  studio.Stroke({-1, 0}, {1, 0});
  const Shared<SavedProp> record = studio.Find("Whiteboard")->Save();
  SavedWhiteboardTag& saved = *record->Whiteboard;
  saved.CurrentColor = 3;

  SUBCASE("cut short") { saved.TextureBytes = ToBytes(ToFile(saved.TextureBytes).substr(0, 200)); }
  SUBCASE("absent") { saved.TextureBytes = nullptr; }
  SUBCASE("noted with another size") { saved.TextureWidth = 256; }
  // This one is a sound PNG, so it has to be refused for its size and not for failing to decode.
  SUBCASE("smaller than noted") { saved.TextureBytes = ToBytes(EncodePng(Pixels::Filled(4, 4, Color::Red))); }

  studio.GetLifeTime()->Despawn(studio.Find("Whiteboard"));
  studio.GetLifeTime()->LoadProp(Text(), record)->GetGravityComponent()->FallToSurfaceFromPoint(false);
  Step();
  // Two whole numbers mean a pixel, here the corner; the braces on the next line mean a place,
  // here the middle.
  CHECK(studio.At(0, 0) == Blank);
  CHECK(studio.At({0, 0}) == Blank);
  studio.Stroke({-1, 0}, {1, 0});
  CHECK(IsAbout(studio.At({0, 0}), Red));
}

TEST("a line is stamped at its ends and after every step, in whole numbers, and cut at the edge") {
  Studio studio;
  const WhiteboardBrush pen = MakeBrush(studio, 128, R"("color": "#000000", "step": 4)");
  studio.GetBoard()->DrawLine(10, 5, 20, 5, pen);
  std::vector<int> stamped;
  for (int x = 0; x < 30; ++x) {
    if (studio.At(x, 5) != Blank) stamped.push_back(x);
  }
  // Steps of 4 from 10 give 14 and 18; the next would be 22, so the end at 20 gets a stamp of its
  // own.
  CHECK(stamped == std::vector{10, 14, 18, 20});
  // Black at 128 of 255 over white leaves 255 · 127 / 255 = 127.
  CHECK(studio.At(14, 5) == Bytes{127, 127, 127, 128});

  studio.GetBoard()->DrawLine(14, 5, 14, 5, pen);
  // A line without length stamps once: 127 · 127 / 255 is 63.25, cut to 63, and the alpha grows
  // from 128 by 63.75, cut to 191. A second stamp would darken it to 31.
  CHECK(studio.At(14, 5) == Bytes{63, 63, 63, 191});

  // In rows of 512 pixels, x = 512 in row 100 is the same memory as (0, 101). That pixel must stay
  // blank, or the line has wrapped round.
  studio.GetBoard()->DrawLine(508, 100, 520, 100, pen);
  CHECK(studio.At(0, 101) == Blank);
  studio.Stroke({1.7f, 1.1f}, {6, 4});
  studio.Stroke({-1.7f, -1.1f}, {-6, -4});
}

}  // namespace Testing::WhiteboardTest
