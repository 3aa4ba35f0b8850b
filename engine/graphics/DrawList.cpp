#include "engine/graphics/DrawList.h"

#include "engine/graphics/Material.h"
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

  Vector4 GetTint() const {
    const Vector4 tint = ToChannels(_drawing.Tint) * GetVector(BaseProperties::Tint, Vector4(1));
    return _drawing.Look && _drawing.Look->IsLit() ? tint * GetLight() : tint;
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
  const Values values(drawing);
  if (geometry.Indices.empty() || !FindState(drawing, values)) return;

  if (_batches.empty() || _batches.back().Shared != _state) _batches.push_back({_state, _indices.size(), 0});
  _batches.back().IndexCount += geometry.Indices.size();

  const auto first = static_cast<uint32_t>(_vertices.size());
  for (uint32_t index : geometry.Indices) _indices.push_back(first + index);
  AddVertices(geometry, drawing, values);
}

/// False when nothing would show.
bool DrawList::FindState(const Drawing& drawing, const Values& values) {
  if (drawing.Clip && drawing.Clip->Area.IsEmpty()) return false;

  std::vector<Ref<Texture>>& textures = _state.Textures;
  textures = {values.GetMainTexture(), values.GetTexture(BaseProperties::SecondTexture),
              values.GetTexture(BaseProperties::Palette)};
  _state.Blend = drawing.Look ? drawing.Look->GetBlendMode() : BlendMode::Over;
  _state.Stencil = values.GetStencilUse();
  _state.Clip = drawing.Clip;

  const Ref<Shader> shader = drawing.Look ? drawing.Look->GetShader() : Shader::GetPlain();
  const unsigned features = _state.GetFeatures();
  _state.Program = &shader->GetProgram(drawing.HasSmoothSides ? features | WithSmoothSides : features);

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
  const Vector4 mainUv = values.GetMainUvTransform();
  const Vector4 secondUv =
      LayOver(drawing.PictureUv, values.GetVector(BaseProperties::SecondTextureTransform, UnchangedUv));
  const float secondShare = Clamp01(values.GetFloat(BaseProperties::SecondShare));
  const float paletteRow = values.GetFloat(BaseProperties::PaletteRow);

  for (const Vertex& vertex : geometry.Vertices) {
    const Vector4 color = tint * ToChannels(vertex.Tint);
    const float opacity = Clamp01(color.a);
    _vertices.push_back({.World = TransformPoint(drawing.ToWorld, vertex.Position),
                         .Uv = MapUv(vertex.Uv, mainUv),
                         .SecondUv = MapUv(vertex.Uv, secondUv),
                         .Tint = {Vector3(color) * opacity, opacity},
                         .SecondShare = secondShare,
                         .PaletteRow = paletteRow,
                         .Across = vertex.Uv.y});
  }
}

void DrawList::Submit(const Matrix4& worldToTarget) {
  if (_batches.empty()) return;

  GpuPass::Upload(_vertices, _indices);
  for (const Batch& batch : _batches) {
    const State& state = batch.Shared;
    if (!state.BindTextures()) continue;

    state.Program->Use(worldToTarget, state.Clip, state.OwnValues);
    GpuPass::Draw(batch.FirstIndex, batch.IndexCount, state.Blend, state.Stencil);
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
  if (Stencil.Change != StencilChange::Keep) features |= WithCutout;
  return features;
}

/// False when one of them is gone.
bool DrawList::State::BindTextures() const {
  for (int unit = 0; unit < std::ssize(Textures); ++unit) {
    const Ref<Texture>& texture = Textures[unit];
    if (!texture && texture.IsSet()) return false;

    GpuTexture::ChooseUnit(unit);
    if (texture) texture->GetOnDevice().BindAsSource(texture->IsSmooth(), texture->Repeats());
  }
  return true;
}

}  // namespace Engine
