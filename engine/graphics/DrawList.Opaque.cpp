#include "engine/graphics/DrawList.h"

#include <algorithm>

#include "engine/graphics/DrawingValues.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/gl/GpuProgram.h"

namespace Engine {

/// Whether the picture that is being added shows what it holds, and all of its opaque part lets nothing shine through.
bool DrawList::IsOpaque(const Drawing& drawing, const DrawingValues& values) const {
  return _state.Source == Shader::GetPlain().Get() && !_state.Clip && !_state.HasSmoothSides &&
         !drawing.OpaquePart.IsEmpty() && values.ShowsOwnPicture() && !_state.Textures[SecondUnit].IsSet() &&
         _palette.IsOpaque() && values.GetTint().a >= 1;
}

/// The upright part of the world where the picture that is being added leaves nothing to see of what lies below.
Vector4 DrawList::FindHidden(const Geometry& geometry, const Drawing& drawing, const DrawingValues& values) const {
  const Matrix4& toWorld = drawing.ToWorld;
  const bool isPlain = _state.Blend == BlendMode::Over && _state.Stencil.IsIdle();
  if (!isPlain || toWorld[0].y != 0 || toWorld[1].x != 0 || !IsOpaque(drawing, values)) return {};

  if (_state.Textures[MainUnit]->Repeats()) {
    const Vector2 scroll = values.GetScroll();
    constexpr float Rounding = 1e-3f;
    const bool isBand = drawing.OpaquePart.Width + Rounding > geometry.GetBounds().GetSize().x;
    if (scroll.y != 0 || (scroll.x != 0 && !isBand)) return {};
  }

  return FindBox(drawing.OpaquePart, toWorld);
}

/// Where to find a part of an upright picture in the world.
Vector4 DrawList::FindBox(const Rect& part, const Matrix4& toWorld) {
  const Vector2 corner = TransformPoint(toWorld, Vector3(part.GetMin(), 0));
  const Vector2 other = TransformPoint(toWorld, Vector3(part.GetMax(), 0));
  return {glm::min(corner, other), glm::max(corner, other)};
}

/// The quad that has been added last needn't be drawn there.
void DrawList::LeaveOutEmptyPart(const Item& item, const Drawing& drawing, const DrawingValues& values) {
  const Matrix4& toWorld = drawing.ToWorld;
  const bool isUpright = toWorld[0].y == 0 && toWorld[1].x == 0;
  const bool isPlain = _state.Source == Shader::GetPlain().Get() && _state.Blend == BlendMode::Over &&
                       _state.Stencil.Change == StencilChange::Keep;
  if (!isUpright || !isPlain || !values.ShowsOwnPicture() || _state.Textures[SecondUnit]) return;

  static std::vector<GpuVertex> quads;
  quads.assign(_vertices.begin() + item.FirstVertex, _vertices.end());
  _vertices.resize(item.FirstVertex);
  _indices.resize(item.FirstIndex);
  AddRimOfQuads(quads, FindBox(drawing.EmptyPart, toWorld));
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
  AddRimOfQuads(quads, inner);
  AddItem(rim);
}

/// What lies round a part of the world.
void DrawList::AddRimOfQuads(std::span<const GpuVertex> quads, const Vector4& inner) {
  AddPartOfQuads(quads, {-Infinity, -Infinity, Infinity, inner.y});
  AddPartOfQuads(quads, {-Infinity, inner.w, Infinity, Infinity});
  AddPartOfQuads(quads, {-Infinity, inner.y, inner.x, inner.w});
  AddPartOfQuads(quads, {inner.z, inner.y, Infinity, inner.w});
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

}  // namespace Engine
