/*
 * Steps shared by scripts that drop props into the place in front, wait for them to settle and
 * clear them away. GetLocation finds the gameplay screen or throws, and the session, the room and
 * new props are reached through it. The caller keeps the list of what it dropped: WaitUntilAllRest
 * updates each Position in it, and IsThere tells whether an entry still counts.
 */
#include "game/scripts/LettingGo.h"

#include "engine/core/Format.h"
#include "engine/run/Script.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/scripts/Onlooker.h"
#include "native/screens/PhoneScreen.h"

namespace Corvane::World {

// Looks up to eleven times but goes back at most ten: the limit is tested after the look, so the
// tenth step back still gets its look.
void LettingGo::WaitUntilFree() {
  constexpr int mostQuestions = 10;
  for (int questions = 0;; ++questions) {
    ScriptWords ready("ready 10"), location("GameplayState"), none("");
    ScriptCommand::Find("until")(ready);
    const ScriptFinding screen = ScriptCondition::Find("screen")(location);
    if (screen.Holds && Scene::FindComponents<Native::PhoneScreen>().IsEmpty()) return;
    if (questions == mostQuestions) throw ScriptError("found " + screen.Found);
    ScriptCommand::Find("back")(none);
    Script::Wait(1);
  }
}

void LettingGo::StayIn(const std::string& place) {
  if (*GetSession()->GetMapID() == place) return;
  ScriptWords back(place);
  ScriptCommand::Find("visit")(back);
}

Ref<GameplayState> LettingGo::GetLocation() {
  const Ref<GameplayState> location = BaseState::GetBaseScreen().As<GameplayState>();
  if (!location) throw ScriptError("found no place in front");
  return location;
}

Shared<GameplaySession> LettingGo::GetSession() { return GetLocation()->GetGameplaySession(); }

Bounds LettingGo::GetRoom() { return GetSession()->GetMap()->GetCameraDragComponent()->GetBounds(); }

Ref<PropComponent> LettingGo::Make(const std::string& id) {
  const Shared<PropLifeTimeUtils> props = GetSession()->GetPropLifeTimeUtils();
  // A saved character goes before a catalog entry with the same id.
  const Shared<SavedProp> character = Current::UserData()->Characters.GetOrDefault(id);
  if (character) return props->SpawnCharacterProp(id, FromJson<Shared<SavedProp>>(ToJson(character)));
  return props->Spawn(CatalogIndex::Instance()->GetPropCatalog()->GetEntry(id));
}

void LettingGo::WaitUntilAllRest(std::vector<Dropped>& dropped) {
  constexpr int longestWait = 3 * 60, framesOfRest = 20;  // it wobbles when it has landed
  // Counts still frames in a row, and a move sets it back to zero: if the last move comes in frame
  // 30, the wait ends after frame 50. After 180 frames it ends without an error, so Position may
  // then be that of a prop still moving.
  int restingFor = 0;
  for (int frame = 0; frame < longestWait && restingFor < framesOfRest; ++frame) {
    Script::Step();
    ++restingFor;
    for (Dropped& one : dropped) {
      if (!one.Prop) continue;
      const Vector3 position = one.Prop->GetTransform()->GetPosition();
      if (std::exchange(one.Position, position) != position) restingFor = 0;
    }
  }
}

bool LettingGo::IsThere(const Dropped& one) {
  return one.Prop && !one.Prop->IsDespawning() && one.Prop->GetOwner()->IsActiveInHierarchy() &&
         !GetSession()->GetMap()->IsPositionXInLockedPart(one.Prop->GetTransform()->GetPosition().x);
}

std::string LettingGo::Describe(const Glimpse& glimpse) {
  return Format("{0} of {1} points that show, {2} that take a finger{3}", glimpse.Shown, glimpse.Whole, glimpse.Taken,
                glimpse.Taker ? "; others go to " + glimpse.Taker->GetPath() : "");
}

void LettingGo::Despawn(const std::vector<Dropped>& dropped) {
  constexpr bool leavesBreadcrumb = false, leavesWhatItHolds = true;
  for (const Dropped& one : dropped) {
    if (!one.Prop) continue;
    // The session comes from the prop, since GetSession throws when no gameplay screen is in
    // front, and RecoverScript despawns while it handles a ScriptError.
    const Shared<PropLifeTimeUtils> props = one.Prop->GetGameplaySession()->GetPropLifeTimeUtils();
    props->Despawn(one.Prop, leavesBreadcrumb, leavesWhatItHolds);
  }
}

}  // namespace Corvane::World
