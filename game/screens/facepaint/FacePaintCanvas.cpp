/*
 * Paints strokes and stickers into a render texture and turns the result into a masked PNG.
 * Positions are projected onto the plane of the input renderer, turned into shares of its mesh by
 * GetWorldToUv, and multiplied by the texture's size to give pixels. Painting needs both the
 * texture made by Initialize and a renderer with a mesh. Strokes, stickers and Clear raise
 * _changeCount, and the stored PNG is used only while its own count equals that one.
 */
#include "game/screens/facepaint/FacePaintCanvas.h"

#include "engine/core/Background.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/painting/FillTarget.h"
#include "game/Gameplay/painting/MaskedDrawableItem.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "game/screens/facepaint/FacePaintStickerItem.h"

namespace Corvane::World {
namespace FacePaintCanvasText {

std::string Of(Vector2 point) { return Format("({0:F2}, {1:F2})", point.x, point.y); }
std::string Of(Vector3 point) { return Format("({0:F2}, {1:F2}, {2:F2})", point.x, point.y, point.z); }
std::string Of(const std::optional<Vector2>& point) { return point ? Of(*point) : ""; }
std::string Of(const Bounds& bounds) {
  return Format("Center: {0}, Extents: {1}", Of(bounds.Center), Of(bounds.GetSize() / 2.0f));
}

}  // namespace FacePaintCanvasText

using namespace FacePaintCanvasText;

void FacePaintCanvas::Initialize(Ref<Texture> maskTexture, Vector2Int textureSize) {
  if (textureSize.x < 1 || textureSize.y < 1) return;
  if (_paintTexture) _paintTexture->Unload();
  _paintTexture = RenderTexture::Create(textureSize.x, textureSize.y);
  _maskTexture = maskTexture;
  _changeCount = 0;
  // No count of changes is ever -1, so a PNG of the former paint isn't taken for one of the new.
  _changeCountOfPng = -1;
  TryOut(_compositeMaterial);
  TryOut(_stickerMaterial, _maskTexture);
}

// Draws into the paint texture without checking for it, so Initialize has to have made one. The
// quad is placed beside the picture, which leaves the paint as it was.
void FacePaintCanvas::TryOut(Ref<Material> material, Ref<Texture> picture) const {
  Geometry beside;
  beside.AddQuad({-2, -2, 1, 1}, {0, 0, 1, 1});
  DrawList list;
  list.Add(beside, {.ToWorld = Matrix4(1), .Picture = picture, .Look = material});
  _paintTexture->Paint(list);
}

void FacePaintCanvas::Destroyed() {
  if (_paintTexture) _paintTexture->Unload();
}

void FacePaintCanvas::Clear() {
  if (!_paintTexture) return;
  DrawList nothing;
  _paintTexture->Repaint(nothing, Matrix4(1));
  // Counts as a change even if there was no paint to remove, so HasChanged answers true
  // afterwards.
  ++_changeCount;
}

void FacePaintCanvas::LoadTexture(Ref<Texture> picture) {
  if (_paintTexture) FillTarget(_paintTexture, {.Picture = picture});
}

// The steps of a stroke use the texture, the renderer and its mesh unchecked, so this has to be
// asked before them.
bool FacePaintCanvas::CanPaint() const { return _paintTexture && _inputRenderer && _inputRenderer->GetMesh(); }

// Strokes

bool FacePaintCanvas::ApplyTool(Shared<TextureDrawTool> drawTool, FacePaintToolMode toolMode,
                                Vector3 previousWorldPosition, Vector3 currentWorldPosition,
                                std::optional<Vector2> previousScreenPosition,
                                std::optional<Vector2> currentScreenPosition) {
  if (!drawTool || !CanPaint()) {
    Log::Info(
        Format("FacePaint ApplyTool ignored on {0}. PaintTexture={1}, DrawTool={2}, SkinnedRenderer={3}, "
               "SharedMesh={4}",
               GetName(), _paintTexture.IsSet(), drawTool != nullptr, _inputRenderer.IsSet(),
               _inputRenderer && _inputRenderer->GetMesh()));
    return false;
  }

  const Place previous = FindPlace(previousWorldPosition, previousScreenPosition);
  const Place current = FindPlace(currentWorldPosition, currentScreenPosition);
  Log::Info(
      Format("FacePaint ApplyTool on {0}. PrevScreen={1}, CurrScreen={2}, PrevWorld={3}, CurrWorld={4}, "
             "PrevProjected={5}, CurrProjected={6}, HasPrevUv={7}, HasCurrUv={8}, PrevUv={9}, CurrUv={10}",
             GetName(), Of(previousScreenPosition), Of(currentScreenPosition), Of(previousWorldPosition),
             Of(currentWorldPosition), Of(previous.Projected), Of(current.Projected), previous.IsOnPaint(),
             current.IsOnPaint(), Of(previous.Uv), Of(current.Uv)));
  // Tested for the whole segment, not for its ends: both may lie off the paint while the line
  // between them crosses it.
  if (!Reaches(previous, current, drawTool->GetSize())) {
    LogMiss(current);
    return false;
  }

  const Ref<Material> material = drawTool->GetDrawMaterial();
  if (!material || (toolMode == FacePaintToolMode::Reveal && !_revealTexture)) {
    Log::Info(
        Format("FacePaint ApplyTool skipped on {0}. Missing material or reveal texture for {1}.", GetName(), toolMode));
    return false;
  }

  const Vector2 size = _paintTexture->GetSize();
  material->SetVector("_CanvasSize", {size, 0, 0});
  // Basic and Eraser take the same path here, so what sets them apart has to come with the tool.
  if (toolMode == FacePaintToolMode::Reveal) material->SetTexture("_RevealTex", _revealTexture);
  // Shares become pixels: on a paint of 512 by 256, the Uv (0.5, 0.25) is the pixel (256, 64).
  drawTool->Apply(_paintTexture, {previous.Uv * size, current.Uv * size});
  ++_changeCount;
  Log::Info(Format("FacePaint ApplyTool drew on {0}. ToolMode={1}, StartPixel={2}, EndPixel={3}", GetName(), toolMode,
                   Of(previous.Uv * size), Of(current.Uv * size)));
  return true;
}

/// A line is drawn also beyond the edges, as long as it comes within a brush's reach of them. So it is the same whether
/// the finger crosses them in one step or in ten.
bool FacePaintCanvas::Reaches(const Place& from, const Place& to, Vector2 brushSize) const {
  // The brush is measured in pixels, the places in shares. A brush of 64 on a paint 512 wide gives
  // 0.125, so the box is 1.125 wide and goes from -0.0625 to 1.0625: half a brush beyond each
  // edge.
  const Vector2 reach = brushSize / Vector2(_paintTexture->GetSize());
  const Bounds reached({0.5f, 0.5f, 0}, Vector3(Vector2(1) + reach, 0));
  return TextureDrawer::MaskedDrawableItem::IsLineInBounds(reached, {from.Uv, 0}, {to.Uv, 0});
}

void FacePaintCanvas::LogMiss(const Place& place) const {
  const Bounds& mesh = _inputRenderer->GetMesh()->GetBounds();
  Log::Info(Format(
      "FacePaint UV miss diagnostics on {0}. ProjectedWorld={1}, LocalPoint={2}, PaintRectCenter={3}, "
      "PaintRectSize={4}, RendererLocalBounds={5}, RendererWorldBounds={6}, SharedMeshBounds={7}",
      GetName(), Of(place.Projected), Of(_inputRenderer->GetTransform()->InverseTransformPoint(place.Projected)),
      Of(Vector2(mesh.Center)), Of(Vector2(mesh.GetSize())), Of(mesh), Of(_inputRenderer->GetBounds()), Of(mesh)));
  Log::Info("FacePaint ApplyTool failed UV lookup on " + GetName() + ".");
}

// Places

Matrix4 FacePaintCanvas::GetWorldToUv() const {
  const Bounds& mesh = _inputRenderer->GetMesh()->GetBounds();
  // The matrices work from right to left: world to the renderer's space, the mesh's lower corner
  // to 0, then division by its size. For a mesh from -0.5 to 1.5, a local x of 0.5 becomes 1 and
  // then 0.5. The depth is divided by 1 instead of the mesh's own, which is 0 for a flat one.
  const Matrix4 toShares = glm::scale(Matrix4(1), 1.0f / Vector3(Vector2(mesh.GetSize()), 1));
  return toShares * glm::translate(Matrix4(1), -Vector3(Vector2(mesh.GetMin()), 0)) *
         _inputRenderer->GetTransform()->GetWorldToLocal();
}

FacePaintCanvas::Place FacePaintCanvas::FindPlace(Vector3 worldPosition, std::optional<Vector2> screenPosition) const {
  const Vector3 projected = ProjectOntoFace(worldPosition, screenPosition);
  return {projected, Vector2(GetWorldToUv() * Vector4(projected, 1))};
}

Vector3 FacePaintCanvas::ProjectOntoFace(Vector3 worldPosition, std::optional<Vector2> screenPosition) const {
  const Vector3 middle = _inputRenderer->GetBounds().Center;
  // The fallback without a usable ray: x and y stay as given, and only the depth is taken from the
  // face.
  const Vector3 ownDepth(Vector2(worldPosition), middle.z);
  if (!screenPosition) return ownDepth;

  const Ref<Camera> camera = Camera::GetMain();
  if (!camera) {
    Log::Info("FacePaint projection has no input camera on " + GetName() + ".");
    return ownDepth;
  }

  const Ray ray = camera->ScreenPointToRay(*screenPosition);
  const Vector3 normal = Normalized(_inputRenderer->GetTransform()->TransformDirection({0, 0, 1}));
  const float approach = dot(ray.Direction, normal);
  // The distance along the ray to the plane through the renderer's middle. From z = -10 along (0,
  // 0, 1) to a plane at z = 0 with the same normal, it is 10 / 1 = 10. A ray parallel to the plane
  // would divide by 0, so it gets 0 and counts as a miss, as does a plane behind the ray's origin,
  // whose distance is negative.
  const float distance = Approximately(approach, 0) ? 0 : dot(middle - ray.Origin, normal) / approach;
  if (distance > 0) return ray.Origin + ray.Direction * distance;

  Log::Info(
      Format("FacePaint projection ray missed plane on {0}. Screen={1}, RayOrigin={2}, RayDirection={3}, "
             "PlanePoint={4}, PlaneNormal={5}",
             GetName(), Of(*screenPosition), Of(ray.Origin), Of(ray.Direction), Of(middle), Of(normal)));
  return ownDepth;
}

bool FacePaintCanvas::TryGetLocalToCanvasUvMatrix(Ref<Transform> sourceTransform, Matrix4& matrix) const {
  // Set before the checks, so the caller has the identity and not an old matrix when the answer is
  // false.
  matrix = Matrix4(1);
  if (!sourceTransform || !_inputRenderer || !_inputRenderer->GetMesh()) return false;
  matrix = GetWorldToUv() * sourceTransform->GetLocalToWorld();
  return true;
}

// Stickers

/// The sticker's picture is a square of one unit in its own space, scaled to its size.
bool FacePaintCanvas::ApplySticker(Ref<FacePaintStickerItem> sticker) {
  Matrix4 toUv;
  if (!sticker || !sticker->GetPicture() || !CanPaint() ||
      !TryGetLocalToCanvasUvMatrix(sticker->GetTransform(), toUv)) {
    return false;
  }

  const Vector2 size = _paintTexture->GetSize();
  // Column 3 of the matrix is where the sticker's origin lands, and columns 0 and 1 are its unit
  // axes. On a paint 400 wide, a first column of (0.25, 0) makes the sticker 100 pixels wide.
  const Vector2 middle = Vector2(toUv[3]) * size;
  const Vector2 width = Vector2(toUv[0]) * size;
  const Vector2 height = Vector2(toUv[1]) * size;

  // A copy takes the picture and the sizes, so the shared material keeps its own values. It is
  // needed until the stamp is applied, and unloaded after that.
  const Ref<Material> material = _stickerMaterial->Clone();
  material->SetVector("_CanvasSize", {size, 0, 0});
  material->SetTexture(BaseProperties::MainTexture, sticker->GetPicture());
  material->SetTexture("_FaceMaskTex", _maskTexture);

  const auto stamp = MakeShared<TextureDrawTool>();
  // At least one pixel each way, so that a sticker scaled down to almost nothing still has a size.
  stamp->SetConfiguration(material, {std::max(length(width), 1.0f), std::max(length(height), 1.0f)}, 1);
  // Measured in pixels and not in shares, which would distort the angle on a paint that isn't
  // square. A width of (30, 30) gives 45 degrees.
  const Quaternion turn = FromEuler({0, 0, std::atan2(width.y, width.x) * RadiansToDegrees});
  // Start and end are the same, in place and in turn, so this is a stroke without length.
  stamp->Apply(_paintTexture, {middle, middle, turn, turn});
  material->Unload();
  ++_changeCount;
  return true;
}

// The paint as a picture

Ref<RenderTexture> FacePaintCanvas::DrawWithinMask() const {
  if (!_paintTexture || !_maskTexture || !_compositeMaterial) return nullptr;

  const Ref<Material> material = _compositeMaterial->Clone();
  material->SetTexture("_PaintTex", _paintTexture);
  material->SetTexture("_FaceMaskTex", _maskTexture);
  const Ref<RenderTexture> masked = RenderTexture::Create(_paintTexture->GetWidth(), _paintTexture->GetHeight());
  FillTarget(masked, {.Look = material});
  material->Unload();
  return masked;
}

std::string FacePaintCanvas::GetTextureBytes() const {
  // Only PrepareTextureBytes fills this store. A PNG made below isn't kept, so the next call would
  // make it again.
  if (_changeCountOfPng == _changeCount) return _png;
  const Ref<RenderTexture> masked = DrawWithinMask();
  if (!masked) return "";
  std::string png = EncodePng(masked->ReadPixels());
  masked->Unload();
  return png;
}

Task<> FacePaintCanvas::PrepareTextureBytes() {
  // Taken before the paint is drawn, so that changes during the waits below can be noticed.
  const int changeCount = _changeCount;
  const Ref<RenderTexture> masked = DrawWithinMask();
  if (!masked) co_return;
  const Task<Pixels> reading = masked->ReadPixelsAsync();
  masked->Unload();
  const Pixels pixels = co_await reading;
  // The work on the pool gets its own pixels and uses nothing of the component, which may change
  // or be destroyed meanwhile.
  const Task<std::string> encoding = OnPool([pixels] { return EncodePng(pixels); });
  std::string png = co_await encoding;
  // A picture that is out of date is dropped: if the count was 4 at the start and is 5 now,
  // GetTextureBytes will encode the paint itself.
  if (!IsAlive() || changeCount != _changeCount) co_return;
  _png = std::move(png);
  _changeCountOfPng = changeCount;
}

REGISTER(FacePaintCanvas)

}  // namespace Corvane::World
