#include "engine/queries/Collider.h"
#include "game/Gameplay/balls/BallLaunch.h"
#include "game/Gameplay/balls/BallLaunchReceiverComponent.h"
#include "game/Gameplay/balls/BallLauncherComponent.h"
#include "game/Gameplay/characters/actions/BallLaunchExecutionHandle.h"
#include "game/Gameplay/drops/GravityComponent.h"

namespace Corvane::World {

/// Lets a thrown ball fall as soon as it touches the basket's mouth. Catching it is up to a surface below.
class BasketReceiverComponent : public BallLaunchReceiverComponent {
  bool TryLaunchHandover(Shared<BallLaunch> launch) override {
    const Ref<Collider> ball = launch->BallLaunchExecutionHandle->GetBallLauncherComponent()->BallCollider;
    if (!ball->Contains(Vector2(_entrancePoint->GetPosition()))) return false;
    launch->BallProp->GetGravityComponent()->FallToSurfaceFromPoint(true);
    return true;
  }

  Ref<Transform> _entrancePoint;

  FIELDS(BallLaunchReceiverComponent, _entrancePoint)
};

REGISTER(BasketReceiverComponent)

}  // namespace Corvane::World
