/*
 * Moves a platform between its resting height and a raised one, and carries the nearest free car
 * with it. Raise and Lower only set a target and enable the component; Update then moves both in
 * steps and disables it on arrival. The height above rest is shared by platform and car, and a car
 * is both taken and released only at the bottom.
 */
#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "game/Gameplay/landing/HiddenProps.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

/// Raises the car that stands over its platform, which is the tag's object, and takes it to the middle. Until that is
/// down again no finger can push it. It is found lowered on every visit.
class CarLiftComponent : public PropTag {
 public:
  void Raise() {
    // A lift that is already on its way keeps its load, or goes on empty, and takes no car in
    // mid-air.
    if (!_car && _reached == 0) TakeCar();
    Head(_height);
  }
  void Lower() { Head(0); }

 protected:
  void OnInit(Shared<SavedProp>) override {
    _restingY = GetTransform()->GetLocalPosition().y;
    SetEnabled(false);
  }

  void OnPropLoaded() override {
    for (Ref<PropComponent> car : _street->GetChildren()) SetHeight(car->GetTransform(), 0);
  }

  void Update() override {
    const float step = _speed * Clock::GetDeltaTime();
    _reached = MoveTowards(_reached, _target, step);
    SetHeight(GetTransform(), _restingY + _reached);
    if (_car) {
      const Vector3 position = _car->GetTransform()->GetPosition();
      // Sideways it moves twice as fast: a car 2 units off is centred after 2 / 2.4, about 0.83
      // seconds, well before the full rise of 1.5 / 1.2 = 1.25 seconds ends.
      const float middle = MoveTowards(position.x, GetTransform()->GetPosition().x, 2 * step);
      _car->GetTransform()->SetPosition({middle, position.y, position.z});
      SetHeight(_car->GetTransform(), _reached);
    }
    if (_reached == _target) Stop();
  }

 private:
  void Head(float height) {
    // Asking again for the same target changes nothing, so the started event is raised once for
    // each change of direction.
    if (_target == height) return;
    _target = height;
    _onStarted.Raise();
    SetEnabled(true);
  }

  void Stop() {
    if (_reached == 0 && _car) {
      _car->GetMovableComponent()->SetEnabled(true);
      BringHiddenPropsForward(GetGameplaySession()->GetMap()->GetProp(), std::exchange(_car, nullptr));
    }
    _onStopped.Raise();
    SetEnabled(false);
  }

  void TakeCar() {
    // Starting from the reach rules out cars beyond it, and each car taken narrows the search:
    // after one at 1.5, only one within 1.5 can replace it.
    float nearest = _reach;
    for (Ref<PropComponent> car : _street->GetChildren()) {
      const Ref<MovableComponent> movable = car->GetMovableComponent();
      const float away = std::abs(car->GetTransform()->GetPosition().x - GetTransform()->GetPosition().x);
      if (away > nearest || movable->IsDragActive() || !movable->IsEnabled()) continue;
      nearest = away;
      _car = car;
    }
    if (_car) _car->GetMovableComponent()->SetEnabled(false);
  }

  static void SetHeight(Ref<Transform> transform, float height) {
    const Vector3 position = transform->GetLocalPosition();
    transform->SetLocalPosition({position.x, height, position.z});
  }

  Ref<PropParent> _street;
  float _height = 1.5f;
  float _speed = 1.2f;  // units a second
  float _reach = 2;     // of a car's middle, to either side
  AuthoredEvent<> _onStarted;
  AuthoredEvent<> _onStopped;

  Ref<PropComponent> _car;
  float _restingY = 0;
  float _reached = 0;
  float _target = 0;

  FIELDS(PropTag, _street, _height, _speed, _reach, _onStarted, _onStopped)
};

REGISTER(CarLiftComponent, &CarLiftComponent::Raise, &CarLiftComponent::Lower)

}  // namespace Corvane::World
