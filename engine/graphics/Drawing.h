#pragma once

#include <optional>
#include <span>

#include "engine/core/Ref.h"
#include "engine/graphics/Geometry.h"

namespace Engine {

class Material;
class PropertyBlock;
class Texture;

/// How some triangles are drawn.
struct Drawing {
  Matrix4 ToWorld;
  Color Tint;
  Ref<Texture> Picture;        // without one the material's, else plain white; one that is gone draws nothing
  Rect PictureUv{0, 0, 1, 1};  // the part of it that other pictures are laid over: a sprite's place on its page
  Rect OpaquePart;             // where nothing shines through a geometry of upright quads, in its own units
  Rect EmptyPart;              // where nothing of an upright quad is seen
  Ref<Material> Look;          // without one: blended and lit
  std::span<const Ref<Material>> FurtherLooks;  // it is drawn once more with each
  const PropertyBlock* Properties = nullptr;    // these go before the material's
  std::optional<ClipRect> Clip;
  bool HasSmoothSides = false;  // the last pixel before v reaches 0 or 1 fades, so that a band shows no steps
};

}  // namespace Engine
