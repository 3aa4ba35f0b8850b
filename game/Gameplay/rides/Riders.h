#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class CameraPropFollowerComponent;
class CharacterAnimatorController;

/// What rides and bleachers all do with those who are on them.
namespace Riders {

inline constexpr int NoAction = -1;

/// None for all but characters.
Ref<CharacterAnimatorController> GetAnimator(Ref<PropComponent> rider);
/// Harmless for what is no character.
void SetActionIndex(Ref<PropComponent> rider, int index);
/// It leans as its surface does, and stays mirrored if it is.
void Straighten(Ref<PropComponent> rider);
Ref<CameraPropFollowerComponent> GetCameraFollower(Ref<PropComponent> rider);
/// Orders all that rests on the ride for drawing, within the orders that the map gave it last.
void Sort(Ref<PropComponent> ride);

}  // namespace Riders
}  // namespace Corvane::World
