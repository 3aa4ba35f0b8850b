// For scripts: `travel Cat somebody` sends a new cat and then somebody of the place, or of its tray, through each door
// of the place, one after another, and fails where whoever is on the ground behind it doesn't all show.

#include "engine/run/Script.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/doors/DoorSceneTransporterComponent.h"
#include "game/Gameplay/doors/InterSceneTransporterComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/screens/gameplay/GameplayState.h"

namespace Corvane::World {
namespace {

struct TravelCommand {
  // Asked for anew after each change of place, since a session kept from before belongs to the
  // place that was left.
  static Shared<GameplaySession> GetSession() {
    const Ref<GameplayState> location = BaseState::GetBaseScreen().As<GameplayState>();
    if (!location) throw ScriptError("found no place in front");
    return location->GetGameplaySession();
  }

  static void Visit(const std::string& map) {
    ScriptWords words(map);
    ScriptCommand::Find("visit")(words);
  }

  // Goes from the last loaded character to the first, and passes over whoever has another
  // character as parent.
  static Ref<PropComponent> FindSomebody(const GameplaySession& session) {
    for (const Ref<CharacterPropComponent>& person : session.GetLoadedCharacters().Backwards()) {
      if (!person->GetProp()->GetParentProp()->GetCharacterPropComponent()) return person->GetProp();
    }
    throw ScriptError("found nobody");
  }

  // Puts the traveller into the door's transporter without animation, sets off, and then checks by
  // the map's id that the journey ended where the door leads.
  static void SendThrough(Ref<DoorSceneTransporterComponent> door, const std::string& id) {
    const Shared<GameplaySession> session = GetSession();
    const Ref<PropComponent> traveller =
        id == "somebody"
            ? FindSomebody(*session)
            : session->GetPropLifeTimeUtils()->Spawn(CatalogIndex::Instance()->GetPropCatalog()->GetEntry(id));
    const auto way = door->RequireComponent<InterSceneTransporterComponent>();
    // Copied before the door loads the next place, because it is compared only after the arrival.
    const std::string destination = *way->GetDestinationMap()->GetId();
    way->GetTransporterParent()->ForceAddChild(traveller, way->GetTransporterParent()->GetTransform()->GetPosition(),
                                               /*animate=*/false,
                                               traveller->GetCurrentAttachPoint()->GetAttachPivotLocalPosition());
    door->LoadDestinationScene();
    ScriptWords arrived("ready 10");
    // Until the change of screens has begun, `ready` can still hold for the place that is being
    // left.
    Script::Wait(2);
    ScriptCommand::Find("until")(arrived);
    if (*GetSession()->GetMapID() != destination) throw ScriptError("found no way to " + destination);
  }

  // Two doors and two travellers make four journeys, both travellers through the first door and
  // then both through the second. Each begins with a new visit to the place where the command
  // started.
  static void Play(ScriptWords& words) {
    const std::vector<std::string> travellers = words.TakeRest();
    const std::string home = *GetSession()->GetMapID();
    const auto findDoors = [] {
      return GetSession()->GetMap()->GetProp()->GetComponentsInChildren<DoorSceneTransporterComponent>();
    };
    const int count = findDoors().Count();
    for (int door = 0; door < count; ++door) {
      for (const std::string& id : travellers) {
        Visit(home);
        // The doors are looked up again after each visit, since those found earlier went with the
        // map they belonged to. Only the index carries over, so the order of the doors has to be
        // the same each time.
        SendThrough(findDoors()[door], id);
        ScriptWords all("seen all");
        ScriptCommand::Find("expect")(all);
      }
    }
  }
};

const ScriptCommand travelCommand("travel", &TravelCommand::Play);

}  // namespace
}  // namespace Corvane::World
