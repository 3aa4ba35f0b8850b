// For scripts: `remember` writes down how all that rests in the place looks and sounds. `expect unchanged` goes back
// there, usually after a restart, and holds while everything does so again.

#include <algorithm>
#include <map>

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/json/Json.h"
#include "engine/math/Math.h"
#include "engine/math/VectorText.h"
#include "engine/run/Script.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/covers/MudMachineVFX.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/lighting/DayCycleStateMachineComponent.h"
#include "game/Gameplay/liquids/LiquidComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/props/VfxCatalog.h"
#include "game/media/audio/AudioEventManager.h"
#include "game/media/audio/AudioManager.h"
#include "game/places/harbour/FishComponent.h"
#include "game/places/play-hall/puzzles/AbacusPole.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/scripts/ScriptStart.h"
#include "native/desktop/DesktopPhone.h"

namespace Corvane::World {
namespace {

/// How something looks, or what somebody does or feels.
struct RestingLook {
  std::string Manner;
  Vector3 Place;
  Vector3 Turn;  // in degrees
  Vector3 Size;

  /// Equal but for small differences, and for being mirrored.
  bool IsLike(const RestingLook& other, float tolerance = 0.015f) const {
    // The usual tolerance of 0.015 allows 130 * 0.015 = 1.95 degrees, and the 0.001 of
    // KeepWhatIsLike allows 0.13.
    const float degrees = 130 * tolerance;
    // Angles are compared around the circle, so 359.5 and 0.5 degrees are 1 degree apart, not 359.
    const Vector3 turned(DeltaAngle(Turn.x, other.Turn.x), DeltaAngle(Turn.y, other.Turn.y),
                         DeltaAngle(Turn.z, other.Turn.z));
    // The signs of the size fall away, so that a part mirrored by a size of -1 still matches 1.
    return Manner == other.Manner && distance(Place, other.Place) < tolerance &&
           distance(abs(Size), abs(other.Size)) < tolerance && length(turned) < degrees;
  }

  std::string Describe() const {
    std::string words = Manner;
    if (Place != Vector3()) words += " at " + Engine::Describe(Place);
    if (Turn != Vector3()) words += ", turned by " + Engine::Describe(Turn);
    if (Size != Vector3() && Size != Vector3(1)) words += ", as large as " + Engine::Describe(Size);
    return words;
  }

  template <class Json>
  void Members(Json& json) {
    json("manner", Manner)("place", Place)("turn", Turn)("size", Size);
  }
};

struct PlaceAtRest {
  /// By the path of a part, which begins with its prop. Things with one name share theirs; what moves by itself has
  /// none.
  using Looks = OrderedMap<std::string, List<RestingLook>>;

  Text MapId;
  DayCycle TimeOfDay = DayCycle::Day;  // each start begins by day
  float CameraX = 0;
  Looks LooksByPath;
  OrderedMap<std::string, std::string> LastingSounds;  // with the prop that they come from
  // Heard in the later listenings of Watch, so one name can stand here up to three times.
  List<std::string> Sounds;

  template <class Json>
  void Members(Json& json) {
    json("map", MapId)("timeOfDay", TimeOfDay)("cameraX", CameraX)("looks", LooksByPath);
    json("lastingSounds", LastingSounds)("sounds", Sounds);
  }

  /// Takes some seconds.
  static PlaceAtRest Watch(const Shared<GameplaySession>& session) {
    PlaceAtRest place;
    place.MapId = session->GetMapID();
    place.TimeOfDay = DayCycleStateMachineComponent::GetCurrentCycle();
    place.CameraX = session->GetWorldCamera()->GetTransform()->GetPosition().x;
    place.LooksByPath = LookAround();
    SoundsByName lasting = Listen();
    // The looks come at 0, 0.7, 1.1 and 3.1 seconds. A movement that repeats every 0.7 seconds
    // seems still at the second look, but not at the third.
    for (const float seconds : {0.7f, 0.4f, 2.0f}) {
      Script::Wait(seconds);
      place.KeepWhatIsLike(LookAround());
      const SoundsByName sounds = Listen();
      // To last, a sound must be the same instance in the same use at every listening. One that
      // ended and began again in between drops out.
      std::erase_if(lasting, [&](const auto& sound) {
        return !sounds.contains(sound.first) || sounds.at(sound.first) != sound.second;
      });
      for (const auto& [name, sound] : sounds) place.Sounds.Add(name);
    }
    for (const auto& [name, sound] : lasting) {
      const Ref<Transform> source = sound.first->GetFollowTransform();
      const Ref<PropComponent> prop = source ? source->GetComponentInParent<PropComponent>() : nullptr;
      // The name can include the prop's state, so FindChanges asks for the sound only where such a
      // prop is there again. A sound that follows no prop gets an empty name and is asked for in
      // any case.
      place.LastingSounds.Set(name, prop ? Name(prop) : "");
    }
    return place;
  }

  /// What is otherwise now. Nothing is compared of a prop that only one of the two has, nor of others with its name.
  std::string FindChanges(const PlaceAtRest& now) const {
    std::string changes;
    // Things with one name often change alike.
    const auto tell = [&](const std::string& change) {
      if (changes.find("\n  " + change) == changes.npos) changes += "\n  " + change;
    };
    for (const auto& [name, prop] : LastingSounds) {
      // Being heard at one of the later listenings is enough: the sound needn't last again.
      if (!now.Sounds.Contains(name) && (prop.empty() || now.HasPropOf(prop))) tell(name + " sounded on");
    }
    for (const auto& [path, looks] : LooksByPath) {
      // Where two props of a name have become one, nothing tells which is left, so all paths under
      // that name are passed over. Where one has become two, the old look must still be found
      // among the new.
      if (now.CountPropsOf(path) < CountPropsOf(path)) continue;
      // Empty for a path that is missing as well as for one that moved during Watch. The key tells
      // them apart, and only the first counts as gone.
      const std::vector<RestingLook> present = now.LooksByPath.GetOrDefault(path).Items();
      for (const RestingLook& look : looks) {
        const bool isGone = !now.LooksByPath.ContainsKey(path) && now.HasPropOf(path);
        const auto isUsual = [&](const RestingLook& other) { return other.IsLike(look); };
        // A look may match any of those that share the path, whatever their order, though the
        // message names the first. That one is read only when isGone is false, and then the list
        // isn't empty.
        if (isGone || (!present.empty() && std::ranges::none_of(present, isUsual)))
          tell(Format("{0} was {1}, and is {2}", path, look.Describe(), isGone ? "gone" : present[0].Describe()));
      }
    }
    // The other way round, for parts that had no path before. What moved in the earlier Watch kept
    // its key with an empty list, and so isn't called new.
    for (const auto& [path, looks] : now.LooksByPath) {
      if (CountPropsOf(path) < now.CountPropsOf(path)) continue;
      const bool isNew = !looks.IsEmpty() && !LooksByPath.ContainsKey(path) && HasPropOf(path);
      if (isNew) tell(Format("{0} is new: {1}", path, looks[0].Describe()));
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
      // A name keeps one instance, the last in the list, so two of one event at once count as one.
      sounds[sound->GetEventData()->GetName()] = {sound, sound->GetUseCount()};
    }
    return sounds;
  }

  static std::string GetPropOf(const std::string& path) { return path.substr(0, path.find('/')); }
  bool HasPropOf(const std::string& path) const { return LooksByPath.ContainsKey(GetPropOf(path)); }
  // The prop's own path holds one "there" for each prop of that name. It is zero for an unknown
  // name, and for one whose number changed during Watch.
  int CountPropsOf(const std::string& path) const { return LooksByPath.GetOrDefault(GetPropOf(path)).Count(); }

  /// Leaves out what has moved since, however little.
  void KeepWhatIsLike(const Looks& later) {
    // The look before is that of the first time around, not of the last, so a slow drift adds up
    // until it passes the tolerance.
    const auto rests = [](const RestingLook& before, const RestingLook& now) { return before.IsLike(now, 0.001f); };
    for (const std::string& path : LooksByPath.Keys()) {
      const List<RestingLook> looks = later.GetOrDefault(path);
      // Looks are paired in order, and a different number of them fails too. One that moved
      // empties the list for all that share the path. The key must stay, or FindChanges would call
      // the part gone or new.
      if (!std::ranges::equal(LooksByPath[path].Items(), looks.Items(), rests)) LooksByPath.Set(path, {});
    }
    // What turned up only during Watch is entered without looks, for the same reason.
    for (const std::string& path : later.Keys()) {
      if (!LooksByPath.ContainsKey(path)) LooksByPath.Set(path, {});
    }
  }

  static Looks LookAround() {
    Looks looks;
    for (const Ref<PropComponent>& prop : Scene::FindComponents<PropComponent>()) {
      if (prop->GetParentSurface() && !prop->IsPropInCharacterTrayRecursive() && !BeginsAnew(prop))
        LookAt(prop, Name(prop), looks);
    }
    return looks;
  }

  /// Whether it looks otherwise at each visit.
  static bool BeginsAnew(Ref<PropComponent> prop) {
    constexpr std::string_view names[] = {"MissionScreen", "PatternCushion", "TrafficLight"};
    return std::ranges::count(names, prop->GetName()) || prop->GetDerivedTag<FishComponent>();
  }

  /// With what ends with the visit: some states, and that a vessel has been emptied.
  static std::string Name(Ref<PropComponent> prop) {
    const auto machine = prop->GetComponent<StateMachineComponent>();
    const auto vessel = prop->GetTag<MovableLiquidComponent>();
    // These words keep props apart instead of showing as a change: "Lamp, On" and "Lamp, Off" are
    // two different props to FindChanges, which compares neither with the other.
    return prop->GetName() + (machine && !machine->GetSaveEnabled() ? ", " + NameState(machine) : "") +
           (vessel && !vessel->GetCurrentLiquid() ? ", empty" : "");
  }

  static void LookAt(Ref<PropComponent> prop, const std::string& name, Looks& looks) {
    // Where the prop itself stands isn't written down. Only its presence counts, and the places of
    // its parts are relative to their parents.
    Add(looks, name, {"there"});
    const Ref<SceneObject> picture = prop->GetVfxRootGameObject();
    if (picture != prop->GetOwner() && picture->IsActiveInHierarchy())
      Collect(picture->GetTransform(), name + "/" + picture->GetName(), looks);
    for (const Ref<StateMachineComponent>& machine : prop->FindTags<StateMachineComponent>()) {
      if (machine->GetSaveEnabled()) Add(looks, name + "/state of " + machine->GetName(), {NameState(machine)});
    }
    if (const Ref<CharacterPropComponent> character = prop->GetCharacterPropComponent()) {
      const auto emoji = character->GetCharacterActionsAndEmojisComponent()->GetCurrentEmoji();
      return Add(looks, name + "/feeling", {emoji->GetId().ToString()});
    }
    // People are clean the next day.
    for (const Ref<MudMachineVFXHolder>& holder : prop->FindTags<MudMachineVFXHolder>()) {
      const auto cover = holder->GetCurrentVfx() ? holder->GetCurrentVfx()->GetVfxCatalogEntry() : nullptr;
      if (cover && cover->GetSaveEnabled()) Add(looks, name + "/cover", {cover->GetId().ToString()});
    }
  }

  static void CollectParts(Ref<Transform> object, const std::string& path, Looks& looks) {
    for (const Ref<Transform>& child : object->GetChildren()) {
      // A child that is a prop itself is left to LookAround, which would otherwise have its parts
      // written down twice, here under another path.
      if (child->GetOwner()->IsActive() && !child->GetComponent<PropComponent>())
        Collect(child, path + "/" + child->GetName(), looks);
    }
  }

  static void Collect(Ref<Transform> object, const std::string& path, Looks& looks) {
    if (object->GetLocalScale().x == 0 || object->GetComponent<AbacusPole>()) return;  // each visit counts anew
    const auto renderer = object->GetComponent<Renderer>();
    // A part that shows nothing is still entered, since its place, turn and size carry over to its
    // children.
    const std::string picture = renderer && renderer->IsEnabled() ? NamePicture(renderer) : "nothing";
    Add(looks, path, {picture, object->GetLocalPosition(), object->GetLocalEulerAngles(), object->GetLocalScale()});
    if (!object->GetComponent<Animator>()) return CollectParts(object, path, looks);
    LookAtDoll(object->GetComponent<Animator>(), path, looks);
  }

  /// Its parts never rest.
  static void LookAtDoll(Ref<Animator> animator, const std::string& path, Looks& looks) {
    for (const auto& part : animator->GetComponentsInChildren<CharacterSkinPartComponent>(Inactive::Include)) {
      if (part->GetMeshRenderer()->GetMesh())
        Add(looks, path + "/" + part->GetName(), {NamePicture(part->GetMeshRenderer())});
    }
    if (!animator->GetController()) return;
    Add(looks, path + "/pose", {NamePose(animator)});
    // Emptying the list but keeping the key means that the pose is neither compared nor called
    // gone.
    if (IsActing(animator->GetComponentInParent<PropComponent>())) looks.Set(path + "/pose", {});
  }

  static void Add(Looks& looks, const std::string& path, RestingLook look) {
    if (!looks.ContainsKey(path)) looks.Set(path, {});
    looks[path].Add(std::move(look));
  }

  static std::string NameState(Ref<StateMachineComponent> machine) {
    return machine->GetCurrentState() ? machine->GetCurrentStatePair().GetState()->GetName() : "none";
  }

  /// With its colours, whatever the light.
  static std::string NamePicture(Ref<Renderer> renderer) {
    using Known = BaseProperties;
    const PropertyBlock own = renderer->GetPropertyBlock();
    const Ref<Material> material = renderer->HasOwnMaterial() ? renderer->GetMaterial() : renderer->GetSharedMaterial();
    // Each property is looked up by itself: the renderer's block goes before the material. A block
    // with only a Tint thus leaves MainTexture to the material. Without a material the block is
    // asked even for what it lacks, so there is always something to refer to.
    const auto find = [&](PropertyId id) -> const PropertyBlock& { return own.Has(id) || !material ? own : *material; };
    std::string name;
    if (const auto sprite = renderer.As<SpriteRenderer>(); sprite && sprite->GetSprite())
      name = sprite->GetSprite()->GetName() + " " + sprite->GetColor().ToString();
    if (const auto picture = find(Known::MainTexture).GetTexture(Known::MainTexture)) name += " " + picture->GetName();
    if (find(Known::Tint).Has(Known::Tint)) name += " " + find(Known::Tint).GetColor(Known::Tint).ToString();
    // The row is rounded because IsLike compares these names to the letter: 0.12504 and 0.12498
    // both become 0.125.
    if (const auto palette = find(Known::Palette).GetTexture(Known::Palette))
      name += Format(" {0} {1:F3}", palette->GetName(), find(Known::PaletteRow).GetFloat(Known::PaletteRow));
    return name;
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
      // Whether the search found anything must be asked first, as the other two questions read the
      // state. With Sit resting in the first layer and a passing state in the second, the result
      // is "in the pose Sit -".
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

  /// Nothing where no place is in front.
  static void Remember(ScriptWords&) {
    WaitUntilStarted();
    const Ref<GameplayState> location = BaseState::GetBaseScreen().As<GameplayState>();
    const bool isOpen = location && location->IsInFront();
    // Outside a place an empty one is written over whatever was remembered earlier, so that
    // AskIsUnchanged doesn't go back to an older place.
    WriteFile(GetFile(), ToJson(isOpen ? PlaceAtRest::Watch(location->GetGameplaySession()) : PlaceAtRest()));
  }

  // Asking has effects: it sets the time of day, leaves the present screen and stays in the
  // remembered place.
  static ScriptFinding AskIsUnchanged(ScriptWords&) {
    const auto remembered = TryReadFile(GetFile());
    // A missing file is an error, while a file without a map holds at once: `remember` did run,
    // but had no place to watch.
    if (!remembered) throw ScriptError("found nothing remembered");
    const PlaceAtRest before = FromJson<PlaceAtRest>(*remembered);
    if (!before.MapId) return {true, "no place remembered"};

    constexpr float untilAllRests = 6;
    DayCycleStateMachineComponent::SetCurrentCycle(before.TimeOfDay);
    ScriptWords place(*before.MapId);
    ScriptCommand::Find("visit")(place);
    const auto session = BaseState::GetBaseScreen().As<GameplayState>()->GetGameplaySession();
    session->GetMap()->GetCameraDragComponent()->ScrollTo(before.CameraX);
    // What still settles after the visit would be taken for something that moves, and not be
    // compared. With the 3.1 seconds of Watch, an answer takes more than 9 seconds.
    Script::Wait(untilAllRests);
    const std::string changes = before.FindChanges(PlaceAtRest::Watch(session));
    return {changes.empty(), changes.empty() ? "all as it was" : "in " + *before.MapId + changes};
  }
};

const ScriptCommand rememberCommand("remember", &RestScript::Remember);
const ScriptCondition unchangedCondition("unchanged", &RestScript::AskIsUnchanged);

}  // namespace
}  // namespace Corvane::World
