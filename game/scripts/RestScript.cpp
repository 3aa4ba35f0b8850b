// For scripts: `remember` writes down how all that rests in the place looks and sounds. `expect unchanged` goes back
// there, usually after a restart, and holds while everything does so again.

#include <algorithm>
#include <map>

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/graphics/Camera.h"
#include "engine/json/Json.h"
#include "engine/math/Math.h"
#include "engine/math/VectorText.h"
#include "engine/run/Script.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/Tags/Harbour/FishComponent.h"
#include "game/Gameplay/Tags/Puzzles/AbacusPole.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/lighting/DayCycleStateMachineComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/media/audio/AudioEventManager.h"
#include "game/media/audio/AudioManager.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/scripts/ScriptStart.h"
#include "native/desktop/DesktopPhone.h"

namespace Corvane::World {
namespace {

/// How one object looks within its prop, or what somebody does or feels.
struct RestingLook {
  std::string State;  // of its prop, or what it is on: only looks in the same state are compared
  std::string Manner;
  Vector3 Place;
  Vector3 Turn;  // in degrees
  Vector3 Size;

  /// Whichever way it looks.
  bool IsLike(const RestingLook& other, float tolerance = 0.015f) const {
    const float degrees = 130 * tolerance;
    const Vector3 turned(DeltaAngle(Turn.x, other.Turn.x), DeltaAngle(Turn.y, other.Turn.y),
                         DeltaAngle(Turn.z, other.Turn.z));
    return Manner == other.Manner && distance(Place, other.Place) < tolerance &&
           distance(abs(Size), abs(other.Size)) < tolerance && length(turned) < degrees;
  }

  std::string Describe() const {
    if (!Manner.empty()) return Manner;
    return Format("at {0}, turned by {1}, as large as {2}", Engine::Describe(Place), Engine::Describe(Turn),
                  Engine::Describe(Size));
  }

  template <class Json>
  void Members(Json& json) {
    json("state", State)("manner", Manner)("place", Place)("turn", Turn)("size", Size);
  }
};

struct PlaceAtRest {
  /// By path. Things with one name share theirs.
  using Looks = OrderedMap<std::string, List<RestingLook>>;

  Text MapId;
  DayCycle TimeOfDay = DayCycle::Day;  // each start begins by day
  float CameraX = 0;
  Looks LooksByPath;  // without what moves by itself
  List<std::string> States;
  OrderedMap<std::string, std::string> LastingSounds;  // with the state of the prop that they come from
  List<std::string> Sounds;

  template <class Json>
  void Members(Json& json) {
    json("map", MapId)("timeOfDay", TimeOfDay)("cameraX", CameraX)("looks", LooksByPath)("states", States);
    json("lastingSounds", LastingSounds)("sounds", Sounds);
  }

  /// Takes some seconds.
  static PlaceAtRest Watch(const Shared<GameplaySession>& session) {
    PlaceAtRest place;
    place.MapId = session->GetMapID();
    place.TimeOfDay = DayCycleStateMachineComponent::GetCurrentCycle();
    place.CameraX = session->GetWorldCamera()->GetTransform()->GetPosition().x;
    place.LooksByPath = LookAround();
    for (const Ref<PropComponent>& prop : Scene::FindComponents<PropComponent>()) place.States.Add(NameState(prop));
    SoundsByName lasting = Listen();
    for (const float seconds : {0.7f, 0.4f, 2.0f}) {
      Script::Wait(seconds);
      place.KeepWhatIsLike(LookAround());
      const SoundsByName sounds = Listen();
      std::erase_if(lasting, [&](const auto& sound) {
        return !sounds.contains(sound.first) || sounds.at(sound.first) != sound.second;
      });
      for (const auto& [name, sound] : sounds) place.Sounds.Add(name);
    }
    for (const auto& [name, sound] : lasting) {
      const Ref<Transform> source = sound.first->GetFollowTransform();
      const Ref<PropComponent> prop = source ? source->GetComponentInParent<PropComponent>() : nullptr;
      place.LastingSounds.Set(name, prop ? NameState(prop) : "");
    }
    return place;
  }

  /// What is otherwise now. What one of the two doesn't have, or has in another state, isn't compared.
  std::string FindChanges(const PlaceAtRest& now) const {
    std::string changes;
    for (const auto& [name, state] : LastingSounds) {
      const bool isSilent = !now.Sounds.Contains(name) && (state.empty() || now.States.Contains(state));
      if (isSilent) changes += "\n  " + name + " sounded on";
    }
    for (const auto& [path, looks] : LooksByPath) {
      const std::vector<RestingLook> present = now.LooksByPath.GetOrDefault(path).Items();
      for (const RestingLook& look : looks) {
        const auto isInSameState = [&](const RestingLook& other) { return other.State == look.State; };
        const auto usual = std::ranges::find_if(present, isInSameState);
        if (usual == present.end()) continue;
        const auto isUsual = [&](const RestingLook& other) { return isInSameState(other) && other.IsLike(look); };
        if (std::ranges::none_of(present, isUsual))
          changes += Format("\n  {0} was {1}, and is {2}", path, look.Describe(), usual->Describe());
      }
    }
    return changes;
  }

 private:
  /// The instance that sounds, and which of its uses that is.
  using SoundsByName = std::map<std::string, std::pair<Ref<AudioEvent>, unsigned>>;

  static SoundsByName Listen() {
    SoundsByName sounds;
    for (const Ref<AudioEvent>& sound : AudioManager::GetAudioEventManager()->GetActiveAudioEvents()) {
      if (!sound->GetEventData() || HasFlag(sound->GetEventState(), EAudioEventState::Paused)) continue;
      sounds[sound->GetEventData()->GetName()] = {sound, sound->GetUseCount()};
    }
    return sounds;
  }

  /// Without what sways, however little.
  void KeepWhatIsLike(const Looks& later) {
    const auto rests = [](const RestingLook& before, const RestingLook& now) { return before.IsLike(now, 0.001f); };
    for (const std::string& path : LooksByPath.Keys()) {
      const List<RestingLook> looks = later.GetOrDefault(path);
      if (!std::ranges::equal(LooksByPath[path].Items(), looks.Items(), rests)) LooksByPath.Remove(path);
    }
  }

  static Looks LookAround() {
    Looks looks;
    for (const Ref<PropComponent>& prop : Scene::FindComponents<PropComponent>()) {
      const Ref<SceneObject> picture = prop->GetVfxRootGameObject();
      if (!prop->GetParentSurface() || prop->IsPropInCharacterTrayRecursive()) continue;
      if (picture == prop->GetOwner() || !picture->IsActiveInHierarchy()) continue;
      if (prop->GetDerivedTag<FishComponent>()) continue;  // it stops wherever it likes
      Collect(picture->GetTransform(), prop->GetName(), NameState(prop), looks);
      if (const Ref<CharacterPropComponent> character = prop->GetCharacterPropComponent())
        Add(looks, prop->GetName() + "'s feeling",
            {.Manner = character->GetCharacterActionsAndEmojisComponent()->GetCurrentEmoji()->GetId().ToString()});
    }
    return looks;
  }

  static void Collect(Ref<Transform> object, const std::string& path, const std::string& state, Looks& looks) {
    if (object->GetLocalScale().x == 0 || object->GetComponent<AbacusPole>()) return;  // each visit counts anew
    Add(looks, path, {state, "", object->GetLocalPosition(), object->GetLocalEulerAngles(), object->GetLocalScale()});
    if (const Ref<Animator> animator = object->GetComponent<Animator>()) {  // its parts never rest
      const Ref<PropComponent> prop = object->GetComponentInParent<PropComponent>();
      if (animator->GetController() && !IsActing(prop))
        Add(looks, path + "'s pose", {prop->GetParentSurface()->GetOwner()->GetPath(), NamePose(animator)});
      return;
    }
    for (const Ref<Transform>& child : object->GetChildren()) {
      if (IsPart(child)) Collect(child, path + "/" + child->GetName(), state, looks);
    }
  }

  static void Add(Looks& looks, const std::string& path, RestingLook look) {
    if (!looks.ContainsKey(path)) looks.Set(path, {});
    looks[path].Add(std::move(look));
  }

  static bool IsPart(Ref<Transform> child) {
    return child->GetOwner()->IsActive() && !child->GetComponent<PropComponent>();
  }

  /// By what is switched on, but for what an animator moves.
  static std::string NameState(Ref<PropComponent> prop) {
    const auto machine = prop->GetComponent<StateMachineComponent>();
    const Ref<StateComponent> state = machine ? machine->GetCurrentState() : nullptr;
    return prop->GetName() + (state ? ":" + state->GetName() : "") + NameActiveParts(prop->GetTransform());
  }

  static std::string NameActiveParts(Ref<Transform> object) {
    if (object->GetComponent<Animator>()) return "";
    std::string names = "(";
    for (const Ref<Transform>& child : object->GetChildren()) {
      if (IsPart(child)) names += child->GetName() + NameActiveParts(child);
    }
    return names + ")";
  }

  /// What the child has told it to do ends with the visit.
  static bool IsActing(Ref<PropComponent> prop) {
    if (!prop->GetCharacterPropComponent()) return false;
    const Ref<CharacterActionBase> action =
        prop->GetCharacterPropComponent()->GetCharacterActionsAndEmojisComponent()->GetCurrentAction();
    return action && action != ActionUtils::GetActionCatalog()->GetNoneAction();
  }

  /// Without the states that come and go by themselves, as somebody's whims do.
  static std::string NamePose(Ref<Animator> animator) {
    std::string pose = "in the pose";
    int layerIndex = 0;
    for (const AnimatorLayer& layer : animator->GetController()->GetGraph()->GetLayers()) {
      const int present = animator->GetCurrentState(layerIndex++).Number;
      const auto state = std::ranges::find(layer.States, present, &AnimatorState::Number);
      const bool passes =
          state == layer.States.end() || !state->Behaviours.IsEmpty() ||
          std::ranges::any_of(state->Transitions, [](const auto& each) { return each.After.has_value(); });
      pose += " " + (passes ? "-" : state->Name);
    }
    return pose;
  }
};

struct RestScript {
  static std::filesystem::path GetFile() { return Native::DesktopPhone::GetFolder() / "place-at-rest.json"; }

  /// Nothing where no place is in front, or one that keeps nothing.
  static void Remember(ScriptWords&) {
    WaitUntilStarted();
    const Ref<GameplayState> location = BaseState::GetBaseScreen().As<GameplayState>();
    const bool isOpen = location && location->IsInFront() && !location->GetGameplaySession()->IsMapLocked();
    WriteFile(GetFile(), ToJson(isOpen ? PlaceAtRest::Watch(location->GetGameplaySession()) : PlaceAtRest()));
  }

  static ScriptFinding AskIsUnchanged(ScriptWords&) {
    const auto remembered = TryReadFile(GetFile());
    if (!remembered) throw ScriptError("found nothing remembered");
    const PlaceAtRest before = FromJson<PlaceAtRest>(*remembered);
    if (!before.MapId) return {true, "no place remembered"};

    constexpr float untilAllRests = 6;
    DayCycleStateMachineComponent::SetCurrentCycle(before.TimeOfDay);
    ScriptWords place(*before.MapId);
    ScriptCommand::Find("visit")(place);
    const auto session = BaseState::GetBaseScreen().As<GameplayState>()->GetGameplaySession();
    session->GetMap()->GetCameraDragComponent()->ScrollTo(before.CameraX);
    Script::Wait(untilAllRests);
    const std::string changes = before.FindChanges(PlaceAtRest::Watch(session));
    return {changes.empty(), changes.empty() ? "all as it was" : "in " + *before.MapId + changes};
  }
};

const ScriptCommand rememberCommand("remember", &RestScript::Remember);
const ScriptCondition unchangedCondition("unchanged", &RestScript::AskIsUnchanged);

}  // namespace
}  // namespace Corvane::World
