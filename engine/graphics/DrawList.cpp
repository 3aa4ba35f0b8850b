#include "engine/graphics/DrawList.h"

#include <algorithm>
#include <cstring>

#include "engine/graphics/ContentHash.h"
#include "engine/graphics/DrawingValues.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/gl/GpuProgram.h"

namespace Engine {
namespace {

Vector4 ToChannels(Color color) { return {color.R, color.G, color.B, color.A}; }

/// `scaleAndOffset` is laid out as the "_ST" properties are.
Vector2 MapUv(Vector2 uv, Vector4 scaleAndOffset) {
  return {uv.x * scaleAndOffset.x + scaleAndOffset.z, uv.y * scaleAndOffset.y + scaleAndOffset.w};
}

/// The four colours of a palette's row.
Palette ReadPalette(Texture& texture, float height) {
  const Pixels& pixels = texture.GetPixels();
  Palette palette;
  if (pixels.Format != PixelFormat::Rgba || pixels.Bytes.empty()) return palette;

  const int row = std::clamp(static_cast<int>(height * pixels.Height), 0, pixels.Height - 1);
  for (size_t number = 0; number < palette.Colors.size(); ++number) {
    const size_t column = (2 * number + 1) * pixels.Width / (2 * palette.Colors.size());
    std::memcpy(&palette.Colors[number], &pixels.Bytes[4 * (size_t(row) * pixels.Width + column)], 4);
  }
  palette.Share = 1;
  return palette;
}

/// Whether all is at opacity 0, as the night's sky is by day.
bool IsClear(std::span<const GpuVertex> vertices) {
  return std::ranges::all_of(vertices, [](const GpuVertex& vertex) { return vertex.Tint == Vector4(); });
}

}  // namespace

void DrawList::Add(const Geometry& geometry, const Drawing& drawing) {
  AddOnce(geometry, drawing);
  for (const Ref<Material>& look : drawing.FurtherLooks) {
    Drawing again = drawing;
    again.Look = look;
    AddOnce(geometry, again);
  }
}

/// Copies it from the picture before, or works it out.
void DrawList::AddOnce(const Geometry& geometry, const Drawing& drawing) {
  const uint64_t source = FindSource(geometry, drawing);
  if (Repeat(source)) return;

  const size_t itemCount = _items.size(), maskCount = _masks.size();
  Build(geometry, drawing);
  const bool canComeAgain = _masks.size() == maskCount && !DrawingValues(drawing).IsScrolling();
  Remember(canComeAgain ? source : 0, std::span(_items).subspan(itemCount));
}

void DrawList::Build(const Geometry& geometry, const Drawing& drawing) {
  const DrawingValues values(drawing);
  if (geometry.Indices.empty() || !FindState(drawing, values)) return;

  Item item{.FirstVertex = _vertices.size(), .FirstIndex = _indices.size()};
  AddVertices(geometry, drawing, values);
  const bool canVanish = _state.Source == Shader::GetPlain().Get() && _state.Blend != BlendMode::Replace &&
                         _state.Stencil.Change == StencilChange::Keep;
  if (canVanish && IsClear(std::span(_vertices).subspan(item.FirstVertex))) return _vertices.resize(item.FirstVertex);

  bool areQuads = true;
  if (const Ref<Texture> picture = values.GetMainTexture(); picture != _state.Textures[MainUnit]) {
    areQuads = CutToPackedPart(geometry, item.FirstVertex, *picture);
  } else {
    for (uint32_t index : geometry.Indices) _indices.push_back(item.FirstVertex + index);
  }
  if (_indices.size() == item.FirstIndex) return;

  if (_state.Stencil.Change != StencilChange::Keep) {
    const Bounds shape = geometry.GetBounds();
    const bool isSolid = IsOpaque(drawing, values) && _state.Stencil.Comparison == StencilComparison::Always;
    _masks.push_back({_items.size(), SafeInverse(drawing.ToWorld), Rect::FromMinMax(shape.GetMin(), shape.GetMax()),
                      isSolid ? drawing.OpaquePart : Rect()});
  }
  PairTriangles(item.FirstIndex);
  if (areQuads && !drawing.EmptyPart.IsEmpty()) LeaveOutEmptyPart(item, drawing, values);
  if (areQuads) item.Hides = FindHidden(geometry, drawing, values);
  const Vector2 hiddenSize = Vector2(item.Hides.z, item.Hides.w) - Vector2(item.Hides);
  constexpr float WorthMoreItems = 2;  // world units
  if (std::min(hiddenSize.x, hiddenSize.y) > WorthMoreItems) {
    AddInParts(item);
  } else {
    AddItem(item);
  }
}

/// False when nothing would show.
bool DrawList::FindState(const Drawing& drawing, const DrawingValues& values) {
  if (drawing.Clip && drawing.Clip->Area.IsEmpty()) return false;

  std::vector<Ref<Texture>>& textures = _state.Textures;
  const Ref<Shader> shader = drawing.Look ? drawing.Look->GetShader() : Shader::GetPlain();
  const bool showsSecond = shader != Shader::GetPlain() || values.GetFloat(BaseProperties::SecondShare) > 0;
  textures = {values.GetMainTexture(), showsSecond ? values.GetTexture(BaseProperties::SecondTexture) : nullptr};
  // A second picture may cover what the first leaves empty.
  if (textures[MainUnit] && textures[MainUnit]->GetPage() && !textures[SecondUnit]) {
    textures[MainUnit] = textures[MainUnit]->GetPage();
  }
  const Ref<Texture> palette = values.GetTexture(BaseProperties::Palette);
  if (!palette && palette.IsSet()) return false;  // it is gone
  _state.HasPalette = static_cast<bool>(palette);
  _palette = palette ? ReadPalette(*palette, values.GetFloat(BaseProperties::PaletteRow)) : Palette();

  _state.HasSmoothSides = drawing.HasSmoothSides;
  _state.Blend = drawing.Look ? drawing.Look->GetBlendMode() : BlendMode::Over;
  _state.Stencil = values.GetStencilUse();
  _state.Clip = drawing.Clip;

  _state.Source = shader.Get();
  _state.Program = &shader->GetProgram(_state.GetFeatures());

  for (PropertyId id : _state.Program->GetOwnTextures()) textures.push_back(values.GetTexture(id));
  _state.OwnValues.clear();
  for (const GpuProgram::Uniform& uniform : _state.Program->GetOwnUniforms()) {
    for (int index = 0; index < uniform.GetVectorCount(); ++index) {
      _state.OwnValues.push_back(values.GetVector(uniform.Id, {}, index));
    }
  }
  return true;
}

void DrawList::AddVertices(const Geometry& geometry, const Drawing& drawing, const DrawingValues& values) {
  const Vector4 tint = values.GetTint();
  Vector4 mainUv = values.GetMainUvTransform();
  Vector4 secondUv = values.GetSecondUvTransform();
  if (_state.Textures[MainUnit] && _state.Textures[MainUnit]->Repeats()) {
    const Vector4 scroll(0, 0, values.GetScroll());
    mainUv += scroll;
    secondUv += scroll;
  }
  const float secondShare = Clamp01(values.GetFloat(BaseProperties::SecondShare));

  for (const Vertex& vertex : geometry.Vertices) {
    const Vector4 color = tint * ToChannels(vertex.Tint);
    const float opacity = Clamp01(color.a);
    _vertices.push_back({.World = TransformPoint(drawing.ToWorld, vertex.Position),
                         .Uv = MapUv(vertex.Uv, mainUv),
                         .SecondUv = MapUv(vertex.Uv, secondUv),
                         .Tint = {Vector3(color) * opacity, opacity},
                         .SecondShare = secondShare,
                         .Colors = _palette,
                         .Across = vertex.Uv.y});
  }
}

/// The software renderer looks for rectangles in pairs of triangles.
void DrawList::PairTriangles(size_t firstIndex) {
  if ((_indices.size() - firstIndex) % 6 == 3) _indices.insert(_indices.end(), 3, _indices.back());
}

/// Measures the last triangles, which are the item's.
void DrawList::FitItem(Item& item) const {
  item.VertexCount = _vertices.size() - item.FirstVertex;
  item.IndexCount = _indices.size() - item.FirstIndex;
  Vector2 min(Infinity), max(-Infinity);
  for (const GpuVertex& vertex : std::span(_vertices).subspan(item.FirstVertex)) {
    min = glm::min(min, vertex.World);
    max = glm::max(max, vertex.World);
  }
  item.Covered = {min, max};
}

void DrawList::AddItem(Item item) {
  FitItem(item);
  if (item.IndexCount == 0) return;

  if (item.Hides == item.Covered) _state.Blend = BlendMode::Replace;
  item.State = KeepState();

  ContentHash content;
  content.Add(std::span<const GpuVertex>(_vertices).subspan(item.FirstVertex));
  for (size_t index = item.FirstIndex; index < _indices.size(); ++index) {
    content.Add(uint64_t(_indices[index] - item.FirstVertex));
  }
  item.Content = content.Get();
  _items.push_back(item);
}

/// Answers the number of the present state among those of the list.
size_t DrawList::KeepState() {
  _state.Key = _state.MakeKey();
  return KeepState(_state);
}

size_t DrawList::KeepState(const DrawState& state) {
  for (size_t number = _states.size(); number-- > 0;) {
    if (_states[number].Key == state.Key && _states[number].HasPalette == state.HasPalette) return number;
  }
  _states.push_back(state);
  return _states.size() - 1;
}

void DrawList::Clear() {
  KeepAsBefore();
  _states.clear();
  _items.clear();
  _masks.clear();
}

bool DrawList::UsesStencil() const {
  return std::ranges::any_of(_items, [&](const Item& item) { return !_states[item.State].Stencil.IsIdle(); });
}

bool DrawList::BringTextures(size_t mostBytes) const {
  const size_t sizeBefore = GpuTexture::GetTotalSize();
  for (const DrawState& state : _states) {
    for (const Ref<Texture>& texture : state.Textures) {
      if (!texture) continue;
      if (GpuTexture::GetTotalSize() > sizeBefore + mostBytes) return false;
      texture->GetOnDevice();
    }
  }
  return true;
}

}  // namespace Engine
