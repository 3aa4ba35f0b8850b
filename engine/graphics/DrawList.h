#pragma once

#include <span>
#include <vector>

#include "engine/graphics/Drawing.h"
#include "engine/graphics/KnownItems.h"

namespace Engine {

/// Collects triangles in the order in which a `Painter` will draw them.
class DrawList {
 public:
  /// Copies what it needs.
  void Add(const Geometry& geometry, const Drawing& drawing);
  bool IsEmpty() const { return _items.empty(); }
  /// To be filled again. What is then added in the same way costs little.
  void Clear();

  /// For the engine, once all is added, and when the stencil buffer holds 0 before: only who is cut by a mask's edge
  /// asks the buffer, and masks are only painted there.
  void SettleMasks() { Engine::SettleMasks(_items); }
  /// For the engine, once all is added: whoever lies wholly below something opaque needn't be drawn.
  void DropHidden();
  /// For the engine: sends the textures that it needs to the device. False when it stopped after so many new bytes.
  bool BringTextures(size_t mostBytes) const;
  /// For the engine.
  std::span<const DrawItem> GetItems() const { return _items; }
  bool UsesStencil() const;

 private:
  std::vector<DrawItem> _items;
  KnownItems _known;
};

}  // namespace Engine
