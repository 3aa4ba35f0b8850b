#pragma once

#include "engine/animation/Animator.h"
#include "game/Gameplay/pets/GenericAnimalAnimatorComponent.h"
#include "game/Gameplay/pets/PetPropComponent.h"
#include "tests/support/PlayRoom.h"

namespace Testing {

/// Whether a layer of its animator is in that state.
inline bool Does(Prop animal, std::string_view state) {
  const Ref<Animator> animator = animal->GetComponentInChildren<Animator>();
  for (int layer = 0; layer < 3; ++layer) {
    if (animator->GetCurrentState(layer).Number == AnimatorHash(state)) return true;
  }
  return false;
}

/// Carries it to a part of the other, such as "Eating" or "Fur", and holds it there. Answers the finger.
inline int HoldAt(PlayRoom& room, Prop thing, Prop other, std::string_view part) {
  const int finger = room.Carry(thing, Vector2(other->GetTransform()->Find(part)->GetPosition()) - Vector2(0, 0.2f));
  Wait(0.2f);
  return finger;
}

/// Returns at the first bite.
inline Prop Feed(PlayRoom& room, Prop eater, std::string_view what) {
  const Prop food = room.Put(what, {-6, PlayRoom::GroundY});
  room.Lift(HoldAt(room, food, eater, "Eating"));
  Step();
  return food;
}

}  // namespace Testing
