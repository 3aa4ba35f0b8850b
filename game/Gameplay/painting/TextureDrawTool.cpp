/*
 * Turns a stroke's segments into evenly spaced quads. Apply has StampAlong place the stamps
 * through DrawStampAt; they gather in _stamps and are painted together. _residualDistance carries
 * over from one Apply to the next, so segments must come in order, and each line on each surface
 * needs a tool of its own.
 */
#include "game/Gameplay/painting/TextureDrawTool.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/math/Math.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

void TextureDrawTool::Init(Shared<AssetLoader> assetLoader) {
  // Without a valid reference the material that is already set stays.
  if (_drawMaterialReference.RuntimeKeyIsValid()) _drawMaterial = assetLoader->Load<Material>(_drawMaterialReference);
}

void TextureDrawTool::SetConfiguration(Ref<Material> drawMaterial, Vector2 size, float spacing) {
  _drawMaterial = drawMaterial;
  _size = size;
  _spacing = spacing;
}

Shared<TextureDrawTool> TextureDrawTool::Clone(Ref<Material> drawMaterialOverride, std::optional<Vector2> sizeOverride,
                                               std::optional<float> spacingOverride) const {
  // An override is used as it is; only without one is this tool's material copied. With neither,
  // the clone has none.
  const Ref<Material> material = !drawMaterialOverride && _drawMaterial ? _drawMaterial->Clone() : drawMaterialOverride;
  const auto clone = MakeShared<TextureDrawTool>();
  clone->SetConfiguration(material, sizeOverride.value_or(_size), spacingOverride.value_or(_spacing));
  clone->_soundStateControllerPrefabReference = _soundStateControllerPrefabReference;
  return clone;
}

void TextureDrawTool::Apply(Ref<RenderTexture> target, const ToolDrawProperties& properties) {
  static const PropertyId pixelToWorldMatrix("_PixelToWorldMatrix");
  _drawMaterial->SetMatrix(pixelToWorldMatrix, properties.PixelToWorldMatrix);

  _stamps.Clear();
  StampAlong(properties);
  // A short segment may not reach the next stamp; StampAlong has still added its length to
  // _residualDistance.
  if (_stamps.Vertices.empty()) return;

  _drawList.Add(_stamps, {.ToWorld = Matrix4(1), .Look = _drawMaterial});
  target->Paint(_drawList);
}

void TextureDrawTool::StampAlong(const ToolDrawProperties& segment) {
  constexpr float shortestSegment = 0.001f;

  const float length = distance(segment.DrawCoordinatesBegin, segment.DrawCoordinatesEnd);
  if (length < shortestSegment) {
    _residualDistance = 0;
    return DrawStampAt({segment.DrawCoordinatesBegin, 0}, segment.RotationBegin, segment.ScaleBegin);
  }

  // At least one pixel, or a spacing of zero would never end the loop. A width of 20 with a
  // spacing of 0.1 gives a step of 2. After a residual of 0.5, a length of 5 makes the total 5.5:
  // stamps fall at t = 0.3 and 0.7, and 1.5 is left.
  const float step = std::max(_size.x * _spacing, 1.0f);
  const float total = _residualDistance + length;
  for (float way = step; way <= total; way += step) {
    const float t = (way - _residualDistance) / length;
    DrawStampAt({Lerp(segment.DrawCoordinatesBegin, segment.DrawCoordinatesEnd, t), 0},
                Slerp(segment.RotationBegin, segment.RotationEnd, t), Lerp(segment.ScaleBegin, segment.ScaleEnd, t));
  }
  _residualDistance = std::fmod(total, step);
}

void TextureDrawTool::DrawStampAt(Vector3 position, Quaternion rotation, Vector2 scale) {
  const Vector3 right = rotation * Vector3(scale.x * _size.x / 2, 0, 0);
  const Vector3 up = rotation * Vector3(0, scale.y * _size.y / 2, 0);

  // The quad's indices count from here, since _stamps may already hold earlier stamps of the
  // segment.
  const auto first = static_cast<uint32_t>(_stamps.Vertices.size());
  _stamps.Vertices.push_back({position - right - up, {0, 0}});
  _stamps.Vertices.push_back({position + right - up, {1, 0}});
  _stamps.Vertices.push_back({position + right + up, {1, 1}});
  _stamps.Vertices.push_back({position - right + up, {0, 1}});
  _stamps.ConnectQuad(first, first + 1, first + 2, first + 3);
}

REGISTER(TextureDrawTool)

}  // namespace Corvane::World
