#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Base of what sounds while strokes arrive, and for a moment after a single dab.
class StrokeSound : public Component {
 public:
  /// Asks for the sound until the end of the frame, or no longer.
  void SetDrawEnabled(bool isEnabled);

 protected:
  // Both may come again.
  virtual void Play() = 0;
  virtual void Stop() = 0;

  void LateUpdate() override;
  void Disabled() override { Stop(); }

 private:
  float _minDrawTime = 0.125f;  // seconds since it was last asked for

  float _drawTime = 0;
  bool _shouldPlay = false;

  FIELDS(Component, _minDrawTime)
};

}  // namespace Corvane::World
