/*
 * Checks geometric helpers with numbers that can be worked out by hand. The tests of points, rays
 * and gradients are plain arithmetic, while the later ones set up a camera or a canvas first and
 * measure what the window, the layout or the drawn picture yields. Cases at the edges, such as a
 * segment without length or a ray that starts inside, stand beside the ordinary ones.
 */
#include "engine/device/Window.h"
#include "engine/graphics/Texture.h"
#include "game/util/GradientUtils.h"
#include "game/util/MathUtils.h"
#include "game/util/MiscUtils.h"
#include "game/util/RectTransformExtensions.h"
#include "game/util/RendererTextureHelper.h"
#include "game/util/SceneObjectExtensions.h"
#include "game/util/TransformExtensions.h"
#include "game/util/VectorExtensions.h"
#include "tests/engine/ui/UiStage.h"
#include "tests/support/Pictures.h"

namespace GeometryHelpersTest {

using namespace Testing;
using namespace Corvane;
using namespace Corvane::World;

TEST("The closest point stays on its segment, and of equally near elements the last one wins") {
  const Vector3 start(1, 1, 0), end(5, 1, 0);
  CHECK(VectorExtensions::GetClosestPointOnLine({2, 7, 0}, start, end) == Vector3(2, 1, 0));
  CHECK(VectorExtensions::GetClosestPointOnLine({9, 0, 0}, start, end) == end);
  CHECK(VectorExtensions::GetClosestPointOnLine({-9, 0, 0}, start, end) == start);
  // A segment without length has no direction to project on, so its start is the answer.
  CHECK(VectorExtensions::GetClosestPointOnLine({9, 0, 0}, start, start) == start);

  const List<int> places = {3, 1, -3, 8};
  const auto closestWith = [&](auto predicate) {
    return VectorExtensions::GetClosestElementWithCondition(
        {}, places, [](int x) { return Vector3(x, 0, 0); }, predicate);
  };
  // 3 and -3 are equally far from the origin, and the later one is returned.
  CHECK(closestWith([](int x) { return x != 1; }) == -3);
  // When no element qualifies, the result is a default value, here 0.
  CHECK(closestWith([](int) { return false; }) == 0);
}

TEST("A ray tells how many of its lengths away the nearest edge of a rectangle is") {
  const struct {
    Vector2 Origin, Direction;
    bool Hits;
    // Counted in lengths of Direction: from (-4, 1) the edge at x = 0 is 4 units away, which is 2
    // for a direction of (2, 0). From inside, the edge ahead counts, so (1, 0.5) going up meets y
    // = 2 after 1.5.
    float Distance;
  } cases[] = {{{-4, 1}, {2, 0}, true, 2}, {{9, 1}, {-1, 0}, true, 5},   {{1, 0.5f}, {0, 1}, true, 1.5f},
               {{1, -3}, {0, 1}, true, 3}, {{-4, 1}, {-1, 0}, false, 0}, {{-4, 3}, {1, 0}, false, 0}};
  for (const auto& ray : cases) {
    // Starts at a value that no case expects, so a miss has to write its 0.
    float distance = -1;
    CHECK(MathUtils::GetRayIntersectsRect(ray.Origin, ray.Direction, Bounds({2, 1, 0}, {4, 2, 0}), distance) ==
          ray.Hits);
    CHECK(distance == ray.Distance);
  }
}

TEST("A blend of gradients follows both at its samples, and has the nearer one's mode") {
  const Gradient peak({{0, Color::Black}, {0.5f, Color::Red}, {1, Color::Black}}, {{0, 0}});
  const Gradient blue({{0, Color::Blue}}, {}, Gradient::Mode::Stepped);
  Gradient blend;
  GradientUtils::LerpNonAlloc(peak, blue, 0.25f, blend, 3);
  // At 0.25 the peak is half red with no alpha, and a quarter of blue is mixed in: 0.75 * 0.5 =
  // 0.375 red, 0.25 blue and 0.25 alpha.
  CHECK(blend.Evaluate(0.25f) == Color{0.375f, 0, 0.25f, 0.25f});

  GradientUtils::LerpNonAlloc(peak, blue, 0.5f, blend, 0);
  // Without samples in between just the ends count, where the peak is black, so its red in the
  // middle is lost. At exactly 0.5 the second gradient's mode is taken.
  CHECK(blend.Evaluate(0.5f) == Color{0, 0, 0.5f, 0.5f});
  CHECK(blend.GetMode() == Gradient::Mode::Stepped);
}

TEST("The safe area is measured in the world of a camera") {
  const Ref<Camera> camera = AddSmallCamera();
  Window::SetSafeAreaInsets({30, 20, 10, 0});
  // The side insets of 30 and 10 pixels take 4 units off the width, and the 20 takes 2 off the
  // height.
  CHECK(MiscUtils::GetSafeAreaSize(camera).x == doctest::Approx(6));
  CHECK(MiscUtils::GetSafeAreaSize(camera).y == doctest::Approx(8));
  CHECK(MiscUtils::GetSafeAreaHorizontalOffset(camera) == doctest::Approx(2));
  // Takes no camera, so this value isn't in world units.
  CHECK(MiscUtils::SafeAreaXOffset() == -10);
}

TEST("Edges are set one by one, and a mirrored object faces the other way") {
  BuildCanvas(R"({"name": "Page", "anchor": "Fill"})");
  const Ref<RectTransform> page = Named<RectTransform>("Page");
  RectTransformExtensions::SetLeft(page, 10);
  RectTransformExtensions::SetRight(page, 20);
  RectTransformExtensions::SetTop(page, 30);
  RectTransformExtensions::SetBottom(page, 40);
  Step();
  // Each setter moves its own edge alone: 10 and 20 off a width of 1000 leave 970, and 30 and 40
  // off a height of 600 leave 530.
  CHECK(PlaceOf("Page") == "10 40 970 530");

  TransformExtensions::ResetLocalRotation(page, true);
  // Mirroring changes the sign of x and keeps y, as a half-turn about the vertical axis does.
  CHECK(page->TransformDirection({1, 1, 0}) == Vector3(-1, 1, 0));
}

TEST("A renderer's own picture leaves its other properties in force") {
  AddSmallCamera();
  const Ref<SpriteRenderer> square = AddSquare(Color::White);
  PropertyBlock block;
  block.SetColor(PropertyId("_Color"), Color::Yellow);
  square->SetPropertyBlock(block);

  ComponentExtensions::GetOrAddComponent<RendererTextureHelper>(square)->SetMainTexture(MakeTexture({{Color::Cyan}}));
  // Yellow lacks blue and cyan lacks red, so green appears only if the tint and the new picture
  // both apply.
  CHECK(ShadeAt(0, 0) == Color::Green);
}

}  // namespace GeometryHelpersTest
