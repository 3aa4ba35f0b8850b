#pragma once

#include <optional>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/graphics/Geometry.h"

namespace Engine {

class Canvas;
class CanvasGroup;
class Graphic;
class RectMask;
class SceneObject;

/// What the groups on an object and above it, and the masks above it, do to that object.
struct Surroundings {
  float Alpha = 1;
  bool IsInteractable = true;
  bool TakesTouches = true;
  std::optional<ClipRect> Clip;

  static Surroundings Of(const SceneObject& object);

  void Add(const CanvasGroup& group);
  void Add(const RectMask& mask);
};

struct ShownGraphic {
  Ref<Graphic> What;
  Surroundings Within;
};

/// The enabled graphics of a canvas from back to front, without those of canvases below it.
std::vector<ShownGraphic> ListGraphics(const Canvas& canvas);

}  // namespace Engine
