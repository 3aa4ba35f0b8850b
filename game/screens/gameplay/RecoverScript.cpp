// For scripts: `recover 1` lets a toy, a low thing, a baby and a grown-up go over a grid of points of the place, so
// many units apart, and looks whether fingers reach each again when it rests, or furniture or a button is before it.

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
  };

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
    const Ref<Camera> camera = GetSession()->GetWorldCamera();
    GetSession()->GetMap()->GetCameraDragComponent()->ScrollTo(prop->GetTransform()->GetPosition().x);
    Ref<SceneObject> obstacle;
    for (const Vector2& point : FindTouchPoints(prop)) {
      const Ref<SceneObject> receiver = TouchLayer::FindReceiver(camera->WorldToScreenPoint(point));
      const Ref<PropComponent> touched = receiver ? receiver->GetComponentInParent<PropComponent>() : nullptr;
      if (touched && touched->IsMovableByUser()) return nullptr;
      if (!obstacle) obstacle = receiver;
    }
    return obstacle;
  }

  /// A balloon that is before it drifts on. A dialog, which may have come over the place, keeps nothing for good.
  static Ref<SceneObject> FindLastingObstacle(Ref<PropComponent> prop) {
    constexpr int longestPass = 120;  // seconds
    const Ref<BaseState> place = BaseState::GetBaseScreen();
    Ref<SceneObject> obstacle = FindObstacle(prop);
    for (int seconds = 0; obstacle && place->IsInFront() && seconds < longestPass; ++seconds) {
      Script::Wait(1);
      obstacle = FindObstacle(prop);
    }
    return place->IsInFront() ? obstacle : nullptr;
  }

  /// So far apart that none takes the other's place.
  static void LetGoAlong(const std::string& id, Vector2 from, List<std::string>& lost) {
    constexpr float apart = 4;
    const Shared<GameplaySession> session = GetSession();
    std::vector<Dropped> dropped;
    for (const float right = GetRoom().GetMax().x; from.x < right; from.x += apart) {
      const Ref<PropComponent> prop = Make(id);
      prop->GetTransform()->SetPosition(Vector3(from, 0));
      prop->GetGravityComponent()->FallToSurface();
      dropped.push_back({prop, from, {}});
    }
    WaitUntilAllRest(dropped);

    for (const Dropped& one : dropped) {
      // What is eaten or put away is gone.
      if (!one.Prop || one.Prop->IsDespawning() || !one.Prop->GetOwner()->IsActiveInHierarchy()) continue;
      if (const Ref<SceneObject> obstacle = FindLastingObstacle(one.Prop)) {
        lost.Add(Format("{0} from {1:F1},{2:F1} at {3:F1},{4:F1} on {5}: {6}", id, one.From.x, one.From.y,
                        one.Position.x, one.Position.y, one.Prop->GetParentSurface()->GetOwner()->GetPath(),
                        obstacle->GetPath()));
      }
    }
    for (const Dropped& one : dropped) {
      constexpr bool leavesBreadcrumb = false, leavesWhatItHolds = true;
      if (one.Prop) session->GetPropLifeTimeUtils()->Despawn(one.Prop, leavesBreadcrumb, leavesWhatItHolds);
    }
    Script::Step();
  }

  static void Recover(ScriptWords& words) {
    const float step = words.TakeNumber("units");
    const Bounds room = GetRoom();
    const float backEdge = GetSession()->GetGroundSurface()->RequireComponent<Collider>()->GetBounds().GetMax().y;
    List<std::string> lost;
    for (const char* id : {"Teddy", "RubberBone", "Finn", "Osvald"}) {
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
};

const ScriptCommand recoverCommand("recover", &RecoverScript::Recover);

}  // namespace
}  // namespace Corvane::World
