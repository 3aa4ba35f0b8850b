/*
 * Bakes small SVG pictures from text, loads them as assets and looks up pixels close to their
 * edges on the screen. Import settings beside the pictures choose packing and scale. The probes
 * lie a small step inside and outside each shape, so a part that is shifted, cut off or stretched
 * by the way it is stored shows up as a wrong colour. Draw calls and the size of a page tell
 * whether packing has taken place.
 */
#include "engine/assets/Assets.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "tests/support/BakedContent.h"
#include "tests/support/Pictures.h"

namespace PackedTextureTest {

using namespace Engine;
using namespace Testing;

/// A square of 20 on a canvas of 100.
std::string Part(int x, int y, const std::string& color, int side = 20) {
  // The raw strings break off right after an opening quotation mark and go on with the closing
  // one, so the numbers land inside the attributes.
  return R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100" viewBox="0 0 100 100"><rect x=")" +
         std::to_string(x) + R"(" y=")" + std::to_string(y) + R"(" width=")" + std::to_string(side) + R"(" height=")" +
         std::to_string(side) + R"(" fill=")" + color + R"("/></svg>)";
}

TEST(
    "Packed parts lie where their canvas has them, in one draw call whatever their palettes, and one can be replaced") {
  const BakedContent content(
      BakedContent::Files{{"doll/import.json", R"({"*.svg": {"texture": "packed"}})"},
                          {"doll/hair.svg", Part(10, 10, "#A0A0A0")},
                          {"doll/eye.svg", Part(55, 55, "#00FF00", 5)},
                          {"doll/shoe.svg", Part(80, 80, "#A0A0A0")},
                          {"canvas.json", R"({"is": "Mesh", "vertices": [[-5, -5], [5, -5], [5, 5], [-5, 5]],
          "uvs": [[0, 0], [1, 0], [1, 1], [0, 1]], "triangles": [0, 1, 2, 0, 2, 3]})"}});
  AddSmallCamera();
  const auto add = [](const char* picture, std::optional<Color> color) {
    const Ref<MeshRenderer> part = SceneObject::Create("Part")->AddComponent<MeshRenderer>();
    // All parts use the same square of 10 units for their canvas, so 10 of the drawing make one
    // unit. Where a part appears depends on its texture alone.
    part->SetMesh(Assets::Load<Mesh>("canvas"));
    part->GetMaterial()->SetTexture(BaseProperties::MainTexture, Assets::Load<Texture>(picture));
    if (color) {
      // With the same colour in all four places, the grey of the picture doesn't matter for the
      // result.
      const Ref<Texture> palette = MakeTexture({{*color, *color, *color, *color}});
      palette->SetIsSmooth(true);
      part->GetMaterial()->SetTexture(BaseProperties::Palette, palette);
    }
    return part;
  };
  const Color red(1, 0, 0), green(0, 1, 0), blue(0, 0, 1), black(0, 0, 0);
  add("doll/hair", red);
  add("doll/eye", std::nullopt);
  const Ref<MeshRenderer> shoe = add("doll/shoe", blue);

  // The hair begins at 10 of 100, which is -5 + 1 = -4 on the screen. The probes lie 0.05 to
  // either side of that edge.
  CHECK(ShadeAt(-3.95f, 3.95f) == red);
  CHECK(ShadeAt(-4.05f, 3.95f) == black);
  // The eye reaches from 55 to 60, so from 0.5 to 1 in x and from -0.5 to -1 in y. It has no
  // palette and keeps its own green.
  CHECK(ShadeAt(0.95f, -0.95f) == green);
  CHECK(ShadeAt(4.95f, -4.95f) == blue);
  CHECK(ShadeAt(4, -2.95f) == black);
  CHECK(Screen::GetDrawCallCount() == 1);

  const Ref<Texture> eye = Assets::Load<Texture>("doll/eye");
  // The canvas is 100 wide, so a narrower page shows that the clear surroundings weren't stored.
  CHECK(eye->GetPage()->GetWidth() < 100);
  // The pixels come back as a whole canvas, with the eye in its place. The shoe's renderer keeps
  // its blue palette, so the eye now shows in blue above the green one, and the place of the shoe
  // is bare.
  shoe->GetMaterial()->SetTexture(BaseProperties::MainTexture, Texture::Create(eye->GetPixels()));
  CHECK(ShadeAt(0.95f, -0.95f) == blue);
  CHECK(ShadeAt(4, -4) == black);
}

TEST("Of a picture with a large hole all is drawn that lies round it") {
  const BakedContent content(
      BakedContent::Files{{"house/import.json", R"({"*.svg": {"pixelsPerUnit": 40}})"},
                          {"house/window.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400"
          viewBox="0 0 400 400"><path fill-rule="evenodd" fill="#00FF00" d="M0 0H400V400H0ZM100 40H300V200H100Z"/></svg>)"}});
  AddSmallCamera();
  SceneObject::Create("Window")->AddComponent<SpriteRenderer>()->SetSprite(Assets::Load<Sprite>("house/window"));

  const Color green(0, 1, 0), black(0, 0, 0);
  // At 40 pixels a unit the hole reaches from -2.5 to 2.5 in x and from 0 to 4 in y, with its
  // middle at (0, 2). Each place lies 0.2 outside one of its four sides.
  for (Vector2 place : {Vector2(0, 4.2f), {0, -0.2f}, {-2.7f, 2}, {2.7f, 2}}) {
    CAPTURE(place.x);
    CHECK(ShadeAt(place.x, place.y) == green);
    // Moves the same place towards the middle of the hole and so across the edge: 4.2 becomes 2 +
    // 2.2 * 0.85 = 3.87, which is below 4.
    CHECK(ShadeAt(place.x * 0.85f, 2 + (place.y - 2) * 0.85f) == black);
  }
}

TEST("A packed picture can be tiled, also when nothing shines through its lower half") {
  const BakedContent content(
      BakedContent::Files{{"land/import.json", R"({"*.svg": {"texture": "packed", "pixelsPerUnit": 10}})"},
                          {"land/grass.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200"
          viewBox="0 0 300 200"><rect y="100" width="300" height="100" fill="#00FF00"/></svg>)"}});
  AddSmallCamera();
  const Ref<SpriteRenderer> grass = SceneObject::Create("Grass")->AddComponent<SpriteRenderer>();
  grass->SetSprite(Assets::Load<Sprite>("land/grass"));
  grass->SetDrawMode(SpriteDrawMode::Tiled);
  // The picture is 30 by 20 units, so this takes 2.2 tiles across and one in height, and a tile
  // has to be cut.
  grass->SetSize({66, 20});

  const Color green(0, 1, 0), black(0, 0, 0);
  for (const float x : {-4.5f, -1.0f, 1.0f, 4.5f}) {
    CAPTURE(x);
    // The middle of the picture is at 0. Below it the tiles are solid green and above it clear, so
    // a tile that lost its clear half would show green at 3 as well.
    CHECK(ShadeAt(x, -3) == green);
    CHECK(ShadeAt(x, 3) == black);
  }
}

}  // namespace PackedTextureTest
