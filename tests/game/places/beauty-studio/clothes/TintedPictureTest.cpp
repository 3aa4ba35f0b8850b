#include "engine/graphics/MeshRenderer.h"
#include "game/places/beauty-studio/clothes/MaterialRendererHelpers.h"
#include "tests/support/Pictures.h"
#include "tests/support/Templates.h"

namespace Testing::TintedPictureTest {

using namespace Engine;
using namespace Corvane::World;

TEST("a pattern keeps its shape on a wide picture, which is white without one") {
  AddSmallCamera();
  const auto picture = Build(R"({ "components": [
    { "is": "MeshRenderer", "material": { "is": "Material", "shader": "shaders/tinted-sprite", "isLit": false },
      "mesh": { "is": "Mesh", "vertices": [[-4, -2], [4, -2], [4, 2], [-4, 2]], "uvs": [[0, 0], [1, 0], [1, 1], [0, 1]],
        "triangles": [0, 1, 2, 0, 2, 3] } },
    { "is": "TintedSpriteLitMaterialRendererHelper", "renderer": "#", "mainTextureAspectRatio": 2 }] })")
                           ->GetComponent<TintedSpriteLitMaterialRendererHelper>();
  CHECK(ShadeAt(0, 0) == Color::White);

  const Ref<Texture> halves = MakeTexture({{Color::Red, Color::Blue}});
  halves->SetRepeats(true);
  picture->SetTintTexture(halves);
  CHECK(ShadeAt(-3, 0) == Color::Red);
  CHECK(ShadeAt(-1, 1) == Color::Blue);
  CHECK(ShadeAt(1, -1) == Color::Red);
  CHECK(ShadeAt(3, 0) == Color::Blue);
}

}  // namespace Testing::TintedPictureTest
