/*
 * Moves a platform and the cars over it up and down together at an even speed. Raise collects the
 * cars and sets a target height, Lower sets the target to zero, and Update carries everything
 * there and then disables itself. The cars stay locked against dragging from the moment they are
 * taken until the platform is back at zero.
 */
#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

/// Raises the cars that stand over its platform, which is the tag's object. Until they are down again no finger can
/// push them. It is found lowered on every visit.
class CarLiftComponent : public PropTag {
 public:
  void Raise() {
    // Raised again on its way down, the lift keeps the cars that it holds and takes no others.
    if (_cars.IsEmpty()) TakeCars();
    Head(_height);
  }
  void Lower() { Head(0); }

 protected:
  void OnInit(Shared<SavedProp>) override {
    _restingY = GetTransform()->GetLocalPosition().y;
    SetEnabled(false);
  }

  void OnPropLoaded() override {
    // Every car on the street goes to zero, since the list of lifted ones isn't saved.
    for (Ref<PropComponent> car : _street->GetChildren()) SetHeight(car->GetTransform(), 0, 0);
  }

  void Update() override {
    // With the default values the whole way takes 1.9 / 1.2, or about 1.6 seconds.
    _reached = MoveTowards(_reached, _target, _speed * Clock::GetDeltaTime());
    SetHeight(GetTransform(), _restingY, _reached);
    for (Ref<PropComponent> car : _cars) {
      if (car) SetHeight(car->GetTransform(), 0, _reached);
    }
    if (_reached != _target) return;
    if (_reached == 0) LetCarsGo();
    _onStopped.Raise();
    SetEnabled(false);
  }

 private:
  void Head(float height) {
    if (_target == height) return;
    _target = height;
    _onStarted.Raise();
    SetEnabled(true);
  }

  void TakeCars() {
    for (Ref<PropComponent> car : _street->GetChildren()) {
      const Ref<MovableComponent> movable = car->GetMovableComponent();
      const float away = car->GetTransform()->GetPosition().x - GetTransform()->GetPosition().x;
      // Only the distance along x counts: with a reach of 2, a car 1.5 away is taken and one 2.5
      // away is not. Cars that are already disabled stay out of the list, so LetCarsGo never
      // enables what this lift didn't disable.
      if (std::abs(away) > _reach || movable->IsDragActive() || !movable->IsEnabled()) continue;
      movable->SetEnabled(false);
      _cars.Add(car);
    }
  }

  void LetCarsGo() {
    // The list is emptied first, so that the next Raise looks for cars afresh.
    for (Ref<PropComponent> car : std::exchange(_cars, {})) {
      if (car) car->GetMovableComponent()->SetEnabled(true);
    }
  }

  static void SetHeight(Ref<Transform> transform, float resting, float height) {
    const Vector3 position = transform->GetLocalPosition();
    transform->SetLocalPosition({position.x, resting + height, position.z});
  }

  Ref<PropParent> _street;
  float _height = 1.9f;
  float _speed = 1.2f;  // units a second
  float _reach = 2;     // of a car's middle, to either side
  AuthoredEvent<> _onStarted;
  AuthoredEvent<> _onStopped;

  List<Ref<PropComponent>> _cars;
  float _restingY = 0;
  float _reached = 0;
  float _target = 0;

  FIELDS(PropTag, _street, _height, _speed, _reach, _onStarted, _onStopped)
};

REGISTER(CarLiftComponent, &CarLiftComponent::Raise, &CarLiftComponent::Lower)

}  // namespace Corvane::World
