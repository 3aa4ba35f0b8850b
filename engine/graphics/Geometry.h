#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/Bounds.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"

namespace Engine {

struct Vertex {
  Vector3 Position;
  Vector2 Uv;  // (0, 0) is the texture's bottom left, (1, 1) its top right
  Color Tint;
};

/// Triangles, drawn in their order and from both sides.
struct Geometry {
  std::vector<Vertex> Vertices;
  std::vector<uint32_t> Indices;  // three a triangle

  /// Adds four vertices: bottom left, bottom right, top right, top left.
  void AddQuad(const Rect& place, const Rect& uv, Color tint = {});
  /// Adds the two triangles between four vertices, named in their order round the quad.
  void ConnectQuad(uint32_t a, uint32_t b, uint32_t c, uint32_t d);
  /// Keeps the memory.
  void Clear();

  Bounds GetBounds() const;
};

/// Cuts what is drawn to a rectangle of the world.
struct ClipRect {
  Rect Area;
  Vector4 Softness;  // so far inside the left, bottom, right and top edge, in world units, things begin to fade

  /// What both leave. It is fully shown only where both show fully.
  ClipRect Intersection(const ClipRect& other) const;

  bool operator==(const ClipRect&) const = default;
};

}  // namespace Engine
