#include "engine/core/Clock.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/places/garage/CarPropComponent.h"

namespace Corvane::World {

/// Washes the cars that stand below it while its brushes turn: gently they lather, strongly they rinse.
class CarWashArchComponent : public PropTag {
 public:
  /// From 0 to 1, as a slider tells it.
  void SetStrength(float strength) { _strength = strength; }

 protected:
  void Created() override { _timer.OnComplete.Add(this, &CarWashArchComponent::WashCars).Keep(); }

  void Update() override {
    if (_strength > 0 && !_timer.IsPlaying()) _timer.Start(_interval, /*loop=*/true);
    if (_strength == 0) _timer.Stop();
    _timer.Update(Clock::GetDeltaTime());
  }

 private:
  void WashCars() {
    for (Ref<PropComponent> car : _street->GetChildren()) {
      const float away = car->GetTransform()->GetPosition().x - GetTransform()->GetPosition().x;
      if (std::abs(away) <= _reach) Wash(*car->GetTag<CarPropComponent>());
    }
  }

  void Wash(CarPropComponent& car) const {
    if (_strength < _rinsingStrength) {
      if (!car.IsSoapy()) car.EnterShampooState();
    } else {
      car.ExitShampooState();
      if (!car.IsWet()) car.EnterWetState();
    }
  }

  Ref<PropParent> _street;
  float _reach = 2;     // of a car's middle, to either side
  float _interval = 1;  // seconds
  float _rinsingStrength = 0.5f;

  float _strength = 0;
  SimpleTimer _timer;

  FIELDS(PropTag, _street, _reach, _interval, _rinsingStrength)
};

REGISTER(CarWashArchComponent, &CarWashArchComponent::SetStrength)

}  // namespace Corvane::World
