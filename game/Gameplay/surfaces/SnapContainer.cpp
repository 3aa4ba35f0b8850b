#include "game/Gameplay/surfaces/SnapContainer.h"

#include "engine/core/WhileAlive.h"
#include "engine/math/Random.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/drops/RaycastTarget.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/util/VectorExtensions.h"

namespace Corvane::World {

void SnapContainerBase::Enabled() {
  const List<Ref<RaycastTarget>> targets = GetComponents<RaycastTarget>();
  if (targets.IsEmpty())
    throw MissingComponentError(GetType().GetName() + " " + GetName() + " does not contain a RaycastTarget!");
  for (Ref<RaycastTarget> target : targets) {
    _dropConditions.push_back(
        target->AddDynamicCondition(WhileAlive(this, &SnapContainerBase::CanInvokeAnySnapPointCondition)));
  }
}

void SnapContainerBase::Disabled() { _dropConditions.clear(); }

void SnapContainerBase::OnPropInitialized(Shared<SavedProp>) {
  _followsPoints = true;
  for (Ref<SnapPoint> point : _snapPoints) Follow(point);
  if (_fits) UntilDespawn(GetGameEventBus()->OnMapInitCompleted.Add(this, &SnapContainerBase::LetMisfitsDown));
}

void SnapContainerBase::LetMisfitsDown() {
  const auto mayLandOn = [this](Ref<PropComponent> prop) { return prop != GetProp(); };
  for (Ref<PropComponent> child : GetChildren().Clone()) {
    if (!Passes(_fits, GetProp(), child)) child->GetGravityComponent()->FallToSurfaceFromPoint(false, mayLandOn);
  }
}

void SnapContainerBase::AddSnapPoint(Ref<SnapPoint> point) {
  _snapPoints.Add(point);
  if (_followsPoints) Follow(point);
}

void SnapContainerBase::Follow(Ref<SnapPoint> point) {
  point->SetBounceAnimationEnabled(GetBounceAnimationEnabled());
  UntilDespawn(point->OnChildAdded.Add(this, [this](Ref<PropComponent> child) {
    ListChild(child);
    InvokeOnChildAddedEvents(child);
  }));
  UntilDespawn(point->OnChildLanded.Add(this, &PropParent::InvokeOnChildLandedEvents));
  UntilDespawn(point->OnChildRemoved.Add(this, &PropParent::RemoveChild));
}

bool SnapContainerBase::Accepts(Ref<SnapPoint> point, Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const {
  return point->CheckCondition(thisProp, otherProp);
}

bool SnapContainerBase::CanInvokeAnySnapPointCondition(Ref<PropComponent> thisProp,
                                                       Ref<PropComponent> otherProp) const {
  if (!Passes(_fits, thisProp, otherProp)) return false;
  for (Ref<SnapPoint> point : _snapPoints) {
    if (Accepts(point, thisProp, otherProp)) return true;
  }
  return false;
}

FallTarget SnapContainerBase::GetPropParentWithFallPosition(Ref<PropComponent> childProp, Vector3 worldPosition) {
  const Ref<SnapPoint> point = ChooseSnapPoint(childProp, worldPosition);
  if (!point) throw ArgumentError("Unable to find snap point");
  return {point, point->GetFallPosition(worldPosition)};
}

// The nearest point

bool SnapContainer::Accepts(Ref<SnapPoint> point, Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const {
  if (!point->IsEnabled()) return false;
  if (point->CheckCondition(thisProp, otherProp)) return true;
  const Ref<SnapContainer> next = FindNextOfStack(point, otherProp);
  return next && next->CanInvokeAnySnapPointCondition(next->GetProp(), otherProp);
}

Ref<SnapContainer> SnapContainer::FindNextOfStack(Ref<SnapPoint> fullPoint, Ref<PropComponent> childProp) const {
  if (!_isOfStack || fullPoint->HasRoom()) return nullptr;
  const Ref<PropComponent> above = fullPoint->GetChildren().Last();
  const bool isLeaving = above == childProp || GetPropLifeTimeUtils()->IsVanishing(above);
  return isLeaving ? nullptr : above->GetTag<SnapContainer>();
}

Ref<SnapPoint> SnapContainer::GetClosestSnapPointForProp(Ref<PropComponent> childProp, Vector3 worldPosition) const {
  return VectorExtensions::GetClosestElementWithCondition(
      worldPosition, GetSnapPoints(), [&](Ref<SnapPoint> point) { return point->GetFallPosition(worldPosition); },
      [&](Ref<SnapPoint> point) { return Accepts(point, GetProp(), childProp); });
}

Ref<SnapPoint> SnapContainer::ChooseSnapPoint(Ref<PropComponent> childProp, Vector3 worldPosition) {
  const Ref<SnapPoint> point = GetClosestSnapPointForProp(childProp, worldPosition);
  const bool isFull = point && !point->CheckCondition(GetProp(), childProp);
  return isFull ? FindNextOfStack(point, childProp)->ChooseSnapPoint(childProp, worldPosition) : point;
}

void SnapContainer::Follow(Ref<SnapPoint> point) {
  SnapContainerBase::Follow(point);
  UntilDespawn(point->OnChildAddedWithoutFalling.Add(this, &PropParent::InvokeOnChildAddedWithoutFallingEvents));
}

// Any point

void RandomSnapContainer::RandomizeSnapPoints() {
  auto& points = _snapPoints.Items();
  const int count = _snapPoints.Count();
  for (int i = 0; i < count - 1; ++i) std::swap(points[i], points[Random::RangeInt(i, count)]);
}

Ref<SnapPoint> RandomSnapContainer::GetRandomSnapPointForProp(Ref<PropComponent> childProp) {
  RandomizeSnapPoints();
  for (Ref<SnapPoint> point : GetSnapPoints()) {
    if (Accepts(point, GetProp(), childProp)) return point;
  }
  return nullptr;
}

Ref<SnapPoint> RandomSnapContainer::ChooseSnapPoint(Ref<PropComponent> childProp, Vector3) {
  return GetRandomSnapPointForProp(childProp);
}

REGISTER(SnapContainerBase)
REGISTER(SnapContainer)
REGISTER(RandomSnapContainer)

}  // namespace Corvane::World
