/*
 * Checks that a touch is given up when the object under the finger is switched off or despawned,
 * and that a FingerClaim reports the end of each finger to its owner once. The first test does
 * this with props from the game's content, the second with Lever, a handler that claims fingers
 * and notes their end in a Diary.
 */
#include "game/Gameplay/touch/FingerClaim.h"

#include "engine/graphics/Camera.h"
#include "engine/queries/Collider.h"
#include "tests/support/Diary.h"

namespace Testing::FingerClaimTest {

TEST("what is switched off or vanishes under a finger frees it") {
  const std::pair<const char*, const char*> cases[] = {{"Acorn", ""},
                                                       {"Abacus", "Picture/Front/Orange/Bead3"},
                                                       {"SliderLamp", "Picture/Front"},
                                                       {"Whiteboard", "Picture/Board"},
                                                       {"HomeBathtub", "Pond/BathDuck"}};
  for (const auto& [id, part] : cases) {
    for (const bool despawns : {false, true}) {
      // The name has to differ for each pass of the loops, because doctest tells subcases apart by
      // name and place in the code and would otherwise skip the later ones.
      SUBCASE((std::string(id) + (despawns ? " vanishes" : " is switched off")).c_str()) {
        PlayRoom room;
        const Prop prop = room.Put(id);
        const Vector2 start = PartOf<Transform>(prop, part)->GetComponentInChildren<Collider>()->GetBounds().Center;
        const Vector2 pixel = room.Session->GetWorldCamera()->WorldToScreenPoint(start);
        // The object is looked up at the same point before the press, so that exactly the handlers
        // that receive the finger can be switched off later.
        const Ref<SceneObject> touched = room.GetTouchManager()->FindTouchedObject(pixel);
        const int finger = room.Press(start);
        room.Move(finger, start + Vector2(0.3f, 0.3f));
        CHECK(room.Session->GetPotentialDragIds().Count() == 1);

        if (despawns) room.GetLifeTime()->Despawn(prop);
        for (Ref<ITouchHandler> handler : touched->GetComponents<ITouchHandler>()) {
          if (!despawns) handler->GetHandlerComponent()->SetEnabled(false);
        }
        CHECK(room.Session->GetPotentialDragIds().IsEmpty());
        room.Lift(finger);
      }
    }
  }
}

/// Writes down the fingers that it has let go.
class Lever : public PropTag, public ITouchHandler {
  void OnPointerDown(Shared<TouchEventData> touch) override { _fingers.Claim(touch, GetGameplaySession()); }
  void OnLetGo(Shared<TouchEventData>) {
    // The ended finger has already left the claim when this is called. With two fingers down, the
    // first to lift therefore writes "one" and the second "last".
    GetComponent<Diary>()->Note(std::string(_fingers.IsEmpty() ? "last" : "one"));
  }

  FingerClaim _fingers{this, &Lever::OnLetGo};

  FIELDS(PropTag)
};
REGISTER(Lever)

TEST("a lever hears once of each finger that ends") {
  PlayRoom room;
  const Prop lever = room.Put(R"({ "name": "Lever", "from": "test/furniture", "components": [
    { "add": true, "is": "Lever" }, { "add": true, "is": "Diary" }] })");
  const int left = room.Press(lever), right = room.Press(lever);
  room.Lift(left);
  CHECK(Diary::Take(lever) == "one");
  room.Lift(right);
  CHECK(Diary::Take(lever) == "last");

  const int lost = room.Press(lever);
  lever->GetOwner()->SetActive(false);
  CHECK(Diary::Take(lever) == "last");
  lever->GetOwner()->SetActive(true);
  // Switching off has already ended this finger, so its real lift must not be reported a second
  // time, even though the lever is active again.
  room.Lift(lost);
  CHECK(Diary::Take(lever) == "");
}

}  // namespace Testing::FingerClaimTest
