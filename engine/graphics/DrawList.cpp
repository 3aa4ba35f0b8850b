#include "engine/graphics/DrawList.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/PaletteTable.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

Vector4 ToChannels(Color color) { return {color.R, color.G, color.B, color.A}; }

/// `scaleAndOffset` is laid out as the "_ST" properties are.
Vector2 MapUv(Vector2 uv, Vector4 scaleAndOffset) {
  return {uv.x * scaleAndOffset.x + scaleAndOffset.z, uv.y * scaleAndOffset.y + scaleAndOffset.w};
}

/// Lays a whole picture, scaled and moved, over a part of a page.
Vector4 LayOver(const Rect& part, Vector4 scaleAndOffset) {
  const Vector2 scale = Vector2(scaleAndOffset) / glm::max(part.GetSize(), 1e-6f);
  return {scale, Vector2(scaleAndOffset.z, scaleAndOffset.w) - part.GetMin() * scale};
}

constexpr Vector4 UnchangedUv{1, 1, 0, 0};
constexpr float NoPaletteRow = -1;

/// A triangle of which the four sides of a rectangle may cut off corners.
struct CutTriangle {
  /// Keeps what lies on one side of a line through the picture: where `sign * (uv[axis] - limit)` isn't negative.
  void Keep(int axis, float limit, float sign) {
    const CutTriangle whole = *this;
    Count = 0;
    for (int i = 0; i < whole.Count; ++i) {
      const GpuVertex &from = whole.Corners[i], &to = whole.Corners[(i + 1) % whole.Count];
      const float start = sign * (from.Uv[axis] - limit), end = sign * (to.Uv[axis] - limit);
      if (start >= 0) Corners[Count++] = from;
      if ((start >= 0) == (end >= 0)) continue;
      // From the same end in both triangles of an edge, so that no seam opens between them.
      Corners[Count++] = start >= 0 ? Between(from, to, start / (start - end)) : Between(to, from, end / (end - start));
    }
  }

  static GpuVertex Between(GpuVertex from, const GpuVertex& to, float share) {
    from.World += (to.World - from.World) * share;
    from.Uv += (to.Uv - from.Uv) * share;
    from.SecondUv += (to.SecondUv - from.SecondUv) * share;
    from.Tint += (to.Tint - from.Tint) * share;
    from.Across += (to.Across - from.Across) * share;
    return from;
  }

  GpuVertex Corners[12];
  int Count = 3;
};

}  // namespace

/// The properties of one drawing: its own go before its material's, and those before the global ones.
class DrawList::Values {
 public:
  explicit Values(const Drawing& drawing)
      : _drawing(drawing), _blocks{drawing.Properties, drawing.Look.Get(), &Shader::GetGlobals()} {}

  const PropertyBlock::Property* Find(PropertyId id) const {
    for (const PropertyBlock* block : _blocks) {
      const PropertyBlock::Property* property = block ? block->Find(id) : nullptr;
      if (property) return property;
    }
    return nullptr;
  }

  Vector4 GetVector(PropertyId id, Vector4 otherwise = {}, int index = 0) const {
    const PropertyBlock::Property* property = Find(id);
    return property && index >= 0 && index < std::ssize(property->Vectors) ? property->Vectors[index] : otherwise;
  }
  float GetFloat(PropertyId id, float otherwise = 0) const { return GetVector(id, Vector4(otherwise)).x; }
  int GetInt(PropertyId id) const { return RoundToInt(GetFloat(id)); }

  Ref<Texture> GetTexture(PropertyId id) const {
    const PropertyBlock::Property* property = Find(id);
    return property ? property->Picture : nullptr;
  }

  /// The drawing's picture goes before the material's, but not before one in the drawing's own properties.
  Ref<Texture> GetMainTexture() const {
    const bool isReplaced = _drawing.Properties && _drawing.Properties->GetTexture(BaseProperties::MainTexture);
    return _drawing.Picture.IsSet() && !isReplaced ? _drawing.Picture : GetTexture(BaseProperties::MainTexture);
  }

  Vector4 GetMainUvTransform() const {
    const Ref<Texture> texture = GetMainTexture();
    const bool isOwnPicture = _drawing.Picture && texture == _drawing.Picture;
    const bool isPlacedAnew = _drawing.Properties && _drawing.Properties->Has(BaseProperties::MainTextureTransform);
    if (isOwnPicture && !isPlacedAnew) return UnchangedUv;

    return LayOver(_drawing.PictureUv, GetVector(BaseProperties::MainTextureTransform, UnchangedUv));
  }

  /// The way that a repeating picture has gone by now, without the whole pictures.
  Vector2 GetScroll() const {
    const Vector2 velocity = GetVector(BaseProperties::ScrollVelocity);
    return glm::fract(Vector2(GetVector(BaseProperties::ScrollOffset)) + velocity * Clock::GetTimeSinceLevelLoad());
  }

  Vector4 GetTint() const {
    const Vector4 tint = ToChannels(_drawing.Tint) * GetVector(BaseProperties::Tint, Vector4(1));
    return !_drawing.Look || _drawing.Look->IsLit() ? tint * GetLight() : tint;
  }

  StencilUse GetStencilUse() const {
    StencilUse use{.Reference = GetInt(BaseProperties::StencilReference)};
    const auto comparison = static_cast<StencilComparison>(GetInt(BaseProperties::StencilComparison));
    if (comparison >= StencilComparison::Never && comparison < StencilComparison::Always) use.Comparison = comparison;
    if (_drawing.Look) use.Change = _drawing.Look->GetStencilChange();
    return use.IsIdle() ? StencilUse() : use;
  }

 private:
  /// An entry of the light table is a colour and its intensity.
  Vector4 GetLight() const {
    const Vector4 entry = GetVector(BaseProperties::LightTable, Vector4(1), GetInt(BaseProperties::LightIndex));
    const Vector4 light = Lerp(GetVector(BaseProperties::LightFadeColor, Vector4(1)), entry,
                               GetFloat(BaseProperties::LightFadeProgress, 1));
    return {Vector3(light) * light.w, 1};
  }

  const Drawing& _drawing;
  const PropertyBlock* _blocks[3];
};

void DrawList::Add(const Geometry& geometry, const Drawing& drawing) {
  AddOnce(geometry, drawing);
  for (const Ref<Material>& look : drawing.FurtherLooks) {
    Drawing again = drawing;
    again.Look = look;
    AddOnce(geometry, again);
  }
}

void DrawList::AddOnce(const Geometry& geometry, const Drawing& drawing) {
  const Values values(drawing);
  if (geometry.Indices.empty() || !FindState(drawing, values)) return;

  _indices.clear();
  const auto first = static_cast<uint32_t>(_vertices.size());
  AddVertices(geometry, drawing, values);
  if (const Ref<Texture> picture = values.GetMainTexture(); picture != _state.Textures[MainUnit]) {
    CutToPackedPart(geometry, first, *picture);
  } else {
    for (uint32_t index : geometry.Indices) _indices.push_back(first + index);
  }
  if (_indices.empty()) return;

  Vector2 min(Infinity), max(-Infinity);
  for (size_t index = first; index < _vertices.size(); ++index) {
    min = glm::min(min, _vertices[index].World);
    max = glm::max(max, _vertices[index].World);
  }
  Batch& batch = FindOrAddBatch({min, max});
  batch.Indices.insert(batch.Indices.end(), _indices.begin(), _indices.end());
  batch.Covered.emplace_back(min, max);
}

DrawList::Batch& DrawList::FindOrAddBatch(const Vector4& covered) {
  constexpr size_t MostBatchesToPass = 100;
  const auto overlaps = [&](const Vector4& other) {
    return covered.x < other.z && other.x < covered.z && covered.y < other.w && other.y < covered.w;
  };

  // The earliest that it can join, which leaves the most room for what comes to lie on it.
  Batch* earliest = nullptr;
  for (size_t passed = 0; passed < std::min(_batches.size(), MostBatchesToPass); ++passed) {
    Batch& batch = _batches[_batches.size() - 1 - passed];
    if (batch.Shared.Admits(_state)) earliest = &batch;
    if (std::ranges::any_of(batch.Covered, overlaps)) break;
  }
  return earliest ? *earliest : _batches.emplace_back(Batch{_state});
}

/// Replaces the last vertices by triangles that cover only the part of the texture that lies on its page.
void DrawList::CutToPackedPart(const Geometry& geometry, size_t firstVertex, const Texture& texture) {
  static std::vector<GpuVertex> whole;
  whole.assign(_vertices.begin() + firstVertex, _vertices.end());
  _vertices.resize(firstVertex);

  const Vector2 size = texture.GetSize(), pageSize = texture.GetPage()->GetSize();
  const Rect& part = texture.GetPackedPart();
  static CutTriangle triangle;
  for (size_t index = 0; index < geometry.Indices.size(); index += 3) {
    triangle.Count = 3;
    for (int corner : {0, 1, 2}) triangle.Corners[corner] = whole[geometry.Indices[index + corner]];
    for (int axis : {0, 1}) {
      triangle.Keep(axis, part.GetMin()[axis] / size[axis], 1);
      triangle.Keep(axis, part.GetMax()[axis] / size[axis], -1);
    }

    const auto first = static_cast<uint32_t>(_vertices.size());
    for (int corner = 0; corner < triangle.Count; ++corner) {
      GpuVertex& vertex = _vertices.emplace_back(triangle.Corners[corner]);
      vertex.Uv = (vertex.Uv * size - part.GetMin() + texture.GetPlaceOnPage()) / pageSize;
      if (corner >= 2) _indices.insert(_indices.end(), {first, first + corner - 1, first + corner});
    }
  }
}

/// False when nothing would show.
bool DrawList::FindState(const Drawing& drawing, const Values& values) {
  if (drawing.Clip && drawing.Clip->Area.IsEmpty()) return false;

  std::vector<Ref<Texture>>& textures = _state.Textures;
  textures = {values.GetMainTexture(), values.GetTexture(BaseProperties::SecondTexture),
              values.GetTexture(BaseProperties::Palette)};
  // A second picture may cover what the first leaves empty.
  if (textures[MainUnit] && textures[MainUnit]->GetPage() && !textures[SecondUnit]) {
    textures[MainUnit] = textures[MainUnit]->GetPage();
  }
  _paletteRow = textures[PaletteUnit] ? Clamp01(values.GetFloat(BaseProperties::PaletteRow)) : NoPaletteRow;
  if (textures[PaletteUnit]) PaletteTable::Redirect(textures[PaletteUnit], _paletteRow);

  _state.HasSmoothSides = drawing.HasSmoothSides;
  _state.Blend = drawing.Look ? drawing.Look->GetBlendMode() : BlendMode::Over;
  _state.Stencil = values.GetStencilUse();
  _state.Clip = drawing.Clip;

  const Ref<Shader> shader = drawing.Look ? drawing.Look->GetShader() : Shader::GetPlain();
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

void DrawList::AddVertices(const Geometry& geometry, const Drawing& drawing, const Values& values) {
  const Vector4 tint = values.GetTint();
  Vector4 mainUv = values.GetMainUvTransform();
  Vector4 secondUv = LayOver(drawing.PictureUv, values.GetVector(BaseProperties::SecondTextureTransform, UnchangedUv));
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
                         .PaletteRow = _paletteRow,
                         .Across = vertex.Uv.y});
  }
}

void DrawList::Submit(const Matrix4& worldToTarget) {
  if (_batches.empty()) return;

  _indices.clear();
  for (const Batch& batch : _batches) _indices.insert(_indices.end(), batch.Indices.begin(), batch.Indices.end());
  GpuPass::Upload(_vertices, _indices);

  size_t end = 0;
  for (const Batch& batch : _batches) {
    const State& state = batch.Shared;
    end += batch.Indices.size();
    if (!state.BindTextures()) continue;

    state.Program->Use(worldToTarget, state.Clip, state.OwnValues);
    GpuPass::Draw(end - batch.Indices.size(), batch.Indices.size(), state.Blend, state.Stencil);
  }

  _vertices.clear();
  _indices.clear();
  _batches.clear();
}

unsigned DrawList::State::GetFeatures() const {
  unsigned features = 0;
  if (Textures[MainUnit]) features |= WithPicture;
  if (Textures[MainUnit] && Textures[MainUnit]->GetFormat() == PixelFormat::Distance) features |= WithDistances;
  if (Textures[SecondUnit]) features |= WithSecondPicture;
  if (Textures[PaletteUnit]) features |= WithPalette;
  if (Clip) features |= WithClip;
  if (HasSmoothSides) features |= WithSmoothSides;
  if (Stencil.Change != StencilChange::Keep) features |= WithCutout;
  return features;
}

bool DrawList::State::Admits(const State& other) const {
  if (Textures.size() != other.Textures.size()) return false;
  for (size_t unit = 0; unit < Textures.size(); ++unit) {
    const bool needsNoPalette = unit == PaletteUnit && Textures[unit] && !other.Textures[unit].IsSet();
    if (Textures[unit] != other.Textures[unit] && !needsNoPalette) return false;
  }
  return Source == other.Source && HasSmoothSides == other.HasSmoothSides && OwnValues == other.OwnValues &&
         Blend == other.Blend && Stencil == other.Stencil && Clip == other.Clip;
}

/// False when one of them is gone.
bool DrawList::State::BindTextures() const {
  for (int unit = 0; unit < std::ssize(Textures); ++unit) {
    const Ref<Texture>& texture = Textures[unit];
    if (!texture && texture.IsSet()) return false;

    GpuTexture::ChooseUnit(unit);
    if (texture) texture->GetOnDevice().BindAsSource(texture->GetSampling());
  }
  return true;
}

}  // namespace Engine
