#include "game/screens/worldmap/WorldMapComponent.h"

#include "engine/graphics/Camera.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/audio/MapAmbienceComponent.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/CameraSplineFollower.h"
#include "game/Gameplay/camera/FollowCameraComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/screens/worldmap/BuildingComponent.h"

namespace Corvane::World {

void WorldMapComponent::OnInit(Shared<SavedProp>) {
  if (_buildings.IsEmpty()) _buildings = GetComponentsInChildren<BuildingComponent>(Inactive::Include);

  const Shared<GameplaySession> session = GetGameplaySession();
  _cameraDragComponent->Initialize(session, session->GetWorldCamera());
  UntilDespawn(GetGameEventBus()->OnBuildingClick.Add(this, &WorldMapComponent::StopParallaxForZoom));
}

Ref<BuildingComponent> WorldMapComponent::GetBuildingForMap(const Text& mapId) const {
  for (Ref<BuildingComponent> building : _buildings) {
    if (building->GetMap() && building->GetMap()->GetId() == mapId) return building;
  }
  return nullptr;
}

void WorldMapComponent::CameraStartPositionSetup(std::optional<float> savedX) {
  const float halfWidth = GetGameplaySession()->GetWorldCamera()->GetViewSize().x / 2;
  _cameraDragComponent->ScrollTo(savedX.value_or(_startingCameraRightEdge->GetPosition().x - halfWidth));

  for (Ref<FollowCameraComponent> layer : GetProp()->FindTags<FollowCameraComponent>()) layer->SyncWithCamera();
  _sunMoonCameraFollower->ForceSync();
}

void WorldMapComponent::StopParallaxForZoom(Ref<BuildingComponent> building) {
  if (building->IsBeingUnwrapped() || building->GetShowGiftBuilding()) return;
  if (building->GetBuildingType() != BuildingComponent::BuildingType::Scene) return;

  for (Ref<FollowCameraComponent> layer : GetProp()->FindTags<FollowCameraComponent>()) layer->SetEnabled(false);
}

void WorldMapComponent::PlayFtueAnimation() { _ftueLoopTimeline->GetPlayer()->PlayFromStart(); }

REGISTER(WorldMapComponent)

}  // namespace Corvane::World
