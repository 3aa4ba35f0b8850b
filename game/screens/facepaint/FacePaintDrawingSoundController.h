#pragma once

#include "game/Gameplay/painting/StrokeSound.h"

namespace Corvane::World {

class TimelineDirectorHelper;

/// The sound of a brush on a face.
class FacePaintDrawingSoundController : public StrokeSound {
 protected:
  void Play() override;
  void Stop() override;

 private:
  Ref<TimelineDirectorHelper> _drawingSoundTimeline;

  FIELDS(StrokeSound, _drawingSoundTimeline)
};

}  // namespace Corvane::World
