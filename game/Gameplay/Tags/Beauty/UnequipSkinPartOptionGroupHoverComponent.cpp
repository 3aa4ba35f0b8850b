/*
 * Holding the prop over a target starts a timer, and when that completes the group is dropped from
 * the target's character and the event raised. The target is stored for as long as the hover
 * lasts, because the timer passes nothing on when it completes. A threshold of 0 goes past the
 * timer and acts within the start of the hover.
 */
#include "engine/core/Clock.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/shell/util/SimpleTimer.h"

namespace Corvane::World {

/// Takes off what a character wears of one group when its prop is held over that character, as a wipe does with paint.
class UnequipSkinPartOptionGroupHoverComponent : public PropTag, public IPotentialDropHandler {
  void Created() override {
    _interactionDurationTimer.OnComplete.Add(this, &UnequipSkinPartOptionGroupHoverComponent::UnequipCharacterSkinPart)
        .Keep();
  }

  void Update() override { _interactionDurationTimer.Update(Clock::GetDeltaTime()); }

  void HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget> target) override {
    _interactingTarget = target;
    if (_interactionDurationThreshold == 0) return UnequipCharacterSkinPart();
    _interactionDurationTimer.Start(_interactionDurationThreshold, false);
  }

  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {
    // Target and timer go together: with a threshold of 0.5, a hover of 0.4 seconds takes nothing
    // off.
    _interactingTarget = nullptr;
    _interactionDurationTimer.Stop();
  }

  void UnequipCharacterSkinPart() {
    const auto customization = _interactingTarget ? _interactingTarget->GetProp()->GetCharacterCustomizationComponent()
                                                  : Ref<CharacterCustomizationComponent>();
    // A target without a character, or a character whose unsaved recipe has no slot of the group,
    // ends here, so listeners hear of it only when there was something to drop.
    if (!customization || !customization->GetUnsavedCharacterRecipe()->HasSlot(_customizationGroupToUnequip)) return;
    customization->Drop({_customizationGroupToUnequip});
    _onUnequipped.Raise();
  }

  float _interactionDurationThreshold = 0;  // seconds; 0 acts at once
  Ref<CharacterCustomizationGroup> _customizationGroupToUnequip;
  AuthoredEvent<> _onUnequipped;

  Ref<RaycastTarget> _interactingTarget;
  SimpleTimer _interactionDurationTimer;

  FIELDS(PropTag, _interactionDurationThreshold, _customizationGroupToUnequip, _onUnequipped)
};

REGISTER(UnequipSkinPartOptionGroupHoverComponent)

}  // namespace Corvane::World
