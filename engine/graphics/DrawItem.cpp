/*
 * Turns a geometry and its drawing into a finished entry with its vertices in world coordinates.
 * Make returns an empty item as soon as nothing could be seen, then trims the triangles, and only
 * then fills in what depends on their final shape. The helpers above it judge from state and
 * values together what may be left out. The large parts end up behind shared pointers to const, so
 * a change means making a new object.
 */
#include "engine/graphics/DrawItem.h"

#include <algorithm>

#include "engine/graphics/ContentHash.h"
#include "engine/graphics/Drawing.h"
#include "engine/graphics/DrawingValues.h"
#include "engine/graphics/PackedCut.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

Vector4 ToChannels(Color color) { return {color.R, color.G, color.B, color.A}; }

/// `scaleAndOffset` is laid out as the "_ST" properties are.
Vector2 MapUv(Vector2 uv, Vector4 scaleAndOffset) {
  // Scale in x and y, offset in z and w: 0.5 with a scale of 2 and an offset of 0.25 becomes 1.25.
  return {uv.x * scaleAndOffset.x + scaleAndOffset.z, uv.y * scaleAndOffset.y + scaleAndOffset.w};
}

std::vector<GpuVertex> PlaceInWorld(const Geometry& geometry, const Drawing& drawing, const DrawingValues& values,
                                    const Palette& palette, bool isScrolling) {
  const Vector4 scroll = isScrolling ? Vector4(0, 0, values.GetScroll()) : Vector4();
  const Vector4 mainUv = values.GetMainUvTransform() + scroll, secondUv = values.GetSecondUvTransform() + scroll;
  const Vector4 tint = values.GetTint();
  const float secondShare = Clamp01(values.GetFloat(BaseProperties::SecondShare));

  std::vector<GpuVertex> vertices;
  vertices.reserve(geometry.Vertices.size());
  for (const Vertex& vertex : geometry.Vertices) {
    const Vector4 color = tint * ToChannels(vertex.Tint);
    // Colours are stored multiplied by their opacity: red at 0.5 becomes (0.5, 0, 0, 0.5). IsClear
    // relies on this, as opacity 0 makes all four channels 0.
    const float opacity = Clamp01(color.a);
    vertices.push_back({.World = TransformPoint(drawing.ToWorld, vertex.Position),
                        .Uv = MapUv(vertex.Uv, mainUv),
                        .SecondUv = MapUv(vertex.Uv, secondUv),
                        .Tint = {Vector3(color) * opacity, opacity},
                        .SecondShare = secondShare,
                        .Colors = palette,
                        .Across = vertex.Uv.y});
  }
  return vertices;
}

/// Whether all is at opacity 0, as the night's sky is by day.
bool IsClear(std::span<const GpuVertex> vertices) {
  return std::ranges::all_of(vertices, [](const GpuVertex& vertex) { return vertex.Tint == Vector4(); });
}

/// Whether it shows what its picture holds, and all of the opaque part lets nothing shine through.
bool IsOpaque(const DrawState& state, const Drawing& drawing, const DrawingValues& values, const Palette& palette) {
  return state.IsPlain() && !state.Clip && !state.HasSmoothSides && !drawing.OpaquePart.IsEmpty() &&
         values.ShowsOwnPicture() && !state.Textures[SecondUnit].IsSet() && palette.IsOpaque() &&
         values.GetTint().a >= 1;
}

WorldRect PlaceInWorld(const Rect& part, const Matrix4& toWorld) {
  // Between sorts the corners, so a mirroring transform works too. A turned one would give a wrong
  // box, so HasHole and FindHidden ask IsUpright first.
  return WorldRect::Between(TransformPoint(toWorld, Vector3(part.GetMin(), 0)),
                            TransformPoint(toWorld, Vector3(part.GetMax(), 0)));
}

/// Whether the empty part of its picture stays empty, whatever is drawn.
bool HasHole(const DrawState& state, const Drawing& drawing, const DrawingValues& values) {
  // Blending over leaves the target alone where the source is zero. Replace would not, and a
  // second texture might fill the gap.
  return !drawing.EmptyPart.IsEmpty() && IsUpright(drawing.ToWorld) && state.IsPlain() &&
         state.Blend == BlendMode::Over && state.Stencil.Change == StencilChange::Keep && values.ShowsOwnPicture() &&
         !state.Textures[SecondUnit];
}

/// The upright part of the world where something opaque leaves nothing to see of what lies below.
WorldRect FindHidden(const DrawState& state, const Drawing& drawing, const DrawingValues& values, float width) {
  if (!IsUpright(drawing.ToWorld) || state.Blend != BlendMode::Over || !state.Stencil.IsIdle()) return {};

  if (state.Textures[MainUnit]->Repeats()) {
    const Vector2 scroll = values.GetScroll();
    constexpr float Rounding = 1e-3f;
    // Scrolling sideways does no harm if the opaque part spans the whole width. With a width of 4,
    // 3.9995 counts as a band and 3.99 doesn't.
    const bool isBand = drawing.OpaquePart.Width + Rounding > width;
    if (scroll.y != 0 || (scroll.x != 0 && !isBand)) return {};
  }

  return PlaceInWorld(drawing.OpaquePart, drawing.ToWorld);
}

}  // namespace

DrawItem DrawItem::Make(const Geometry& geometry, const Drawing& drawing) {
  const DrawingValues values(drawing);
  const std::optional<Palette> palette = values.FindPalette();
  const bool isClippedAway = drawing.Clip && drawing.Clip->Area.IsEmpty();
  if (geometry.Indices.empty() || !palette || isClippedAway) return {};

  DrawState state(drawing, values);
  const bool isScrolling = state.Textures[MainUnit] && state.Textures[MainUnit]->Repeats();
  Triangles shape{PlaceInWorld(geometry, drawing, values, *palette, isScrolling), geometry.Indices};
  const bool isMask = state.Stencil.Change != StencilChange::Keep;
  // Even at opacity 0, Replace overwrites the target and a mask changes the stencil buffer, so
  // neither may be dropped.
  const bool canVanish = state.IsPlain() && state.Blend != BlendMode::Replace && !isMask;
  if (canVanish && IsClear(shape.Vertices)) return {};

  if (const Ref<Texture> picture = values.GetMainTexture(); picture != state.Textures[MainUnit]) {
    shape = CutToPackedPart(shape, *picture);
  }
  if (HasHole(state, drawing, values) && shape.AreUprightQuads()) {
    Triangles rim;
    rim.AddRimOfQuads(shape, PlaceInWorld(drawing.EmptyPart, drawing.ToWorld));
    shape = std::move(rim);
  }
  DrawItem item;
  item.SetShape(std::move(shape));
  // State is still null here, so ask IsEmpty before using it.
  if (item.IsEmpty()) return item;

  if (isMask || !drawing.OpaquePart.IsEmpty()) {
    const Bounds bounds = geometry.GetBounds();
    const bool isOpaque = IsOpaque(state, drawing, values, *palette);
    if (isMask) {
      const bool isSolid = isOpaque && state.Stencil.Comparison == StencilComparison::Always;
      item.Mask =
          std::make_shared<MaskShape>(SafeInverse(drawing.ToWorld), Rect::FromMinMax(bounds.GetMin(), bounds.GetMax()),
                                      isSolid ? drawing.OpaquePart : Rect());
    }
    if (isOpaque) item.Hides = FindHidden(state, drawing, values, bounds.GetSize().x);
  }
  // The software renderer then spares what lies below, too.
  if (item.Hides == item.Place) state.Blend = BlendMode::Replace;
  // Must follow the last change to the state, the blend mode above, or the key would describe
  // another one.
  state.Key = state.MakeKey();
  item.State = std::make_shared<DrawState>(std::move(state));
  return item;
}

// Pairing comes first, so that the content number describes the triangles as they are stored, and
// the move comes last, as it empties `shape`. An empty shape only resets Shape: Place and Content
// keep their former values.
void DrawItem::SetShape(Triangles shape) {
  Shape = nullptr;
  if (shape.IsEmpty()) return;

  shape.PairUp();
  Place = shape.FindPlace();
  ContentHash content;
  content.Add(std::span<const GpuVertex>(shape.Vertices));
  content.Add(std::span<const uint32_t>(shape.Indices));
  Content = content.Get();
  Shape = std::make_shared<Triangles>(std::move(shape));
}

}  // namespace Engine
