#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

/// Drives from one end of its track to the other, and stays hidden there for a while.
class ChristmasTrainComponent : public PropTag {
 public:
  /// The ends must have the same parent as the track's surface.
  void Initialize(Ref<Transform> minPoint, Ref<Transform> maxPoint) {
    _sourcePoint = minPoint;
    _destinationPoint = maxPoint;
    _hasBegun = false;
  }

 protected:
  void Update() override {
    if (!_destinationPoint) return;
    if (!std::exchange(_hasBegun, true)) Begin();
    if (Clock::GetTime() < _showStartTime) return;

    const Ref<Transform> transform = GetProp()->GetTransform();
    const Vector2 from = transform->GetPosition();
    const Vector2 destination = _destinationPoint->GetPosition();
    const Vector2 to = MoveTowards(from, destination, _movementSpeed * Clock::GetDeltaTime());
    transform->SetPosition(Vector3(to, 0));
    LookAlong(to - from);

    if (to != destination) return;
    std::swap(_sourcePoint, _destinationPoint);
    _showStartTime = GetPauseEnd();
  }

 private:
  /// One that was saved gets its place only after it has come onto the track.
  void Begin() {
    if (IsAt(_destinationPoint)) std::swap(_sourcePoint, _destinationPoint);
    _showStartTime = IsAt(_sourcePoint) ? GetPauseEnd() : 0;
  }

  bool IsAt(Ref<Transform> end) const {
    return std::abs(GetProp()->GetTransform()->GetLocalPosition().x - end->GetLocalPosition().x) <= 1e-6f;
  }
  double GetPauseEnd() const { return Clock::GetTime() + _hiddenDurationSeconds; }

  /// It is drawn as driving to the left.
  void LookAlong(Vector2 step) const {
    const float side = step.x < 0 ? -1 : 1;
    _meshTransform->GetTransform()->SetLocalScale({-side, 1, 0});
    _meshTransform->GetTransform()->SetLocalEulerAngles({0, 0, SignedAngle({side, 0}, step)});
  }

  Ref<SceneObject> _meshTransform;
  float _movementSpeed = 0;          // units per second
  float _hiddenDurationSeconds = 0;  // at each end

  bool _hasBegun = false;
  double _showStartTime = 0;    // game time
  Ref<Transform> _sourcePoint;  // none, like the next, until it is on a track
  Ref<Transform> _destinationPoint;

  FIELDS(PropTag, _meshTransform, _movementSpeed, _hiddenDurationSeconds)
};

/// A track, which sends whatever train is put on it to and fro.
class ChristmasTrainManager : public PropTag {
 public:
  void Spawn(Ref<PropCatalogEntry> trainPropCatalogEntry) {
    const Ref<PropComponent> train = GetPropLifeTimeUtils()->Spawn(trainPropCatalogEntry, /*animated=*/true);
    train->GetTransform()->SetPosition((_minPoint->GetPosition() + _maxPoint->GetPosition()) * 0.5f);
    _trainSurface->ForceAddChildWithoutFalling(train);
  }

 protected:
  void OnPropInitialized(Shared<SavedProp>) override {
    UntilDespawn(_trainSurface->OnChildAdded.Add(this, [this](Ref<PropComponent> prop) {
      if (const auto train = prop->GetTag<ChristmasTrainComponent>()) train->Initialize(_minPoint, _maxPoint);
    }));
  }

 private:
  Ref<Surface> _trainSurface;
  Ref<Transform> _minPoint;
  Ref<Transform> _maxPoint;

  FIELDS(PropTag, _trainSurface, _minPoint, _maxPoint)
};

REGISTER(ChristmasTrainComponent)
REGISTER(ChristmasTrainManager, &ChristmasTrainManager::Spawn)

}  // namespace Corvane::World
