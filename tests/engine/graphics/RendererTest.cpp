/*
 * Builds small scenes, draws them and compares the colour at chosen world points with what is
 * expected. ShadeAt draws the scene anew, so a change to a renderer, material or texture shows at
 * the next check, and a draw call count read after it belongs to that picture. The tests that look
 * at a scene add the small camera first; what nothing covers then reads as black. Geometry checks,
 * PNG data and draw lists are tested without a scene.
 */
#include "engine/graphics/DrawList.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Screen.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "tests/support/Pictures.h"

using namespace Engine;
using namespace Testing;

namespace {

Ref<MeshRenderer> AddQuadMesh(const Rect& place) {
  Geometry quad;
  quad.AddQuad(place, {0, 0, 1, 1});
  Ref<MeshRenderer> renderer = SceneObject::Create("Mesh")->AddComponent<MeshRenderer>();
  renderer->SetMesh(Mesh::Create(quad));
  return renderer;
}

}  // namespace

TEST("A sprite shows its part of the page upright at its pivot, flipped, turned and from behind") {
  AddSmallCamera();
  // Rows are listed from the top, while the sprite's rectangle counts from the bottom left: {1, 1,
  // 2, 2} takes red and green above blue and white. With the pivot in its corner, it covers 1 to 3
  // both ways.
  const Ref<Texture> page = MakeTexture({{Color::Cyan, Color::Red, Color::Green},
                                         {Color::Cyan, Color::Blue, Color::White},
                                         {Color::Cyan, Color::Cyan, Color::Cyan}});
  const Ref<SpriteRenderer> renderer = AddSprite(Sprite::Create(page, {1, 1, 2, 2}, {0, 0}, 1), {1, 1, 0});
  CHECK(ShadeAt(1.5f, 2.5f) == Color::Red);
  CHECK(ShadeAt(2.5f, 1.5f) == Color::White);
  CHECK(ShadeAt(0.5f, 1.5f) == Color::Black);

  // Flipping mirrors about the pivot at x = 1, so green moves from 2.5 to -0.5, and the bounds
  // must move along.
  renderer->SetFlipX(true);
  CHECK(ShadeAt(-0.5f, 2.5f) == Color::Green);
  CHECK(renderer->GetBounds() == Bounds::FromMinMax({-1, 1, 0}, {1, 3, 0}));

  renderer->SetFlipX(false);
  renderer->GetTransform()->SetEulerAngles({0, 0, 90});
  CHECK(ShadeAt(-0.5f, 1.5f) == Color::Red);
  renderer->GetTransform()->SetEulerAngles({0, 180, 0});
  CHECK(ShadeAt(-0.5f, 2.5f) == Color::Green);
}

TEST("A sprite fills its size by stretching, slicing or tiling") {
  struct Case {
    SpriteDrawMode Mode;
    float Width;
    std::string Row;  // a letter a unit
  };
  // The border keeps R and W one unit wide. Sliced stretches G and B over the 6 units between
  // them, Tiled repeats the pair and cuts it off at width 7. A width of 2 leaves no middle, a
  // negative one draws nothing, and Plain ignores the size.
  const Case cases[] = {{SpriteDrawMode::Plain, 8, "..RGBW.."},  {SpriteDrawMode::Stretched, 8, "RRGGBBWW"},
                        {SpriteDrawMode::Sliced, 8, "RGGGBBBW"}, {SpriteDrawMode::Tiled, 8, "RGBGBGBW"},
                        {SpriteDrawMode::Tiled, 7, "RGBGBGW"},   {SpriteDrawMode::Sliced, 2, "...RW..."},
                        {SpriteDrawMode::Tiled, -4, "........"}};
  const std::map<char, Color> colors = {
      {'R', Color::Red}, {'G', Color::Green}, {'B', Color::Blue}, {'W', Color::White}, {'.', Color::Black}};

  AddSmallCamera();
  const Ref<SpriteRenderer> renderer =
      AddSprite(MakeSprite(MakeTexture({{Color::Red, Color::Green, Color::Blue, Color::White}}), {1, 0, 1, 0}));
  for (const Case& one : cases) {
    CAPTURE(one.Row);
    renderer->SetDrawMode(one.Mode);
    renderer->SetSize({one.Width, 1});
    // The row is centred on x = 0 and each probe hits the middle of a unit: 8 letters start at
    // -3.5.
    float x = 0.5f - one.Row.size() / 2.0f;
    for (char letter : one.Row) CHECK(ShadeAt(x++, 0) == colors.at(letter));
  }
}

TEST("Painting goes by sorting layer, order, queue, distance and age") {
  AddSmallCamera();
  // Both squares share one spot, and the one painted last is seen. Each change below outranks the
  // earlier ones, which stay in force, so the colour swaps at every check.
  const Ref<SpriteRenderer> red = AddSquare(Color::Red);
  const Ref<SpriteRenderer> blue = AddSquare(Color::Blue);
  CHECK(ShadeAt(0, 0) == Color::Blue);

  blue->GetTransform()->SetPosition({0, 0, 1});
  CHECK(ShadeAt(0, 0) == Color::Red);
  blue->GetMaterial()->SetRenderQueue(RenderQueue::Blended + 1);
  CHECK(ShadeAt(0, 0) == Color::Blue);
  red->SetSortingOrder(100);
  CHECK(ShadeAt(0, 0) == Color::Red);
  blue->SetSortingLayer(1);
  CHECK(ShadeAt(0, 0) == Color::Blue);
  // The opaque queue puts blue beneath red in spite of its higher layer.
  blue->GetMaterial()->SetRenderQueue(RenderQueue::Opaque);
  CHECK(ShadeAt(0, 0) == Color::Red);
}

TEST(
    "What differs only in place, tint and light is one draw call unless something lies between, and what is out of "
    "view is none") {
  AddSmallCamera();
  const Ref<Material> lit = Material::Create();
  lit->SetIsLit(true);
  // The sorting orders are even, which leaves room for order 9 between two squares. GetMaterial
  // gives each square a material of its own, and still they must join into one call.
  for (int index = 0; index < 20; ++index) {
    const Ref<SpriteRenderer> square = AddSquare({index / 20.0f, 0, 0}, {index / 5.0f, 0, 0});
    square->SetSortingOrder(2 * index);
    square->SetSharedMaterial(lit);
    square->GetMaterial()->SetInt(BaseProperties::LightIndex, index % 5);
  }
  const Ref<SpriteRenderer> other = AddSprite(MakeSprite(MakeTexture({{Color::Green}})), {20, 0, 0});
  other->SetSortingOrder(9);

  Screen::DrawNow();
  CHECK(Screen::GetDrawCallCount() == 1);
  CHECK_FALSE(other->IsVisible());

  // Here the sprite is in view but clear of the last square, centred at 3.8, so no square has to
  // be painted after it.
  other->GetTransform()->SetPosition({5.4f, 0, 0});
  Screen::DrawNow();
  CHECK(Screen::GetDrawCallCount() == 2);  // the later squares pass it
  CHECK(other->IsVisible());

  other->GetTransform()->SetPosition({0, 0, 0});
  // Now it overlaps the squares and parts them into those below and those above, hence three
  // calls. At 0.3 the topmost square is index 6, with red 6 / 20.
  CHECK(ShadeAt(-0.3f, 0) == Color::Green);
  CHECK(ShadeAt(0.3f, 0) == Color(0.3f, 0, 0));
  CHECK(Screen::GetDrawCallCount() == 3);
}

TEST("Nothing is drawn by what is switched off, or whose picture is gone") {
  AddSmallCamera();
  const Ref<Texture> texture = MakeTexture({{Color::Red}});
  const Ref<SpriteRenderer> sprite = AddSprite(MakeSprite(texture));
  AddQuadMesh({2, -1, 2, 2})->GetMaterial()->SetTexture(BaseProperties::MainTexture, texture);
  CHECK(ShadeAt(3, 0) == Color::Red);

  sprite->SetEnabled(false);
  CHECK(ShadeAt(0, 0) == Color::Black);
  sprite->SetEnabled(true);
  texture->ChangePixels().Set(0, 0, Color::Green);
  CHECK(ShadeAt(0, 0) == Color::Green);
  texture->ChangePixels() = Pixels::Filled(2, 3, Color::Blue);
  CHECK(ShadeAt(0, 0) == Color::Blue);

  texture->Unload();
  Step();
  CHECK(ShadeAt(0, 0) == Color::Black);
  CHECK(ShadeAt(3, 0) == Color::Black);
}

TEST("A renderer's own material and block touch no other renderer, go into its copies, and end with it") {
  AddSmallCamera();
  const Ref<Material> shared = Material::Create();
  shared->SetColor(BaseProperties::Tint, Color::Red);
  const Ref<SpriteRenderer> original = AddSquare(Color::White);
  original->SetSharedMaterial(shared);
  AddSquare(Color::White, {-3, 0, 0})->SetSharedMaterial(shared);

  const Ref<Material> own = original->GetMaterial();
  CHECK(own->GetColor(BaseProperties::Tint) == Color::Red);
  own->SetColor(BaseProperties::Tint, Color::Green);
  // This copy is made before the block is set and takes only the green material; the later one
  // also takes the block, whose blue goes before the material's tint.
  Instantiate(original, nullptr, {3, 0, 0});

  PropertyBlock block = original->GetPropertyBlock();
  block.SetColor(BaseProperties::Tint, Color::Blue);
  original->SetPropertyBlock(block);
  Instantiate(original, nullptr, {0, 3, 0});
  CHECK(ShadeAt(0, 0) == Color::Blue);

  // The original's own material goes with it, so the reference turns false, while the copies keep
  // their colours.
  Destroy(original->GetOwner());
  Step();
  CHECK_FALSE(own);
  CHECK(ShadeAt(-3, 0) == Color::Red);
  CHECK(ShadeAt(3, 0) == Color::Green);
  CHECK(ShadeAt(0, 3) == Color::Blue);
}

TEST("A clip rectangle cuts a mesh, hard or fading, and leaves its neighbour whole") {
  AddSmallCamera();
  const Ref<MeshRenderer> clipped = AddQuadMesh({-5, -5, 10, 8});
  AddQuadMesh({-5, 4, 10, 1});

  clipped->SetClip(ClipRect{.Area = {-4, -2, 8, 4}});
  CHECK(ShadeAt(3.95f, 1.95f) == Color::White);
  CHECK(ShadeAt(4.05f, 0) == Color::Black);
  CHECK(ShadeAt(0, -2.05f) == Color::Black);
  CHECK(ShadeAt(4.5f, 4.5f) == Color::White);

  // The mesh fades in over 2.1 units from the left and right edges. At 2.95 it is 1.05 from the
  // edge at 4, exactly half, hence grey on black.
  clipped->SetClip(ClipRect{.Area = {-4, -2, 8, 4}, .Softness = {2.1f, 0, 2.1f, 0}});
  CHECK(ShadeAt(2.95f, 1.95f) == Color::Gray);
  CHECK(ShadeAt(-2.95f, 0) == Color::Gray);
  CHECK(ShadeAt(0, 0) == Color::White);
}

TEST("A mesh refuses triangles that name no vertex") {
  Geometry geometry;
  geometry.AddQuad({0, 0, 1, 1}, {});
  // A quad has the vertices 0 to 3, so 4 is the first index out of range.
  geometry.Indices.back() = 4;
  CHECK_THROWS_AS(Mesh::Create(geometry), ArgumentError);
}

TEST("A line keeps its width round a corner and through a doubled point, closes, and follows its object") {
  AddSmallCamera();
  const Ref<LineRenderer> line = SceneObject::Create("Line")->AddComponent<LineRenderer>();
  line->SetPoints({{-3, -3, 0}, {3, -3, 0}, {3, -3, 0}, {3, 3, 0}});
  line->SetWidth(1);
  // Both legs are 6 long, so the corner lies at 0.5: red lasts until there, then turns to blue.
  line->SetColors(Gradient({{0.5f, Color::Red}, {1, Color::Blue}}, {}));
  CHECK(ShadeAt(0, -2.65f) == Color::Red);
  // The edge is at y = -2.5 and a pixel is 0.1 units high, so this is the outermost pixel of the
  // line, painted at half strength.
  CHECK(ShadeAt(0, -2.55f) == Color{0.5f, 0, 0});
  CHECK(ShadeAt(0, -2.45f) == Color::Black);
  CHECK(ShadeAt(3.25f, -3.35f) == Color::Red);
  CHECK(ShadeAt(3, 2.95f) == Color::Blue);
  CHECK(ShadeAt(0, 0) == Color::Black);

  line->SetColors({});
  line->SetIsLoop(true);
  CHECK(ShadeAt(0, 0) == Color::White);

  // Points in world space ignore their object; once they are local, its 2 units lift the lower leg
  // from -3 to -1.
  line->GetTransform()->SetPosition({0, 2, 0});
  CHECK(ShadeAt(0, -3) == Color::White);
  line->SetIsInWorldSpace(false);
  CHECK(ShadeAt(0, -3) == Color::Black);
  CHECK(ShadeAt(0, -1) == Color::White);
}

TEST("A picture comes back from its PNG file, and a cut file is refused") {
  const Pixels pixels =
      MakeTexture({{Color::Red, Color::Clear}, {Color::Blue.WithAlpha(0.5f), Color::White}})->GetPixels();
  const std::string file = EncodePng(pixels);
  CHECK(DecodePng(file).Bytes == pixels.Bytes);
  // A PNG ends with an IEND chunk of 12 bytes, so cutting 24 also takes some of what stands before
  // it.
  CHECK_THROWS_AS(DecodePng(file.substr(0, file.size() - 24)), ArgumentError);
}

TEST(
    "What lets nothing shine through is drawn in parts, flipped and in rows of tiles too, and looks as if it were "
    "one") {
  const Color pale = Color::Yellow.WithAlpha(0.5f);
  // Only the four middle pixels are opaque. The red ground shows through the rim and would betray
  // a strip painted twice or left out.
  const Ref<Texture> texture = MakeTexture({{pale, pale, pale, pale},
                                            {pale, Color::Blue, Color::White, pale},
                                            {pale, Color::Green, Color::Cyan, Color::Clear},
                                            {Color::Clear, pale, pale, pale}});
  Geometry ground, picture, tiles;
  ground.AddQuad({-20, -20, 40, 40}, {}, Color::Red);
  // A pixel is 3 units wide here, so the opaque middle is {4, 4, 6, 6} in the geometry's own
  // units. The tiles show only the two middle columns, so their opaque band runs through all
  // three: {0, 4, 12, 6}.
  picture.AddQuad({1, 1, 12, 12}, {0, 0, 1, 1});
  for (float x : {0, 4, 8}) tiles.AddQuad({x, 1, 4, 12}, {0.25f, 0, 0.5f, 1});

  const auto draw = [&](const Geometry& geometry, const Rect& opaquePart, float side) {
    const Ref<RenderTexture> paper = RenderTexture::Create(16, 16);
    // A side of -1 mirrors the geometry and so turns its triangles round; starting at 14 keeps it
    // on the paper.
    const Vector3 corner(side > 0 ? 0 : 14, 0, 0);
    DrawList list;
    list.Add(ground, {.ToWorld = Matrix4(1)});
    list.Add(geometry, {.ToWorld = MakeTransform(corner, Quaternion(1, 0, 0, 0), {side, 1, 1}),
                        .Picture = texture,
                        .OpaquePart = opaquePart});
    paper->Paint(list);
    return paper->ReadPixels();
  };
  for (float side : {1, -1}) {
    CHECK(draw(picture, {4, 4, 6, 6}, side).Bytes == draw(picture, {}, side).Bytes);
    CHECK(draw(tiles, {0, 4, 12, 6}, side).Bytes == draw(tiles, {}, side).Bytes);
  }
}
