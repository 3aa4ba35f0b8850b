// Most of a picture is what the picture before was, so a list copies from there what is added to it in the same way.

#include <algorithm>

#include "engine/graphics/ContentHash.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"

namespace Engine {
namespace {

constexpr size_t NoState = -1;

template <class T>
void AddTo(ContentHash& hash, const T& value) {
  hash.Add(std::span<const T>(&value, 1));
}

}  // namespace

/// A number for all that the triangles and the state of a drawing are made of, but the time.
uint64_t DrawList::FindSource(const Geometry& geometry, const Drawing& drawing) {
  ContentHash source(Texture::CountChanges());
  source.Add(std::span<const Vertex>(geometry.Vertices));
  source.Add(std::span<const uint32_t>(geometry.Indices));

  const struct {
    Matrix4 ToWorld;
    Color Tint;
    Rect Parts[3];
  } values{drawing.ToWorld, drawing.Tint, {drawing.PictureUv, drawing.OpaquePart, drawing.EmptyPart}};
  AddTo(source, values);
  if (drawing.Clip) AddTo(source, *drawing.Clip);
  const ObjectId picture = drawing.Picture.GetId();
  source.Add(picture.Slot | uint64_t(picture.Generation) << 32);
  source.Add(uint64_t(drawing.HasSmoothSides) | uint64_t(picture.IsAlive()) << 1);

  source.Add(Shader::GetGlobals().GetContentNumber());
  source.Add(drawing.Properties ? drawing.Properties->GetContentNumber() : 0);
  if (const Material* look = drawing.Look.Get()) {
    source.Add(look->GetContentNumber());
    AddTo(source, look->GetShader().GetId());
    source.Add(uint64_t(look->GetBlendMode()) | uint64_t(look->IsLit()) << 8 |
               uint64_t(look->GetStencilChange()) << 16);
  }
  return source.Get();
}

/// False when the picture before had nothing that was made of the same.
bool DrawList::Repeat(uint64_t source) {
  const std::vector<uint64_t>& sources = _before.Added.Sources;
  const auto next = sources.begin() + _before.Next;
  auto found = std::find(next, sources.end(), source);
  if (found == sources.end()) found = std::find(sources.begin(), next, source);
  if (found == sources.end() || *found != source) return false;

  const size_t number = found - sources.begin();
  _before.Next = number + 1;
  const size_t firstItem = number == 0 ? 0 : _before.Added.ItemEnds[number - 1], itemCount = _items.size();
  for (size_t at = firstItem; at < _before.Added.ItemEnds[number]; ++at) {
    Item& item = _items.emplace_back(_before.Added.Items[at]);
    size_t& state = _before.StatesNow[item.State];
    if (state == NoState) state = KeepState(_before.States[item.State]);
    item.State = state;
  }
  Remember(source, std::span(_items).subspan(itemCount));
  return true;
}

void DrawList::Remember(uint64_t source, std::span<const Item> items) {
  _added.Sources.push_back(source);
  _added.Items.insert(_added.Items.end(), items.begin(), items.end());
  _added.ItemEnds.push_back(_added.Items.size());
}

/// A list is also cleared before the end of a frame, which seldom adds anything: then it still knows the picture.
void DrawList::KeepAsBefore() {
  if (_added.Sources.empty()) return;

  std::swap(_before.Added, _added);
  std::swap(_before.States, _states);
  _before.StatesNow.assign(_before.States.size(), NoState);
  _before.Next = 0;
  _added.Sources.clear();
  _added.ItemEnds.clear();
  _added.Items.clear();
  ForgetOldTriangles();
}

/// Once there are more of them than of those that may come again.
void DrawList::ForgetOldTriangles() {
  constexpr size_t AlwaysKept = 1000;
  size_t count = AlwaysKept;
  for (const Item& item : _before.Added.Items) count += item.VertexCount;
  if (_vertices.size() < 2 * count) return;

  static std::vector<GpuVertex> vertices;
  static std::vector<uint32_t> indices;
  vertices.clear();
  indices.clear();
  for (Item& item : _before.Added.Items) {
    const auto firstVertex = _vertices.begin() + item.FirstVertex;
    const auto firstIndex = _indices.begin() + item.FirstIndex;
    const uint32_t shift = vertices.size() - item.FirstVertex;
    item.FirstVertex = vertices.size();
    item.FirstIndex = indices.size();
    vertices.insert(vertices.end(), firstVertex, firstVertex + item.VertexCount);
    std::transform(firstIndex, firstIndex + item.IndexCount, std::back_inserter(indices),
                   [&](uint32_t index) { return index + shift; });
  }
  std::swap(_vertices, vertices);
  std::swap(_indices, indices);
}

/// Only those that some indices name, which from then on name them there.
void DrawList::Upload(std::vector<uint32_t>& indices) const {
  constexpr uint32_t Nowhere = -1;
  static std::vector<uint32_t> places;
  static std::vector<GpuVertex> vertices;
  places.assign(_vertices.size(), Nowhere);
  vertices.clear();
  for (uint32_t& index : indices) {
    uint32_t& place = places[index];
    if (place == Nowhere) {
      place = vertices.size();
      vertices.push_back(_vertices[index]);
    }
    index = place;
  }
  GpuPass::Upload(vertices, indices);
}

}  // namespace Engine
