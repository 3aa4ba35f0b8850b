// For scripts: `join Cat Bibi 12.5,-4 0.2` carries Bibi to that point of the place with a finger, and then a cat onto
// her, so far aside of her middle. It fails when one of them is hidden then, or the cat comes down elsewhere. `mingle
// 4` does so with people, babies, pets and toys, all along the ground, four units apart, and on every seat and board.
// It goes on where `join` fails, and writes how each went to mingled.txt.

#include <algorithm>
#include <fstream>

#include "engine/core/Format.h"
#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "engine/run/RunOptions.h"
#include "engine/run/Script.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/drops/RaycastTarget.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/pets/PetPropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/SnapContainer.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/Gameplay/touch/TouchArea.h"
#include "game/scripts/LettingGo.h"
#include "game/scripts/Onlooker.h"

namespace Corvane::World {
namespace {

struct JoinScript : LettingGo {
  struct Kind {
    const char* Name;
    const char* Newcomer;
    const char* Host;
  };
  static constexpr Kind Kinds[] = {
      {"person", "Osvald", "Imani"}, {"baby", "Finn", "Bibi"}, {"pet", "Cat", "Dog"}, {"toy", "Teddy", "Ball"}};
  static constexpr float Asides[] = {0, 0.2f, -0.2f, 0.5f, -0.5f};

  struct Landing {
    Vector2 From, To;  // where a finger let it go, and where it came down first: a slide may carry it on
  };

  /// A child has each person once: those come out of the tray, or from wherever they are. All else is new.
  static Dropped Fetch(const std::string& id) {
    for (const Ref<CharacterPropComponent>& person : GetSession()->GetLoadedCharacters()) {
      if (person->GetCharacterId() == id) return {person->GetProp()};
    }
    return {Make(id)};
  }

  static void PutAway(const Dropped& one) {
    const Ref<CharacterPropComponent> person = one.Prop ? one.Prop->GetCharacterPropComponent() : nullptr;
    person ? person->MoveToTray() : Despawn({one});
  }

  static Vector2 FindMiddle(Ref<PropComponent> prop) {
    const Ref<Collider> collider = FindTouchCollider(prop);
    return collider ? collider->GetBounds().Center : prop->GetTransform()->GetPosition();
  }

  static Vector2 FindFoot(Ref<PropComponent> prop) { return prop->GetAttachPoint()->GetTransform()->GetPosition(); }

  static Vector2 FindLandingPlace(Ref<PropComponent> prop) {
    const auto pending = prop->GetGravityComponent()->GetPendingLandPosition();
    return pending ? prop->GetParentSurface()->GetTransform()->TransformPoint(*pending)
                   : prop->GetTransform()->GetPosition();
  }

  /// Hangs it in the air of the picture, where nothing is before it, and tells where a finger gets it.
  static Vector2 Offer(Ref<PropComponent> prop) {
    const Shared<GameplaySession> session = GetSession();
    const Ref<Camera> camera = session->GetWorldCamera();
    prop->SetParentSurface(session->GetMap()->GetDragParent());
    for (const float y : {0.5f, 0.7f, 0.3f, 0.88f}) {
      for (const float x : {0.5f, 0.4f, 0.6f, 0.3f, 0.7f}) {
        prop->GetTransform()->SetPosition(camera->ScreenToWorldPoint(Vector3(Window::GetSize() * Vector2(x, y), 0)));
        Script::Step();
        const Vector2 finger = camera->WorldToScreenPoint(FindMiddle(prop));
        const Ref<SceneObject> touched = session->GetTouchManager()->FindTouchedObject(finger);
        if (touched && touched->GetTransform()->IsChildOf(prop->GetTransform())) return finger;
      }
    }
    throw ScriptError("found no hold on " + prop->GetName());
  }

  /// With a finger, which goes on until `findWay` finds none left. Whoever does so looks at what hangs on the finger,
  /// not at the finger.
  template <class FindWay>
  static Landing Carry(Ref<PropComponent> prop, FindWay findWay) {
    const Ref<Camera> camera = GetSession()->GetWorldCamera();
    Vector2 place = Offer(prop);
    const int finger = InputFeed::PressFinger(place);
    Script::Wait(0.1f);
    Script::Wait(0.5f, [&](float) {
      if (!prop || prop->IsDespawning()) return;
      constexpr float partOfWay = 0.25f;
      const Vector2 step = partOfWay * findWay();
      place += camera->WorldToScreenPoint(step) - camera->WorldToScreenPoint(Vector2());
      place = glm::clamp(place, Vector2(1), Window::GetSize() - 1.0f);
      InputFeed::MoveFinger(finger, place);
    });
    Landing landing;
    if (!prop) {  // it has gone into something on the way
      InputFeed::LiftFinger(finger);
      Script::Step();
      return landing;
    }
    const Connection letGo = prop->GetMovableComponent()->OnDragEnded.Add(
        [&] { landing.From = landing.To = prop->GetTransform()->GetPosition(); });
    const Connection landed = prop->GetMovableComponent()->OnPropMoveEnded.Add([&] {
      if (!prop->IsDespawning() && prop->GetParentSurface()) landing.To = FindLandingPlace(prop);
    });
    InputFeed::LiftFinger(finger);
    Script::Step();
    return landing;
  }

  /// Where somebody can be set down: the ground, and all else that takes things.
  static std::vector<Vector2> FindSpots(float step) {
    const Ref<PropParent> ground = GetSession()->GetGroundSurface();
    const Bounds floor = ground->RequireComponent<Collider>()->GetBounds(), room = GetRoom();
    constexpr float fromEnd = 0.5f;
    const float left = std::max(floor.GetMin().x, room.GetMin().x) + fromEnd;
    const float right = std::min(floor.GetMax().x, room.GetMax().x) - fromEnd;
    const int count = static_cast<int>((right - left) / step) + 1;
    std::vector<Vector2> spots;
    const auto add = [&](Vector2 place) {
      const bool isNew = std::ranges::none_of(spots, [&](Vector2 spot) { return distance(spot, place) < 0.2f; });
      if (isNew && !GetSession()->GetMap()->IsPositionXInLockedPart(place.x)) spots.push_back(place);
    };
    for (int i = 0; i <= count; ++i) {
      const float depth = 0.1f + 0.4f * (i % 3);  // at the front, in the middle, at the back
      add({Lerp(left, right, static_cast<float>(i) / count), Lerp(floor.GetMin().y, floor.GetMax().y, depth)});
    }

    for (const Ref<RaycastTarget>& target :
         GetSession()->GetMap()->GetProp()->GetComponentsInChildren<RaycastTarget>()) {
      const Ref<PropParent> surface = target->GetSurface();
      const Ref<PropComponent> owner = target->GetProp();
      if (!surface || surface == ground || !target->IsActiveAndEnabled() || owner->IsMovableByUser()) continue;
      if (owner->GetCharacterTrayComponent() || owner->IsPropInCharacterTrayRecursive()) continue;
      if (const auto container = surface.As<SnapContainerBase>()) {
        for (const Ref<SnapPoint>& point : container->GetSnapPoints()) add(point->GetTransform()->GetPosition());
      } else if (const auto board = surface.As<SnapLine>()) {
        const auto [start, end] = board->GetStartEndPositions();
        const int count = 1 + static_cast<int>(distance(start, end) / step);
        for (int i = 0; i < count; ++i) add(start + (end - start) * ((i + 0.5f) / count));
      } else if (surface.As<SnapPoint>()) {
        add(surface->GetTransform()->GetPosition());
      } else if (target->GetCollider()) {
        add(target->GetCollider()->GetBounds().Center);
      }
    }
    return spots;
  }

  static Glimpse LookAt(const Dropped& one) {
    Onlooker onlooker(GetSession());
    Glimpse glimpse;
    for (const float seconds : {0, 1, 3}) {  // a skater, a goat or a flag that is waved may be before it just then
      Script::Wait(seconds);
      if (!IsThere(one)) return {};
      glimpse = onlooker.LookAt(one.Prop);
      if (glimpse.IsEnough()) break;
    }
    return glimpse;
  }

  /// A seat, a hand or a board may itself be farther off.
  static bool IsFar(const Landing& landing, Ref<PropComponent> newcomer) {
    constexpr float farthest = 1.5f;
    const auto seat = newcomer->GetParentSurface().As<SnapPoint>();
    const float nearest = seat ? seat->GetFallPosition(Vector3(landing.From, 0)).x : landing.From.x;
    return std::abs(landing.To.x - nearest) > farthest;
  }

  /// What went wrong, in words; empty when nothing did.
  static std::string BringOnto(Dropped& host, Dropped& newcomer, float aside) {
    GetSession()->GetMap()->GetCameraDragComponent()->ScrollTo(host.Prop->GetTransform()->GetPosition().x);
    const Landing landing =
        Carry(newcomer.Prop, [&] { return FindMiddle(host.Prop) + Vector2(aside, 0) - FindMiddle(newcomer.Prop); });
    std::vector<Dropped> both = {newcomer, host};
    const auto areBothThere = [&] { return std::ranges::all_of(both, &IsThere); };
    std::string faults;
    if (areBothThere() && IsFar(landing, newcomer.Prop)) faults += Format(" far:{0:F1}", landing.To.x - landing.From.x);
    WaitUntilAllRest(both);
    WaitUntilFree();
    if (!areBothThere()) return faults;
    const Glimpse came = LookAt(newcomer), was = LookAt(host);
    constexpr int hairsbreadth = 30;
    if (!came.IsEnough()) faults += " newcomer";
    if (!was.IsEnough()) faults += " host";
    if (hairsbreadth * came.Beyond > came.Whole) faults += " cut";
    return faults;
  }

  /// Brings the host there unless it still is. False when it doesn't stay, or wouldn't be seen by itself.
  static bool KeepAt(Vector2 spot, const std::string& id, Dropped& host) {
    const auto isThere = [&] { return IsThere(host) && distance(FindFoot(host.Prop), spot) < 1; };
    if (isThere()) return true;
    PutAway(host);
    host = Fetch(id);
    GetSession()->GetMap()->GetCameraDragComponent()->ScrollTo(spot.x);
    constexpr Vector2 above(0, 0.1f);
    Carry(host.Prop, [&] { return spot + above - FindFoot(host.Prop); });
    std::vector<Dropped> all = {host};
    WaitUntilAllRest(all);
    WaitUntilFree();
    return isThere() && Onlooker(GetSession()).LookAt(host.Prop).IsEnough();
  }

  static void Join(ScriptWords& words) {
    const std::string newcomerId = words.Take("who comes"), hostId = words.Take("who is there");
    Vector2 spot;
    if (!words.TakeIfPoint(spot)) throw ScriptError("wanted a point of the place");
    const float aside = words.TakeCoordinate("how far aside");
    WaitUntilFree();
    Dropped host;
    if (!KeepAt(spot, hostId, host)) throw ScriptError("found no place for " + hostId + " there");
    Dropped newcomer = Fetch(newcomerId);
    const std::string faults = BringOnto(host, newcomer, aside);
    Screen::SavePicture(RunOptions::Get().OutputFolder / "joined.png");
    PutAway(newcomer);
    PutAway(host);
    if (!faults.empty()) throw ScriptError("found" + faults);
  }

  static void MingleAt(Vector2 spot, const Kind& came, const Kind& there, std::ostream& report) {
    const std::string home = *GetSession()->GetMapID();
    Dropped host;
    for (const float aside : Asides) {
      report << Format("{0} {1} {2} join {3} {4} {5:F2},{6:F2} {7}", home, came.Name, there.Name, came.Newcomer,
                       there.Host, spot.x, spot.y, aside);
      if (!KeepAt(spot, there.Host, host)) {
        report << " none" << std::endl;
        break;
      }
      Dropped newcomer = Fetch(came.Newcomer);
      report << BringOnto(host, newcomer, aside) << std::endl;
      PutAway(newcomer);
      StayIn(home);
      Script::Step();
    }
    PutAway(host);
    Script::Step();
  }

  static void Mingle(ScriptWords& words) {
    const float step = words.TakeNumber("units");
    WaitUntilFree();
    std::ofstream report(RunOptions::Get().OutputFolder / "mingled.txt", std::ios::app);
    for (const Vector2& spot : FindSpots(step)) {
      for (const Kind& there : Kinds) {
        for (const Kind& came : Kinds) MingleAt(spot, came, there, report);
      }
    }
  }
};

const ScriptCommand joinCommand("join", &JoinScript::Join);
const ScriptCommand mingleCommand("mingle", &JoinScript::Mingle);

}  // namespace
}  // namespace Corvane::World
