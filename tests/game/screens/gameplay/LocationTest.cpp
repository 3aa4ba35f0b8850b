#include "engine/core/Clock.h"
#include "engine/device/WakeLock.h"
#include "engine/json/Json.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/eating/EatingComponent.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Town.h"

namespace LocationTest {

using namespace Testing;

/// A salon with nothing in it but what the test has put on its floor.
struct SavedSalon : Town {
  Shared<SavedGame> Saved;

  explicit SavedSalon(const std::string& things, const std::string& floor = "") {
    Enter(Salon);
    const std::string ground = floor.empty() ? GetSession()->GetGroundSurface()->GetTagId() : floor;
    Leave();
    Saved = Current::UserData()->SavedGamePerMap[Salon];
    Saved->WorldCameraPositionX = 10;
    for (const char* resident : {"Lucia", "Pia"}) Current::UserData()->Characters.Remove(resident);
    Saved->Map->PersistentSavedProp->PropParents =
        FromJson<List<Shared<SavedPropParent>>>(R"([{"ID":")" + ground + R"(","c":[)" + things + "]}]");
  }

  /// None when it isn't there.
  static Ref<PropComponent> Find(const Text& id) {
    for (Ref<PropComponent> prop : Scene::FindComponents<PropComponent>()) {
      if (prop->GetId() == id) return prop;
    }
    return nullptr;
  }
  static Vector2 PlaceOf(const Text& id) { return Find(id)->GetTransform()->GetPosition(); }
};

const std::string BallOnTheFloor = R"({"sP":{"ID":"Ball","lP":{"x":9,"y":-4,"z":0}}})";

TEST("a place opens, and stays as it is, whatever a damaged record makes of its root") {
  SavedSalon town(BallOnTheFloor);
  const Shared<SavedProp> root = town.Saved->Map->PersistentSavedProp;
  SUBCASE("it rests on another prop") { root->CurrentAttachPointId = "x"; }
  SUBCASE("it is a character") { town.Saved->Map->CharacterId = ""; }
  SUBCASE("it is of another kind") { root->PropCatalogEntryId = "Ball"; }
  SUBCASE("a spawner made it") { root->SpawnSource = 1; }
  SUBCASE("it is turned round") { root->IsMirrored = true; }
  town.Enter(Town::Salon);
  REQUIRE(town.GetLocation());
  CHECK(town.GetSession()->GetMap()->GetProp()->GetSpawnSource() == PropSpawnSource::None);
  CHECK(SavedSalon::PlaceOf("Ball").x == 9);
}

TEST("a visit ends with its session, and tells how long it was") {
  Town town;
  town.Enter(Town::Home);
  const Weak<GameplaySession> session = town.GetSession();
  CHECK(WakeLock::IsAnyOn());

  PostedEvents events;
  InputFeed::PressKey(Key::Back);
  Step(2);
  CHECK(!session->GetTouchManager()->IsEnabled());
  town.Settle();
  CHECK(town.GetFrontName() == "WorldMapState");
  CHECK(events.Take().find(R"("gid":"scene","eid":"exit")") != std::string::npos);
  CHECK(Current::UserData()->PreviouslyEnteredMapIds.ContainsKey(Town::Home));
  CHECK(!WakeLock::IsAnyOn());
  CHECK(!session);
}

TEST("a place loads while the map still shows the way to it, and is let go when it has been left") {
  Town town;
  const Shared<AssetManager> assets = ManagerSystem::GetAssetManager();
  const Ref<PropCatalogEntry> salon = Town::GetEntry(Town::Salon);
  town.GetFront()->QueueStateChange(SceneSM::Base::GameplayState, MakeShared<GameplayStateData>(salon));
  Wait(0.5);
  REQUIRE(town.GetWorldMap());
  CHECK(assets->IsAtHand(salon->GetPrefabReference()));

  town.Settle();
  town.Leave();
  CHECK(!assets->IsAtHand(salon->GetPrefabReference()));
}

TEST("the furnished home is saved as it was restored, with its camera") {
  Town town;
  town.Enter(Town::Home);
  town.GetSession()->GetMap()->GetCameraDragComponent()->ScrollTo(30.5f);
  town.Leave();
  const std::string first = ToJson(Current::UserData()->SavedGamePerMap[Town::Home]);

  town.KillAndRestart();
  town.ShowFirstScreen();
  town.Enter(Town::Home);
  CHECK(town.GetCameraX() == 30.5f);
  CHECK(ToJson(town.GetLocation()->SaveGame()) == first);
}

TEST("a pause saves the open room, with what a finger was carrying put down") {
  SavedSalon salon(BallOnTheFloor);
  salon.Enter(Town::Salon);
  const int finger = salon.Press({9, -3.6f});
  InputFeed::MoveFinger(finger, salon.GetCamera()->WorldToScreenPoint(Vector2(12, -3.8f)));
  Wait(0.5);

  SUBCASE("as a rule") { salon.Restart(); }
  SUBCASE("although another action of the pause fails") {
    LifecycleEventHandler::RegisterOnPause(salon.GetMachine().Get(), [] { throw InvalidOperationError("It fails."); });
    salon.Pause();
    ExpectError("It fails.");
    salon.KillAndRestart();
  }
  salon.ShowFirstScreen();
  salon.Enter(Town::Salon);
  CHECK(salon.PlaceOf("Ball").x == doctest::Approx(12).epsilon(0.01));
  CHECK(salon.Find("Ball")->GetParentSurface() == salon.GetSession()->GetGroundSurface());
}

TEST("a power cut costs a minute and a half, and the save that sees to it ends nothing") {
  SavedSalon salon(
      BallOnTheFloor +
      R"(,{"sP":{"ID":"Apple","lP":{"x":14,"y":-4,"z":0}}},{"sP":{"ID":"Cat","lP":{"x":18,"y":-4,"z":0}}})");
  salon.Enter(Town::Salon);
  const int finger = salon.Press({9, -3.6f});
  Clock::Sleep(PersistentDataManager::AutoSavingIntervalInSeconds);
  Wait(0.2);
  InputFeed::MoveFinger(finger, salon.GetCamera()->WorldToScreenPoint(Vector2(12, -3.8f)));
  Wait(0.5);
  REQUIRE(salon.GetSession()->GetActiveDrags().Count() == 1);

  const auto mouth = Scene::FindComponent<EatingComponent>();
  FieldOf<Ref<PropParent>>(*mouth, "_eatSurface")->ForceAddChild(salon.Find("Apple"), {}, /*animate=*/false);
  salon.Lift(finger);
  Wait(0.2);
  CHECK(mouth->IsUnfinished());
  Wait(5);
  CHECK(!mouth->IsUnfinished());

  salon.KillAndRestart();
  salon.ShowFirstScreen();
  salon.Enter(Town::Salon);
  CHECK(salon.PlaceOf("Ball").x == doctest::Approx(12).epsilon(0.01));
}

TEST("what is carried is drawn in front of what stands lower") {
  SavedSalon salon(BallOnTheFloor + R"(,{"sP":{"ID":"Teddy","lP":{"x":12,"y":-4.5,"z":0}}})");
  salon.Enter(Town::Salon);
  const auto orderOf = [&](const char* id) { return salon.Find(id)->GetOrderableComponent()->GetLowestSortingOrder(); };
  CHECK(orderOf("Ball") < orderOf("Teddy"));
  salon.Press({9, -3.6f});
  Wait(0.3);
  CHECK(orderOf("Ball") > orderOf("Teddy"));
}

TEST("what lay on a surface that is gone lies where its holder stands, also along a chain") {
  SavedSalon salon(R"({"sP":{"ID":"Teddy","lP":{"x":12,"y":-4.5,"z":0},"pP":[{"ID":"gone","c":[
    {"sP":{"ID":"Robot","pP":[{"ID":"gone too","c":[{"sP":{"ID":"Ball"}}]}]}}]}]}})");
  salon.Enter(Town::Salon);
  CHECK(salon.GetSession()->GetGroundSurface()->GetChildren().Count() == 3);
  CHECK((salon.PlaceOf("Robot") == Vector2(12, -4.5f)));
  CHECK((salon.PlaceOf("Ball") == Vector2(12, -4.5f)));
}

TEST("what lay on a surface that is gone from the map itself lies on its floor") {
  SavedSalon salon(BallOnTheFloor, "gone");
  salon.Enter(Town::Salon);
  CHECK(salon.Find("Ball")->GetParentSurface() == salon.GetSession()->GetGroundSurface());
  CHECK(salon.PlaceOf("Ball").y < -2.8f);
}

TEST("a room with an unknown prop opens, and keeps its record") {
  SavedSalon salon(R"({"sP":{"ID":"Retired"}},)" + BallOnTheFloor);
  salon.Enter(Town::Salon);
  ExpectError("Retired");
  CHECK(salon.Find("Ball"));
  CHECK(ToJson(salon.GetLocation()->SaveGame()).find("Retired") != std::string::npos);
}

TEST("a map that can't be loaded says so and leads back, and its record isn't replaced") {
  SavedSalon salon(BallOnTheFloor);
  FieldOf<AssetReference>(*Town::GetEntry(Town::Salon), "_prefabReference") = AssetReference();
  salon.Saved->Map->PersistentSavedProp->CurrentAttachPointId = nullptr;  // entering mends it
  const std::string before = ToJson(salon.Saved);
  salon.Enter(Town::Salon);
  ExpectError("Unable to load saved game for map: Scene-HairSalon-Background. Disk saved user data: {");
  salon.Pause();
  CHECK(ToJson(Current::UserData()->SavedGamePerMap[Town::Salon]) == before);
  CHECK(salon.GetFrontName() == "WorldMapState");
}

TEST("an authored camera position serves once, and a rental that has run out is gone on entering") {
  SavedSalon salon("");
  salon.Saved->DefaultCameraPositionX = 20;
  Current::UserData()->_adRentedScenes.Set(
      Town::Salon, MakeShared<RentedSceneData>(RentedSceneData{Clock::GetUtcNow() - TimeSpan::FromSeconds(1), 1}));
  salon.Enter(Town::Salon);
  CHECK(salon.GetCameraX() == 20);
  CHECK(!salon.Saved->DefaultCameraPositionX);
  CHECK(Current::UserData()->_adRentedScenes.IsEmpty());
}

TEST("a door leads to another location, which knows where the child came from") {
  Town town;
  town.Enter(Town::Home);
  town.GetSession()->NotifyInterSceneTransportRequest(Town::GetEntry(Town::Salon));
  town.Settle();
  CHECK(town.GetSession()->GetMapID() == Town::Salon);
  CHECK(town.GetSession()->GetInterSceneOrigin() == Town::GetEntry(Town::Home));
  CHECK(town.GetSession()->GetTouchManager()->IsEnabled());
  CHECK(Current::UserData()->SavedGamePerMap.ContainsKey(Town::Home));
}

TEST("props hear of a character that was edited elsewhere, but not from their own save") {
  Town town;
  town.Enter(Town::Salon);
  const Shared<GameEventBus> bus = town.GetSession()->GetGameEventBus();
  const Shared<SavedProp> amos = Current::UserData()->Characters["Amos"];
  const auto edit = [&] { town->GetSaveGameManager()->OnCharacterEdited.Raise("Amos", amos); };
  int heard = 0;
  const Connection listening = bus->OnCharacterEditedOnDisk.Add([&](const auto&...) { ++heard; });
  Connection saving = bus->OnBeforeSave.Add([&] {
    edit();
    throw Error("the save fails");
  });
  CHECK_THROWS(town.GetLocation()->SaveGame());
  CHECK(heard == 0);
  edit();
  CHECK(heard == 1);
}

TEST("a place that can't be saved is left all the same, and lets go of all that it had loaded") {
  Town town;
  town.Enter(Town::Salon);
  bool hasExited = false;
  const Connection saving =
      town.GetSession()->GetGameEventBus()->OnBeforeSave.Add([] { throw Error("the save fails"); });
  const Connection exit = town.GetLocation()->StateExit.Add([&] { hasExited = true; });
  town.Leave();
  ExpectError("the save fails");
  CHECK(town.GetFrontName() == "WorldMapState");
  CHECK(hasExited);
}

TEST("the keys that delete and nudge are a designer's only") {
  SavedSalon salon(BallOnTheFloor);
  salon.Enter(Town::Salon);
  const auto typeD = [] {
    InputFeed::PressKey(Key::D);
    Step();
    InputFeed::ReleaseKey(Key::D);
    Step(2);
  };
  const int finger = salon.Press({9, -3.6f});
  Wait(0.3);
  typeD();
  REQUIRE(salon.Find("Ball"));
  InputFeed::MoveFinger(finger, salon.GetCamera()->WorldToScreenPoint(Vector2(11, -3.6f)));
  Step(5);
  salon.Lift(finger);
  Wait(1);

  LevelEditorHelper::SetIsActive(true);
  const float before = salon.PlaceOf("Ball").x;
  InputFeed::PressKey(Key::Right);
  Wait(1);
  InputFeed::ReleaseKey(Key::Right);
  CHECK(salon.PlaceOf("Ball").x == doctest::Approx(before + 0.6));
  LevelEditorHelper::UndoPropMove();
  CHECK((salon.PlaceOf("Ball") == Vector2(9, -4)));

  salon.Press({9, -3.6f});
  Wait(0.3);
  typeD();
  CHECK(!salon.Find("Ball"));
}

}  // namespace LocationTest
