#include <map>
#include <random>

#include "engine/animation/Animator.h"
#include "engine/core/Format.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/math/VectorText.h"
#include "engine/queries/Collider.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/Tags/Destroyers/OnChildLandedDestroyerComponent.h"
#include "game/Gameplay/Tags/Harbour/FishComponent.h"
#include "game/Gameplay/Tags/Puzzles/AbacusPole.h"
#include "game/Gameplay/Tags/Reactions/PlayFXOnChildAdded.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/media/audio/AudioEventManager.h"
#include "game/media/audio/AudioManager.h"
#include "tests/endurance/Veteran.h"
#include "tests/game/Gameplay/characters/People.h"

namespace QuietTest {

using namespace Testing;

/// How one object looks within its prop, or one person feels.
struct Look {
  std::string State;  // only looks in the same state are compared
  std::string Feeling;
  Vector3 Place;
  Quaternion Turn;
  Vector3 Size;

  /// Whichever way it looks.
  bool IsLike(const Look& other) const {
    constexpr float tolerance = 0.015f;
    return Feeling == other.Feeling && distance(Place, other.Place) < tolerance &&
           distance(abs(Size), abs(other.Size)) < tolerance &&
           std::abs(dot(Turn, other.Turn)) > 1 - tolerance * tolerance;
  }
};

/// By path. Things with one name share theirs.
using Looks = std::map<std::string, std::vector<Look>>;

std::string NameState(Ref<Transform> object) {
  std::string active;
  for (const Ref<Transform>& child : object->GetChildren()) {
    if (!child->GetOwner()->IsActive() || child->GetComponent<PropComponent>()) continue;
    active += child->GetName() + "(" + NameState(child) + ")";
  }
  return active;
}

void Collect(Ref<Transform> object, const std::string& path, const std::string& state, Looks& looks) {
  if (object->GetLocalScale().x == 0 || object->GetComponent<AbacusPole>()) return;  // each visit counts anew
  looks[path].push_back({state, "", object->GetLocalPosition(), object->GetLocalRotation(), object->GetLocalScale()});
  if (object->GetComponent<Animator>()) return;  // it never rests
  for (const Ref<Transform>& child : object->GetChildren()) {
    if (!child->GetOwner()->IsActive() || child->GetComponent<PropComponent>()) continue;
    Collect(child, path + "/" + child->GetName(), state, looks);
  }
}

Looks LookAround() {
  Looks looks;
  for (const Ref<PropComponent>& prop : Scene::FindComponents<PropComponent>()) {
    const Ref<SceneObject> picture = prop->GetVfxRootGameObject();
    if (!prop->GetParentSurface() || picture == prop->GetOwner() || !picture->IsActive()) continue;
    if (prop->GetDerivedTag<FishComponent>()) continue;  // it stops wherever it likes
    Collect(picture->GetTransform(), prop->GetName(), NameState(prop->GetTransform()), looks);
    if (!prop->GetCharacterPropComponent()) continue;
    const Ref<CharacterEmojiEntry> emoji =
        prop->GetCharacterPropComponent()->GetCharacterActionsAndEmojisComponent()->GetCurrentEmoji();
    looks[prop->GetName()].push_back(
        {.State = prop->GetParentProp()->GetName(), .Feeling = Format(" with {0}", emoji->GetId())});
  }
  return looks;
}

/// By name, the instance that sounds, and which of its uses that is.
using Sounds = std::map<std::string, std::pair<Ref<AudioEvent>, unsigned>>;

Sounds Listen() {
  Sounds sounds;
  for (const Ref<AudioEvent>& sound : AudioManager::GetAudioEventManager()->GetActiveAudioEvents()) {
    if (!sound->GetEventData() || HasFlag(sound->GetEventState(), EAudioEventState::Paused)) continue;
    sounds[sound->GetEventData()->GetName()] = {sound, sound->GetUseCount()};
  }
  return sounds;
}

/// Without what moves by itself.
Looks LookAtWhatRests() {
  Looks looks = LookAround();
  for (const char* pause : {"wait 0.7", "wait 0.4", "wait 1.3"}) {
    Play(pause);
    const Looks later = LookAround();
    std::erase_if(looks, [&](const auto& entry) {
      const auto found = later.find(entry.first);
      return found == later.end() || !std::ranges::equal(entry.second, found->second, &Look::IsLike);
    });
  }
  return looks;
}

bool IsUsual(const Look& look, const std::vector<Look>& usual) {
  const auto isInSameState = [&](const Look& other) { return other.State == look.State; };
  return std::ranges::none_of(usual, isInSameState) ||
         std::ranges::any_of(usual, [&](const Look& other) { return isInSameState(other) && other.IsLike(look); });
}

Vector2 GetMiddle(Ref<PropComponent> prop) {
  const Ref<Collider> collider = prop->GetComponentInChildren<Collider>();
  return collider ? collider->GetBounds().Center : prop->GetTransform()->GetPosition();
}

/// Taps, drags and drops with one finger or two, none of which waits for what the last one has done.
class HastyChild {
 public:
  HastyChild(const Town& town, std::string place, unsigned seed)
      : _town(town), _place(std::move(place)), _chance(seed) {}

  /// Some doors lead out of the place.
  bool IsThere() const {
    return _town.GetFrontName() == "GameplayState" && _town.GetSession()->GetMap()->GetProp()->GetId() == _place;
  }

  void Play() {
    for (int spell = 0; spell < 12; ++spell) {
      if (!IsThere()) Testing::Play("visit " + _place);
      Testing::Play(Format("try scroll to {0}", GetMiddle(Choose(FindProps(Infinity))).x));
      for (int deed = 0; deed < 12; ++deed) {
        const List<Ref<PropComponent>> props = FindProps(7);
        if (!props.IsEmpty()) Act(props);
      }
    }
  }

 private:
  List<Ref<PropComponent>> FindProps(float distance) const {
    List<Ref<PropComponent>> props = Scene::FindComponents<PropComponent>();
    props.RemoveAll([&](Ref<PropComponent> prop) {
      return !prop->GetParentSurface() || std::abs(GetMiddle(prop).x - _town.GetCameraX()) > distance;
    });
    return props;
  }

  template <class Item>
  Item Choose(const List<Item>& items) {
    return items[static_cast<int>(_chance() % items.Count())];
  }

  /// Mostly it carries things, and likes best to throw them where they splash or vanish.
  void Act(const List<Ref<PropComponent>>& props) {
    List<Ref<PropComponent>> things = props.Clone(), mouths = props.Clone();
    things.RemoveAll([](Ref<PropComponent> prop) { return !prop->IsMovableByUser(); });
    mouths.RemoveAll([](Ref<PropComponent> prop) {
      return !prop->GetDerivedTag<OnChildLandedDestroyerComponent>() && !prop->GetDerivedTag<PlayFXOnChildAdded>();
    });
    const Ref<PropComponent> first = Choose(things.IsEmpty() ? props : things);
    const Ref<PropComponent> second = Choose(things.IsEmpty() ? props : things);
    const Ref<PropComponent> target = Choose(mouths.IsEmpty() || _chance() % 2 ? props : mouths);

    const int deed = _chance() % 4;
    if (deed < 3) Town::Lift(_town.Press(GetMiddle(deed == 0 ? Choose(props) : first)));  // a tap
    if (deed == 0 || !first || !second || !target) return;

    std::vector<int> fingers = {_town.Press(GetMiddle(first))};
    if (deed > 1 && second) fingers.push_back(_town.Press(GetMiddle(second)));
    for (const int finger : fingers) {
      if (target) InputFeed::MoveFinger(finger, _town.GetCamera()->WorldToScreenPoint(GetMiddle(target)));
      Step(1 + _chance() % 20);
    }
    for (const int finger : fingers) {
      Town::Lift(finger);
      Step(_chance() % 20);
    }
  }

  const Town& _town;
  std::string _place;
  std::mt19937 _chance;
};

TEST("after hasty play and a quiet while, everything looks and sounds as it does at the next visit") {
  const char* wanted = std::getenv("PLACE");  // or a part of its name
  Veteran town;
  for (const std::string& place : town.Places) {
    if (wanted && place.find(wanted) == place.npos) continue;
    for (int round = 0; round < GetRounds(1); ++round) {
      INFO(place, ", round ", round);
      Random::Seed(round + 1);
      Play("visit " + place + "\nwait 1");
      HastyChild child(town, place, round + 1);
      child.Play();
      Play("wait 15");
      if (!child.IsThere()) continue;
      const Sounds earlierSounds = Listen();
      const Looks now = LookAtWhatRests();
      const Sounds lateSounds = Listen();
      Play("visit WorldMap\nvisit " + place + "\nwait 6");
      const Sounds usualSounds = Listen();
      const Looks next = LookAtWhatRests();

      for (const auto& [name, sound] : earlierSounds) {
        const auto late = lateSounds.find(name);
        const bool soundsOn = late != lateSounds.end() && late->second == sound;
        CHECK_MESSAGE((!soundsOn || usualSounds.contains(name)), name, " sounds on");
      }
      for (const auto& [path, looks] : now) {
        const auto usual = next.find(path);
        if (usual == next.end()) continue;
        for (const Look& look : looks) {
          CHECK_MESSAGE(IsUsual(look, usual->second), path, look.Feeling, " is at ", Describe(look.Place),
                        ", as large as ", Describe(look.Size), ", and next time at ",
                        Describe(usual->second.front().Place), ", as large as ", Describe(usual->second.front().Size));
        }
      }
    }
  }
}

}  // namespace QuietTest
