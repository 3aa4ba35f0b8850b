#pragma once

#include <optional>
#include <vector>

#include "engine/graphics/Geometry.h"
#include "engine/graphics/PropertyBlock.h"
#include "engine/graphics/gl/GpuPass.h"

namespace Engine {

class GpuProgram;
class Material;
class Shader;

/// How some triangles are drawn.
struct Drawing {
  Matrix4 ToWorld;
  Color Tint;
  Ref<Texture> Picture;        // without one the material's, else plain white; one that is gone draws nothing
  Rect PictureUv{0, 0, 1, 1};  // the part of it that other pictures are laid over: a sprite's place on its page
  Ref<Material> Look;          // without one: blended and lit
  std::span<const Ref<Material>> FurtherLooks;  // it is drawn once more with each
  const PropertyBlock* Properties = nullptr;    // these go before the material's
  std::optional<ClipRect> Clip;
  bool HasSmoothSides = false;  // the last pixel before v reaches 0 or 1 fades, so that a band shows no steps
};

/// Collects triangles in the order in which they are painted. What looks alike becomes one draw call, unless something
/// that was added in between lies over the same place.
class DrawList {
 public:
  /// Copies what it needs.
  void Add(const Geometry& geometry, const Drawing& drawing);

  bool IsEmpty() const { return _batches.empty(); }

  /// Draws into the target of the pass that has begun, and empties the list.
  void Submit(const Matrix4& worldToTarget);

 private:
  /// All that can't change within a draw call.
  struct State {
    const GpuProgram* Program = nullptr;
    const Shader* Source = nullptr;
    bool HasSmoothSides = false;
    std::vector<Ref<Texture>> Textures;  // by unit
    std::vector<Vector4> OwnValues;
    BlendMode Blend = BlendMode::Over;
    StencilUse Stencil;
    std::optional<ClipRect> Clip;

    unsigned GetFeatures() const;
    bool BindTextures() const;
    /// Whether what has that state can be drawn in this one's call.
    bool Admits(const State& other) const;
  };

  struct Batch {
    State Shared;
    std::vector<uint32_t> Indices;
    std::vector<Vector4> Covered;  // of each drawing: its least x and y in the world, then its greatest
  };

  class Values;

  void AddOnce(const Geometry& geometry, const Drawing& drawing);
  bool FindState(const Drawing& drawing, const Values& values);
  void AddVertices(const Geometry& geometry, const Drawing& drawing, const Values& values);
  Batch& FindOrAddBatch(const Vector4& covered);
  void CutToPackedPart(const Geometry& geometry, size_t firstVertex, const Texture& texture);

  std::vector<GpuVertex> _vertices;
  std::vector<uint32_t> _indices;  // of what is being added; in Submit, of all
  std::vector<Batch> _batches;
  float _paletteRow = 0;
  State _state;  // of what is being added; a member, so that its memory serves again
};

}  // namespace Engine
