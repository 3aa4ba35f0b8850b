/*
 * Declares the parameters of the character animator in one table, from which the macros of the
 * base header make a hash and typed accessors for each row. A call such as SetHoldLeft(true) goes
 * through the hash to the animator that the base class holds. The row's name is also the text that
 * is hashed, so renaming a row addresses another parameter in the graph.
 */
#pragma once

#include "game/Gameplay/characters/animation/BaseAnimatorController.h"

// The whole vocabulary of people/animator, also what only that graph reads and writes.
#define CHARACTER_ANIMATOR_TABLE(TRIGGER, VALUE) \
  TRIGGER(Sit)                                   \
  TRIGGER(SitToilet)                             \
  VALUE(HorizontalSpeed, float, Float)           \
  TRIGGER(Action)                                \
  VALUE(VerticalSpeed, float, Float)             \
  TRIGGER(Move)                                  \
  TRIGGER(Stand)                                 \
  TRIGGER(StandDoNotLand)                        \
  TRIGGER(Eat)                                   \
  TRIGGER(EatChilli)                             \
  VALUE(HoldLeft, bool, Bool)                    \
  VALUE(HoldRight, bool, Bool)                   \
  VALUE(HoldInArms, bool, Bool)                  \
  TRIGGER(Sleep)                                 \
  TRIGGER(Float)                                 \
  TRIGGER(HandHang)                              \
  TRIGGER(DressAction)                           \
  TRIGGER(PokeAction)                            \
  VALUE(EatReady, bool, Bool)                    \
  TRIGGER(EndAction)                             \
  VALUE(BlinkingDisabled, bool, Bool)            \
  TRIGGER(Restart)                               \
  VALUE(BodyTypeFlags, int, Integer)             \
  TRIGGER(TrayMove)                              \
  VALUE(RandomValue, float, Float)               \
  VALUE(PotionIndex, float, Float)               \
  TRIGGER(Potion)                                \
  TRIGGER(NudgeHairStart)                        \
  TRIGGER(NudgeHairStop)                         \
  VALUE(SleepDirection, int, Integer)            \
  TRIGGER(GermRemove)                            \
  TRIGGER(Blink)                                 \
  VALUE(GermHover, bool, Bool)                   \
  TRIGGER(GermGet)                               \
  TRIGGER(DressActionFast)                       \
  VALUE(DiscoBallDance, float, Float)            \
  VALUE(ActionIndex, int, Integer)               \
  TRIGGER(Swim)                                  \
  TRIGGER(Jumping)                               \
  VALUE(DanceIndex, int, Integer)                \
  VALUE(BaseDanceIndex, int, Integer)            \
  VALUE(Listening, bool, Bool)                   \
  VALUE(InWheelchair, bool, Bool)                \
  VALUE(ActionSubIndex, int, Integer)            \
  VALUE(SeatShape, int, Integer)

namespace Corvane::World {

// SetLayerWeight casts these to int, so their order has to match that of the layers in the graph.
ENUM(CharacterAnimatorControllerLayerEnum, Base, OverrideActions, AdditiveEat, AdditiveHoldLeft, AdditiveHoldRight,
     AdditiveActions, AdditiveBodyModifier, AdditiveHair, Wheelchair);

/// How code drives a character's animator. Setting a trigger clears all others, unless the caller says otherwise.
class CharacterAnimatorController : public BaseAnimatorController {
 public:
  // The table is expanded twice: once for the members of each row, and once for ResetAllTriggers,
  // where value rows expand to nothing. SetSitTrigger() therefore resets each trigger of the table
  // before it sets Sit, while HoldLeft or SeatShape keep their values; SetSitTrigger(false) leaves
  // triggers that are still waiting as they are. The last column picks the animator's method:
  // Integer makes GetSeatShape call GetInteger.
  ANIMATOR_PARAMETERS(CHARACTER_ANIMATOR_TABLE)

  void SetLayerWeight(CharacterAnimatorControllerLayerEnum layerIndex, float weight);

  FIELDS(BaseAnimatorController)
};

}  // namespace Corvane::World
