/*
 * Turns the start and end of a potential drop into animator parameters of one character. The start
 * picks the controller and switches the chosen animation on; the end switches it off and lets go
 * of the controller. In between, the public setters act on that same controller, also for
 * animations other than the chosen one.
 */
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/drops/IPotentialDropHandler.h"

namespace Corvane::World {

/// Lets a character answer a hover: the one that is carried, or else the one below.
class OnPotentialDropCharacterAnimator : public PropTag, public IPotentialDropHandler {
 public:
  MEMBER_ENUM(CharacterAnimation, None, NudgeHair, GermRemove, GermHover, EatReady);

  // Outside a hover these do nothing.
  void SetNudgeHairTrigger(bool isOn) { Set(CharacterAnimation::NudgeHair, isOn); }
  void SetGermRemoveTrigger(bool isOn) { Set(CharacterAnimation::GermRemove, isOn); }
  void SetGermHoverTrigger(bool isOn) { Set(CharacterAnimation::GermHover, isOn); }
  void SetEatReadyTrigger(bool isOn) { Set(CharacterAnimation::EatReady, isOn); }

 private:
  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override {
    Ref<CharacterPropComponent> character = source->GetProp()->GetCharacterPropComponent();
    if (!character) character = target->GetProp()->GetCharacterPropComponent();
    // Replaced even when neither prop is a character, so that no controller of an earlier hover is
    // left.
    _characterAnimatorController = character ? character->GetCharacterAnimatorController() : nullptr;
    // With None this does nothing, but the controller is kept for the setters.
    Set(_animationOption, true);
  }

  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {
    // Has to come before the controller is cleared, or Set would return early and a value such as
    // EatReady would stay on.
    Set(_animationOption, false);
    _characterAnimatorController = nullptr;
  }

  void Set(CharacterAnimation animation, bool isOn) {
    const Ref<CharacterAnimatorController> controller = _characterAnimatorController;
    if (!controller) return;

    switch (animation) {
      case CharacterAnimation::None:
        return;
      case CharacterAnimation::NudgeHair:
        // Start and stop are two separate triggers, so switching off must fire one as well.
        return isOn ? controller->SetNudgeHairStartTrigger() : controller->SetNudgeHairStopTrigger();
      case CharacterAnimation::GermRemove:
        // It has no counterpart for the end, so switching off leaves the animator alone.
        if (isOn) controller->SetGermRemoveTrigger();
        return;
      case CharacterAnimation::GermHover:
        // A value and not a trigger: it holds until it is set to false.
        return controller->SetGermHover(isOn);
      case CharacterAnimation::EatReady:
        return controller->SetEatReady(isOn);
    }
  }

  CharacterAnimation _animationOption = CharacterAnimation::None;

  Ref<CharacterAnimatorController> _characterAnimatorController;

  FIELDS(PropTag, _animationOption)
};

REGISTER(OnPotentialDropCharacterAnimator, &OnPotentialDropCharacterAnimator::SetNudgeHairTrigger,
         &OnPotentialDropCharacterAnimator::SetGermRemoveTrigger,
         &OnPotentialDropCharacterAnimator::SetGermHoverTrigger, &OnPotentialDropCharacterAnimator::SetEatReadyTrigger)

}  // namespace Corvane::World
