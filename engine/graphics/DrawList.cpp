#include "engine/graphics/DrawList.h"

#include <algorithm>
#include <cstring>

#include "engine/core/Clock.h"
#include "engine/graphics/ContentHash.h"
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

/// Whether these are the corners of a parallelogram with an upright picture, in their order round it.
bool IsWholeQuad(std::span<const GpuVertex> corners, std::span<const uint32_t> indices) {
  constexpr std::array<uint32_t, 6> Quads[] = {{0, 1, 2, 0, 2, 3}, {0, 1, 2, 2, 3, 0}};
  if (corners.size() != 4 || !std::ranges::any_of(Quads, [&](auto& q) { return std::ranges::equal(q, indices); })) {
    return false;
  }
  const GpuVertex &a = corners[0], &b = corners[1], &c = corners[2], &d = corners[3];
  constexpr float Rounding = 1e-4f;
  const Vector2 gap = glm::abs(a.World + c.World - b.World - d.World);
  const bool isUpright = (a.Uv.y == b.Uv.y && c.Uv.y == d.Uv.y && a.Uv.x == d.Uv.x && b.Uv.x == c.Uv.x) ||
                         (a.Uv.x == b.Uv.x && c.Uv.x == d.Uv.x && a.Uv.y == d.Uv.y && b.Uv.y == c.Uv.y);
  return isUpright && std::max(gap.x, gap.y) < Rounding && a.Tint == b.Tint && a.Tint == c.Tint && a.Tint == d.Tint;
}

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

  /// Whether the drawing's own picture lies where its geometry wants it.
  bool ShowsOwnPicture() const {
    const bool isPlacedAnew = _drawing.Properties && _drawing.Properties->Has(BaseProperties::MainTextureTransform);
    return _drawing.Picture && GetMainTexture() == _drawing.Picture && !isPlacedAnew;
  }

  Vector4 GetMainUvTransform() const {
    if (ShowsOwnPicture()) return UnchangedUv;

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
  // The software renderer looks for rectangles in pairs of triangles.
  if ((_indices.size() - item.FirstIndex) % 6 == 3) _indices.insert(_indices.end(), 3, _indices.back());
  if (areQuads) item.Hides = FindHidden(geometry, drawing, values);
  const Vector2 hiddenSize = Vector2(item.Hides.z, item.Hides.w) - Vector2(item.Hides);
  constexpr float WorthMoreItems = 2;  // world units
  if (std::min(hiddenSize.x, hiddenSize.y) > WorthMoreItems) {
    AddInParts(item);
  } else {
    AddItem(item);
  }
}

/// What lets nothing shine through is drawn without blending, which also spares the software renderer what lies below.
void DrawList::AddInParts(const Item& whole) {
  static std::vector<GpuVertex> quads;
  quads.assign(_vertices.begin() + whole.FirstVertex, _vertices.end());
  _vertices.resize(whole.FirstVertex);
  _indices.resize(whole.FirstIndex);

  const Vector4& inner = whole.Hides;
  AddPartOfQuads(quads, inner);
  AddItem(whole);

  Item rim{.FirstVertex = _vertices.size(), .FirstIndex = _indices.size()};
  _state.Blend = BlendMode::Over;
  AddPartOfQuads(quads, {-Infinity, -Infinity, Infinity, inner.y});
  AddPartOfQuads(quads, {-Infinity, inner.w, Infinity, Infinity});
  AddPartOfQuads(quads, {-Infinity, inner.y, inner.x, inner.w});
  AddPartOfQuads(quads, {inner.z, inner.y, Infinity, inner.w});
  AddItem(rim);
}

/// What lies within a part of the world: its least x and y, then its greatest.
void DrawList::AddPartOfQuads(std::span<const GpuVertex> quads, const Vector4& part) {
  for (; !quads.empty(); quads = quads.subspan(4)) {
    const GpuVertex &origin = quads[0], &opposite = quads[2];
    const Vector2 least = glm::max(glm::min(origin.World, opposite.World), Vector2(part));
    const Vector2 most = glm::min(glm::max(origin.World, opposite.World), Vector2(part.z, part.w));
    if (least.x >= most.x || least.y >= most.y) continue;

    const auto first = static_cast<uint32_t>(_vertices.size());
    for (const GpuVertex& corner : quads.first(4)) {
      GpuVertex& vertex = _vertices.emplace_back(corner);
      vertex.World = glm::clamp(corner.World, least, most);
      const Vector2 share = (vertex.World - origin.World) / (opposite.World - origin.World);
      vertex.Uv = origin.Uv + (opposite.Uv - origin.Uv) * share;
      vertex.SecondUv = origin.SecondUv + (opposite.SecondUv - origin.SecondUv) * share;
      vertex.Across = origin.Across + (opposite.Across - origin.Across) * share.y;
    }
    _indices.insert(_indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  }
}

void DrawList::AddItem(Item item) {
  item.VertexCount = _vertices.size() - item.FirstVertex;
  item.IndexCount = _indices.size() - item.FirstIndex;
  if (item.IndexCount == 0) return;

  Vector2 min(Infinity), max(-Infinity);
  for (const GpuVertex& vertex : std::span(_vertices).subspan(item.FirstVertex)) {
    min = glm::min(min, vertex.World);
    max = glm::max(max, vertex.World);
  }
  item.Covered = {min, max};
  if (item.Hides == item.Covered) _state.Blend = BlendMode::Replace;
  item.State = KeepState();
  _items.push_back(item);
}

/// Whether the picture that is being added shows what it holds, and all of its opaque part lets nothing shine through.
bool DrawList::IsOpaque(const Drawing& drawing, const Values& values) const {
  return _state.Source == Shader::GetPlain().Get() && !_state.Clip && !_state.HasSmoothSides &&
         !drawing.OpaquePart.IsEmpty() && values.ShowsOwnPicture() && !_state.Textures[SecondUnit] &&
         _palette.IsOpaque() && values.GetTint().a >= 1;
}

/// The upright part of the world where the picture that is being added leaves nothing to see of what lies below.
Vector4 DrawList::FindHidden(const Geometry& geometry, const Drawing& drawing, const Values& values) const {
  const Matrix4& toWorld = drawing.ToWorld;
  const bool isPlain = _state.Blend == BlendMode::Over && _state.Stencil.IsIdle();
  if (!isPlain || toWorld[0].y != 0 || toWorld[1].x != 0 || !IsOpaque(drawing, values)) return {};

  if (_state.Textures[MainUnit]->Repeats()) {
    const Vector2 scroll = values.GetScroll();
    constexpr float Rounding = 1e-3f;
    const bool isBand = drawing.OpaquePart.Width + Rounding > geometry.GetBounds().GetSize().x;
    if (scroll.y != 0 || (scroll.x != 0 && !isBand)) return {};
  }

  const Vector2 corner = TransformPoint(toWorld, Vector3(drawing.OpaquePart.GetMin(), 0));
  const Vector2 other = TransformPoint(toWorld, Vector3(drawing.OpaquePart.GetMax(), 0));
  return {glm::min(corner, other), glm::max(corner, other)};
}

/// Answers the number of the present state among those of the list.
size_t DrawList::KeepState() {
  _state.Key = _state.MakeKey();
  for (size_t number = _states.size(); number-- > 0;) {
    if (_states[number].Key == _state.Key && _states[number].HasPalette == _state.HasPalette) return number;
  }
  _states.push_back(_state);
  return _states.size() - 1;
}

/// Replaces the last vertices by triangles that cover only the part of the texture that lies on its page. False when
/// they needn't be pairs that form a quad any more.
bool DrawList::CutToPackedPart(const Geometry& geometry, size_t firstVertex, const Texture& texture) {
  static std::vector<GpuVertex> whole;
  whole.assign(_vertices.begin() + firstVertex, _vertices.end());
  _vertices.resize(firstVertex);

  const Vector2 size = texture.GetSize(), pageSize = texture.GetPage()->GetSize();
  const Rect& part = texture.GetPackedPart();
  if (IsWholeQuad(whole, geometry.Indices)) {
    CutQuadToPackedPart(whole, texture);
    return true;
  }

  const Vector2 min = part.GetMin() / size, max = part.GetMax() / size;
  static CutTriangle triangle;
  for (size_t index = 0; index < geometry.Indices.size(); index += 3) {
    triangle.Count = 3;
    for (int corner : {0, 1, 2}) triangle.Corners[corner] = whole[geometry.Indices[index + corner]];
    const GpuVertex &a = triangle.Corners[0], &b = triangle.Corners[1], &c = triangle.Corners[2];
    const Vector2 least = glm::min(glm::min(a.Uv, b.Uv), c.Uv), most = glm::max(glm::max(a.Uv, b.Uv), c.Uv);
    if (glm::any(glm::lessThan(most, min)) || glm::any(glm::greaterThan(least, max))) continue;
    for (int axis : {0, 1}) {
      if (least[axis] < min[axis]) triangle.Keep(axis, min[axis], 1);
      if (most[axis] > max[axis]) triangle.Keep(axis, max[axis], -1);
    }

    const auto first = static_cast<uint32_t>(_vertices.size());
    for (int corner = 0; corner < triangle.Count; ++corner) {
      GpuVertex& vertex = _vertices.emplace_back(triangle.Corners[corner]);
      vertex.Uv = (vertex.Uv * size - part.GetMin() + texture.GetPlaceOnPage()) / pageSize;
      if (corner >= 2) _indices.insert(_indices.end(), {first, first + corner - 1, first + corner});
    }
  }
  return false;
}

/// The same for the corners of a quad: two triangles are left of it.
void DrawList::CutQuadToPackedPart(std::span<const GpuVertex> whole, const Texture& texture) {
  const Vector2 size = texture.GetSize(), pageSize = texture.GetPage()->GetSize();
  const Rect& part = texture.GetPackedPart();
  const Vector2 min = glm::max(glm::min(whole[0].Uv, whole[2].Uv), part.GetMin() / size);
  const Vector2 max = glm::min(glm::max(whole[0].Uv, whole[2].Uv), part.GetMax() / size);
  if (min.x >= max.x || min.y >= max.y) return;

  const auto first = static_cast<uint32_t>(_vertices.size());
  const GpuVertex &origin = whole[0], &beside = whole[1], &above = whole[3];
  const int axis = origin.Uv.x == beside.Uv.x;  // along which the picture runs from the first corner to the second
  for (const GpuVertex& corner : whole) {
    const Vector2 uv = glm::clamp(corner.Uv, min, max);
    const float along = (uv[axis] - origin.Uv[axis]) / (beside.Uv[axis] - origin.Uv[axis]);
    const float up = (uv[1 - axis] - origin.Uv[1 - axis]) / (above.Uv[1 - axis] - origin.Uv[1 - axis]);
    const auto between = [&](auto GpuVertex::*value) {
      return origin.*value + (beside.*value - origin.*value) * along + (above.*value - origin.*value) * up;
    };
    GpuVertex& vertex = _vertices.emplace_back(corner);
    vertex.World = between(&GpuVertex::World);
    vertex.SecondUv = between(&GpuVertex::SecondUv);
    vertex.Across = between(&GpuVertex::Across);
    vertex.Uv = (uv * size - part.GetMin() + texture.GetPlaceOnPage()) / pageSize;
  }
  _indices.insert(_indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

/// False when nothing would show.
bool DrawList::FindState(const Drawing& drawing, const Values& values) {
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
                         .Colors = _palette,
                         .Across = vertex.Uv.y});
  }
}

void DrawList::Clear() {
  _vertices.clear();
  _indices.clear();
  _states.clear();
  _items.clear();
  _masks.clear();
}

bool DrawList::UsesStencil() const {
  return std::ranges::any_of(_items, [&](const Item& item) { return !_states[item.State].Stencil.IsIdle(); });
}

bool DrawList::BringTextures(size_t mostBytes) const {
  const size_t sizeBefore = GpuTexture::GetTotalSize();
  for (const State& state : _states) {
    for (const Ref<Texture>& texture : state.Textures) {
      if (!texture) continue;
      if (GpuTexture::GetTotalSize() > sizeBefore + mostBytes) return false;
      texture->GetOnDevice();
    }
  }
  return true;
}

void DrawList::Submit(const Matrix4& worldToTarget) {
  DropHidden();
  if (!_items.empty()) {
    _batchCount = 0;
    for (const Item& item : _items) AddToBatch(item);
    const DrawnArea everywhere{.WorldToTarget = worldToTarget};
    DrawBatches({&everywhere, 1}, {});
  }
  Clear();
}

void DrawList::DrawWithin(std::span<const DrawnArea> areas, DrawnMarks marks) {
  _batchCount = 0;
  for (size_t number = 0; number < _items.size(); ++number) {
    const auto isShown = [&](const DrawnArea& area) { return area.Shows(number, marks[number]); };
    if (std::ranges::any_of(areas, isShown)) AddToBatch(_items[number]);
  }
  if (_batchCount > 0) DrawBatches(areas, marks);
}

/// Whoever lies wholly below something opaque needn't be drawn.
void DrawList::DropHidden() {
  static std::vector<Vector4> hiding;
  hiding.clear();
  for (size_t number = _items.size(); number-- > 0;) {
    Item& item = _items[number];
    const Vector4& place = item.Covered;
    const bool isHidden = std::ranges::any_of(hiding, [&](const Vector4& by) {
      return by.x <= place.x && by.y <= place.y && place.z <= by.z && place.w <= by.w;
    });
    if (isHidden && _states[item.State].Stencil.Change == StencilChange::Keep) {
      item.IndexCount = 0;
    } else if (item.Hides != Vector4()) {
      hiding.push_back(item.Hides);
    }
  }
  std::erase_if(_items, [](const Item& item) { return item.IndexCount == 0; });
}

void DrawList::AddToBatch(const Item& item) {
  constexpr size_t MostBatchesToPass = 100;
  const auto overlaps = [&](const Vector4& other) {
    return item.Covered.x < other.z && other.x < item.Covered.z && item.Covered.y < other.w && other.y < item.Covered.w;
  };

  // The earliest that it can join, which leaves the most room for what comes to lie on it.
  const State& state = _states[item.State];
  Batch* earliest = nullptr;
  for (size_t passed = 0; passed < std::min(_batchCount, MostBatchesToPass); ++passed) {
    Batch& batch = _batches[_batchCount - 1 - passed];
    if (batch.Shared->Admits(state)) earliest = &batch;
    if (overlaps(batch.Covered) &&
        std::ranges::any_of(batch.Items, [&](const Item* other) { return overlaps(other->Covered); }))
      break;
  }
  if (!earliest) {
    if (_batchCount == _batches.size()) _batches.emplace_back();
    earliest = &_batches[_batchCount++];
    earliest->Shared = &state;
    earliest->Covered = item.Covered;
    earliest->Items.clear();
  }
  earliest->Items.push_back(&item);
  earliest->Covered = {
      glm::min(Vector2(earliest->Covered), Vector2(item.Covered)),
      glm::max(Vector2(earliest->Covered.z, earliest->Covered.w), Vector2(item.Covered.z, item.Covered.w))};
}

/// Without marks, all is drawn in every area, and nothing limits it.
void DrawList::DrawBatches(std::span<const DrawnArea> areas, DrawnMarks marks) {
  struct Range {
    size_t First;
    size_t Count;
    PixelRect Limit;  // masks are painted only where they count
  };
  static std::vector<uint32_t> indices;
  static std::vector<Range> ranges;  // one a batch and area
  indices.clear();
  ranges.clear();
  for (const Batch& batch : std::span(_batches).first(_batchCount)) {
    for (const DrawnArea& area : areas) {
      const size_t first = indices.size();
      PixelRect masks;
      for (const Item* item : batch.Items) {
        const size_t number = item - _items.data();
        if (!marks.empty() && !area.Shows(number, marks[number])) continue;
        if (!marks.empty() && marks[number].IsMask) {
          masks = marks[number].Place.Around(masks.IsEmpty() ? marks[number].Place : masks);
        }
        const auto begin = _indices.begin() + item->FirstIndex;
        indices.insert(indices.end(), begin, begin + item->IndexCount);
      }
      const PixelRect limit = masks.IsEmpty() ? area.Place : area.Place.Intersection(masks);
      ranges.push_back({first, indices.size() - first, limit});
    }
  }
  GpuPass::Upload(_vertices, indices);

  const Range* range = ranges.data();
  for (const Batch& batch : std::span(_batches).first(_batchCount)) {
    const State& state = *batch.Shared;
    const bool isWhole = state.BindTextures();
    if (isWhole) {
      state.Program->Use(state.Clip, state.OwnValues);
      GpuPass::UseModes(state.Blend, state.Stencil);
    }
    for (const DrawnArea& area : areas) {
      const auto [first, count, limit] = *range++;
      if (!isWhole || count == 0) continue;
      if (!marks.empty()) GpuPass::LimitTo(limit.Moved(area.Shift));
      state.Program->UseView(area.WorldToTarget);
      GpuPass::Draw(first, count);
    }
  }
}

void DrawList::Mark(const Matrix4& worldToPixels, const PixelRect& seen, std::vector<DrawnMark>& marks) {
  DropHidden();

  ContentHash common;
  common.Add(std::span<const Matrix4>(&worldToPixels, 1));
  static std::vector<uint64_t> states;
  states.clear();
  for (const State& state : _states) states.push_back(state.HashContent(common));

  constexpr float FarAway = 1e6f;  // and still a whole number
  const bool isUpright = worldToPixels[0].y == 0 && worldToPixels[1].x == 0;
  const auto toPixels = [&](float x, float y) {
    return glm::clamp(Vector2(worldToPixels * Vector4(x, y, 0, 1)), -FarAway, FarAway);
  };
  for (const Item& item : _items) {
    ContentHash content(states[item.State]);
    content.Add(std::span<const GpuVertex>(_vertices).subspan(item.FirstVertex, item.VertexCount));
    for (size_t index = 0; index < item.IndexCount; ++index) {
      content.Add(uint64_t(_indices[item.FirstIndex + index] - item.FirstVertex));
    }

    const Vector4& box = item.Covered;
    const Vector2 corners[] = {toPixels(box.x, box.y), toPixels(box.x, box.w), toPixels(box.z, box.y),
                               toPixels(box.z, box.w)};
    const Vector2 min = glm::min(glm::min(corners[0], corners[1]), glm::min(corners[2], corners[3]));
    const Vector2 max = glm::max(glm::max(corners[0], corners[1]), glm::max(corners[2], corners[3]));
    // A pixel more on each side, for rounding.
    const PixelRect place{Vector2Int(glm::floor(min)) - 1, Vector2Int(glm::ceil(max)) + 1};
    const State& state = _states[item.State];
    marks.push_back({.Content = content.Get(),
                     .Place = place.Intersection(seen),
                     .IsMask = state.Stencil.Change != StencilChange::Keep && state.Blend == BlendMode::Invisible,
                     .IsMasked = state.Stencil.Comparison != StencilComparison::Always});

    if (item.Hides == Vector4() || !isUpright) continue;
    constexpr float Doubt = 1 / 64.0f;  // a pixel whose middle lies so near to an edge may be on either side
    const Vector2 corner = toPixels(item.Hides.x, item.Hides.y), other = toPixels(item.Hides.z, item.Hides.w);
    marks.back().Hides = {Vector2Int(glm::ceil(glm::min(corner, other) - 0.5f + Doubt)),
                          Vector2Int(glm::ceil(glm::max(corner, other) - 0.5f - Doubt))};
  }
}

unsigned DrawList::State::GetFeatures() const {
  unsigned features = 0;
  if (Textures[MainUnit]) features |= WithPicture;
  if (Textures[MainUnit] && Textures[MainUnit]->GetFormat() == PixelFormat::Distance) features |= WithDistances;
  if (Textures[SecondUnit]) features |= WithSecondPicture;
  if (HasPalette) features |= WithPalette;
  if (Clip) features |= WithClip;
  if (HasSmoothSides) features |= WithSmoothSides;
  if (Stencil.Change != StencilChange::Keep) features |= WithCutout;
  return features;
}

uint64_t DrawList::State::MakeKey() const {
  ContentHash key;
  for (const Ref<Texture>& texture : Textures) {
    key.Add(texture.GetId().Slot | uint64_t(texture.GetId().Generation) << 32);
  }
  key.Add(std::span<const Vector4>(OwnValues));
  key.Add(reinterpret_cast<uint64_t>(Source));
  key.Add(uint64_t(Blend) | uint64_t(HasSmoothSides) << 8 | uint64_t(Stencil.Comparison) << 16 |
          uint64_t(Stencil.Change) << 24 | uint64_t(Stencil.Reference) << 32);
  if (Clip) key.Add(std::span<const ClipRect>(&*Clip, 1));
  return key.Get();
}

bool DrawList::State::Admits(const State& other) const { return Key == other.Key && (HasPalette || !other.HasPalette); }

uint64_t DrawList::State::HashContent(ContentHash content) const {
  content.Add(Key ^ uint64_t(HasPalette));
  for (const Ref<Texture>& texture : Textures) {
    const GpuSampling sampling = texture ? texture->GetSampling() : GpuSampling();
    content.Add(texture ? texture->GetOnDevice().GetVersion() : texture.IsSet());
    content.Add(uint64_t(sampling.IsSmooth) | uint64_t(sampling.HasSmallerLevels) << 1 |
                uint64_t(sampling.Repeats) << 2);
  }
  return content.Get();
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
