#include "engine/device/Window.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "tests/support/Templates.h"
#include "tests/support/Town.h"

namespace CameraTest {

using namespace Testing;

/// The world map is 42.66 units wide; the screen shows 17.07 of them, at 75 pixels each.
struct Scrolling : Town {
  Ref<CameraDragComponent> Drag = GetWorldMap()->GetWorldMapComponent()->GetCameraDragComponent();

  Scrolling() { Drag->ScrollTo(20); }

  static int PressAt(float x) {
    const int finger = InputFeed::PressFinger({x, 700});
    Step();
    return finger;
  }
  static void MoveTo(int finger, float x, int restingFrames) {
    InputFeed::MoveFinger(finger, {x, 700});
    Step(1 + restingFrames);
  }
};

TEST("the world stays under the finger, and pulling past its end stores nothing up") {
  Scrolling map;
  const int finger = map.PressAt(1000);
  map.MoveTo(finger, 700, 5);
  CHECK(map.GetCameraX() == doctest::Approx(24));
  map.Lift(finger);
  Wait(0.5);
  CHECK(map.GetCameraX() == doctest::Approx(24));

  map.Drag->ScrollToLeft();
  const int pulling = map.PressAt(600);
  for (float x : {700, 800, 900}) map.MoveTo(pulling, x, 2);
  CHECK(map.GetCameraX() == doctest::Approx(8.533).epsilon(0.001));
  map.MoveTo(pulling, 525, 2);
  CHECK(map.GetCameraX() == doctest::Approx(9.533).epsilon(0.001));
}

TEST("a fling coasts fourteen times its last step, unless a finger catches it") {
  Scrolling map;
  const int finger = map.PressAt(1000);
  for (float x : {970, 940, 910}) map.MoveTo(finger, x, 0);
  map.Lift(finger);

  SUBCASE("left alone") {
    Wait(0.5);
    CHECK(map.GetCameraX() == doctest::Approx(21.2 + 14 * 0.4).epsilon(0.003));
  }
  SUBCASE("caught") {
    Step(3);
    map.PressAt(300);
    const float caught = map.GetCameraX();
    Wait(0.5);
    CHECK(caught > 21.5f);
    CHECK(map.GetCameraX() == caught);
  }
}

TEST("the latest finger steers, and hands back to the first without a jump") {
  Scrolling map;
  const int first = map.PressAt(300), second = map.PressAt(1000);
  map.MoveTo(first, 450, 2);
  CHECK(map.GetCameraX() == 20);
  map.MoveTo(second, 850, 2);
  CHECK(map.GetCameraX() == doctest::Approx(22));

  map.Lift(second);
  map.MoveTo(first, 375, 2);
  CHECK(map.GetCameraX() == doctest::Approx(23));
}

TEST("the camera stands still while anyone blocks it") {
  Scrolling map;
  const Ref<Transform> blocker = SceneObject::Create("Blocker")->GetTransform();
  map.Drag->AddScrollBlockRequester(blocker);
  map.MoveTo(map.PressAt(1000), 700, 2);
  CHECK(map.GetCameraX() == 20);

  DestroyNow(blocker->GetOwner());
  map.MoveTo(map.PressAt(1000), 700, 2);
  CHECK(map.GetCameraX() == doctest::Approx(24));
}

TEST("a scroller that is switched off under a finger doesn't wait for it afterwards") {
  Scrolling map;
  const int finger = map.PressAt(1000);
  map.Drag->SetEnabled(false);
  map.Lift(finger);
  map.Drag->SetEnabled(true);
  CHECK(!map.Drag->IsDragActive());
}

TEST("the bands at the edges scroll towards where the finger heads, also after a resize") {
  Scrolling map;
  CHECK(map.Drag->GetCameraSpeed(-1, 64) == doctest::Approx(-12.5));
  CHECK(map.Drag->GetCameraSpeed(1, 64) == 0);
  CHECK(map.Drag->GetCameraSpeed(1, 1280) == doctest::Approx(25));
  CHECK(map.Drag->GetCameraSpeed(1, 1100) == 0);

  map.Drag->ScrollToLeft();
  Window::SetSize(1600, 720);
  Step(2);
  CHECK(map.Drag->GetCameraSpeed(1, 1280) == 0);
  CHECK(map.Drag->GetCameraSpeed(1, 1520) == doctest::Approx(12.5));
  CHECK(map.GetCameraX() == doctest::Approx(10.667).epsilon(0.001));

  // In the builder the right band is narrow and fast, and waits a moment.
  map.GetSession()->SetBuilderModeActive(true);
  map.Drag->ActiveBuilderUiDragInfo = {true, 1600, 1};
  Wait(0.19);
  CHECK(map.GetCameraX() == doctest::Approx(10.667).epsilon(0.001));
  Wait(0.2);
  CHECK(map.GetCameraX() == doctest::Approx(10.667 + 25 * 0.19).epsilon(0.05));
}

TEST("an added height stays through scrolling and animations") {
  Scrolling map;
  const Shared<WorldCameraAnimator> animator = map.GetSession()->GetWorldCameraAnimator();
  animator->SetAdditiveYPosition(-2);
  float arrivedAt = 0;
  animator->PlayHorizontalAnimation({20, -2}, {99, 5}, 0.5f, [&] { arrivedAt = map.GetCameraX(); });
  Wait(0.6);
  CHECK(arrivedAt == map.Drag->GetMaxX());
  CHECK(map.GetCamera()->GetTransform()->GetPosition().y == -2);
}

TEST("whoever waits for a camera's move hears of its end when another move replaces it") {
  Scrolling map;
  const Shared<WorldCameraAnimator> animator = map.GetSession()->GetWorldCameraAnimator();
  std::string ended;
  animator->PlayAnimation({20, 0}, {25, 0}, 5, 2.5f, 0.75f, [&] { ended += "door "; });
  Wait(0.3);
  animator->PlayHorizontalAnimation({22, 0}, {10, 0}, 0.5f, [&] { ended += "talk"; });
  CHECK(ended == "door ");
  Wait(0.6);
  CHECK(ended == "door talk");
}

TEST("sun and clouds go along with the camera") {
  Scrolling map;
  const auto xOf = [](const char* name) { return Scene::FindAll(name)[0]->GetTransform()->GetPosition().x; };
  map.Drag->ScrollToRight();
  Wait(1);
  CHECK(xOf("Sun") == doctest::Approx(map.GetCameraX() + 3.6).epsilon(0.005));
  CHECK(xOf("Air") == doctest::Approx(0.2 * map.GetCameraX()));
}

}  // namespace CameraTest
