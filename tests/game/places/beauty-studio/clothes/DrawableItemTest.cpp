#include "engine/core/Frame.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Sprite.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "game/places/beauty-studio/clothes/DrawableItem.h"
#include "tests/support/PlayRoom.h"

namespace Testing::DrawableItemTest {

/// The front of a T-shirt on the drawing board, twice as large as it is drawn, with its shoulders in the room's middle.
struct Shirt {
  PlayRoom Room;
  Prop Board;
  Ref<DrawableItem> Front;
  Shared<TextureDrawTool> Pen = MakeShared<TextureDrawTool>();

  Shirt() {
    Board = Room.Put(R"({ "name": "Board", "children": [
      { "add": true, "name": "Front", "from": "places/beauty-studio/kinds/garment-piece", "piece": "tshirt-front", "scale": 2,
        "components": [{ "is": "DrawableItem", "targetCharacterRigPart": "catalogs/characters/big-rig#Top" }] },
      { "add": true, "name": "Folded", "from": "places/beauty-studio/kinds/garment-piece", "piece": "tshirt-folded",
        "components": [{ "is": "DrawableItem", "partType": "Folded", "samplingMaterial": { "is": "Material",
          "shader": "shaders/texture-sampler" } }] }] })");
    Front = PartOf<DrawableItem>(Board, "Front");
    Front->GetTransform()->SetPosition({});
    Front->Initialize();
    const Ref<Material> ink = Material::Create();
    ink->SetColor("_Color", Color::Red);
    ink->SetIsLit(false);
    Pen->SetConfiguration(ink, {20, 20}, 0.2f);
  }
};

/// Of the finished piece, whose pixels count from the bottom left.
Pixels Finish(Ref<DrawableItem> item) {
  const Task<std::string> drawing = item->GeneratePngDataAsync();
  for (int i = 0; i < 100 && !drawing.IsDone(); ++i) Wait(0.02);
  return DecodePng(drawing.GetResult());
}

TEST("a finished piece has the paint where it was drawn, on white within the outline, by night as by day") {
  Shirt shirt;
  for (const bool isNight : {false, true}) {
    if (isNight) Shader::GetGlobals().SetVectors("_lightingColors", std::vector<Vector4>(64, {0.3f, 0.3f, 0.5f, 1}));
    shirt.Front->GetTransform()->SetLocalEulerAngles({0, 0, isNight ? 90 : 0});
    const Vector3 end = isNight ? Vector3(1, -1, 0) : Vector3(-1, -1, 0);
    shirt.Front->Clear();
    shirt.Front->ApplyTool(shirt.Pen, end, end);
    shirt.Front->ApplyTool(shirt.Pen, end, isNight ? Vector3(1, 1, 0) : Vector3(1, -1, 0));
    const Pixels finished = Finish(shirt.Front);
    REQUIRE((finished.Width == 278 && finished.Height == 341));
    // The shoulders' middle is at 139, 280. A unit has 50 pixels.
    const auto isRed = [&](int x, int y) { return finished.Get(139 + x, 280 + y) == Color::Red; };
    CHECK((isRed(-48, -50) && isRed(0, -50) && isRed(48, -50)));
    CHECK(!(isRed(0, -40) || isRed(0, -60) || isRed(-60, -50)));
    CHECK(finished.Get(139, 280 - 100) == Color::White);
    CHECK(finished.Get(2, 100).A == 0);
  }
}

TEST("a pen touches a piece as soon as its tip does") {
  Shirt shirt;
  // The outline's right side is near x = 2.3 at the height of the arms, and a pen's tip 0.2 wide.
  const auto touches = [&](float x) { return shirt.Front->IsToolOverlappingDrawArea(shirt.Pen, {x, -3, 0}); };
  const auto isHit = [&](float x) { return shirt.Front->IsPointInsideCollider({x, -3, 0}); };
  float edge = 0;
  while (isHit(edge) && edge < 5) edge += 0.01f;
  CHECK((edge > 2 && edge < 2.6f));
  CHECK((touches(edge + 0.07f) && !touches(edge + 0.13f)));
  CHECK(!isHit(-5));
}

TEST("a folded piece shows what lies below it on the front") {
  Shirt shirt;
  shirt.Front->ApplyTool(shirt.Pen, {-1, -1, 0}, {-1, -1, 0});
  shirt.Front->ApplyTool(shirt.Pen, {-1, -1, 0}, {1, -1, 0});
  const Ref<DrawableItem> folded = PartOf<DrawableItem>(shirt.Board, "Folded");
  folded->GetTransform()->SetPosition({0, -2, 0});
  folded->Initialize();
  folded->SampleFromDrawableItem(shirt.Front);
  const Pixels finished = Finish(folded);
  const auto isRed = [&](float x, float y) {
    const Vector2 pixel = folded->GetLocalUV({x, y, 0}) * Vector2(finished.Width, finished.Height);
    return finished.Get(static_cast<int>(pixel.x), static_cast<int>(pixel.y)) == Color::Red;
  };
  CHECK((isRed(-0.5f, -1) && isRed(0, -1) && isRed(0.5f, -1)));
  CHECK(!(isRed(0, -0.8f) || isRed(0, -1.2f)));
}

}  // namespace Testing::DrawableItemTest
