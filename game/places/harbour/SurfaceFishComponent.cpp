#include "game/places/harbour/SurfaceFishComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Random.h"
#include "game/Gameplay/props/DespawnTags.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/places/harbour/FishBehaviours.h"
#include "game/places/harbour/FishManager.h"

namespace Corvane::World {

/// Plays one state to its end when it is asked to; the fish does nothing else meanwhile.
class PlayedStateBehaviour : public FishBehaviour {
 public:
  PlayedStateBehaviour(FishComponent& fish, Ref<StateComponent> state, std::function<void()> onCompleted = nullptr)
      : FishBehaviour(fish), _state(state), _onCompleted(std::move(onCompleted)) {}

  void MarkPending() { _status = Status::Pending; }
  bool CanInvoke() const override { return _status != Status::NotPending; }

  void OnUpdate(float) override {
    if (_status != Status::Pending) return;
    _status = Status::InProgress;
    const Shared<ITimelineDirector> player = _state->GetEnterAction().GetTimelineDirector()->GetPlayer();
    _completed = player->Completed.Add([this](const Shared<ITimelineDirector>&) { Complete(); });
    StartAnimationSafe(_state);
  }

 private:
  enum class Status { NotPending, Pending, InProgress };

  void Complete() {
    if (_status == Status::InProgress) _status = Status::NotPending;
    if (_onCompleted) _onCompleted();
  }

  Ref<StateComponent> _state;
  std::function<void()> _onCompleted;
  Status _status = Status::NotPending;
  Connection _completed;
};

void SurfaceFishComponent::OnInit(Shared<SavedProp>) {
  PlayedStateBehaviour& leaving = AddBehaviour<PlayedStateBehaviour>(
      _despawnAnimationState, [this] { GetPropLifeTimeUtils()->Despawn(GetProp()); });
  _spawning = &AddBehaviour<PlayedStateBehaviour>(_spawnAnimationState);
  AddOwnBehaviours();
  AddCommonBehaviours();

  UntilDespawn(GetProp()->GetTag<DespawnSignalHandler>()->OnDespawnSignalReceived.Add(
      this, [&leaving] { leaving.MarkPending(); }));
}

void SurfaceFishComponent::MarkSpawnAnimationPending() { _spawning->MarkPending(); }

/// Swims out, stays away, and comes back. While it waits for the next trip the fish does as others do.
class PeriodicHideBehaviour : public FishBehaviour {
 public:
  PeriodicHideBehaviour(FishComponent& fish, const PeriodicallyHidingSurfaceFishComponent& hidingFish)
      : FishBehaviour(fish), _hidingFish(hidingFish) {}

  bool CanInvoke() const override { return _status != Status::Waiting || Clock::GetTime() >= _nextStart; }

  void OnUpdate(float deltaTime) override {
    switch (_status) {
      case Status::Undefined:
        return PlanNextTrip();
      case Status::Waiting:
        _status = Status::SwimmingOut;
        return;
      case Status::SwimmingOut:
        if (SwimTo(_hidingPosition, deltaTime)) PlanReturn();
        return;
      case Status::Hidden:
        if (Clock::GetTime() >= _nextStart) _status = Status::ComingBack;
        return;
      case Status::ComingBack:
        if (SwimTo(_visiblePosition, deltaTime)) PlanNextTrip();
        return;
    }
  }

 private:
  enum class Status { Undefined, Waiting, SwimmingOut, Hidden, ComingBack };

  /// True when it is there.
  bool SwimTo(Vector2 position, float deltaTime) const {
    SwimSlow();
    if (GetPositionReached(position)) return true;
    MoveTowards(position, _hidingFish._showHideMovementSpeed, deltaTime, MoveReason::Hide);
    return false;
  }

  void PlanNextTrip() {
    const Bounds aquarium = _hidingFish.GetManager()->GetAquariumBounds();
    const Vector2 extents = _hidingFish.GetBodyExtents();
    const float beyondWall = aquarium.Extents.x + extents.x + _hidingFish._offScreenXOffset;
    const float height = aquarium.Extents.y - extents.y;
    _hidingPosition = Vector2(aquarium.Center) +
                      Vector2(_hidingFish.IsFacingLeft() ? -beyondWall : beyondWall, Random::Range(-height, height));
    _nextStart = Clock::GetTime() + _hidingFish._visibleDurationSeconds;
    _status = Status::Waiting;
  }

  /// By chance the way may lead past the tank. Then it tries again in the next frame.
  void PlanReturn() {
    const auto position = TryGetRandomDestination(Wall::First);
    if (!position) return;
    _visiblePosition = *position;
    _nextStart = Clock::GetTime() + _hidingFish._hiddenDurationSeconds;
    _status = Status::Hidden;
  }

  const PeriodicallyHidingSurfaceFishComponent& _hidingFish;
  Status _status = Status::Undefined;
  double _nextStart = 0;  // game time
  Vector2 _hidingPosition;
  Vector2 _visiblePosition;
};

void PeriodicallyHidingSurfaceFishComponent::AddOwnBehaviours() { AddBehaviour<PeriodicHideBehaviour>(*this); }

REGISTER(SurfaceFishComponent)
REGISTER(PeriodicallyHidingSurfaceFishComponent)

}  // namespace Corvane::World
