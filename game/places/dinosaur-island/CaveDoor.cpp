#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

/// On the cave: keeps what leans on its door in front of it when that rolls aside.
class DinoScenePropComponent : public PropTag {
 public:
  void SetCaveDoorRenderersForOpenState(bool open) {
    const RenderFollowTarget target = open ? RenderFollowTarget::FrontFace : RenderFollowTarget::BackFace;
    for (const auto& order : _caveDoorRendererSortOrderComponents) order->SetFollowTarget(target);
    for (const auto& surface : _propParentsOnCaveDoor) surface->SetRenderFollowTarget(target);
    GetGameplaySession()->RequestSortingOrderUpdate();
  }

 protected:
  /// The door is found as it was left, and doesn't roll there first.
  void OnPropLoaded() override {
    for (const Ref<TimelineDirector>& rolling : _rolling) {
      const Shared<ITimelineDirector> player = rolling->GetPlayer();
      if (player->GetState() != GraphPlaybackState::Playing) continue;
      player->Evaluate(0);  // a play's first step shows its beginning, however long it is
      player->Evaluate(static_cast<float>(player->GetDuration()));
    }
  }

 private:
  List<Ref<RelativeRendererSortOrderComponent>> _caveDoorRendererSortOrderComponents;
  List<Ref<PropParent>> _propParentsOnCaveDoor;
  List<Ref<TimelineDirector>> _rolling;

  FIELDS(PropTag, _caveDoorRendererSortOrderComponents, _propParentsOnCaveDoor, _rolling)
};

REGISTER(DinoScenePropComponent, &DinoScenePropComponent::SetCaveDoorRenderersForOpenState)

}  // namespace Corvane::World
