/*
 * Works out what one drawing is drawn with: a property is looked up in the drawing's own block,
 * then its material's, then the global one, and is combined with the fields of the drawing itself.
 * The getters for vectors, numbers and textures share that search, and pictures, uv transforms,
 * palette, tint and stencil use are built on them. Results aren't kept, so asking twice searches
 * twice. The object holds a reference and plain pointers, so it must not outlive the drawing or
 * its blocks.
 */
#include "engine/graphics/DrawingValues.h"

#include <algorithm>
#include <cstring>

#include "engine/core/Clock.h"
#include "engine/graphics/Drawing.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

constexpr Vector4 UnchangedUv{1, 1, 0, 0};

/// Lays a whole picture, scaled and moved, over a part of a page.
Vector4 LayOver(const Rect& part, Vector4 scaleAndOffset) {
  // For a part from (0.5, 0) of size (0.5, 0.5) and an unchanged picture, the scale is 2 and the
  // offset (-1, 0), so u runs from 0 to 1 over the part. The lower limit keeps an empty part from
  // dividing by zero.
  const Vector2 scale = Vector2(scaleAndOffset) / glm::max(part.GetSize(), 1e-6f);
  return {scale, Vector2(scaleAndOffset.z, scaleAndOffset.w) - part.GetMin() * scale};
}

}  // namespace

DrawingValues::DrawingValues(const Drawing& drawing)
    : _drawing(drawing), _blocks{drawing.Properties, drawing.Look.Get(), &Shader::GetGlobals()} {}

const PropertyBlock::Property* DrawingValues::Find(PropertyId id) const {
  for (const PropertyBlock* block : _blocks) {
    const PropertyBlock::Property* property = block ? block->Find(id) : nullptr;
    // The first block that has the property ends the search, even when its value turns out to be
    // of no use to the getter.
    if (property) return property;
  }
  return nullptr;
}

Vector4 DrawingValues::GetVector(PropertyId id, Vector4 otherwise, int index) const {
  const PropertyBlock::Property* property = Find(id);
  return property && index >= 0 && index < std::ssize(property->Vectors) ? property->Vectors[index] : otherwise;
}

int DrawingValues::GetInt(PropertyId id) const { return RoundToInt(GetFloat(id)); }

Ref<Texture> DrawingValues::GetTexture(PropertyId id) const {
  const PropertyBlock::Property* property = Find(id);
  return property ? property->Picture : nullptr;
}

Ref<Texture> DrawingValues::GetMainTexture() const {
  // An own property without a living texture doesn't replace the drawing's picture.
  const bool isReplaced = _drawing.Properties && _drawing.Properties->GetTexture(BaseProperties::MainTexture);
  return _drawing.Picture.IsSet() && !isReplaced ? _drawing.Picture : GetTexture(BaseProperties::MainTexture);
}

bool DrawingValues::ShowsOwnPicture() const {
  const bool isPlacedAnew = _drawing.Properties && _drawing.Properties->Has(BaseProperties::MainTextureTransform);
  return _drawing.Picture && GetMainTexture() == _drawing.Picture && !isPlacedAnew;
}

Vector4 DrawingValues::GetMainUvTransform() const {
  // The geometry's uv already fit this picture. Another one has to be laid over the part of the
  // page that they span.
  if (ShowsOwnPicture()) return UnchangedUv;

  return LayOver(_drawing.PictureUv, GetVector(BaseProperties::MainTextureTransform, UnchangedUv));
}

Vector4 DrawingValues::GetSecondUvTransform() const {
  return LayOver(_drawing.PictureUv, GetVector(BaseProperties::SecondTextureTransform, UnchangedUv));
}

Vector2 DrawingValues::GetScroll() const {
  const Vector2 velocity = GetVector(BaseProperties::ScrollVelocity);
  // Doubles keep small steps exact after a long time, and only the fraction is narrowed. A
  // velocity of -0.25 gives 0.75 after one second.
  const Vector2 way = glm::fract(glm::dvec2(velocity) * Clock::GetTimeSinceLevelLoad());
  return glm::fract(Vector2(GetVector(BaseProperties::ScrollOffset)) + way);
}

/// The four colours of its row.
std::optional<Palette> DrawingValues::FindPalette() const {
  const Ref<Texture> texture = GetTexture(BaseProperties::Palette);
  // A palette that was never set gives the default one; one that was set and is gone gives
  // nothing.
  if (!texture) return texture.IsSet() ? std::nullopt : std::optional(Palette());

  const Pixels& pixels = texture->GetPixels();
  Palette palette;
  if (pixels.Format != PixelFormat::Rgba || pixels.Bytes.empty()) return palette;

  const float height = GetFloat(BaseProperties::PaletteRow);
  // A height of 1 would lie one row past the end, so it is clamped to the last row.
  const int row = std::clamp(static_cast<int>(height * pixels.Height), 0, pixels.Height - 1);
  for (size_t number = 0; number < palette.Colors.size(); ++number) {
    // Takes the middle of each colour's stretch: with four colours in 16 pixels, columns 2, 6, 10
    // and 14.
    const size_t column = (2 * number + 1) * pixels.Width / (2 * palette.Colors.size());
    std::memcpy(&palette.Colors[number], &pixels.Bytes[4 * (size_t(row) * pixels.Width + column)], 4);
  }
  palette.Share = 1;
  return palette;
}

Vector4 DrawingValues::GetTint() const {
  const Color& color = _drawing.Tint;
  const Vector4 tint = Vector4(color.R, color.G, color.B, color.A) * GetVector(BaseProperties::Tint, Vector4(1));
  // A drawing without a material counts as lit.
  return !_drawing.Look || _drawing.Look->IsLit() ? tint * GetLight() : tint;
}

/// An entry of the light table is a colour and its intensity.
Vector4 DrawingValues::GetLight() const {
  // An index outside the table gives white at intensity 1.
  const Vector4 entry = GetVector(BaseProperties::LightTable, Vector4(1), GetInt(BaseProperties::LightIndex));
  const Vector4 light = Lerp(GetVector(BaseProperties::LightFadeColor, Vector4(1)), entry,
                             GetFloat(BaseProperties::LightFadeProgress, 1));
  // (1, 0.5, 0) at intensity 2 becomes (2, 1, 0). Alpha stays 1, so light doesn't change how
  // opaque the tint is.
  return {Vector3(light) * light.w, 1};
}

StencilUse DrawingValues::GetStencilUse() const {
  StencilUse use{.Reference = GetInt(BaseProperties::StencilReference)};
  const auto comparison = static_cast<StencilComparison>(GetInt(BaseProperties::StencilComparison));
  // Numbers outside this range leave the default comparison.
  if (comparison >= StencilComparison::Never && comparison < StencilComparison::Always) use.Comparison = comparison;
  if (_drawing.Look) use.Change = _drawing.Look->GetStencilChange();
  return use.IsIdle() ? StencilUse() : use;
}

}  // namespace Engine
