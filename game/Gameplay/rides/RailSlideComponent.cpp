#include "game/Gameplay/rides/RailSlideComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

void RailSlideComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(_snapLine->OnChildLanded.Add(this, &RailSlideComponent::OnChildLanded));
  UntilDespawn(_snapLine->OnChildRemoved.Add(this, &RailSlideComponent::RemoveProp));
  SetEnabled(false);
}

void RailSlideComponent::OnChildLanded(Ref<PropComponent> child) {
  constexpr int movesPerLanding = 2;
  if (!IsFreeToSlide(child) || child->GetParentSurface() != _snapLine) return;

  RemoveProp(child);
  _slidingProps.push_back(PlanMove(child, child->GetTransform()->GetLocalPosition(), movesPerLanding));
  SetEnabled(true);
}

void RailSlideComponent::RemoveProp(Ref<PropComponent> prop) {
  std::erase_if(_slidingProps, [&](const SlidingProp& sliding) { return sliding.Prop == prop; });
  if (_slidingProps.empty()) SetEnabled(false);
}

RailSlideComponent::SlidingProp RailSlideComponent::PlanMove(Ref<PropComponent> prop, Vector3 start,
                                                             int movesRemaining) const {
  const Vector3 target = GetRandomTarget(start);
  const float duration = distance(start, target) / Random::Range(_speedRange.x, _speedRange.y);
  return {prop, start, target, duration > 0.001f ? duration : 0.1f, 0, movesRemaining};
}

Vector3 RailSlideComponent::GetRandomTarget(Vector3 currentLocalPos) const {
  const Vector2 direction = Rotated({1, 0}, _snapLine->GetLineRotation());
  constexpr float apart = 1.1f;
  const float start = dot(Vector2(currentLocalPos), direction);
  float left = -_snapLine->GetLineLength() / 2, right = -left;
  for (const Ref<PropComponent>& other : _snapLine->GetChildren()) {
    const float place = dot(Vector2(other->GetTransform()->GetLocalPosition()), direction);
    if (place < start) left = std::max(left, std::min(place + apart, start));
    if (place > start) right = std::min(right, std::max(place - apart, start));
  }
  return {direction * Clamp(start + Random::Range(-_slideRange, _slideRange), left, right), currentLocalPos.z};
}

void RailSlideComponent::Update() {
  if (_slidingProps.empty()) return SetEnabled(false);

  for (size_t i = _slidingProps.size(); i-- > 0;) {
    if (!Advance(_slidingProps[i])) _slidingProps.erase(_slidingProps.begin() + i);
  }
}

bool RailSlideComponent::Advance(SlidingProp& sliding) const {
  if (!IsFreeToSlide(sliding.Prop)) return false;

  sliding.TimeElapsed += Clock::GetDeltaTime();
  const float progress = Clamp01(sliding.TimeElapsed / sliding.Duration);
  sliding.Prop->GetTransform()->SetLocalPosition(
      LerpUnclamped(sliding.StartLocalPos, sliding.TargetLocalPos, _movementCurve.Evaluate(progress)));
  if (progress < 1) return true;
  if (sliding.MovesRemaining <= 1) return false;

  sliding = PlanMove(sliding.Prop, sliding.TargetLocalPos, sliding.MovesRemaining - 1);
  return true;
}

bool RailSlideComponent::IsFreeToSlide(Ref<PropComponent> prop) {
  return prop && !(prop->GetMovableComponent() && prop->GetMovableComponent()->IsDragActive());
}

REGISTER(RailSlideComponent)

}  // namespace Corvane::World
