#pragma once

#include <optional>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/graphics/Geometry.h"
#include "engine/graphics/gl/GpuPass.h"

namespace Engine {

class ContentHash;
class DrawingValues;
class GpuProgram;
class Shader;
class Texture;
struct Drawing;

/// All that can't change within a draw call.
struct DrawState {
  DrawState(const Drawing& drawing, const DrawingValues& values);

  const GpuProgram* Program = nullptr;
  Shader* Source = nullptr;
  bool HasSmoothSides = false;
  bool HasPalette = false;
  std::vector<Ref<Texture>> Textures;  // by unit
  std::vector<Vector4> OwnValues;
  BlendMode Blend = BlendMode::Over;
  StencilUse Stencil;
  std::optional<ClipRect> Clip;
  uint64_t Key = 0;  // of all that but whether there is a palette

  /// Whether it has no shader of its own.
  bool IsPlain() const;
  unsigned GetFeatures() const;
  uint64_t MakeKey() const;
  /// False when one of them is gone.
  bool BindTextures() const;
  /// Whether what has that state can be drawn in this one's call.
  bool Admits(const DrawState& other) const;
  /// Of all that it draws with, as it is now.
  uint64_t HashContent(ContentHash content) const;
};

}  // namespace Engine
