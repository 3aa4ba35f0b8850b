// For scripts: `recover 2` lets people, a baby, a pet, small and flat things go over a grid of points of the place, so
// many units apart, and looks whether each still shows when it rests, and takes a finger that is put there. `expect
// seen Ball` asks that of one, `expect seen each Ball` of every ball on the ground. `crowd 4 Teddy` lets three teddies
// go exactly where the first comes to rest, all over the ground, four units apart, and looks at each; `crowd 4 people`
// does so with people of the place and its tray.

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/graphics/Screen.h"
#include "engine/queries/Collider.h"
#include "engine/run/RunOptions.h"
#include "engine/run/Script.h"
#include "engine/run/ScriptPlace.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/scripts/LettingGo.h"
#include "game/scripts/Onlooker.h"

namespace Corvane::World {
namespace {

struct RecoverScript : LettingGo {
  /// Whether no other lies on the same spot, as happens at the foot of a slide.
  static bool IsAlone(const Dropped& one, const std::vector<Dropped>& dropped) {
    return std::ranges::none_of(dropped, [&](const Dropped& other) {
      return other.Prop != one.Prop && distance(Vector2(other.Position), Vector2(one.Position)) < 1;
    });
  }

  /// Adds to `lost` what doesn't show, and takes a picture of it. A skater or a balloon may only have moved before it:
  /// so each is looked at again after a while, and once more when it has been let go there anew.
  static void FindLost(const std::string& id, std::vector<Dropped> dropped, List<std::string>& lost) {
    Onlooker onlooker(GetSession());
    const std::vector<Dropped> all = dropped;
    std::erase_if(dropped, [&](const Dropped& one) { return !IsAlone(one, all); });
    const auto leaveOutSeen = [&] {
      WaitUntilFree();
      std::erase_if(dropped, [&](const Dropped& one) { return !IsThere(one) || onlooker.LookAt(one.Prop).IsEnough(); });
    };
    leaveOutSeen();
    for (const float seconds : {2, 10, 30}) {
      if (dropped.empty()) return;
      Script::Wait(seconds);
      leaveOutSeen();
      for (const Dropped& one : dropped) one.Prop->GetGravityComponent()->FallToSurface();
      WaitUntilAllRest(dropped);
      leaveOutSeen();
    }
    for (const Dropped& one : dropped) {
      const Glimpse glimpse = onlooker.LookAt(one.Prop);
      Screen::SavePicture(RunOptions::Get().OutputFolder / Format("lost-{0}.png", lost.Count() + 1));
      lost.Add(Format("{0} from {1:F1},{2:F1} at {3:F1},{4:F1} on {5}: {6}", id, one.From.x, one.From.y, one.Position.x,
                      one.Position.y, one.Prop->GetParentSurface()->GetOwner()->GetPath(), Describe(glimpse)));
    }
  }

  /// So far apart that none takes the other's place.
  static void LetGoAlong(const std::string& id, Vector2 from, List<std::string>& lost) {
    constexpr float apart = 4;
    GetLocation()->SaveGame();  // not amid this by itself, with all of these
    std::vector<Dropped> dropped;
    for (const float right = GetRoom().GetMax().x; from.x < right; from.x += apart) {
      const Ref<PropComponent> prop = Make(id);
      prop->GetTransform()->SetPosition(Vector3(from, 0));
      prop->GetGravityComponent()->FallToSurface();
      dropped.push_back({prop, from, {}});
    }
    try {
      WaitUntilAllRest(dropped);
      FindLost(id, dropped, lost);
    } catch (const ScriptError&) {
      Despawn(dropped);
      throw;
    }
    Despawn(dropped);
    Script::Step();
  }

  static void Recover(ScriptWords& words) {
    const float step = words.TakeNumber("units");
    WaitUntilFree();
    const Bounds room = GetRoom();
    const float backEdge = GetSession()->GetGroundSurface()->RequireComponent<Collider>()->GetBounds().GetMax().y;
    List<std::string> lost;
    for (const char* id : {"Osvald", "Finn", "Cat", "Teddy", "Strawberry", "RubberBone"}) {
      // On the ground a little lower may mean behind the next thing.
      for (float y = room.GetMin().y + 0.3f; y < room.GetMax().y; y += y < backEdge ? step / 4 : step) {
        for (float x = step / 2; x < 4; x += step) LetGoAlong(id, {room.GetMin().x + x, y}, lost);
      }
    }
    if (lost.IsEmpty()) return;
    std::string all = Format("lost {0}:", lost.Count());
    for (const std::string& one : lost) all += "\n  " + one;
    throw ScriptError(all);
  }

  /// Three new ones, or people of the place and its tray.
  static std::vector<Dropped> Gather(const std::string& id) {
    constexpr size_t count = 3;
    std::vector<Dropped> group;
    while (id != "people" && group.size() < count) group.push_back({Make(id)});
    for (const Ref<CharacterPropComponent>& person : GetSession()->GetLoadedCharacters().Backwards()) {
      const bool isHeld = person->GetProp()->GetParentProp()->GetCharacterPropComponent() != nullptr;
      if (!isHeld && group.size() < count) group.push_back({person->GetProp()});
    }
    return group;
  }

  /// The others exactly where the first one has come to rest. False unless all are on the ground then: some are eaten,
  /// get into a hand, or leave by a pole.
  static bool LetGoTogether(std::vector<Dropped>& group, Vector2 place) {
    for (const Dropped& one : group) {
      GetSession()->GetMap()->GetCameraDragComponent()->ScrollTo(place.x);
      one.Prop->SetParentSurface(GetSession()->GetMap()->GetDragParent());
      one.Prop->GetTransform()->SetPosition(Vector3(place, 0));
      one.Prop->GetMovableComponent()->StartScaleToDefaultScaleTween();
      one.Prop->GetMovableComponent()->UpdateLastPositionChangeTime();
      one.Prop->GetGravityComponent()->FallFromFinger(/*fallAnimationEnabled=*/true, nullptr);
      WaitUntilAllRest(group);
      WaitUntilFree();
      if (!IsThere(group.front()) || !IsThere(one)) return false;  // the others may still be in the tray
      place = group.front().Position;
    }
    return std::ranges::all_of(
        group, [](const Dropped& one) { return one.Prop->GetParentSurface() == GetSession()->GetGroundSurface(); });
  }

  static void Crowd(ScriptWords& words) {
    const float step = words.TakeNumber("units");
    const std::string id = words.Take("whom");
    WaitUntilFree();
    const std::string home = *GetSession()->GetMapID();
    const Bounds ground = GetSession()->GetGroundSurface()->RequireComponent<Collider>()->GetBounds();
    std::vector<Dropped> group;
    std::string hidden;
    for (float y = ground.GetMin().y; y < ground.GetMax().y; y += step / 4) {
      for (float x = ground.GetMin().x + 1; x < ground.GetMax().x; x += step) {
        StayIn(home);
        if (group.empty() || !std::ranges::all_of(group, &IsThere)) group = Gather(id);
        if (!LetGoTogether(group, {x, y})) continue;
        Onlooker onlooker(GetSession());
        for (const Dropped& one : group) {
          Glimpse glimpse = onlooker.LookAt(one.Prop);
          // A skater, a goat or a flag that is waved may be before one just then.
          for (int second = 0; second < 10 && !glimpse.IsEnough() && IsThere(one); ++second) {
            Script::Wait(1);
            WaitUntilFree();
            glimpse = onlooker.LookAt(one.Prop);
          }
          if (glimpse.IsEnough()) continue;
          hidden += Format("\n  {0} from {1:F1},{2:F1} at {3:F1},{4:F1}: {5}", one.Prop->GetName(), x, y,
                           one.Position.x, one.Position.y, Describe(glimpse));
        }
      }
    }
    if (!hidden.empty()) throw ScriptError("hidden:" + hidden);
  }

  static bool IsOneOf(Ref<PropComponent> prop, const std::string& whom) {
    return whom == "all" || (whom == "people" ? prop->GetCharacterPropComponent() != nullptr : prop->GetName() == whom);
  }

  static ScriptFinding AskAreAllSeen(const std::string& whom) {
    const Shared<GameplaySession> session = GetSession();
    Onlooker onlooker(session);
    std::string hidden;
    for (const Ref<PropComponent>& prop : session->GetGroundSurface()->GetChildren()) {
      // What an animal or a bowl gives again and again may lie in a heap.
      const bool isOneOfMany = prop->GetSpawnSource() == PropSpawnSource::PropSpawner;
      if (!prop->IsMovableByUser() || isOneOfMany || !IsThere({prop}) || !IsOneOf(prop, whom)) continue;
      const Glimpse glimpse = onlooker.LookAt(prop);
      if (!glimpse.IsEnough()) hidden += "\n  " + prop->GetName() + ": " + Describe(glimpse);
    }
    return {hidden.empty(), "in " + *session->GetMapID() + (hidden.empty() ? " all" : hidden)};
  }

  static ScriptFinding AskIsSeen(ScriptWords& words) {
    if (words.TakeIf("all")) return AskAreAllSeen("all");
    if (words.TakeIf("each")) return AskAreAllSeen(words.Take("whom"));
    const Ref<PropComponent> prop = ScriptPlace::TakeObject(words)->GetComponent<PropComponent>();
    if (!prop) throw ScriptError("wanted a prop");
    const Glimpse glimpse = Onlooker(GetSession()).LookAt(prop);
    return {glimpse.IsEnough(), Describe(glimpse)};
  }
};

const ScriptCommand recoverCommand("recover", &RecoverScript::Recover);
const ScriptCommand crowdCommand("crowd", &RecoverScript::Crowd);
const ScriptCondition seenCondition("seen", &RecoverScript::AskIsSeen);

}  // namespace
}  // namespace Corvane::World
