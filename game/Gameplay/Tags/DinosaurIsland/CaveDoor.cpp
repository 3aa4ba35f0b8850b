#include "game/Gameplay/Tags/Children/DropOffHandler.h"
#include "game/Gameplay/Tags/Conditions/InteractionCondition.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// Sets what the children of a surface carry down at the map's drop-off points, as when a door shuts on a rider.
class DropOffSubchildrenComponent : public PropTag {
 public:
  void DropOffSubchildren() {
    for (Ref<PropComponent> child : _root->GetChildren().Clone()) {
      for (Ref<PropComponent> carried : child->GetChildren().Backwards()) {
        if (!Passes(_dropOffCondition, GetProp(), carried)) continue;
        DropOffHandler::OfMap(*GetGameplaySession())
            ->DropOffOnNearestSnapPoint(carried, GetProp()->GetTransform()->GetPosition(), _respectMaxChildCount,
                                        /*animate=*/true);
      }
    }
  }

 protected:
  void Created() override {
    if (!_root) _root = GetComponentsInChildren<PropParent>(Inactive::Include).First();
  }

 private:
  Shared<PropInteractionCondition> _dropOffCondition;
  bool _respectMaxChildCount = false;
  Ref<PropParent> _root;  // left out: the first at or below its object

  FIELDS(PropTag, _dropOffCondition, _respectMaxChildCount, _root)
};

/// On a map's prop: keeps what leans on the cave's door in front of it when that rolls aside.
class DinoScenePropComponent : public PropTag {
 public:
  void SetCaveDoorRenderersForOpenState(bool open) {
    const RenderFollowTarget target = open ? RenderFollowTarget::FrontFace : RenderFollowTarget::BackFace;
    for (const auto& order : _caveDoorRendererSortOrderComponents) order->SetFollowTarget(target);
    for (const auto& surface : _propParentsOnCaveDoor) surface->SetRenderFollowTarget(target);
    GetGameplaySession()->RequestSortingOrderUpdate();
  }

 private:
  List<Ref<RelativeRendererSortOrderComponent>> _caveDoorRendererSortOrderComponents;
  List<Ref<PropParent>> _propParentsOnCaveDoor;

  FIELDS(PropTag, _caveDoorRendererSortOrderComponents, _propParentsOnCaveDoor)
};

REGISTER(DropOffSubchildrenComponent, &DropOffSubchildrenComponent::DropOffSubchildren)
REGISTER(DinoScenePropComponent, &DinoScenePropComponent::SetCaveDoorRenderersForOpenState)

}  // namespace Corvane::World
