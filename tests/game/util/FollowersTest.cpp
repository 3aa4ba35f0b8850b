/*
 * Builds small scenes from JSON and checks where an object ends up when it follows another:
 * directly, through a joint found by its path, or from one camera's view into another's. Followers
 * move during Step, or in manual mode when SyncOnce is called, so a change to the target shows
 * only after one of these. The last test reads back the pixels of a camera that draws into a
 * texture.
 */
#include "engine/device/Window.h"
#include "engine/graphics/Texture.h"
#include "game/util/CameraRenderToTextureExtensions.h"
#include "game/util/SynchronizeTransformComponent.h"
#include "tests/engine/ui/UiStage.h"
#include "tests/support/Pictures.h"

namespace FollowersTest {

using namespace Testing;
using namespace Corvane;
using namespace Corvane::World;

/// "Hand" is at (3, 0) of the world, turned by 90 degrees, with a world scale of 2 of which 4 is its parent's.
Ref<SynchronizeTransformComponent> BuildFollower(const std::string& fields, const std::string& more = "") {
  // The caller's fields complete the component's object, while more continues the array behind it
  // and so must begin with a comma.
  Build(R"({"children": [
    {"name": "Body", "scale": 4, "children": [{"name": "Hand", "at": [0.75, 0], "turn": 90, "scale": 0.5}]},
    {"name": "Cup", "components": [{"is": "SynchronizeTransformComponent", )" +
        fields + "}" + more + "]}]}");
  return Named<SynchronizeTransformComponent>("Cup");
}

// Turning brings rounding errors, so positions and scales are compared with a tolerance.
bool IsNear(Vector3 a, Vector3 b) { return glm::distance(a, b) < 0.001f; }

TEST("A follower takes its target's place, turn and scale, with its offsets") {
  const auto follower = BuildFollower(R"("targetTransform": "#Body/Hand", "positionOffset": [1, 0, 0],
    "rotationOffset": [0, 0, 45], "scaleOffset": 0.25, "syncScale": "SyncLossyScaleUntilCommonParent", "commonParent": "#Body")");
  const Ref<Transform> cup = follower->GetTransform();
  // The offset (1, 0, 0) is doubled by the hand's scale and turned by 90 degrees to (0, 2, 0),
  // then added to (3, 0, 0).
  CHECK(IsNear(cup->GetPosition(), {3, 2, 0}));
  CHECK(IsNear(cup->GetEulerAngles(), {0, 0, 135}));
  // Body's 4 is left out as the common parent's, so the hand's 0.5 counts, and the offset of 0.25
  // is added to it.
  CHECK(IsNear(cup->GetLocalScale(), Vector3(0.75f)));

  // An empty override leaves the configured (1, 0, 0) in force; in global mode it is still doubled
  // but not turned, which gives 3 + 2 = 5.
  follower->SetOverridePositionOffset({}, OffsetMode::Global);
  Step();
  CHECK(IsNear(cup->GetPosition(), {5, 0, 0}));

  follower->SetSyncMode(SyncMode::Manual);
  follower->SetOverridePositionOffset(Vector3(0, 1, 0));
  Step();
  CHECK(IsNear(cup->GetPosition(), {5, 0, 0}));
  follower->SyncOnce();
  // Without a mode the offset is turned again: (0, 1, 0) becomes (-2, 0, 0), and 3 - 2 = 1.
  CHECK(IsNear(cup->GetPosition(), {1, 0, 0}));

  // The hand's world scale is now 0 as well, so a ratio of world scales would have no value; the
  // result must still be 0.5 + 0.25.
  Named<Transform>("Body")->SetLocalScale(Vector3(0));
  follower->SyncOnce();
  CHECK(IsNear(cup->GetLocalScale(), Vector3(0.75f)));
}

TEST("A follower goes out with its joint, and a destroyed one is an error until it is let go") {
  // No targetTransform is given, as the joint component supplies it from the path.
  const auto follower =
      BuildFollower(R"("syncActiveState": true, "syncScale": "SyncLossyScale")",
                    R"(, {"is": "SynchronizeTransformWithJointComponent", "parent": "#/", "jointName": "Body/Hand"})");
  const auto joint = Named<SynchronizeTransformWithJointComponent>("Cup");
  const Ref<SceneObject> body = Named<Transform>("Body")->GetOwner();
  CHECK(IsNear(follower->GetTransform()->GetLocalScale(), Vector3(2)));

  body->SetActive(false);
  Step();
  CHECK(!follower->GetOwner()->IsActive());
  body->SetActive(true);
  // Cup is inactive itself by now, so an explicit SyncOnce brings it back.
  follower->SyncOnce();
  CHECK(follower->GetOwner()->IsActive());

  DestroyNow(body);
  Step();
  ExpectError("Cup wants to follow targetTransform which is already destroyed");
  joint->StopSync();
  Step();
  // Starting again looks the path up anew, and Body is gone.
  CHECK_THROWS_WITH(joint->StartSync(), "Joint not found: Body/Hand");
}

TEST("A rectangle stays over a thing that another camera shows") {
  Window::SetSize(1000, 600);
  Build(R"({"children": [
    {"name": "World", "at": [50, 0], "components": [{"is": "Camera", "orthographicSize": 3}]},
    {"name": "Ball", "at": [51, 2, 5]},
    {"name": "Ui", "at": [0, 0, -10], "components": [{"is": "Camera", "orthographicSize": 30}]},
    {"name": "Tag", "size": 20, "components": [{"is": "SynchronizeRectTransformWithTransformComponent",
      "followTransform": "#Ball", "worldCamera": "#World", "uiCamera": "#Ui"}]}]})");
  Step();
  // The UI camera shows ten times the extent of the world's, 30 against 3, so the ball's distance
  // of (1, 2) from its camera becomes (10, 20). Its depth of 5 isn't taken over.
  CHECK(IsNear(Named<Transform>("Tag")->GetPosition(), {10, 20, 0}));
}

TEST("A camera draws into a texture, and then to the screen again") {
  const Ref<Camera> camera = AddSmallCamera();
  AddSquare(Color::Red, {4, 4, 0});
  const Ref<Texture> picture = Texture::Create(Pixels(10, 10));
  CameraRenderToTextureExtensions::RenderToTexture(camera, picture);
  // Two corners of one column are read, so a picture that is upside down would fail.
  CHECK(Shade{picture->GetPixels().Get(9, 9)} == Color::Red);
  CHECK(Shade{picture->GetPixels().Get(9, 0)} == Color::Black);
  CHECK(camera->DrawsToScreen());
}

}  // namespace FollowersTest
