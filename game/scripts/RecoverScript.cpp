// For scripts: `recover 1` lets a toy, a low thing, a baby and a grown-up go over a grid of points of the place, so
// many units apart, and looks whether fingers reach each again when it rests, or furniture or a button is before it.

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/graphics/Camera.h"
#include "engine/queries/Collider.h"
#include "engine/run/Script.h"
#include "engine/run/TouchLayer.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/TouchArea.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/screens/gameplay/GameplayState.h"

namespace Corvane::World {
namespace {

struct RecoverScript {
  struct Dropped {
    Ref<PropComponent> Prop;
    Vector2 From;
    Vector3 Position;
    Ref<SceneObject> Obstacle;
  };

  struct Losses {
    List<std::string> Reports;
    std::vector<Ref<SceneObject>> Obstacles;
  };

  /// What comes over the place would keep everything from the fingers. An ad ends by itself, a question is closed.
  static void WaitUntilFree() {
    constexpr int mostQuestions = 10;
    for (int questions = 0;; ++questions) {
      ScriptWords ready("ready 10"), location("GameplayState"), none("");
      ScriptCommand::Find("until")(ready);
      const ScriptFinding screen = ScriptCondition::Find("screen")(location);
      if (screen.Holds) return;
      if (questions == mostQuestions) throw ScriptError("found " + screen.Found);
      ScriptCommand::Find("back")(none);
      Script::Wait(1);
    }
  }

  static Shared<GameplaySession> GetSession() {
    const Ref<GameplayState> location = BaseState::GetBaseScreen().As<GameplayState>();
    if (!location) throw ScriptError("found no place in front");
    return location->GetGameplaySession();
  }

  static Bounds GetRoom() { return GetSession()->GetMap()->GetCameraDragComponent()->GetBounds(); }

  /// The child's own people stay as they are: what happens to these is nobody's.
  static Ref<PropComponent> Make(const std::string& id) {
    const Shared<PropLifeTimeUtils> props = GetSession()->GetPropLifeTimeUtils();
    const Shared<SavedProp> character = Current::UserData()->Characters.GetOrDefault(id);
    if (character) return props->SpawnCharacterProp(id, FromJson<Shared<SavedProp>>(ToJson(character)));
    return props->Spawn(CatalogIndex::Instance()->GetPropCatalog()->GetEntry(id));
  }

  static void WaitUntilAllRest(std::vector<Dropped>& dropped) {
    constexpr int longestWait = 3 * 60, framesOfRest = 20;  // it wobbles when it has landed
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

  /// What keeps the finger from it wherever it might be grasped. None if it can be taken, or what can be moved is
  /// there.
  static Ref<SceneObject> FindObstacle(Ref<PropComponent> prop) {
    // What is eaten or put away is gone, and a lock may shut a part of the place.
    if (!prop || prop->IsDespawning() || !prop->GetOwner()->IsActiveInHierarchy()) return nullptr;
    const Ref<MapComponent> map = GetSession()->GetMap();
    const float x = prop->GetTransform()->GetPosition().x;
    if (map->IsPositionXInLockedPart(x)) return nullptr;

    const Ref<Camera> camera = GetSession()->GetWorldCamera();
    map->GetCameraDragComponent()->ScrollTo(x);
    Ref<SceneObject> obstacle;
    for (const Vector2& point : FindTouchPoints(prop)) {
      const Ref<SceneObject> receiver = TouchLayer::FindReceiver(camera->WorldToScreenPoint(point));
      const Ref<PropComponent> touched = receiver ? receiver->GetComponentInParent<PropComponent>() : nullptr;
      if (touched && touched->IsMovableByUser()) return nullptr;
      if (!obstacle) obstacle = receiver;
    }
    // What somebody holds comes along, and what lies in a pram.
    const Ref<PropComponent> holder = prop->GetParentProp();
    return holder && holder->IsMovableByUser() && !FindObstacle(holder) ? nullptr : obstacle;
  }

  static void FindLost(const std::string& id, std::vector<Dropped> dropped, Losses& losses) {
    constexpr int longestPass = 120;  // seconds
    const auto isKnown = [&](const Dropped& one) {
      return std::ranges::find(losses.Obstacles, one.Obstacle) != losses.Obstacles.end();
    };
    for (int seconds = 0;; ++seconds) {
      WaitUntilFree();
      for (Dropped& one : dropped) one.Obstacle = FindObstacle(one.Prop);
      std::erase_if(dropped, [](const Dropped& one) { return !one.Obstacle; });
      // A balloon that is before it drifts on.
      if (seconds == longestPass || std::ranges::all_of(dropped, isKnown)) break;
      Script::Wait(1);
    }
    for (const Dropped& one : dropped) {
      losses.Obstacles.push_back(one.Obstacle);
      losses.Reports.Add(Format("{0} from {1:F1},{2:F1} at {3:F1},{4:F1} on {5}: {6}", id, one.From.x, one.From.y,
                                one.Position.x, one.Position.y, one.Prop->GetParentSurface()->GetOwner()->GetPath(),
                                one.Obstacle->GetPath()));
    }
  }

  static void Despawn(const std::vector<Dropped>& dropped) {
    constexpr bool leavesBreadcrumb = false, leavesWhatItHolds = true;
    for (const Dropped& one : dropped) {
      if (!one.Prop) continue;
      const Shared<PropLifeTimeUtils> props = one.Prop->GetGameplaySession()->GetPropLifeTimeUtils();
      props->Despawn(one.Prop, leavesBreadcrumb, leavesWhatItHolds);
    }
  }

  /// So far apart that none takes the other's place.
  static void LetGoAlong(const std::string& id, Vector2 from, Losses& losses) {
    constexpr float apart = 4;
    std::vector<Dropped> dropped;
    for (const float right = GetRoom().GetMax().x; from.x < right; from.x += apart) {
      const Ref<PropComponent> prop = Make(id);
      prop->GetTransform()->SetPosition(Vector3(from, 0));
      prop->GetGravityComponent()->FallToSurface();
      dropped.push_back({prop, from, {}, {}});
    }
    try {
      WaitUntilAllRest(dropped);
      FindLost(id, dropped, losses);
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
    Losses losses;
    for (const char* id : {"Teddy", "RubberBone", "Finn", "Osvald"}) {
      // On the ground a little lower may mean behind the next thing.
      for (float y = room.GetMin().y + 0.3f; y < room.GetMax().y; y += y < backEdge ? step / 4 : step) {
        for (float x = step / 2; x < 4; x += step) LetGoAlong(id, {room.GetMin().x + x, y}, losses);
      }
    }
    if (losses.Reports.IsEmpty()) return;
    std::string all = Format("lost {0}:", losses.Reports.Count());
    for (const std::string& one : losses.Reports) all += "\n  " + one;
    throw ScriptError(all);
  }
};

const ScriptCommand recoverCommand("recover", &RecoverScript::Recover);

}  // namespace
}  // namespace Corvane::World
