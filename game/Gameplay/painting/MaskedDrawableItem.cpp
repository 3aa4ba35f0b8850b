#include "game/Gameplay/painting/MaskedDrawableItem.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"
#include "game/Gameplay/painting/FillTarget.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "game/data/colors/ColorPair.h"

namespace Corvane::World::TextureDrawer {

void MaskedDrawableItem::Initialize() {
  if (_outputTexture) return;
  _renderer = RequireComponent<Renderer>();
  _material = _paintableMaterial->Clone();
  _material->SetColor(BaseProperties::Tint, _tint);
  _renderer->SetSharedMaterial(_material);
  _outputTexture = RenderTexture::Create(GetTextureWidth(), GetTextureHeight());
  _outputTexture->SetHasSmallerLevels(true);

  PropertyBlock block = _renderer->GetPropertyBlock();
  block.SetTexture(BaseProperties::MainTexture, _outputTexture);
  block.SetTexture("_MaskTex", _maskTexture);
  _renderer->SetPropertyBlock(std::move(block));
}

void MaskedDrawableItem::Destroyed() {
  if (_outputTexture) _outputTexture->Unload();
  if (_material) _material->Unload();
}

void MaskedDrawableItem::ClearTexture() {
  DrawList nothing;
  if (_outputTexture) _outputTexture->Repaint(nothing, Matrix4(1));
}

void MaskedDrawableItem::ApplyPaint(Shared<IDrawTool> drawTool, Vector3 worldPosPrevious, Vector3 worldPosCurrent) {
  Initialize();
  const Bounds bounds = _renderer->GetBounds();
  if (!IsLineInBounds(bounds, worldPosPrevious, worldPosCurrent)) return;

  const Vector2 size = _outputTexture->GetSize();
  drawTool->Apply(_outputTexture,
                  {RemapLocalToUV(worldPosPrevious, bounds) * size, RemapLocalToUV(worldPosCurrent, bounds) * size});
}

bool MaskedDrawableItem::IsLineInBounds(const Bounds& bounds, Vector3 p1, Vector3 p2) {
  const Vector3 min = bounds.GetMin(), max = bounds.GetMax(), way = p2 - p1;
  float t0 = 0, t1 = 1;
  return Clip(-way.x, p1.x - min.x, t0, t1) && Clip(way.x, max.x - p1.x, t0, t1) &&
         Clip(-way.y, p1.y - min.y, t0, t1) && Clip(way.y, max.y - p1.y, t0, t1);
}

bool MaskedDrawableItem::Clip(float d, float q, float& t0, float& t1) {
  if (d == 0) return q >= 0;
  const float t = q / d;
  if (d < 0 ? t > t1 : t < t0) return false;
  d < 0 ? t0 = std::max(t0, t) : t1 = std::min(t1, t);
  return true;
}

Vector2 MaskedDrawableItem::RemapLocalToUV(Vector3 localPos, const Bounds& bounds) {
  const Vector3 min = bounds.GetMin(), max = bounds.GetMax();
  return {InverseLerp(min.x, max.x, localPos.x), InverseLerp(min.y, max.y, localPos.y)};
}

List<uint8_t> MaskedDrawableItem::GetTextureBytes() const {
  return _outputTexture ? ToBytes(EncodePng(_outputTexture->ReadPixels())) : nullptr;
}

void MaskedDrawableItem::LoadTexture(List<uint8_t> data, int width, int height) {
  if (!data || data.IsEmpty()) return;
  Initialize();

  Pixels pixels;
  try {
    pixels = DecodePlainPng(ToFile(data), width, height);
  } catch (const ArgumentError&) {
    return;
  }
  MultiplyByAlpha(pixels.Bytes);

  const Ref<Texture> picture = Texture::Create(std::move(pixels));
  FillTarget(_outputTexture, {.Picture = picture});
  picture->Unload();
}

void MaskedDrawableItem::SetColor(const ColorPair& colorPair, Guid) {
  Initialize();
  PropertyBlock block = _renderer->GetPropertyBlock();
  block.SetColor(BaseProperties::Tint, colorPair.GetPrimaryColor());
  _renderer->SetPropertyBlock(std::move(block));
}

void MaskedDrawableItem::SetColorAndClearTexture(const ColorPair& colorPair, Guid colorVariationGuid) {
  SetColor(colorPair, colorVariationGuid);
  ClearTexture();
}

REGISTER(MaskedDrawableItem, &MaskedDrawableItem::ClearTexture)

}  // namespace Corvane::World::TextureDrawer
