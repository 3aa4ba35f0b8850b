/*
 * Builds a playable room round a real session and drives it with simulated fingers. Text given to
 * Spawn or Put becomes a catalog entry through GetEntry, and the session's PropLifeTimeUtils makes
 * the prop from that. Templates outlive a session: BeginSession hands them to each new one, so
 * saved props can be loaded after Reopen. Most actions run frames, so the game has reacted when
 * they return.
 */
#include "tests/support/PlayRoom.h"

#include <regex>

#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/SavedProp.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Templates.h"

namespace Testing {

// The camera and the touch manager are built once and serve every later session. The session must
// begin before the map is spawned, because spawning goes through it, and InitMap needs both.
PlayRoom::PlayRoom(TestGame::Setup setup) : Game(std::move(setup)) {
  const Ref<SceneObject> eye = Build(R"({ "name": "RoomCamera", "at": [0, 0, -10], "components": [
    { "is": "Camera", "orthographicSize": 4.8, "depth": 50 },
    { "is": "PlayerTouchManager", "camera": "#", "allowTouchOverUi": true }] })");
  _camera = eye->GetComponent<Camera>();
  _touchManager = eye->GetComponent<PlayerTouchManager>();
  Build(R"({ "from": "effects/library" })");

  BeginSession();
  Map = Spawn(R"({ "from": "test/map" })");
  InitMap();
}

void PlayRoom::BeginSession() {
  const auto loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  Session = MakeShared<GameplaySession>(0, true, loader, _touchManager, Game->GetInventoryManager());
  Session->SetWorldCamera(_camera);
  Session->SetMapID("Room");
  GetBus()->RegisterToPropPointerEvents(_touchManager);
  // A new session has its own PropLifeTimeUtils, which must be told of all templates defined so
  // far, in the order of their definition.
  for (Prop prefab : _templates) GetLifeTime()->SetPrefab(prefab->GetPropCatalogEntry(), prefab->GetOwner());
}

// The map must know its session before Init, and the touch manager gets it afterwards. The same
// steps serve a spawned map and a loaded one.
void PlayRoom::InitMap() {
  Session->GetMap()->SetGameplaySession(Session);
  Session->GetMap()->Init();
  _touchManager->SetMapComponent(Session->GetMap());
  Step();
}

// Props

Prop PlayRoom::Define(std::string_view json) {
  // The quote in the pattern limits it to the beginning of a string: "test/map" becomes
  // "../tests/support/room/map", while "latest/map" stays.
  static const std::regex testKind("\"test/");
  JsonValue written = JsonValue::Parse(std::regex_replace(std::string(json), testKind, "\"../tests/support/room/"));
  if (!written.Find("from")) written.Set("from", "../tests/support/room/toy");

  const Prop prefab = MakeTemplate(written.ToText())->GetRoot()->RequireComponent<PropComponent>();
  const Ref<PropCatalogEntry> entry = prefab->GetPropCatalogEntry();
  // The entry must be in the catalog to be found by id, and its prefab in the current session to
  // be spawned. The list keeps the template for the sessions to come.
  ChangeCatalog(entry->GetId(), entry);
  _templates.Add(prefab);
  GetLifeTime()->SetPrefab(entry, prefab->GetOwner());
  return prefab;
}

void PlayRoom::AddDropOffPoints() {
  Define(R"({ "from": "test/map", "components": [
    { "add": true, "is": "DropOffHandler", "dropOffSnapPoints": ["#West", "#East"] }], "children": [
    { "add": true, "name": "West", "at": [-6, -3], "components": [{ "is": "SnapPoint" }] },
    { "add": true, "name": "East", "at": [6, -3], "components": [{ "is": "SnapPoint" }] }] })");
  // The map in the room was made from the earlier template, so it is saved and loaded again from
  // the new one. References to props from before don't carry over.
  Reopen();
}

void PlayRoom::Forget(const std::string& id) { ChangeCatalog(id, nullptr); }

// A catalog builds its index once, so a changed one is a new one.
void PlayRoom::ChangeCatalog(const Text& leavingId, Ref<PropCatalogEntry> newEntry) {
  const Ref<CatalogIndex> index = CatalogIndex::Instance();
  const Ref<PropCatalog> catalog = MakeAsset<PropCatalog>();
  const auto entries = FieldOf<List<Ref<PropCatalogEntry>>>(*catalog, "entries");
  // Copies every entry but the leaving one, so a definition with a known id replaces the old entry
  // instead of doubling it. Without a new entry this only removes.
  for (Ref<PropCatalogEntry> entry : index->GetPropCatalog()->GetEntries()) {
    if (entry->GetId() != leavingId) entries.Add(entry);
  }
  if (newEntry) entries.Add(newEntry);
  // The index is built from the entries, so they must be complete here, before the catalog is put
  // in place.
  catalog->Initialize();
  FieldOf<Ref<PropCatalog>>(*index, "propCatalog") = catalog;
}

Ref<PropCatalogEntry> PlayRoom::GetEntry(std::string_view what) {
  // A brace marks JSON, which is defined anew on each call, even when the same text was used
  // before.
  if (what.find('{') != what.npos) return Define(what)->GetPropCatalogEntry();

  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  if (const Ref<PropCatalogEntry> entry = catalog->FindEntry(what)) return entry;
  // An unknown name such as "Ball" becomes { "name": "Ball" }. That has a brace, so the second
  // call defines it as a toy and goes no deeper.
  return GetEntry(R"({ "name": ")" + std::string(what) + "\" }");
}

Prop PlayRoom::Spawn(std::string_view what, PropSpawnSource source) {
  return GetLifeTime()->Spawn(GetEntry(what), false, nullptr, source);
}

Prop PlayRoom::Put(std::string_view what, Vector2 place, PropSpawnSource source) {
  const Prop prop = Spawn(what, source);
  prop->GetTransform()->SetPosition(Vector3(place, 0));
  // Falling starts from the position just set, so the order matters. The prop needs a
  // GravityComponent.
  prop->GetGravityComponent()->FallToSurfaceFromPoint(false);
  Step();
  return prop;
}

List<Prop> PlayRoom::FindAll(std::string_view id) const {
  List<Prop> props = Map->GetComponentsInChildren<PropComponent>(Inactive::Include);
  // Inactive props count as well, but those on their way out don't, though they may still hang
  // below the map.
  props.RemoveAll([&](Prop prop) { return prop->GetId() != id || prop->IsDespawning(); });
  // Creation numbers put the oldest first, which Find relies on.
  std::ranges::sort(props.Items(), {}, [](Prop prop) { return prop->GetCreationNumber(); });
  return props;
}

Prop PlayRoom::Find(std::string_view id) const { return Count(id) > 0 ? FindAll(id).First() : nullptr; }

// Fingers

Vector2 PlayRoom::GetMiddle(Prop prop) { return prop->GetComponentInChildren<Collider>()->GetBounds().Center; }

// Places are turned into screen points with the camera as it is now. The finger's number is needed
// to move and lift it.
int PlayRoom::Press(Vector2 place) {
  const int finger = InputFeed::PressFinger(_camera->WorldToScreenPoint(place));
  Step();
  return finger;
}

void PlayRoom::Move(int finger, Vector2 place) {
  InputFeed::MoveFinger(finger, _camera->WorldToScreenPoint(place));
  Step();
}

void PlayRoom::Lift(int finger) {
  InputFeed::LiftFinger(finger);
  Step();
}

int PlayRoom::Carry(Prop prop, Vector2 place) {
  const int finger = Press(prop);
  // A drag begins only after the finger has rested on the prop for a while. The check stops the
  // test here if none did, before later steps fail less clearly.
  Wait(0.4);
  REQUIRE_MESSAGE(prop->GetMovableComponent()->IsDragActive(), "The finger doesn't lift ", prop->GetName());
  CarryOn(finger, prop, place);
  return finger;
}

void PlayRoom::CarryOn(int finger, Prop prop, Vector2 place) {
  // A carried prop hangs at an offset from the finger, so the finger aims beside the place: with
  // an offset of (0, 1), a prop meant for (2, 1) needs the finger at (2, 0).
  Move(finger, place - Vector2(prop->GetMovableComponent()->GetInterpolatedDragOffset()));
  // Further frames let the prop catch up with the finger.
  Step(6);
}

void PlayRoom::Drag(Prop prop, Vector2 place) {
  Lift(Carry(prop, place));
  Settle();
}

// Saving

std::string PlayRoom::Save() {
  // Drags end first, and listeners get their chance to write down their state, before the map is
  // recorded.
  Session->EndAllDrags(false);
  GetBus()->OnBeforeSave.Raise();
  return ToJson(Map->Save());
}

void PlayRoom::Reopen(const std::string& saved) {
  // Touches end while their props still exist. The old map is despawned through the old session,
  // and a frame passes before BeginSession replaces it.
  _touchManager->EndAllTouches();
  GetLifeTime()->Despawn(Map);
  Step();

  BeginSession();
  Map = GetLifeTime()->LoadProp(nullptr, FromJson<Shared<SavedProp>>(saved));
  InitMap();
}

std::string StateOf(Prop prop) { return prop->GetTag<StateMachineComponent>()->GetCurrentStateName(); }

bool IsNear(Vector2 place, Vector2 expected) {
  // A miss prints the actual place, since the caller's CHECK sees only false. With (2, -3)
  // expected, (2.006, -3) passes and (2.02, -3) doesn't.
  if (distance(place, expected) <= 0.01f) return true;
  MESSAGE("It is at ", place.x, ", ", place.y);
  return false;
}

}  // namespace Testing
