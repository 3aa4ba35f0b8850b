/*
 * Lays stickers on a small face, drags them with simulated fingers and checks when and where they
 * become paint. A sticker stays loose until the next one is spawned or its button removes it;
 * until then the paint texture is untouched. Positions are in units around the middle, so x or y
 * becomes a pixel as (value + 2) * 10.
 */
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/scene/Scene.h"
#include "game/screens/facepaint/FacePaintCanvas.h"
#include "game/screens/facepaint/FacePaintStickerHolder.h"
#include "game/screens/facepaint/FacePaintToolSelection.h"
#include "tests/support/Pictures.h"
#include "tests/support/PlayRoom.h"

namespace Testing::FacePaintStickerTest {

/// A face of 4 by 4 units around the room's middle, painted in 40 by 40 pixels. Its right half can't be painted.
struct Face {
  PlayRoom Room;
  Prop Head;
  Ref<FacePaintCanvas> Canvas;
  Ref<FacePaintStickerHolder> Stickers;

  Face() {
    Head = Room.Put(R"({ "name": "Head", "children": [
      { "add": true, "name": "Face", "components": [
        { "is": "MeshRenderer", "mesh": { "is": "Mesh", "vertices": [[-2, -2], [2, -2], [2, 2], [-2, 2]],
          "uvs": [[0, 0], [1, 0], [1, 1], [0, 1]], "triangles": [0, 1, 2, 0, 2, 3] } },
        { "is": "FacePaintCanvas", "stickerMaterial": { "is": "Material", "shader": "shaders/masked-stamp" } }] },
      { "add": true, "name": "Stickers", "from": "screens/face-painting/stickers" }] })");
    Canvas = PartOf<FacePaintCanvas>(Head, "Face");
    Stickers = PartOf<FacePaintStickerHolder>(Head, "Stickers");
    // Both parts are put in the middle of the room, so that the places in the tests are also
    // places on the face.
    for (const Ref<Component> part : {Ref<Component>(Canvas), Ref<Component>(Stickers)})
      part->GetTransform()->SetPosition({});
    Canvas->SetInputRenderer(Canvas->RequireComponent<MeshRenderer>());
    Canvas->Initialize(MakeTexture({{Color::White, Color::Clear}}), {40, 40});
    // Comes after the canvas has been initialized, because the holder paints onto it.
    Stickers->Initialize(Canvas, Head);
  }

  /// A red one, 1 unit high and 2 wide, in the middle of the face.
  void Choose() {
    const auto selection = MakeShared<FacePaintToolSelection>();
    selection->StickerTexture = MakeTexture({{Color::Red, Color::Red}});
    // The texture is two pixels wide and one high, so a height of 1 gives a width of 2.
    selection->StickerWorldSize = FacePaintToolSelection::ResolveStickerWorldSize(selection->StickerTexture, 1);
    Stickers->SpawnSticker(selection);
    Step();
  }

  /// Of the paint, from left to right. A pixel is a tenth of a unit.
  std::string ReadRow(int y) const { return Testing::ReadRow(Canvas->GetPaintTexture(), y); }
};

TEST("a sticker is painted where it lay, within the mask, when the next one comes; its button throws it away") {
  Face face;
  const std::string bare(40, '.');
  face.Choose();
  const int finger = face.Room.Press({0.5f, 0});
  // The sticker's middle goes to the finger, although it was taken half a unit beside it.
  face.Room.Move(finger, {-0.3f, 1});
  face.Room.Lift(finger);
  // Released, but still loose: nothing is painted yet.
  CHECK(face.ReadRow(30) == bare);
  face.Choose();
  // Height 1 is row 30. With its middle at -0.3 the sticker reaches from -1.3 to 0.7, pixels 7 to
  // 26, and the mask cuts it off after pixel 19, which leaves 13.
  CHECK(face.ReadRow(30) == ".......#############....................");

  const Ref<Transform> button = Scene::Find("Controls/Delete")->GetTransform();
  face.Room.Tap(button->GetPosition());
  Step();
  CHECK(!face.Stickers->HasActiveSticker());
  // With no sticker left there is nothing to paint, and the call says so instead of failing.
  CHECK(!face.Stickers->CommitActiveSticker());
  // Row 20 runs through the middle, where the second sticker lay before it was thrown away.
  CHECK(face.ReadRow(20) == bare);
}

TEST("a finger beside the sticker doesn't move it, and a second one on it takes it over") {
  Face face;
  face.Choose();
  const auto getPlace = [] { return Vector2(Scene::Find("Controls")->GetTransform()->GetPosition()); };
  const int beside = face.Room.Press({-1.5f, 0}), first = face.Room.Press({0.5f, 0});
  // This finger moves right over the sticker, but it was pressed beside it and so never gets hold
  // of it.
  face.Room.Move(beside, {0, 0});
  CHECK(IsNear(getPlace(), {0, 0}));
  face.Room.Move(first, {1, 1});
  CHECK(IsNear(getPlace(), {1, 1}));

  // The sticker now covers 0 to 2 across and 0.5 to 1.5 up, so this is on it. Pressing alone
  // doesn't move it yet.
  const int second = face.Room.Press({1.5f, 1});
  // The first finger has lost the sticker and moves without effect.
  face.Room.Move(first, {0, -1});
  CHECK(IsNear(getPlace(), {1, 1}));
  face.Room.Move(second, {-1, -1});
  CHECK(IsNear(getPlace(), {-1, -1}));
}

}  // namespace Testing::FacePaintStickerTest
