/*
 * Checks cameras by their effect: points are converted and compared, and scenes are drawn and
 * single pixels looked up. The small camera shows ten units from bottom to top, which makes ten
 * pixels a unit in a picture 100 high, and the expected places follow from that. Later tests let
 * hooks, asynchronous reads and failing renderers interfere with a drawing. Where an error is
 * expected in the log, the picture is checked first and must be whole nevertheless.
 */
#include "engine/device/Window.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Transform.h"
#include "tests/support/Pictures.h"

using namespace Engine;
using namespace Testing;

TEST("A moved and turned camera converts points both ways, and draws them there") {
  const Ref<Camera> camera = AddSmallCamera();
  Window::SetSize(200, 100);
  camera->GetTransform()->SetPosition({10, 20, -10});
  camera->GetTransform()->SetEulerAngles({0, 0, 90});
  // The scale must have no effect: the numbers below are those of an unscaled camera.
  camera->GetTransform()->SetLocalScale(Vector3(3));

  // Seen from the camera the point lies 3 to the left and 8 up. After the quarter turn the
  // camera's right is the world's up, so that is 8 to the right and 3 up: 100 + 80 and 50 + 30
  // pixels, at a depth of 10.
  const Vector3 world(7, 28, 0);
  const Vector3 screen(180, 80, 10);
  CHECK(glm::distance(camera->WorldToScreenPoint(world), screen) < 1e-3f);
  CHECK(glm::distance(camera->ScreenToWorldPoint(screen), world) < 1e-3f);
  CHECK(glm::distance(camera->WorldToViewportPoint(world), {0.9f, 0.8f, 10}) < 1e-3f);
  const Ray ray = camera->ScreenPointToRay(screen);
  // Follows the ray to the plane where z is 0, which works because the ray advances by one in z
  // for each unit of its length.
  CHECK(glm::distance(ray.Origin - ray.Direction * ray.Origin.z, world) < 1e-2f);

  // Turned, the view reaches from 5 to 15 in x and from 10 to 30 in y. A box of size 1 at 30.4
  // begins at 29.9 and is just seen; one at 15.6 begins at 15.1 and is not.
  CHECK(camera->Sees({{10, 30.4f, 0}, Vector3(1)}));
  CHECK_FALSE(camera->Sees({{15.6f, 20, 0}, Vector3(1)}));
  CHECK_FALSE(camera->Sees({{10, 20, 2000}, Vector3(1)}));

  AddSquare(Color::Red, world);
  CHECK(Screen::Capture().Get(180, 80) == Color::Red);
}

TEST("Cameras draw by depth, each its own layers, and clear as they are told") {
  const Ref<Camera> front = AddSmallCamera();
  front->SetDepth(1);
  // Layers are a mask of bits, so this is layer 5 alone, and the 1 of the other camera is layer 0.
  front->SetLayers(1 << 5);
  front->SetClearMode(ClearMode::Stencil);
  const Ref<Camera> back = AddSmallCamera();
  back->SetLayers(1);
  back->SetBackgroundColor(Color::Green);
  CHECK(Camera::GetMain() == back);
  CHECK(Camera::FindShowing(5) == front);

  AddSquare(Color::Red, {1, 0, 0})->GetOwner()->SetLayer(5);
  // The higher order would put blue above red within one camera. Red wins because the camera with
  // the greater depth draws later.
  AddSquare(Color::Blue)->SetSortingOrder(10);
  CHECK(ShadeAt(0.5f, 0) == Color::Red);
  CHECK(ShadeAt(-0.5f, 0) == Color::Blue);
  CHECK(ShadeAt(4, 4) == Color::Green);

  front->SetClearMode(ClearMode::Color);
  // Clearing the colour wipes out what the camera behind has drawn, blue included.
  CHECK(ShadeAt(-0.5f, 0) == Color::Black);
  front->SetEnabled(false);
  CHECK(ShadeAt(0.5f, 0) == Color::Blue);
}

TEST("A camera that is switched off films into its texture on demand, and the screen shows the film upright") {
  AddSmallCamera();
  const Ref<RenderTexture> film = RenderTexture::Create(4, 2);
  const Ref<Camera> filming = AddSmallCamera();
  filming->SetEnabled(false);
  filming->SetTargetTexture(film);
  filming->SetOrthographicSize(1);
  filming->SetBackgroundColor(Color::Clear);
  filming->GetTransform()->SetPosition({50, 0, 0});
  // The film shows 48 to 52 in x and -1 to 1 in y, a unit to a pixel. The square fills its upper
  // left, which is pixel (0, 1), as rows count from the bottom.
  AddSquare(Color::Red, {49, 1, 0});
  AddSprite(MakeSprite(film));
  CHECK(ShadeAt(-1.5f, 0.6f) == Color::Black);

  filming->Render();
  CHECK(film->ReadPixels().Get(0, 1) == Color::Red);
  CHECK(film->ReadPixels().Get(3, 0) == Color::Clear);
  CHECK(ShadeAt(-1.5f, 0.6f) == Color::Red);
  CHECK(ShadeAt(-1.5f, -0.6f) == Color::Black);

  film->Unload();
  filming->SetEnabled(true);
  filming->SetBackgroundColor(Color::Green);
  // Without its texture the camera must not turn to the screen instead, which would become green.
  CHECK(ShadeAt(4, 4) == Color::Black);
}

TEST("A painted texture is read while the frames go on: as it was when it was asked, or cancelled") {
  const Ref<RenderTexture> paper = RenderTexture::Create(2, 1);
  const auto paint = [&](Color color) {
    Geometry quad;
    // Paint counts in pixels here, so the quad covers the left one of the two and the right one
    // stays clear.
    quad.AddQuad({0, 0, 1, 1}, {}, color);
    DrawList list;
    list.Add(quad, {.ToWorld = Matrix4(1)});
    paper->Paint(list);
  };
  paint(Color::Red);
  const Task<Pixels> reading = paper->ReadPixelsAsync();
  std::stop_source stop;
  const Task<Pixels> cancelled = WithCancellation(paper->ReadPixelsAsync(), stop.get_token());
  // Painting over and unloading come after the question but before the answer, which must still be
  // red.
  paint(Color::Blue);
  paper->Unload();
  CHECK(!reading.IsDone());

  stop.request_stop();
  Step();
  CHECK(reading.GetResult().Get(0, 0) == Color::Red);
  CHECK(reading.GetResult().Get(1, 0) == Color::Clear);
  CHECK(cancelled.IsCancelled());
}

TEST("Hooks come in order and paint at their stage; headless frames call none") {
  const Ref<Camera> camera = AddSmallCamera();
  const Ref<SpriteRenderer> square = AddSquare(Color::Red, {20, 0, 0});
  std::string stages;
  const Connection hook = camera->OnRenderStage.Add([&](RenderStage stage, DrawList& list) {
    stages += ToString(stage) + " ";
    Geometry quad;
    // The square stands outside the view until this stage, so it shows only if culling comes after
    // the hook.
    if (stage == RenderStage::BeforeCulling) square->GetTransform()->SetPosition({});
    if (stage == RenderStage::BeforeBlended) quad.AddQuad({-2, -2, 4, 4}, {}, Color::Green);
    if (stage == RenderStage::End) quad.AddQuad({0, 0, 1, 1}, {}, Color::Blue);
    list.Add(quad, {});
  });

  Step(3);
  CHECK(ShadeAt(-0.5f, 0) == Color::Red);
  // One round of stages, from the single ShadeAt above: the three headless steps have added
  // nothing. The check has to come before the next ShadeAt, which draws again.
  CHECK(stages == "BeforeCulling BeforeOpaque AfterOpaque BeforeBlended AfterBlended End ");
  CHECK(ShadeAt(-1.5f, 0) == Color::Green);
  CHECK(ShadeAt(0.5f, 0.5f) == Color::Blue);
}

TEST("A hook that fails, draws its own camera or destroys things harms no other drawing") {
  const Ref<Camera> camera = AddSmallCamera();
  const Ref<SpriteRenderer> doomed = AddSquare(Color::Green, {3, 0, 0});
  AddSquare(Color::Red);
  const Connection hook = camera->OnRenderStage.Add([&](RenderStage stage, DrawList&) {
    if (stage != RenderStage::BeforeBlended) return;
    // The renderer has passed the culling by now, so the drawing under way must cope with its
    // loss.
    DestroyNow(doomed->GetOwner());
    camera->Render();
  });
  const Ref<Camera> second = AddSmallCamera();
  // Destroys the camera from inside its own drawing, at whichever stage calls first.
  const Connection ending = second->OnRenderStage.Add([&](RenderStage, DrawList&) { DestroyNow(second->GetOwner()); });

  const Pixels picture = Screen::Capture();
  CHECK(picture.Get(50, 50) == Color::Red);
  // Three units right of the middle is pixel 80, where the destroyed square would have been.
  CHECK(picture.Get(80, 50) == Color::Black);
  ExpectError("already drawing");
}

namespace {

struct RendererWithoutBounds : SpriteRenderer {
  Bounds GetBounds() const override { throw InvalidOperationError("no bounds"); }
};

}  // namespace

TEST("A renderer that fails to tell its bounds leaves the others in the picture") {
  AddSmallCamera();
  SceneObject::Create("Broken")->AddComponent<RendererWithoutBounds>();
  AddSquare(Color::Red);
  CHECK(ShadeAt(0, 0) == Color::Red);
  ExpectError("no bounds");
}
