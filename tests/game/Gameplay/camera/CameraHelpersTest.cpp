#include "game/Gameplay/camera/CameraAdditiveAnimatorComponent.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/CameraPropFollowerComponent.h"
#include "game/Gameplay/camera/CameraShake67.h"
#include "tests/support/Diary.h"
#include "tests/support/Pictures.h"

namespace Testing::CameraHelpersTest {

void ScrollTo(PlayRoom& room, float x) {
  room.Session->GetMap()->GetCameraDragComponent()->ScrollTo(x);
  Step();
}

Vector2 PlaceOfPart(Prop prop, const char* path) { return PartOf<Transform>(prop, path)->GetPosition(); }

TEST("an area tells when it has left the view on its side, and when it is back") {
  for (const auto& [side, away] : {std::pair("Right", -9.2f), std::pair("Left", 9.2f)}) {
    SUBCASE(side) {
      PlayRoom room;
      const Prop sign = room.Put(NotedProp{"Sign", R"({ "is": "CameraPositionEvent", "triggerArea": "#",
      "event": { "call": "Note" }, "triggerSide": ")" + std::string(side) +
                                                       "\" }"}
                                     .ToJson());
      CHECK(Diary::Take(sign) == "no");
      ScrollTo(room, -away);
      ScrollTo(room, away * 0.95f);
      CHECK(Diary::Take(sign) == "");
      ScrollTo(room, away);
      ScrollTo(room, away * 1.1f);
      CHECK(Diary::Take(sign) == "yes");
      ScrollTo(room, 0);
      CHECK(Diary::Take(sign) == "no");
    }
  }
}

TEST("eyes lean towards the middle of what is carried, as far as they can, and come back") {
  PlayRoom room;
  const Prop portrait = room.Put(NotedProp{"Portrait", R"(
    { "is": "FollowDraggedObjectsWithClamp", "pivotTransform": "#", "targetTransforms": ["#Eye"], "lerpFactor": 0.1,
      "minXOffset": -0.3, "maxXOffset": 0.3, "minYOffset": -1, "maxYOffset": 1 },
    { "is": "HorizontalCameraFollowWithClamp", "targetTransform": "#Nose", "minOffset": -1, "maxOffset": 2,
      "lerpFactor": 0.5 })",
                                           R"({ "name": "Eye", "at": [1, 1] }, { "name": "Nose" })"}
                                     .ToJson());
  const Prop acorn = room.Put("Acorn", {-4, 0});
  const Prop chestnut = room.Put("Chestnut", {4, 0});

  const int first = room.Carry(acorn, {-6, 2});
  CHECK(IsNear(PlaceOfPart(portrait, "Eye"), {0.7, -1.5}));
  const int second = room.Carry(chestnut, {4, 0});
  CHECK(IsNear(PlaceOfPart(portrait, "Eye"), {0.9, -1.6}));
  room.Lift(first);
  room.Lift(second);
  CHECK(IsNear(PlaceOfPart(portrait, "Eye"), {1, -2}));

  ScrollTo(room, 3);
  CHECK(IsNear(PlaceOfPart(portrait, "Nose"), {1.5, -3}));
  CHECK(IsNear(PlaceOfPart(portrait, "Eye"), {1, -2}));
  ScrollTo(room, -8);
  CHECK(IsNear(PlaceOfPart(portrait, "Nose"), {-1, -3}));

  // Hung elsewhere, it takes its eyes along.
  portrait->GetTransform()->SetPosition({-8, -3, 0});
  room.Carry(acorn, {-7, 2});
  CHECK(IsNear(PlaceOfPart(portrait, "Eye"), {-6.9, -1.5}));
}

TEST("the camera is shifted by an animator, and widened to a least width") {
  PlayRoom room;
  const Ref<Camera> camera = room.Session->GetWorldCamera();
  const Prop drawer = room.Put(NotedProp{"Drawer", R"(
    { "is": "CameraAdditiveAnimatorComponent", "duration": 1, "additivePosition": [4, -2] })"}
                                   .ToJson());
  ScrollTo(room, 1);
  CHECK(IsNear(camera->GetTransform()->GetPosition(), {1, 0}));
  PartOf<CameraAdditiveAnimatorComponent>(drawer)->PlayAnimation();
  Step(30);
  CHECK(IsNear(camera->GetTransform()->GetPosition(), {3, -1}));
  Wait(1);
  ScrollTo(room, -2);
  CHECK(IsNear(camera->GetTransform()->GetPosition(), {-2, -2}));

  for (const std::string width : {"24", "10"}) {
    room.Spawn(NotedProp{
        "Stage", R"({ "is": "ForceMinCameraWidthComponent", "bottomYPos": -5, "minCameraWidth": )" + width + " }"}
                   .ToJson());
    CHECK(camera->GetViewSize().x == doctest::Approx(24));
    CHECK(camera->ViewportToWorldPoint({}).y == doctest::Approx(-5));
  }
}

TEST("slow taps rock the picture, five quick ones spin it and bring the glasses, and nothing of it stays") {
  PlayRoom room;
  const Ref<Camera> camera = room.Session->GetWorldCamera();
  const Prop jack = room.Put(NotedProp{
      "Jack", R"({ "is": "CameraShake67", "pixelGlasses": "#Glasses" })",
      R"({ "name": "Glasses", "components": [{ "is": "SpriteRenderer", "sprite": "art/toys/ball", "enabled": false }] })"}
                                 .ToJson());
  const auto glasses = PartOf<SpriteRenderer>(jack, "Glasses");
  const auto poke = [&](int times, double pause) {
    for (int i = 0; i < times; ++i) {
      PartOf<CameraShake67>(jack)->TriggerAnimation();
      Wait(pause);
    }
  };
  const auto getTurn = [&] { return DeltaAngle(0, camera->GetTransform()->GetEulerAngles().z); };

  poke(6, 0.43);
  CHECK(camera->GetShear() == doctest::Approx(0.08).epsilon(0.01));
  CHECK(getTurn() == 0);
  Wait(2);
  CHECK(camera->GetShear() == 0);

  poke(5, 0.2);
  CHECK(camera->GetShear() == 0);
  CHECK(getTurn() == doctest::Approx(135).epsilon(0.1));
  Wait(0.4);
  CHECK(getTurn() == 0);
  CHECK(glasses->IsEnabled());
  CHECK(glasses->GetBounds().GetSize().x == doctest::Approx(camera->GetViewSize().x).epsilon(0.05));
  const float height = PlaceOfPart(jack, "Glasses").y;
  Wait(1);
  CHECK(PlaceOfPart(jack, "Glasses").y < height - 10);
  Wait(1);
  CHECK_FALSE(glasses->IsEnabled());

  poke(5, 0.2);
  room.GetLifeTime()->Despawn(jack);
  Step();
  CHECK(getTurn() == 0);
}

TEST("a sheared camera draws the right side higher, also what lay below the view") {
  AddSmallCamera()->SetShear(0.2f);
  AddSquare(Color::White, {4, -7, 0});
  CHECK(ShadeAt(4, -3) == Color::White);
}

TEST("nothing is followed once the camera has gone, which it does before its place") {
  PlayRoom room;
  const auto follower = room.Session->GetMap()->GetCameraPropFollowerComponent();
  follower->SetPropToFollow(room.Put("Acorn", {4, 0}), 0);
  Step();
  CHECK(follower->IsEnabled());
  Destroy(room.Session->GetWorldCamera()->GetOwner());
  Step(2);
  CHECK_FALSE(follower->IsEnabled());
}

}  // namespace Testing::CameraHelpersTest
