#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// On the cave: keeps what leans on the cave's door in front of it when that rolls aside.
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

REGISTER(DinoScenePropComponent, &DinoScenePropComponent::SetCaveDoorRenderersForOpenState)

}  // namespace Corvane::World
