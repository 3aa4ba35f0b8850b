#pragma once

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

class TimelineDirectorHelper;

/// Sounds while strokes arrive, and for a moment after a single dab.
class FacePaintDrawingSoundController : public Component {
 public:
  /// Asks for the sound until the end of the frame, or no longer.
  void SetDrawEnabled(bool enable);

 protected:
  void LateUpdate() override;

 private:
  Ref<TimelineDirectorHelper> _drawingSoundTimeline;
  float _minDrawTime = 0.125f;  // seconds since it was last asked for

  float _drawTime = 0;
  bool _shouldPlay = false;

  FIELDS(Component, _drawingSoundTimeline, _minDrawTime)
};

}  // namespace Corvane::World
