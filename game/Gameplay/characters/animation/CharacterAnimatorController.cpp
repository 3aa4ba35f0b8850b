/*
 * Sets the weights of animator layers, and offers three of the controller's triggers to prop
 * events. Each handler looks up the controller through the prop it is given, so the helper keeps
 * no state between calls.
 */
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"

namespace Corvane::World {

void CharacterAnimatorController::SetLayerWeight(CharacterAnimatorControllerLayerEnum layerIndex, float weight) {
  // The enum value itself is the layer number that the animator gets.
  GetAnimator()->SetLayerWeight(static_cast<int>(layerIndex), weight);
}

/// Lets the events of other props move a character. A prop that is none is ignored.
class CharacterAnimatorHelper : public PropTag {
  void SetNudgeHairStartTrigger(Ref<PropComponent> prop) {
    if (const auto controller = ControllerOf(prop)) controller->SetNudgeHairStartTrigger();
  }
  void SetNudgeHairStopTrigger(Ref<PropComponent> prop) {
    if (const auto controller = ControllerOf(prop)) controller->SetNudgeHairStopTrigger();
  }
  void SetGermRemoveTrigger(Ref<PropComponent> prop) {
    if (const auto controller = ControllerOf(prop)) controller->SetGermRemoveTrigger();
  }

  static Ref<CharacterAnimatorController> ControllerOf(Ref<PropComponent> prop) {
    // The prop itself must exist, as it is asked without a check; only a missing character gives
    // null, which the handlers above test for.
    const Ref<CharacterPropComponent> character = prop->GetCharacterPropComponent();
    return character ? character->GetCharacterAnimatorController() : nullptr;
  }

  FIELDS(PropTag)
};

REGISTER(BaseAnimatorController)
REGISTER(CharacterAnimatorController)
REGISTER(CharacterAnimatorHelper, &CharacterAnimatorHelper::SetNudgeHairStartTrigger,
         &CharacterAnimatorHelper::SetNudgeHairStopTrigger, &CharacterAnimatorHelper::SetGermRemoveTrigger)

}  // namespace Corvane::World
