/*
 * Starts and stops a timeline as the sound of a stroke; Play leaves one that is already running
 * alone.
 */
#include "game/screens/facepaint/FacePaintDrawingSoundController.h"

#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

void FacePaintDrawingSoundController::Play() { _drawingSoundTimeline->PlayFromStartIfStopped(); }

void FacePaintDrawingSoundController::Stop() { _drawingSoundTimeline->Stop(); }

REGISTER(FacePaintDrawingSoundController)

}  // namespace Corvane::World
