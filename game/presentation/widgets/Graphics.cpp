/*
 * Gives the four corners of a single quad one of two tinted colours and leaves the blend between
 * them to vertex interpolation.
 */
#include "game/presentation/widgets/Graphics.h"

#include "engine/math/Math.h"

namespace Corvane::World {

void GradientQuadImage::BuildGeometry(Geometry& geometry) {
  const Color start = GetCornerColor(_startColor);
  const Color end = GetCornerColor(_endColor);
  const bool isHorizontal = _gradientType == GradientType::Horizontal;

  geometry.AddQuad(GetRect(), {}, start);
  // Corner 2 ends the gradient either way; corner 1 joins it when horizontal, corner 3 when
  // vertical.
  geometry.Vertices[isHorizontal ? 1 : 3].Tint = end;
  geometry.Vertices[2].Tint = end;
}

Color GradientQuadImage::GetCornerColor(Color color) const {
  // Clamped before scaling, so a channel of 1.2 gives 255 and not 306.
  const auto toByte = [](float channel) { return RoundToInt(Clamp01(channel) * 255); };
  const Color tinted = color * GetColor();
  return Color::FromBytes(toByte(tinted.R), toByte(tinted.G), toByte(tinted.B), toByte(tinted.A));
}

REGISTER(GradientQuadImage)
REGISTER(TouchBlockerComponent)

}  // namespace Corvane::World
