/*
 * Builds small scenes from JSON templates and checks the colour that ShadeAt reports at chosen
 * points, so what is tested is the finished picture and not the state of components. Most tests go
 * through BuildSmallCanvas, whose sizes are in canvas units while the probes are in world units,
 * ten to one: an 80-unit image spans -4 to 4. Black is what shows where nothing is drawn. Probes
 * stay clear of edges, and where a soft mask fades they allow a tolerance.
 */
#include "engine/graphics/Material.h"
#include "engine/math/Math.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectMask.h"
#include "tests/engine/ui/UiStage.h"
#include "tests/support/Pictures.h"

using namespace Engine;
using namespace Testing;

namespace Testing {

/// Keeps only the green of its graphic.
class GreenFilter : public Component, public IMaterialModifier {
 public:
  Ref<Material> GetModifiedMaterial(Ref<Material> baseMaterial) override {
    // The base material may serve other graphics too, so the tint goes on a clone. Colouring the
    // base itself could turn those green as well.
    const Ref<Material> material = baseMaterial->Clone();
    material->SetColor("_Color", Color::Green);
    return material;
  }

  FIELDS(Component)
};

REGISTER(GreenFilter)

}  // namespace Testing

namespace {

/// Ten of its units are one of the small camera's world.
void BuildSmallCanvas(const std::string& children) {
  // The camera comes first because the canvas is measured against its view. The children arrive as
  // bare JSON objects separated by commas, without the enclosing brackets, which are added here.
  AddSmallCamera();
  Build(R"({"name": "Canvas", "components": [{"is": "Canvas"}, {"is": "CanvasScaler", "referenceResolution": 100}],
            "children": [)" +
        children + "]}");
  Step();
}

}  // namespace

TEST("a canvas draws parents first, fades by its groups, and takes its place among the scene's sprites") {
  BuildSmallCanvas(R"(
    {"size": 80, "components": [{"is": "Image", "color": "#FF0000"}], "children": [
      {"name": "Group", "at": [-20, 0], "components": [{"is": "CanvasGroup", "alpha": 0.5}], "children": [
        {"size": 20, "components": [{"is": "CanvasGroup", "alpha": 0.5}, {"is": "Image", "color": "#0000FF"}]}]},
      {"at": [20, 20], "size": 10, "components": [{"is": "Canvas", "sortingOrder": 2}, {"is": "Image"}]},
      {"at": [0, -20], "size": 20, "components": [{"is": "EmptyGraphic"}]}]})");
  // The orders 1 and -1 put the squares on either side of the outer canvas, and green still below
  // the nested canvas with its order of 2.
  AddSquare(Color::Green, {2, 2, 0})->SetSortingOrder(1);
  AddSquare(Color::Yellow, {4, -2, 0})->SetSortingOrder(-1);

  // The alphas of nested groups multiply: 0.5 * 0.5 = 0.25 of blue over 0.75 of the parent's red.
  CHECK(ShadeAt(-2, 0) == Color{0.75f, 0, 0.25f});
  // The EmptyGraphic covers this point but draws nothing, so the red parent shows.
  CHECK(ShadeAt(0, -2) == Color::Red);
  // The nested canvas spans 1.5 to 2.5, so 2.8 lies beside it, where green covers the red image.
  // At 2 the white image covers green in turn.
  CHECK(ShadeAt(2.8f, 2.8f) == Color::Green);
  CHECK(ShadeAt(2, 2) == Color::White);
  // The red image ends at 4: before that it hides the yellow square, past it the square shows.
  CHECK(ShadeAt(3.5f, -2) == Color::Red);
  CHECK(ShadeAt(4.5f, -2) == Color::Yellow);

  // Disabling the outer canvas also takes away the nested one, though that has a sorting order of
  // its own, and leaves the sprites alone.
  Named<Canvas>("Canvas")->SetEnabled(false);
  CHECK(ShadeAt(0, -2) == Color::Black);
  CHECK(ShadeAt(2, 2) == Color::Green);
}

TEST("a canvas in the world stays where it is put") {
  const Ref<Camera> camera = AddSmallCamera();
  Build(
      R"({"at": [3, 0], "size": 200, "scale": 0.01, "components": [{"is": "Canvas", "isInWorld": true}, {"is": "Image"}]})");
  // The canvas is 200 * 0.01 = 2 units wide around x = 3, so it spans 2 to 4 wherever the camera
  // goes. Had it moved along with the camera, 3.8 would be black.
  camera->GetTransform()->SetPosition({2, 0, 0});
  Step();
  CHECK(ShadeAt(3.8f, 0) == Color::White);
  CHECK(ShadeAt(1.8f, 0) == Color::Black);
}

TEST("a mask cuts graphics and sprites below it, softly and within its padding") {
  // Padding runs left, bottom, right, top. The mask's 60 units span -3 to 3, and the 10 at the top
  // lower its upper edge to 2. The image is far wider than the mask, so only the mask can end it.
  BuildSmallCanvas(
      R"({"name": "Mask", "size": 60, "components": [{"is": "RectMask", "padding": [0, 0, 0, 10], "softness": [20, 0]}],
    "children": [{"anchor": "Bottom", "size": [200, 20], "components": [{"is": "Image"}]}]})");
  const Ref<Transform> square = AddSquare(Color::Red, {0, 2, 0})->GetTransform();
  square->SetParent(Named<Transform>("Mask"));
  Step();
  CHECK(ShadeAt(0, -2) == Color::White);
  // A softness of 20 fades over two world units inside the edge: full at 1, gone at 3, and half at
  // 2.
  CHECK(ShadeAt(2, -2).Value.R == doctest::Approx(0.5).epsilon(0.1));
  CHECK(ShadeAt(3.2f, -2) == Color::Black);
  CHECK(ShadeAt(0, 1.5f) == Color::Red);
  CHECK(ShadeAt(0, 2.5f) == Color::Black);

  // Negative padding moves the right edge out from 3 to 5, so the fade now starts at 3 and 2.8 is
  // fully white. The square is no longer below the mask and shows above 2 again.
  Named<RectMask>("Mask")->SetPadding({0, 0, -20, 10});
  square->SetParent(nullptr);
  Step();
  CHECK(ShadeAt(2.8f, -2) == Color::White);
  CHECK(ShadeAt(0, 2.5f) == Color::Red);
}

TEST("a mask within a soft one fades only at the soft one's edges") {
  BuildSmallCanvas(R"({"size": 80, "components": [{"is": "RectMask", "softness": 20}], "children": [
    {"at": [40, 0], "size": [80, 20], "components": [{"is": "RectMask"}], "children": [
      {"size": 200, "components": [{"is": "Image"}]}]}]})");
  // The inner mask spans 0 to 8 across and -1 to 1 up, the outer one -4 to 4, so 0 to 4 remains.
  // The left, top and bottom edges come from the inner mask and are hard, which leaves full white
  // at 0.2 and 0.8. The right edge belongs to the outer mask and is half faded at 3.
  CHECK(ShadeAt(-0.2f, 0) == Color::Black);
  CHECK(ShadeAt(0.2f, 0.8f) == Color::White);
  CHECK(ShadeAt(3, 0).Value.R == doctest::Approx(0.5).epsilon(0.1));
  CHECK(ShadeAt(4.2f, 0) == Color::Black);
}

TEST("an image slices, tiles, keeps its shape and fills in part") {
  BuildSmallCanvas(R"({"name": "Picture", "size": [90, 60], "components": [{"is": "Image", "pointSize": 0.1}]})");
  const Ref<Image> image = Named<Image>("Picture");
  const Color r = Color::Red, g = Color::Green, b = Color::Blue, none = Color::Black;
  // A pixel is one unit of the world.
  const Ref<Sprite> sprite =
      MakeSprite(MakeTexture({{r, g, b, r}, {r, g, b, r}, {r, g, b, r}, {r, g, b, r}}), {1, 0, 1, 0});
  image->SetSprite(sprite);

  const auto checkRow = [](std::initializer_list<Color> colors) {
    float x = -4;
    // Nine samples run from -3.9 to 4.1, one for each world unit of the picture's width. The extra
    // 0.1 keeps them off the seam between colours at 0.
    for (const Color& color : colors) {
      CAPTURE(x);
      CHECK(ShadeAt(0.1f + x++, 0) == color);
    }
  };
  // Borders of one pixel stay one unit wide, and green and blue stretch over 3.5 units each of the
  // seven between them. No Step follows the changes below, so ShadeAt must pick them up by itself.
  checkRow({r, g, g, g, b, b, b, b, r});
  image->SetFillAmount(0.7f);
  // 0.7 of nine units is 6.3, so the picture ends at -4.5 + 6.3 = 1.8, between the samples 1.1 and
  // 2.1.
  checkRow({r, g, g, g, b, b, none, none, none});
  image->SetFillAmount(1);
  image->SetMode(ImageMode::Tiled);
  // The middle repeats at its own size: seven units hold three and a half green and blue pairs, so
  // it ends on green.
  checkRow({r, g, b, g, b, g, b, g, r});
  image->SetMode(ImageMode::Simple);
  image->SetKeepsAspect(true);
  // A square sprite in a 90 by 60 rectangle becomes 60 by 60 and spans -3 to 3, with columns of
  // 1.5 units.
  checkRow({none, r, r, g, b, b, r, none, none});

  sprite->Unload();
  CHECK(ShadeAt(0, 0) == none);
}

TEST("a round fill starts at twelve o'clock") {
  BuildSmallCanvas(R"({"name": "Pie", "size": 80, "components": [{"is": "Image"}]})");
  const std::tuple<FillMethod, float, std::string> cases[] = {
      {FillMethod::Clockwise, 0, "........"},
      {FillMethod::Clockwise, 0.125f, "#......."},
      {FillMethod::Clockwise, 0.5f, "####...."},
      {FillMethod::Clockwise, 0.875f, "#######."},
      {FillMethod::CounterClockwise, 0.625f, "...#####"},
      {FillMethod::FromTop, 0.5f, "##....##"},
  };
  for (const auto& [method, amount, expected] : cases) {
    Named<Image>("Pie")->SetFillMethod(method);
    Named<Image>("Pie")->SetFillAmount(amount);
    std::string eighths;
    for (int eighth = 0; eighth < 8; ++eighth) {
      // Each probe sits in the middle of its eighth, counted clockwise from the top, so no fill
      // edge passes through one. Counterclockwise, 0.625 covers the last five eighths, and FromTop
      // at 0.5 spreads a quarter to either side.
      const Vector2 point = Rotated({0, 3}, -22.5f - 45.0f * float(eighth));
      eighths += ShadeAt(point.x, point.y) == Color::White ? '#' : '.';
    }
    CHECK(eighths == expected);
  }
}

TEST("a component beside a graphic exchanges its material, and no other's") {
  BuildSmallCanvas(
      R"({"name": "Filtered", "at": [-20, 0], "size": 20, "components": [{"is": "RawImage", "uvRect": [0.5, 0, 0.5, 1]}, {"is": "GreenFilter"}]},
    {"at": [20, 0], "size": 20, "components": [{"is": "Image"}]})");
  const Ref<RawImage> image = Named<RawImage>("Filtered");
  image->SetTexture(MakeTexture({{Color::Blue, Color::Yellow}}));
  // The uvRect picks the right half of the texture, so even this point in the picture's left half
  // is yellow, and the tint keeps its green. Blue would have turned black.
  CHECK(ShadeAt(-2.5f, 0) == Color::Green);
  CHECK(ShadeAt(2, 0) == Color::White);

  Named<GreenFilter>("Filtered")->SetEnabled(false);
  // The material is marked dirty by hand, so that it is made anew without the disabled filter.
  image->SetMaterialDirty();
  CHECK(ShadeAt(-2.5f, 0) == Color::Yellow);
}
