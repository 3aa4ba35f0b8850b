#include "game/screens/worldmap/WorldMapComponent.h"

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Random.h"
#include "engine/scene/Template.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/audio/MapAmbienceComponent.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/CameraSplineFollower.h"
#include "game/Gameplay/camera/FollowCameraComponent.h"
#include "game/Gameplay/characters/animation/StateHelperBehaviour.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/assets/AssetLoader.h"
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
  SyncFollowersWithCamera();
}

void WorldMapComponent::SyncFollowersWithCamera() {
  for (Ref<FollowCameraComponent> layer : GetProp()->FindTags<FollowCameraComponent>()) layer->SyncWithCamera();
  _sunMoonCameraFollower->ForceSync();
}

void WorldMapComponent::StopParallaxForZoom(Ref<BuildingComponent> building) {
  if (building->IsBeingUnwrapped() || building->GetShowGiftBuilding()) return;
  if (building->GetBuildingType() != BuildingComponent::BuildingType::Scene) return;

  for (Ref<FollowCameraComponent> layer : GetProp()->FindTags<FollowCameraComponent>()) layer->SetEnabled(false);
}

void WorldMapComponent::PlayFtueAnimation() { _ftueLoopTimeline->GetPlayer()->PlayFromStart(); }

void WorldMapComponent::PlayWelcomeCharacterAnimation(Shared<AssetLoader> assetLoader) {
  constexpr int greetings = 3;
  const Ref<SceneObject> zib =
      Instantiate(assetLoader->Load<Template>(_welcomeCharacterAssetReference), GetTransform());
  _zibFollowCameraComponent = zib->GetComponent<FollowCameraComponent>();
  _zibFollowCameraComponent->JoinProp(GetProp());

  const Ref<Animator> animator = zib->GetComponentInChildren<Animator>();
  animator->Play(AnimatorHash("Action" + std::to_string(Random::RangeInt(1, greetings + 1))));
  const auto leave = [this, zib, assetLoader](auto...) {
    if (!_zibFollowCameraComponent) return;
    std::exchange(_zibFollowCameraComponent, nullptr)->LeaveProp();
    Destroy(zib);
    assetLoader->Unload(_welcomeCharacterAssetReference);
  };
  for (const Shared<StateHelperBehaviour> helper : animator->GetBehaviours<StateHelperBehaviour>())
    helper->StateExit.Add(this, leave).Keep();
}

REGISTER(WorldMapComponent)

}  // namespace Corvane::World
