#include "game/screens/facepaint/FacePaintDrawingSoundController.h"

#include "game/shell/ui/TimelineDirectorHelper.h"

namespace Corvane::World {

void FacePaintDrawingSoundController::Play() { _drawingSoundTimeline->PlayFromStartIfStopped(); }

void FacePaintDrawingSoundController::Stop() { _drawingSoundTimeline->Stop(); }

REGISTER(FacePaintDrawingSoundController)

}  // namespace Corvane::World
