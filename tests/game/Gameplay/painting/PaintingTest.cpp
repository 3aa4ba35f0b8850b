/*
 * Paints strokes into small render textures and compares rows of pixels with the expected pattern.
 * A tool turns each segment into stamps of its material and remembers how far it has come, so the
 * segments of one stroke have to go through the same tool in order. The last test goes through an
 * item in the room, which maps world positions to its own texture and hands the paint out as PNG
 * bytes.
 */
#include "engine/graphics/Material.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "game/Gameplay/painting/MaskedDrawableItem.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "tests/support/Pictures.h"
#include "tests/support/PlayRoom.h"

namespace Testing::PaintingTest {

using TextureDrawer::MaskedDrawableItem;

// Each call makes a new material, so colouring one tool doesn't touch another. Spacing counts in
// stamp widths, not pixels.
Shared<TextureDrawTool> MakeTool(Color color, Vector2 size, float spacing) {
  const Ref<Material> material = Material::Create();
  material->SetColor("_Color", color);
  const auto tool = MakeShared<TextureDrawTool>();
  tool->SetConfiguration(material, size, spacing);
  return tool;
}

TEST("stamps keep their distance over the segments of a stroke, and a new stroke counts anew") {
  const Ref<RenderTexture> target = RenderTexture::Create(24, 12);
  const auto tool = MakeTool(Color::Red, {2, 2}, 3);
  // Spacing 3 times width 2 puts stamps 6 apart: at 1, 7, 13 and 19. The segments end elsewhere,
  // so the distance left over has to carry from one to the next. The later stroke starts again
  // with a stamp at 3, then 9 and 15.
  for (const auto& [from, to] : {std::pair(1, 1), {1, 5}, {5, 6}, {6, 15}, {15, 22}}) {
    tool->Apply(target, {Vector2(from, 2), Vector2(to, 2)});
  }
  tool->Apply(target, {{3, 9}, {3, 9}});
  tool->Apply(target, {{3, 9}, {16, 9}});
  CHECK(ReadRow(target, 2) == "##....##....##....##....");
  CHECK(ReadRow(target, 9) == "..##....##....##........");
  CHECK(Shade{target->ReadPixels().Get(0, 1)} == Color::Red);
}

TEST("stamps lie at least a pixel apart, and turn and grow along a segment") {
  const Ref<RenderTexture> target = RenderTexture::Create(24, 24);
  // A spacing of 0.1 would lay about ten stamps over each pixel and make the half-transparent red
  // nearly opaque. At one pixel apart each pixel is painted once and stays at 0.5.
  MakeTool(Color::Red.WithAlpha(0.5f), {1, 2}, 0.1f)->Apply(target, {{0.5f, 22}, {10.5f, 22}});
  CHECK(target->ReadPixels().Get(5, 22).A == doctest::Approx(0.5).epsilon(0.02));

  MakeTool(Color::Red, {4, 1}, 5)
      ->Apply(target, {{0, 8}, {40, 8}, FromEuler({0, 0, 0}), FromEuler({0, 0, 180 - 0.01f}), {1, 1}, {5, 3}});
  CHECK(ReadRow(target, 13) == "...................##...");
  CHECK(ReadRow(target, 14) == "........................");
}

TEST("a clone has a material of its own, and what wasn't overridden") {
  const auto tool = MakeTool(Color::Red, {2, 2}, 3);
  // A null material means a copy of the tool's own, and the spacing is left out to be taken over.
  const auto clone = tool->Clone(nullptr, Vector2(4, 4));
  clone->GetDrawMaterial()->SetColor("_Color", Color::Blue);
  CHECK(clone->GetSpacing() == 3);

  const Ref<RenderTexture> target = RenderTexture::Create(12, 4);
  tool->Apply(target, {{2, 2}, {2, 2}});
  clone->Apply(target, {{8, 2}, {8, 2}});
  CHECK(ReadRow(target, 2) == ".##...####..");
  CHECK(Shade{target->ReadPixels().Get(2, 2)} == Color::Red);
  CHECK(Shade{target->ReadPixels().Get(8, 2)} == Color::Blue);
}

TEST("an item takes the strokes that cross it, and its paint goes into a PNG and back") {
  PlayRoom room;
  const Prop egg =
      room.Put(R"({ "name": "Egg", "children": [{ "add": true, "name": "Shell", "at": [0, 2], "components": [
    { "is": "SpriteRenderer", "sprite": "art/common/mask", "drawMode": "Stretched", "size": [2, 2] },
    { "is": "MaskedDrawableItem", "textureResolution": 20, "paintableMaterial": { "is": "Material" } }] }] })");
  const auto item = PartOf<MaskedDrawableItem>(egg, "Shell");
  const Vector3 middle = PartOf<SpriteRenderer>(egg, "Shell")->GetBounds().Center;
  const auto tool = MakeTool(Color::Red, {2, 2}, 0.1f);
  const auto paintAt = [&](int x, int y) { return Shade{DecodePng(ToFile(item->GetTextureBytes())).Get(x, y)}; };
  CHECK(!item->GetTextureBytes());

  // The stroke's bounding box overlaps the shell, but the line passes the corner at about 0.35
  // units, or 3.5 pixels, while a stamp reaches little more than one.
  item->ApplyPaint(tool, middle + Vector3(0.5f, 2, 0), middle + Vector3(2, 0.5f, 0));  // past its corner
  CHECK(paintAt(19, 19) == Color::Clear);
  // Both ends lie outside the shell, yet the part that crosses it is painted. At 10 pixels per
  // unit, 0.5 above the middle is y = 15.
  item->ApplyPaint(tool, middle + Vector3(-3, 0.5f, 0), middle + Vector3(3, 0.5f, 0));
  CHECK(paintAt(10, 15) == Color::Red);
  CHECK(paintAt(10, 5) == Color::Clear);

  const List<uint8_t> saved = item->GetTextureBytes();
  item->ClearTexture();
  // Bytes that aren't a picture leave the item clear, and a proper load still works afterwards.
  item->LoadTexture(ToBytes("no picture"), 20, 20);
  CHECK(paintAt(10, 15) == Color::Clear);
  item->LoadTexture(saved, 20, 20);
  CHECK(paintAt(10, 15) == Color::Red);
  CHECK(paintAt(10, 5) == Color::Clear);
}

}  // namespace Testing::PaintingTest
