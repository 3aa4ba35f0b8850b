// For scripts: `visit MAP` goes to a place, or to "WorldMap", from wherever the game is. `retreat` is the back key,
// except on the map, where that ends the game; `retreat WorldMap` presses it until the map is reached. `intact` holds
// while nothing has come to harm, and nothing is missing.

#include <set>

#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/run/Script.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/CharacterParentExtensions.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/places/garage/CarPropComponent.h"
#include "game/presentation/PresentationSystem.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/screens/worldmap/WorldMapState.h"
#include "game/scripts/Belongings.h"
#include "game/scripts/ScriptStart.h"
#include "game/states/StateMachineManager.h"
#include "native/desktop/DesktopPhone.h"
#include "native/screens/PhoneScreen.h"

namespace Corvane::World {
namespace {

struct VisitScript {
  static Ref<StateMachineManager> GetMachine() { return ManagerSystem::Instance()->GetStateMachineManager(); }

  static bool IsIn(uint32_t state) { return GetMachine()->GetHighestActiveLayerState()->IsCurrentState(state); }
  static bool IsOnMap() { return IsIn(SceneSM::Base::WorldMapState); }

  static void WaitUntilReady() {
    constexpr int longestWait = 30 * 60;
    WaitUntilStarted();
    ScriptWords none("");
    for (int frames = 0;; ++frames) {
      const ScriptFinding ready = ScriptCondition::Find("ready")(none);
      if (ready.Holds) return;
      if (frames == longestWait) throw ScriptError("found " + ready.Found);
      Script::Step();
    }
  }

  static std::string ListMaps(const PropCatalog& props) {
    std::string ids;
    for (const Ref<PropCatalogEntry> prop : props.GetEntries()) {
      if (prop->IsRoot()) ids += (ids.empty() ? "" : ", ") + prop->GetId().ToString();
    }
    return ids;
  }

  static void Visit(ScriptWords& words) {
    const std::string id = words.Take("a map's id");
    WaitUntilReady();
    const Ref<PropCatalog> props = CatalogIndex::Instance()->GetPropCatalog();
    const Ref<PropCatalogEntry> map = props->FindEntry(id);
    if (!map || !map->IsRoot()) throw ScriptError("found only " + ListMaps(*props));

    // The way back may open another dialog: a gift, a film, an ad.
    for (int tries = 0; !IsOnMap(); ++tries) {
      if (tries == 10) throw ScriptError("found no way back to the map");
      // Only the child closes the dialog of a film.
      IsIn(SceneSM::Dialog4::SaveShareState) ? Retreat(words) : PresentationSystem::Instance()->ToDefaultState();
      WaitUntilReady();
    }
    if (id == "WorldMap") return;
    BaseState::GetBaseScreen()->QueueStateChange(SceneSM::Base::GameplayState, MakeShared<GameplayStateData>(map));
    WaitUntilReady();
  }

  static void Retreat(ScriptWords& words) {
    if (words.TakeIf("WorldMap")) return RetreatToMap();
    if (!IsOnMap()) ScriptCommand::Find("back")(words);
  }

  static void RetreatToMap() {
    constexpr int mostScreens = 8;  // one on each layer, and the lane before a shop
    ScriptWords none("");
    for (int tries = 0;; ++tries) {
      Script::Wait(1);  // a door may open first, or a dialog come, also of the phone
      WaitUntilReady();
      const bool isPhoneSilent = Scene::FindComponents<Native::PhoneScreen>().IsEmpty();
      if (IsOnMap() && isPhoneSilent) return;
      if (tries == mostScreens)
        throw ScriptError("found no way back from " +
                          GetMachine()->GetHighestActiveLayerState()->GetCurrentStateName());
      // An ad that doesn't show is about to go by itself, and the key would reach the map.
      const bool isAdGoing = isPhoneSilent && IsIn(SceneSM::NativeDialog::InterstitialNativeDialogState);
      if (!isAdGoing) ScriptCommand::Find("back")(none);
    }
  }

  static void CheckProps(Ref<PropComponent> prop, const Bounds& room, float slack = 0.5f) {
    // The ground may reach a little below the picture, and a balloon may be on its way up.
    const Vector3 place = prop->GetTransform()->GetPosition();
    const bool isInside = std::abs(place.x - room.Center.x) <= room.Extents.x + slack &&
                          place.y >= room.Center.y - room.Extents.y - slack && place.y < room.Center.y + 100;
    const bool isDrivingOff = prop->HasTag<CarPropComponent>() && !prop->GetMovableComponent()->IsEnabled();
    if (isDrivingOff) return;  // with its wheels, and whoever sits in it
    if (!isInside && prop->IsMovableByUser())
      throw ScriptError(Format("{0} at {1:F2},{2:F2}", prop->GetOwner()->GetPath(), place.x, place.y));
    // An arm may reach past the wall.
    if (prop->GetCharacterPropComponent()) slack = 1.5f;
    // While a train is on its way, the station is far off with all that lies there.
    const Ref<PropParent> ground = prop->GetMapComponent() ? prop->GetMapComponent()->GetGroundSurface() : nullptr;
    const bool isLeft = ground && ground != prop->GetGameplaySession()->GetGroundSurface();
    for (const Ref<PropComponent> child : prop->GetChildren()) {
      if (!isLeft || child->GetParentSurface() != ground) CheckProps(child, room, slack);
    }
  }

  static void CheckFingers(Ref<BaseState> screen, Shared<GameplaySession> session) {
    if (screen->IsInFront() && !screen->IsInTransition() && !session->GetTouchManager()->IsEnabled())
      throw ScriptError("the fingers switched off");
  }

  static void CheckLocation(Ref<GameplayState> location) {
    const Shared<GameplaySession> session = location->GetGameplaySession();
    if (!session->GetActiveDrags().IsEmpty()) throw ScriptError("something still carried");
    CheckFingers(location, session);
    CheckProps(session->GetMap()->GetProp(), session->GetMap()->GetCameraDragComponent()->GetBounds());

    std::set<std::string> loaded;
    for (const Ref<CharacterPropComponent> character : session->GetLoadedCharacters()) {
      if (!loaded.insert(*character->GetCharacterId()).second)
        throw ScriptError(*character->GetCharacterId() + " twice");
    }
    location->SaveGame();
  }

  static void CheckCharacters() {
    const Shared<DiskSavedUserData> world = Current::UserData();
    for (const auto& [id, character] : PersistentDataMigrator::ReadDefaultCharacters()) {
      if (!world->Characters.ContainsKey(id)) throw ScriptError(id + " gone");
    }
    const auto placesById = CharacterParentExtensions::GetAllCharacterParents(world);
    for (const auto& [id, character] : world->Characters) {
      const int places = placesById.GetOrDefault(id).Count();
      if (places > 1 || (places == 0 && CharacterParentExtensions::BelongsToSavedMap(world, character)))
        throw ScriptError(Format("{0} in {1} places", id, places));
    }
  }

  static ScriptFinding AskIsIntact(ScriptWords&) try {
    WaitUntilStarted();
    const Ref<BaseState> screen = BaseState::GetBaseScreen();
    if (const Ref<GameplayState> location = screen.As<GameplayState>()) CheckLocation(location);
    if (const Ref<WorldMapState> map = screen.As<WorldMapState>()) CheckFingers(map, map->GetGameplaySession());
    CheckCharacters();
    if (const Text missing = Belongings::FindMissing()) return {false, *missing};
    if (const auto reports = TryReadFile(Native::DesktopPhone::GetFolder() / "crashes.log"))
      return {false, "the report " + reports->substr(0, reports->find("\n  with"))};
    return {true, "no harm"};
  } catch (const ScriptError& harm) {
    return {false, harm.what()};
  }
};

const ScriptCommand visitCommand("visit", &VisitScript::Visit);
const ScriptCommand retreatCommand("retreat", &VisitScript::Retreat);
const ScriptCondition intactCondition("intact", &VisitScript::AskIsIntact);

}  // namespace
}  // namespace Corvane::World
