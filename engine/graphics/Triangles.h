#pragma once

#include <span>
#include <vector>

#include "engine/graphics/CornerRect.h"
#include "engine/graphics/gl/GpuPass.h"

namespace Engine {

/// Triangles of the world, as the device draws them.
struct Triangles {
  std::vector<GpuVertex> Vertices;
  std::vector<uint32_t> Indices;  // three a triangle

  bool IsEmpty() const { return Indices.empty(); }
  /// Keeps the memory.
  void Clear();
  /// The smallest one around all vertices.
  WorldRect FindPlace() const;

  void Add(const Triangles& others);
  /// Adds a shape without dents, whose corners are named round it.
  void AddShape(std::span<const GpuVertex> corners);
  /// The software renderer looks for rectangles in pairs of triangles, so none stays alone.
  void PairUp();

  /// Whether they are upright rectangles with an upright picture in one colour. Only these can be cut as follows.
  bool AreUprightQuads() const;
  /// Adds what lies within a part of the world.
  void AddPartOfQuads(const Triangles& quads, const WorldRect& part);
  /// Adds what lies round it.
  void AddRimOfQuads(const Triangles& quads, const WorldRect& part);
};

}  // namespace Engine
