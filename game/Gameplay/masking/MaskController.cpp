/*
 * Hands itself to the masked behaviours of what rests in its containers, and withdraws when a
 * child leaves or the controller is disabled. Container events drive this, and the activation
 * decides whether adding or landing counts. Each such step works out anew whether the masks are
 * needed, and listeners hear of it only when the answer changes. Apart from that, the masks'
 * drawing orders follow the prop or a renderer, at each late update and after the prop's orders
 * are set.
 */
#include "game/Gameplay/masking/MaskController.h"

#include "engine/graphics/SortingGroup.h"
#include "engine/graphics/SpriteMask.h"
#include "game/Gameplay/masking/MaskedBehaviour.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void MaskController::Enabled() {
  // Children that are there already raise no event, so they are taken over here.
  ControlAll(this);
  for (const Ref<PropParent>& container : _propContainers) {
    _containerEvents.push_back(container->OnChildAdded.Add(this, [this](Ref<PropComponent> child) {
      // Restored children never land.
      if (_activation != MaskActivation::MaskOnLand || !GetProp()->HasLoadedChildren()) Control(child, this);
    }));
    _containerEvents.push_back(container->OnChildLanded.Add(this, [this](Ref<PropComponent> child) {
      // In the other modes the child was taken over when it was added.
      if (_activation == MaskActivation::MaskOnLand) Control(child, this);
    }));
    _containerEvents.push_back(
        container->OnChildRemoved.Add(this, [this](Ref<PropComponent> child) { Control(child, nullptr); }));
  }
}

void MaskController::Disabled() {
  _containerEvents.clear();
  ControlAll(nullptr);
}

void MaskController::OnInit(Shared<SavedProp>) {
  // The orders may be handed out after this tag's late update.
  UntilDespawn(
      GetProp()->GetOrderableComponent()->OnAfterSortOrderSet.Add(this, &MaskController::UpdateSortingGroupsOrder));
}

void MaskController::ControlAll(Ref<MaskController> controller) {
  for (const Ref<MaskedBehaviour>& fixed : _fixedMaskedBehaviours) {
    if (fixed) fixed->SetMaskController(controller);
  }
  // The state is settled before the children are handed over, so they read the new value at once.
  // The fixed behaviours above, attached earlier, hear of a change through OnMaskingChange.
  UpdateMaskEnabledState(controller != nullptr);
  for (const Ref<PropParent>& container : _propContainers) {
    if (!container) continue;
    for (const Ref<PropComponent>& child : container->GetChildren()) {
      if (child && child->GetMaskedBehaviour()) child->GetMaskedBehaviour()->SetMaskController(controller);
    }
  }
}

void MaskController::Control(Ref<PropComponent> child, Ref<MaskController> controller) {
  if (const Ref<MaskedBehaviour> masked = child->GetMaskedBehaviour()) masked->SetMaskController(controller);
  // True even when a child is let go, for the controller itself stays on. Whether the masks do too
  // depends on what the containers still hold.
  UpdateMaskEnabledState(/*isSwitchedOn=*/true);
}

void MaskController::UpdateMaskEnabledState(bool isSwitchedOn) {
  bool isNeeded = _activation == MaskActivation::AlwaysMask;
  for (const Ref<PropParent>& container : _propContainers) isNeeded |= container && !container->GetChildren().IsEmpty();

  const bool isMasking = isSwitchedOn && isNeeded;
  for (const Ref<SpriteMask>& mask : _masks) {
    if (mask) mask->SetEnabled(isMasking);
  }
  // The new value is stored before the event, because listeners read IsMasking in their handlers.
  // A second child beside a first changes nothing and raises nothing.
  if (std::exchange(_isMasking, isMasking) != isMasking) OnMaskingChange.Raise();
}

void MaskController::UpdateSortingGroupsOrder() {
  if (!GetProp() || _sortingGroupOrdering == SortingGroupOrdering::Fixed) return;

  const Ref<OrderableComponent> orderable = GetProp()->GetOrderableComponent();
  const int followed = _sortingGroupOrdering == SortingGroupOrdering::Prop ? orderable->GetLowestSortingOrder()
                                                                           : _rendererToFollow->GetSortingOrder();
  // A lowest order of 40 and an offset of 1 put the groups at 41.
  for (const Ref<SortingGroup>& group : _maskSortingGroups) group->SetSortingOrder(followed + _sortingOffset);
  const int last = FindLastOrderToCut();
  for (const Ref<SpriteMask>& mask : _masks) mask->SetFrontSortingOrder(last);
}

int MaskController::FindLastOrderToCut() const {
  if (!_fixedMaskedBehaviours.IsEmpty()) return GetProp()->GetOrderableComponent()->GetLastSortingOrder();
  // Children whose last orders are 52 and 47 give 52. With empty containers INT_MIN remains, which
  // lies below any other order.
  int last = INT_MIN;
  for (const Ref<PropParent>& container : _propContainers) {
    if (!container) continue;
    for (const Ref<PropComponent>& child : container->GetChildren())
      last = std::max(last, child->GetOrderableComponent()->GetLastSortingOrder());
  }
  return last;
}

void SpriteMaskSortOrderComponent::LateUpdate() {
  if (!_followRendererBack || !_followRendererFront) return;
  // With the back renderer at 10 and the front one at 14, the mask gets 9 and 15.
  _targetMask->SetSortingOrder(_followRendererBack->GetSortingOrder() - 1);
  _targetMask->SetFrontSortingOrder(_followRendererFront->GetSortingOrder() + 1);
}

REGISTER(MaskController)
REGISTER(SpriteMaskSortOrderComponent)

}  // namespace Corvane::World
