#include "game/showroom/Aisle.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/scene/Scene.h"
#include "game/showroom/Draggable.h"

namespace Corvane::Showroom {
namespace {

constexpr float AislePage = 15;           // units
constexpr float AisleWheelStep = 2;       // units for a notch
constexpr float AisleGlideRate = 7;       // per second; a fling goes as far as its speed divided by this
constexpr float AisleEdge = 6.5f;         // units from the middle, where carrying begins to move the view
constexpr float AisleEdgeWidth = 1.5f;    // units
constexpr float AisleCarryingSpeed = 12;  // units per second

}  // namespace

void Aisle::TurnPages(float pages) { GlideTo(_goal + pages * AislePage); }

void Aisle::Update() {
  Touchable::Update();

  if (!IsHeld()) {
    const float seconds = Clock::GetDeltaTime();
    const Vector2 wheel = Input::GetWheel();
    GlideTo(_goal + (wheel.x - wheel.y) * AisleWheelStep + GetPull() * AisleCarryingSpeed * seconds);
    MoveView(Lerp(_goal, GetPlace(), std::exp(-AisleGlideRate * seconds)));
  }
  _leftArrow->SetActive(GetPlace() > 0.5f);
  _rightArrow->SetActive(GetPlace() < _length - 0.5f);
}

void Aisle::Held(Vector2 point) {
  const float before = GetPlace();
  MoveView(before + _grip - point.x);
  const float step = GetPlace() - before;
  if (Clock::GetDeltaTime() > 0) _speed = Lerp(_speed, step / Clock::GetDeltaTime(), 0.4f);

  // At either end the finger slips, so that the view follows as soon as it turns back.
  _grip = point.x + step;
}

void Aisle::Released() {
  GlideTo(GetPlace() + _speed / AisleGlideRate);
  _speed = 0;
}

float Aisle::GetPlace() const { return GetTransform()->GetPosition().x; }

void Aisle::MoveView(float x) {
  const Vector3 place(Clamp(x, 0, _length), 0, 0);
  const Vector3 step = place - GetTransform()->GetPosition();
  GetTransform()->SetPosition(place);
  for (const Ref<Transform>& passenger : _passengers) passenger->SetPosition(passenger->GetPosition() + step);
}

void Aisle::GlideTo(float x) { _goal = Clamp(x, 0, _length); }

float Aisle::GetPull() const {
  for (const Ref<Draggable>& thing : Scene::FindComponents<Draggable>()) {
    if (!thing->IsHeld()) continue;
    const float x = thing->GetTransform()->GetPosition().x - GetPlace();
    if (std::abs(x) > AisleEdge) return Sign(x) * InverseLerp(AisleEdge, AisleEdge + AisleEdgeWidth, std::abs(x));
  }
  return 0;
}

REGISTER(Aisle, &Aisle::TurnPages)

}  // namespace Corvane::Showroom
