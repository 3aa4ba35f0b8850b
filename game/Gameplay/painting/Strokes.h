#pragma once

#include <optional>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Object;
}

namespace Corvane::World {

class TextureDrawTool;

/// What one finger's line remembers. Each surface that it crosses has a brush of its own, since a brush counts the way
/// to its next stamp.
class Stroke {
 public:
  Stroke(Shared<TextureDrawTool> tool, Vector3 worldPosition, Vector2 screenPosition);

  /// Where the finger was last.
  Vector3 WorldPosition;
  Vector2 ScreenPosition;

  /// A clone of the tool, with the tool's own material.
  Shared<TextureDrawTool> GetBrushFor(Ref<Object> surface);

 private:
  struct Brush {
    Ref<Object> Surface;
    Shared<TextureDrawTool> Tool;
  };

  Shared<TextureDrawTool> _tool;
  std::vector<Brush> _brushes;
};

/// The lines that fingers draw just now, each by its pointer's id.
class Strokes {
 public:
  /// A line that the finger still had begins anew.
  Shared<Stroke> Begin(int pointerId, Shared<TextureDrawTool> tool, Vector3 worldPosition, Vector2 screenPosition);
  /// None unless the finger draws.
  Shared<Stroke> Find(int pointerId) const;
  void End(int pointerId);
  void EndAll() { _strokes.clear(); }
  bool IsEmpty() const { return _strokes.empty(); }

 private:
  struct Entry {
    int PointerId;
    Shared<Stroke> Line;
  };

  std::vector<Entry> _strokes;
};

}  // namespace Corvane::World
