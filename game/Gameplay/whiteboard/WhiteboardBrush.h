#pragma once

#include "engine/graphics/Pixels.h"
#include "engine/types/Fields.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Texture;
}

namespace Corvane::World {

/// What a whiteboard stamps along a stroke.
class WhiteboardBrush : public Record {
 public:
  /// Reads the stamp, once for all strokes.
  void Initialize();

  Color GetColor() const { return _color; }
  void SetColor(Color color) { _color = color; }
  int GetStep() const { return _step; }
  bool IsEraser() const { return _isEraser; }

  const Pixels& GetPixels() const { return _pixels; }
  int GetWidth() const { return _pixels.Width; }
  int GetHeight() const { return _pixels.Height; }
  int GetHalfWidth() const { return _pixels.Width / 2; }
  int GetHalfHeight() const { return _pixels.Height / 2; }

 private:
  Ref<Texture> _texture;  // only its opacity counts
  bool _isEraser = false;
  Color _color;
  int _step = 1;  // pixels from one stamp to the next

  Pixels _pixels;

  FIELDS(Record, _texture, _isEraser, _color, _step)
};

}  // namespace Corvane::World
