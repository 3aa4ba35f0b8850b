/*
 * Plays random touches in the chosen places, lets the game rest, and compares it with itself after
 * a restart. HastyChild looks for props near the camera and taps or drags them, going back to its
 * place when it has left it. The test seeds the chance and reports the changes for each place and
 * round. Its order matters: the quiet while comes before the remembering, and the restart before
 * the comparison.
 */
#include <random>

#include "engine/core/Format.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/destroyers/OnChildLandedDestroyerComponent.h"
#include "game/Gameplay/reactions/PlayFXOnChildAdded.h"
#include "tests/endurance/Veteran.h"

namespace QuietTest {

using namespace Testing;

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
      // This is checked once a spell, so after a door the rest of the twelve deeds are played
      // wherever it led.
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
      // With Infinity as the distance, only props without a parent surface are left out.
      return !prop->GetParentSurface() || std::abs(GetMiddle(prop).x - _town.GetCameraX()) > distance;
    });
    return props;
  }

  template <class Item>
  Item Choose(const List<Item>& items) {
    // The list must not be empty, as a remainder by zero is undefined. A draw of 17 among 5 items
    // picks number 2.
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
    // Where there are mouths, half of the throws go to one of them and half to just any prop.
    const Ref<PropComponent> target = Choose(mouths.IsEmpty() || _chance() % 2 ? props : mouths);

    // 0 only taps any prop, 1 taps the first and then drags it, 2 taps it and then drags both, and
    // 3 drags both without a tap.
    const int deed = _chance() % 4;
    if (deed < 3) Town::Lift(_town.Press(GetMiddle(deed == 0 ? Choose(props) : first)));  // a tap
    // The tap may have ended what was chosen before it, so the references are asked again.
    if (deed == 0 || !first || !second || !target) return;

    std::vector<int> fingers = {_town.Press(GetMiddle(first))};
    if (deed > 1 && second) fingers.push_back(_town.Press(GetMiddle(second)));
    for (const int finger : fingers) {
      if (target) InputFeed::MoveFinger(finger, _town.GetCamera()->WorldToScreenPoint(GetMiddle(target)));
      Step(1 + _chance() % 20);
    }
    // Each pressed finger is lifted, even if the target has gone meanwhile, so none stays down for
    // the next deed.
    for (const int finger : fingers) {
      Town::Lift(finger);
      Step(_chance() % 20);
    }
  }

  const Town& _town;
  std::string _place;
  std::mt19937 _chance;
};

TEST("after hasty play and a quiet while, everything looks and sounds as it does after a restart") {
  const char* wanted = std::getenv("PLACE");  // or a part of its name
  Veteran town;
  if (wanted) std::erase_if(town.Places, [&](const std::string& place) { return place.find(wanted) == place.npos; });
  // Without this, a PLACE that matches nothing would pass without playing.
  REQUIRE(!town.Places.empty());
  for (const std::string& place : town.Places) {
    for (int round = 0; round < GetRounds(1); ++round) {
      INFO(place, ", round ", round);
      // The round decides both seeds, so the one named in a failure tells which to use again:
      // round 0 has seed 1.
      Random::Seed(round + 1);
      Play("visit " + place + "\nwait 1");
      HastyChild(town, place, round + 1).Play();
      Play("wait 15\nremember");
      town.Restart();
      town.ShowFirstScreen();
      // Only the comparison is caught, so a difference is noted and the next place still gets its
      // turn, while an error in the play itself ends the test.
      try {
        Play("expect unchanged");
      } catch (const ScriptError& changes) {
        FAIL_CHECK(std::string(changes.what()));
      }
    }
  }
}

}  // namespace QuietTest
