#include "game/Gameplay/rides/SlideComponent.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/landing/Sight.h"
#include "game/Gameplay/rendering/PropSorter.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/util/VectorExtensions.h"

namespace Corvane::World {

void SlideMovement::Update(float deltaTime) {
  if (HasCompleted()) return;

  const bool isOnLine = _state == State::MovingToToPosition;
  const Vector3 goal = isOnLine ? _toPosition : _positionOnLine;
  _speed += _acceleration * deltaTime;
  const Vector3 position = MoveTowards(_prop->GetTransform()->GetPosition(), goal, _speed * deltaTime);
  _prop->GetTransform()->SetPosition(position);
  if (position != goal) return;  // not the transform's answer, which is rounded on its way through the parents

  _state = isOnLine ? State::Completed : State::MovingToToPosition;
  _speed = 0;
}

void SlideComponent::OnInit(Shared<SavedProp>) {
  _slideSurface->SetCustomSortingOrderComparison(
      std::bind_front(&SlideComponent::CustomCompositePropSort, Ref<SlideComponent>(this)));
  UntilDespawn(_slideSurface->OnChildLanded.Add(this, &SlideComponent::StartSlideMovement));
  UntilDespawn(_slideSurface->OnChildRemoved.Add(this, &SlideComponent::RemoveSlideMovement));
}

void SlideComponent::StartSlideMovement(Ref<PropComponent> prop) {
  if (prop->GetParentSurface() != _slideSurface) return;  // whoever heard of the landing first has taken it away

  const Vector3 goal = ChoosePlaceToStop(prop);
  const Vector3 positionOnLine = VectorExtensions::GetClosestPointOnLine(
      prop->GetAttachPoint()->GetTransform()->GetPosition(), _fromPoint->GetPosition(), goal);
  AddSlideMovement(MakeShared<SlideMovement>(prop, positionOnLine, goal, _acceleration), prop);
}

Vector3 SlideComponent::ChoosePlaceToStop(Ref<PropComponent> prop) const {
  const Vector3 foot = _toPoint->GetPosition();
  const Vector3 way = _fromPoint->GetPosition() - foot;
  for (float up = 0; _apart > 0 && up < length(way); up += _apart) {
    const Vector3 place = foot + normalize(way) * up;
    if (!IsTaken(place, prop)) return place;
  }
  return foot;
}

bool SlideComponent::IsTaken(Vector3 place, Ref<PropComponent> byOthersThan) const {
  for (Ref<PropComponent> prop : _slideSurface->GetChildren()) {
    const auto movement = _propToMovement.TryGet(prop);
    const Vector3 stop = movement ? (*movement)->GetToPosition() : prop->GetTransform()->GetPosition();
    if (prop != byOthersThan && distance(stop, place) < _apart / 2) return true;
  }
  return false;
}

void SlideComponent::AddSlideMovement(Shared<SlideMovement> movement, Ref<PropComponent> prop) {
  if (_propToMovement.ContainsKey(prop)) return;
  _propToMovement.Set(prop, movement);
  _movements.Add(movement);
}

void SlideComponent::RemoveSlideMovement(Ref<PropComponent> prop) {
  if (const auto movement = _propToMovement.TryGet(prop)) _movements.Remove(*movement);
  _propToMovement.Remove(prop);
}

void SlideComponent::Update() {
  if (_movements.IsEmpty()) return;

  for (Shared<SlideMovement> movement : _movements.Backwards()) {
    movement->Update(Clock::GetDeltaTime());
    if (!movement->HasCompleted()) continue;

    const Ref<PropComponent> prop = movement->GetProp();
    prop->GetMovableComponent()->UpdateLastPositionChangeTime();
    RemoveSlideMovement(prop);
    // The slide may be full, or somebody may stand before its foot.
    constexpr float enough = 0.25f;
    if (IsTaken(prop->GetTransform()->GetPosition(), prop) || Sight(GetGameplaySession()).IsLost(prop, enough))
      FallStraightDown(
          prop, [this](Ref<PropComponent> below) { return below != GetProp(); }, Mover::Game);
  }
  GetGameplaySession()->RequestSortingOrderUpdate();
}

int SlideComponent::CustomCompositePropSort(Ref<PropComponent> first, Ref<PropComponent> second) const {
  const int order = SortByDistanceToFinishLineDescending(first, second);
  return order != 0 ? order : PropSorter::SortByLastPositionChangeDescending(first, second);
}

int SlideComponent::SortByDistanceToFinishLineDescending(Ref<PropComponent> first, Ref<PropComponent> second) const {
  constexpr float sameDistance = 0.01f;
  const float difference = GetDistanceToFinishLine(second) - GetDistanceToFinishLine(first);
  return (difference > sameDistance) - (difference < -sameDistance);
}

float SlideComponent::GetDistanceToFinishLine(Ref<PropComponent> prop) const {
  return distance(_toPoint->GetPosition(), prop->GetTransform()->GetPosition());
}

REGISTER(SlideComponent)

}  // namespace Corvane::World
