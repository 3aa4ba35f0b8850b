#include "game/places/harbour/FishStimulus.h"

#include "engine/core/Clock.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/drops/RaycastTarget.h"

namespace Corvane::World {

void FishStimulus::Set(Ref<PropComponent> source, Vector2 position, Vector2 size, Shape shape, float duration) {
  _creationTime = Clock::GetTime();
  _duration = duration;
  _source = source;
  _position = position;
  _size = size;
  _shape = std::move(shape);
}

void FishStimulus::SetPoint(Vector2 position, float duration, float radius) {
  Set(nullptr, position, {}, {{position}, radius}, duration);
}

void FishStimulus::SetStripe(Vector2 position, float duration, Vector2 size) {
  Set(nullptr, position, size, Shape::MakeBox(position, size), duration);
}

void FishStimulus::SetProp(Ref<PropComponent> source, float duration) {
  std::optional<Bounds> bounds;
  for (Ref<RaycastTarget> target : source->GetTags().GetRaycastTargets()) {
    const Bounds area = target->GetCollider()->GetBounds();
    if (bounds) bounds->Encapsulate(area);
    if (!bounds) bounds = area;
  }
  const Bounds area = bounds.value_or(Bounds(source->GetTransform()->GetPosition(), {}));
  Set(source, area.Center, area.GetSize(), Shape::MakeBox(area.Center, area.GetSize()), duration);
}

void FishStimulus::ClearProp(Ref<PropComponent> source) {
  if (_source == source) *this = {};
}

void FishStimulus::ClearIfExpired() {
  if (IsValid() && Clock::GetTime() >= *_creationTime + _duration) *this = {};
}

}  // namespace Corvane::World
