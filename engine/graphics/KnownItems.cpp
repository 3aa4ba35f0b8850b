/*
 * Saves working out items that the last picture already had. A drawing and its geometry are hashed
 * into one number, which is looked up among those of the picture before; a hit is copied and a
 * miss is made anew. Either way the item joins the current picture, which EndPicture turns into
 * the one to search.
 */
#include "engine/graphics/KnownItems.h"

#include <algorithm>

#include "engine/graphics/ContentHash.h"
#include "engine/graphics/Drawing.h"
#include "engine/graphics/DrawingValues.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"

namespace Engine {
namespace {

template <class T>
void AddTo(ContentHash& hash, const T& value) {
  hash.Add(std::span<const T>(&value, 1));
}

uint64_t FindSource(const Geometry& geometry, const Drawing& drawing) {
  // Starting from this count makes a change to a texture give new numbers to all items.
  ContentHash source(Texture::CountChanges());
  source.Add(std::span<const Vertex>(geometry.Vertices));
  source.Add(std::span<const uint32_t>(geometry.Indices));

  // Whatever shapes an item has to enter the hash in this function, or an outdated item would be
  // used again.
  const struct {
    Matrix4 ToWorld;
    Color Tint;
    Rect Parts[3];
  } values{drawing.ToWorld, drawing.Tint, {drawing.PictureUv, drawing.OpaquePart, drawing.EmptyPart}};
  AddTo(source, values);
  if (drawing.Clip) AddTo(source, *drawing.Clip);
  const ObjectId picture = drawing.Picture.GetId();
  // The generation fills the upper half, so a slot that is used again gives another number.
  source.Add(picture.Slot | uint64_t(picture.Generation) << 32);
  source.Add(uint64_t(drawing.HasSmoothSides) | uint64_t(picture.IsAlive()) << 1);

  AddTo(source, DrawingValues(drawing).GetScroll());
  source.Add(Shader::GetGlobals().GetContentNumber());
  source.Add(drawing.Properties ? drawing.Properties->GetContentNumber() : 0);
  if (const Material* look = drawing.Look.Get()) {
    source.Add(look->GetContentNumber());
    AddTo(source, look->GetShader().GetId());
    // The blend mode has the lowest 8 bits to itself, and the stencil change starts at bit 16.
    source.Add(uint64_t(look->GetBlendMode()) | uint64_t(look->IsLit()) << 8 |
               uint64_t(look->GetStencilChange()) << 16);
  }
  return source.Get();
}

}  // namespace

const DrawItem& KnownItems::Make(const Geometry& geometry, const Drawing& drawing) {
  const uint64_t source = FindSource(geometry, drawing);
  const DrawItem* known = Find(source);
  _now.Sources.push_back(source);
  // The known item lies in the other picture, so growth of this list can't move it while it is
  // copied.
  return _now.Items.emplace_back(known ? *known : DrawItem::Make(geometry, drawing));
}

const DrawItem* KnownItems::Find(uint64_t source) {
  const std::vector<uint64_t>& sources = _before.Sources;
  // Pictures mostly repeat their order, so the search starts behind the last hit and wraps round
  // to the start.
  const auto next = sources.begin() + _next;
  auto found = std::find(next, sources.end(), source);
  if (found == sources.end()) found = std::find(sources.begin(), next, source);
  // A failed second search ends at next, which can be a valid place with another number.
  if (found == sources.end() || *found != source) return nullptr;

  _next = found - sources.begin() + 1;
  return &_before.Items[found - sources.begin()];
}

/// A list is also cleared before the end of a frame, which seldom adds anything: then it still knows the picture.
void KnownItems::EndPicture() {
  if (_now.Items.empty()) return;

  // Swapping before clearing lets both pictures keep their memory.
  std::swap(_before, _now);
  _now.Sources.clear();
  _now.Items.clear();
  _next = 0;
}

}  // namespace Engine
