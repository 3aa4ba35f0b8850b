#pragma once

#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/screens/worldmap/BuildingComponent.h"
#include "game/screens/worldmap/WorldMapComponent.h"
#include "game/screens/worldmap/WorldMapState.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"

namespace Testing {

/// The real game on its world map, from where a test goes into the real places.
class Town : public TestGame {
 public:
  static constexpr const char* Home = "HouseBackground";
  static constexpr const char* Salon = "Scene-HairSalon-Background";

  explicit Town(Setup setup = {}) : TestGame(std::move(setup)) { ShowFirstScreen(); }

  // Each is none while the Base layer shows the other.
  Ref<WorldMapState> GetWorldMap() const { return BaseState::Of(GetMachine()->GetLayerState(0)).As<WorldMapState>(); }
  Ref<GameplayState> GetLocation() const { return BaseState::Of(GetMachine()->GetLayerState(0)).As<GameplayState>(); }

  Shared<GameplaySession> GetSession() const {
    return GetLocation() ? GetLocation()->GetGameplaySession() : GetWorldMap()->GetGameplaySession();
  }
  Ref<Camera> GetCamera() const { return GetSession()->GetWorldCamera(); }
  float GetCameraX() const { return GetCamera()->GetTransform()->GetPosition().x; }
  Ref<BuildingComponent> GetBuilding(const Text& mapId) const {
    return GetWorldMap()->GetWorldMapComponent()->GetBuildingForMap(mapId);
  }

  /// Without a tap on its building.
  void Enter(const Text& mapId) {
    GetFront()->QueueStateChange(SceneSM::Base::GameplayState, MakeShared<GameplayStateData>(GetEntry(mapId)));
    Settle();
  }
  void Leave() {
    GetLocation()->ExitScene();
    Settle();
  }

  /// Puts a finger on a point of the world, and answers its id.
  int Press(Vector2 worldPoint) const {
    const int finger = InputFeed::PressFinger(GetCamera()->WorldToScreenPoint(worldPoint));
    Step();
    return finger;
  }
  static void Lift(int finger) {
    InputFeed::LiftFinger(finger);
    Step();
  }
};

}  // namespace Testing
