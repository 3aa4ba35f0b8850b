/*
 * Draws lines on a small face canvas and reads the paint back as rows of characters, in which # is
 * painted and a dot is bare. Draw keeps one Stroke across its places, as the distance left over
 * from one step has to count in the next.
 */
#include "game/screens/facepaint/FacePaintCanvas.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/RenderTexture.h"
#include "game/Gameplay/painting/Strokes.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "tests/support/Pictures.h"
#include "tests/support/PlayRoom.h"

namespace Testing::FacePaintCanvasTest {

/// A face of 4 by 4 units around (1, 0), which is painted in 40 by 40 pixels. Only its left half is in the mask.
struct Face {
  PlayRoom Room;
  Ref<FacePaintCanvas> Canvas;

  Face() {
    const Prop prop = Room.Put(R"({ "name": "Head", "children": [{ "add": true, "name": "Face", "components": [
      { "is": "MeshRenderer", "mesh": { "is": "Mesh", "vertices": [[-2, -2], [2, -2], [2, 2], [-2, 2]],
        "triangles": [0, 1, 2, 0, 2, 3] } },
      { "is": "FacePaintCanvas", "compositeMaterial": { "is": "Material", "shader": "shaders/masked-paint",
        "blendMode": "Replace" } }] }] })");
    Canvas = PartOf<FacePaintCanvas>(prop, "Face");
    Canvas->GetTransform()->SetPosition({1, 0, 0});
    Canvas->SetInputRenderer(Canvas->RequireComponent<MeshRenderer>());
    // Two pixels stretched over the face: the white one covers the left half.
    Canvas->Initialize(MakeTexture({{Color::White, Color::Clear}}), {40, 40});
  }

  /// Along these places, with one brush of 4 pixels that leaves gaps.
  void Draw(std::initializer_list<Vector2> places) {
    const Ref<Material> material = Material::Create();
    material->SetColor("_Color", Color::Red);
    const auto tool = MakeShared<TextureDrawTool>();
    // The 2 sets the stamps two brush widths apart: 4 pixels of paint, then 4 without.
    tool->SetConfiguration(material, {4, 4}, 2);
    // The stroke starts at the first place, so the first round of the loop has no length.
    Stroke stroke(tool, Vector3(*places.begin(), 0), {});
    for (const Vector2& place : places) {
      Canvas->ApplyTool(stroke.GetBrushFor(Canvas), FacePaintToolMode::Basic, stroke.WorldPosition, {place, 0});
      stroke.WorldPosition = {place, 0};
    }
  }

  std::string ReadRow(int y) const { return Testing::ReadRow(Canvas->GetPaintTexture(), y); }
};

TEST("a line is the same in one step and in many, also where it enters and leaves the face") {
  Face face;
  face.Draw({{-3, 0}, {5, 0}});
  const std::string line = face.ReadRow(20);
  // The line begins 20 pixels left of the face and stamps each 8 pixels, at -20, -12, -4, 4 and so
  // on. The stamp at 4 covers pixels 2 to 5, which gives the two dots at the start. The paint goes
  // on in the right half, so the mask doesn't show in this texture.
  CHECK(line == "..####....####....####....####....####..");

  face.Canvas->Clear();
  CHECK(face.ReadRow(20).find('#') == std::string::npos);
  // The same way in uneven steps, one of them just a tenth of a pixel long. Were the spacing to
  // begin anew with each step, the stamps would shift.
  face.Draw({{-3, 0}, {-1.13f, 0}, {-0.9f, 0}, {0.7f, 0}, {0.71f, 0}, {2.95f, 0}, {3.02f, 0}, {3.1f, 0}, {5, 0}});
  CHECK(face.ReadRow(20) == line);
}

}  // namespace Testing::FacePaintCanvasTest
