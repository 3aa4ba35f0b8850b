#include "game/places/beauty-studio/clothes/DrawableItem.h"

#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Sprite.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/painting/FillTarget.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "game/data/characters/CharacterRig.h"

namespace Corvane::World {

namespace {

/// From what runs from 0 to 1 across the rectangle.
Matrix4 FromRectShares(const Rect& rect) {
  return glm::scale(glm::translate(Matrix4(1), {rect.X, rect.Y, 0}), {rect.Width, rect.Height, 1});
}

}  // namespace

void DrawableItem::Initialize() {
  Deinitialize();
  const Rect rect = GetRect();
  const Vector2 pixels = glm::ceil(rect.GetSize() * GetWorldScale() * PixelsPerUnit);
  _outputTexture = RenderTexture::Create(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
  Clear();

  Geometry quad;
  quad.AddQuad(rect, {0, 0, 1, 1});
  _mesh = Mesh::Create(std::move(quad));
  _outputRenderer->SetMesh(_mesh);
  PropertyBlock block = _outputRenderer->GetPropertyBlock();
  block.SetTexture(BaseProperties::MainTexture, _outputTexture);
  block.SetTexture("_MaskTex", _mask->GetTexture());
  block.SetTexture("_OverlayTex", _overlayTexture);
  _outputRenderer->SetPropertyBlock(std::move(block));
}

void DrawableItem::Deinitialize() {
  if (_outputTexture) _outputTexture->Unload();
  if (_mesh) _mesh->Unload();
}

void DrawableItem::Clear() {
  if (_outputTexture) FillTarget(_outputTexture);
}

// Places

Rect DrawableItem::GetRect() const {
  const Vector2 size = _mask->GetSize();
  const Vector2 min = -_mask->GetPivot() * size;
  return {min.x, min.y, size.x, size.y};
}

Vector2 DrawableItem::GetWorldScale() const { return GetTransform()->GetWorldScale(); }

Vector2 DrawableItem::GetLocalUV(Vector3 worldPoint) const {
  const Rect rect = GetRect();
  return (Vector2(GetTransform()->InverseTransformPoint(worldPoint)) - rect.GetMin()) / rect.GetSize();
}

bool DrawableItem::IsPointInsideCollider(Vector3 worldPoint) const {
  return IsPointInShape(GetTransform()->InverseTransformPoint(worldPoint));
}

/// By the number of edges to its right.
bool DrawableItem::IsPointInShape(Vector2 point) const {
  const List<Vector2> outline = _mask->GetOutline();
  bool isInside = false;
  for (int i = 0; i < outline.Count(); ++i) {
    const Vector2 a = outline[i], b = outline[i > 0 ? i - 1 : outline.Count() - 1];
    if ((point.y < a.y) != (point.y < b.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x) {
      isInside = !isInside;
    }
  }
  return isInside;
}

bool DrawableItem::IsToolOverlappingDrawArea(Shared<IDrawTool> drawTool, Vector3 worldPoint) const {
  const Vector2 scale = GetWorldScale() * PixelsPerUnit;
  const Vector2 toolSize = drawTool->GetSize();
  const Vector2 size = {scale.x != 0 ? toolSize.x / scale.x : 0, scale.y != 0 ? toolSize.y / scale.y : 0};
  const Vector2 min = Vector2(GetTransform()->InverseTransformPoint(worldPoint)) - size / 2.0f;
  const Rect footprint(min.x, min.y, size.x, size.y);

  for (const Vector2& corner : _mask->GetOutline()) {
    if (footprint.Contains(corner)) return true;
  }
  for (const Vector2& corner : {Vector2(0, 0), Vector2(1, 0), Vector2(0, 1), Vector2(1, 1)}) {
    if (IsPointInShape(min + corner * size)) return true;
  }
  return false;
}

// Paint

void DrawableItem::ApplyTool(Shared<IDrawTool> drawTool, Vector3 previousWorldPoint, Vector3 currentWorldPoint,
                             Quaternion rotation, Vector2 scale) {
  if (!_outputTexture) return;
  const Vector2 size = _outputTexture->GetSize();
  // A brush is as large as it would be on the mask.
  const Vector2 brushScale = scale * (size.x / GetGeneratedTextureSize().x) / GetWorldScale();
  drawTool->Apply(_outputTexture, {.DrawCoordinatesBegin = GetLocalUV(previousWorldPoint) * size,
                                   .DrawCoordinatesEnd = GetLocalUV(currentWorldPoint) * size,
                                   .RotationBegin = rotation,
                                   .RotationEnd = rotation,
                                   .ScaleBegin = brushScale,
                                   .ScaleEnd = brushScale,
                                   .PixelToWorldMatrix = GetTransform()->GetLocalToWorld() * FromRectShares(GetRect()) *
                                                         glm::scale(Matrix4(1), 1.0f / Vector3(size, 1))});
}

void DrawableItem::SampleFromDrawableItem(Ref<DrawableItem> other) {
  if (!_outputTexture || !other->_outputTexture) return;
  const Rect source = other->GetRect();
  PropertyBlock block;
  block.SetTexture("_SourceTex", other->_outputTexture);
  block.SetVector("_SourceRect", {source.X, source.Y, source.Width, source.Height});
  block.SetMatrix("_SamplingMatrix", other->GetTransform()->GetWorldToLocal() * GetTransform()->GetLocalToWorld() *
                                         FromRectShares(GetRect()));
  FillTarget(_outputTexture, {.Look = _samplingMaterial, .Properties = &block});
}

// The finished piece

std::string DrawableItem::GetSkinPartKey() const {
  return _partType == ItemPart::Folded ? "Folded" : *_targetCharacterRigPart->GetNameDescriptor();
}

Vector2Int DrawableItem::GetGeneratedTextureSize() const { return _mask->GetTexture()->GetSize(); }

Task<std::string> DrawableItem::GeneratePngDataAsync() {
  if (!_outputTexture) co_return "";

  const Vector2Int size = GetGeneratedTextureSize();
  const Ref<RenderTexture> finished = RenderTexture::Create(size.x, size.y);
  const PropertyBlock block = _outputRenderer->GetPropertyBlock();
  FillTarget(finished, {.Look = _outputRenderer->GetSharedMaterial(), .Properties = &block});
  const Task<Pixels> reading = finished->ReadPixelsAsync();
  finished->Unload();
  try {
    const Pixels pixels = co_await reading;
    const Task<std::string> encoding = OnPool([pixels] { return EncodePng(pixels); });
    co_return co_await encoding;
  } catch (const OperationCancelled&) {
    throw;
  } catch (const Error& error) {
    Log::Error(error.what());
    co_return "";
  }
}

REGISTER(DrawableItem)

}  // namespace Corvane::World
