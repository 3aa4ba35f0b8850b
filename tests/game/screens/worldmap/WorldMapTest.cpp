/*
 * Plays on the world map with simulated fingers and checks what its buildings show, when a tap
 * enters one, and how the camera moves. Most tests press at a building's door, lift, and then ask
 * the map whether it is on its way out. What a building shows is read as one string of picture
 * names, so a state can be compared in a single check. The last tests go through the whole catalog
 * for unreachable places and open a dialog over a newcomer's map.
 */
#include <set>

#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/FollowCameraComponent.h"
#include "game/Gameplay/doors/InterSceneTransporterComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/assets/AssetLoader.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Templates.h"
#include "tests/support/Town.h"

namespace WorldMapTest {

using namespace Testing;

// The point in the world at which the tests press a building, taken from the locator of its zoom.
Vector2 DoorOf(Ref<BuildingComponent> building) { return building->GetZoomInLocator()->GetPosition(); }

/// The names of a building's pictures that are on.
std::string Shown(Ref<BuildingComponent> building) {
  std::string names;
  // The order of this list is the order in the result, and each name is followed by a space, so an
  // open building gives "Picture Free ". A picture under a parent that is off doesn't count.
  for (const char* name : {"Picture", "Gift", "Site", "EmptyPlot", "Lock", "Dot", "New", "Free"}) {
    if (building->GetTransform()->FindDeep(name)->GetOwner()->IsActiveInHierarchy()) names += std::string(name) + " ";
  }
  return names;
}

// A town whose home can be entered at once. The wait has to outlast the three seconds after
// unwrapping in which a tap doesn't enter.
struct UnwrappedTown : Town {
  UnwrappedTown() {
    GetBuilding(Home)->UnwrapBuilding();
    Wait(3.2);
  }
};

TEST("a present is unwrapped by the first tap and for good, and entered by one that comes three seconds later") {
  Town town;
  const Ref<BuildingComponent> home = town.GetBuilding(Town::Home);
  CHECK(Shown(home) == "Gift ");

  town.Lift(town.Press(DoorOf(home)));
  // The second tap comes 2.8 seconds after the first and must do nothing; the further 0.2 below
  // complete the three seconds.
  Wait(2.8);
  town.Lift(town.Press(DoorOf(home)));
  CHECK(Shown(home) == "Picture Free ");
  CHECK(!town.GetWorldMap()->IsInTransitionOut());

  Wait(0.2);
  town.Lift(town.Press(DoorOf(home)));
  town.Settle();
  CHECK(town.GetSession()->GetMapID() == Town::Home);

  // The unwrapping has to survive in the saved data, while the salon, which nobody tapped, is
  // still a present.
  town.Restart();
  town.ShowFirstScreen();
  CHECK(Shown(town.GetBuilding(Town::Home)) == "Picture Free ");
  CHECK(Shown(town.GetBuilding(Town::Salon)) == "Gift ");
}

TEST("a building that is held too long or dragged over springs back, and is not entered") {
  UnwrappedTown town;
  const Ref<BuildingComponent> home = town.GetBuilding(Town::Home);
  // The press shrinks a child object and not the building itself, so that child is measured.
  const auto scale = [&] { return home->GetTransform()->Find("Press")->GetLocalScale().x; };
  const int finger = town.Press(DoorOf(home));
  Wait(0.3);
  CHECK(scale() < 0.96f);

  // Together with the 0.3 seconds above, the finger has been down for 2.1 seconds when it is
  // lifted.
  SUBCASE("held") { Wait(1.8); }
  SUBCASE("dragged") {
    // Moves the finger by 40 in screen coordinates; the step lets the game see the move before the
    // finger is lifted.
    InputFeed::MoveFinger(finger, town.GetCamera()->WorldToScreenPoint(DoorOf(home)) + Vector2(40, 0));
    Step();
  }
  town.Lift(finger);
  Wait(0.3);
  CHECK(scale() == doctest::Approx(1).epsilon(0.002));
  CHECK(!town.GetWorldMap()->IsInTransitionOut());
}

TEST("a finger that rests on a building while a dialog opens doesn't tap it") {
  UnwrappedTown town;
  const auto layers = town.GetWorldMap()->GetWorldMapComponent()->GetProp()->FindTags<FollowCameraComponent>();
  // Without any layer the loop at the end would check nothing and pass.
  REQUIRE(!layers.IsEmpty());
  // This finger is never lifted, so it is still down while the dialog opens.
  town.Press(DoorOf(town.GetBuilding(Town::Home)));
  town.Tap("Settings");
  town.Settle();
  CHECK(town.GetFrontName() == "ParentalGateState");
  for (const Ref<FollowCameraComponent> layer : layers) CHECK(layer->IsEnabled());
}

TEST("a building shows its state, and only one that is there can be entered") {
  struct Row {
    BuildingStatus Status;
    const char* Shown;
    bool IsEntered;
  };
  // The rows also tell which flag wins: the dot is shown instead of the new badge, a gradual
  // release hides the picture and the dot behind the site, and a lock by progression on top of it
  // leaves an empty plot. A building without any flag shows its lock, yet can be entered.
  for (const Row& row :
       {Row{{.IsAvailable = true, .ShowNotificationBadge = true, .ShowNewBadge = true}, "Picture Dot Free ", true},
        Row{{.IsRented = true}, "Picture Free ", true}, Row{{}, "Picture Lock Free ", true},
        Row{{.ShowNotificationBadge = true, .IsLockedByGradualRelease = true}, "Site ", false},
        Row{{.IsLockedByGradualRelease = true, .IsLockedByProgression = true}, "EmptyPlot ", false}}) {
    // Each row is a subcase of its own and so gets a fresh town. The expected text serves as its
    // name and must therefore differ from row to row.
    DOCTEST_SUBCASE(row.Shown) {
      UnwrappedTown town;
      const Ref<BuildingComponent> home = town.GetBuilding(Town::Home);
      home->SetBuildingLocked(row.Status);
      CHECK(Shown(home) == row.Shown);
      town.Lift(town.Press(DoorOf(home)));
      CHECK(town.GetWorldMap()->IsInTransitionOut() == row.IsEntered);
    }
  }
}

TEST("a building that waits for its reveal is an empty plot until then") {
  UnwrappedTown town;
  Current::UserData()->ProgressionData->NewUnlockedMapsToAnimate.Set(Town::Home, true);
  // Setting the mark changes only the data; the buildings take it up in this refresh.
  town.GetWorldMap()->RefreshBuildingsLockedStatus();
  const Ref<BuildingComponent> home = town.GetBuilding(Town::Home);
  CHECK(Shown(home) == "EmptyPlot ");

  home->PlayBecomeAvailableTimeline();
  Wait(1);
  CHECK(Shown(home) == "Picture Free ");
}

TEST("the camera dives into a building, and comes out of it to where it was") {
  UnwrappedTown town;
  // Moves the map away from where it starts, so that coming back to exactly 20 proves that the
  // place was remembered.
  town.GetWorldMap()->GetWorldMapComponent()->GetCameraDragComponent()->ScrollTo(20);
  const Vector2 door = DoorOf(town.GetBuilding(Town::Home));
  town.Lift(town.Press(door));
  // At this moment of the dive the view is half as high as on the map, 2.4 against 4.8, and
  // centred on the door.
  Wait(0.6);
  CHECK(town.GetCamera()->GetOrthographicSize() == doctest::Approx(2.4).epsilon(0.02));
  CHECK(town.GetCameraX() == doctest::Approx(door.x).epsilon(0.01));

  town.Settle();
  town.GetLocation()->ExitScene();
  while (!town.GetWorldMap()) Step();
  // The way back begins at the door and only then glides to the old place, so this check must come
  // before settling.
  Step(2);
  CHECK(town.GetCameraX() == doctest::Approx(door.x).epsilon(0.01));
  town.Settle();
  CHECK(town.GetCameraX() == 20);
  CHECK(town.GetCamera()->GetOrthographicSize() == doctest::Approx(4.8));
}

TEST("a building tells each time that it comes into view") {
  Town town;
  int seen = 0;
  const Connection listening = town.GetSession()->GetGameEventBus()->OnBuildingBecameVisible.Add(
      [&](const Text& name, bool) { seen += name == Town::Salon; });
  // Scrolls, lets one frame pass, and returns the count while setting it to zero, so that each
  // call reports its own move alone.
  const auto countWhenAt = [&](float x) {
    town.GetWorldMap()->GetWorldMapComponent()->GetCameraDragComponent()->ScrollTo(x);
    Step();
    return std::exchange(seen, 0);
  };
  const float x = town.GetBuilding(Town::Salon)->GetTransform()->GetPosition().x;
  // The result is dropped: this call takes the salon out of view and clears what was counted
  // before.
  countWhenAt(x + 20);
  CHECK(countWhenAt(x) == 1);
  // A small move within the view is no new appearance, and neither is leaving it.
  CHECK(countWhenAt(x + 0.1f) == 0);
  CHECK(countWhenAt(x + 20) == 0);
  CHECK(countWhenAt(x) == 1);
}

TEST("a building that is still to come shakes at a tap, and leads nowhere") {
  using enum BuildingComponent::BuildingType;
  UnwrappedTown town;
  const Ref<BuildingComponent> home = town.GetBuilding(Town::Home);
  SUBCASE("a place with its date") { home->SetBuildingLocked({.IsLockedByGradualRelease = true}); }
  SUBCASE("a plot for a place that isn't made yet") {
    // Writes the building's authored field directly, so this case rests on the type and not on a
    // status as the one above.
    FieldOf<BuildingComponent::BuildingType>(*home, "buildingType") = ComingSoon;
  }
  const auto shaking = home->GetTransform()->Find("Timelines/ComingSoon")->GetComponent<TimelineDirector>();
  town.Lift(town.Press(DoorOf(home)));
  CHECK(shaking->GetPlayer()->GetState() == GraphPlaybackState::Playing);
  CHECK(!town.GetWorldMap()->IsInTransitionOut());
}

TEST("every place that ships has its building on the map, or else a door leads to it") {
  Town town;
  // Both sets are filled over the whole catalog before they are compared, since the door to a
  // place may belong to one that is loaded later.
  std::set<std::string> hidden, behindDoors;
  for (const Ref<PropCatalogEntry> place : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
    // Entries that aren't roots have no building to look for, and the map doesn't stand on itself.
    if (!place->IsRoot() || place->GetId() == "WorldMap") continue;
    const auto root = town.GetSession()->GetAssetLoader()->Load<SceneObject>(place->GetPrefabReference());
    // Doors that are switched off in the prefab count too.
    for (const auto door : root->GetComponentsInChildren<InterSceneTransporterComponent>(Inactive::Include)) {
      behindDoors.insert(*door->GetDestinationMap()->GetId());
    }
    // The shops of the lane share the picture of its building.
    const bool isShop = root->GetComponent<MapComponent>()->GetContextualShopOriginScene() != nullptr;
    // A place without a picture of its own, or a shop of the lane, needs a door; any other needs a
    // building.
    if (!place->GetBuildingSpriteReference().RuntimeKeyIsValid() || isShop) {
      hidden.insert(*place->GetId());
    } else {
      CHECK_MESSAGE(town.GetBuilding(place->GetId()), place->GetId());
    }
  }
  for (const std::string& place : hidden) CHECK_MESSAGE(behindDoors.contains(place), place);
}

TEST("a link's dialog opens over the map at once, and the map's tutorial waits for it") {
  TestGame game({.IsNewcomer = true});
  game.Replace(SceneSM::Dialog::IapShopState,
               Build(R"({ "components": [{ "is": "BlankState" }] })")->GetComponent<BaseState>());
  // The state data names the dialog that the map has to open on arrival.
  game.Show(SceneSM::Base::WorldMapState,
            MakeShared<WorldMapStateData>(nullptr, SceneSM::Dialog::IapShopState, nullptr));
  CHECK(game.GetFrontName() == "IapShopState");
  CHECK(!game->GetFtueManager()->IsWorldMapTutorialComplete());

  game.GetFront()->CloseDialog();
  game.Settle();
  // Once the dialog is closed and things have settled, the map is in front and takes touches.
  CHECK(game.GetFront().As<WorldMapState>()->GetGameplaySession()->GetTouchManager()->IsEnabled());
}

}  // namespace WorldMapTest
