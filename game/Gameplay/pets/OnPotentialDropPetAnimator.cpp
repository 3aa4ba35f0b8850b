/*
 * Turns the start and end of a hover into start and stop calls for an animal's animator and for
 * its PetPropComponent. The pet found at the start is kept until the end, so both calls reach the
 * same animal. _animationOption decides which pair of triggers is sent; with None nothing is.
 */
#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/pets/GenericAnimalAnimatorComponent.h"
#include "game/Gameplay/pets/PetPropComponent.h"

namespace Corvane::World {

/// On a brush or a sponge: grooms the animal that it hovers over, or that is held over it.
class OnPotentialDropPetAnimator : public PropTag, public IPotentialDropHandler {
  MEMBER_ENUM(PetAnimation, None, Brushing, Sponge);

  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override {
    // Either side may be the animal: it is the source when it is held over the tool, and the
    // target when the tool is held over it.
    _petPropComponent = source->GetProp()->GetTag<PetPropComponent>();
    if (!_petPropComponent) _petPropComponent = target->GetProp()->GetTag<PetPropComponent>();
    SetGrooming(true);
  }

  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {
    // Must come before the reset, or the stop would find no pet and be skipped.
    SetGrooming(false);
    _petPropComponent = nullptr;
  }

  void SetGrooming(bool starts) {
    if (_animationOption == PetAnimation::Brushing) SetBrushingTrigger(starts);
    if (_animationOption == PetAnimation::Sponge) SetSpongeTrigger(starts);
  }

  void SetBrushingTrigger(bool starts) {
    // No pet is remembered outside a hover, or when neither side is one.
    if (!_petPropComponent) return;
    const auto animator = _petPropComponent->GetAnimalAnimatorComponent();
    starts ? animator->SetBrushingStartTrigger() : animator->SetBrushingStopTrigger();
    TellPet(starts);
  }

  void SetSpongeTrigger(bool starts) {
    if (!_petPropComponent) return;
    const auto animator = _petPropComponent->GetAnimalAnimatorComponent();
    starts ? animator->SetSpongeStartTrigger() : animator->SetSpongeStopTrigger();
    TellPet(starts);
  }

  void TellPet(bool starts) { starts ? _petPropComponent->BrushingStarted() : _petPropComponent->BrushingStopped(); }

  PetAnimation _animationOption = PetAnimation::None;

  Ref<PetPropComponent> _petPropComponent;  // of the present hover

  FIELDS(PropTag, _animationOption)
};

REGISTER(OnPotentialDropPetAnimator, &OnPotentialDropPetAnimator::SetBrushingTrigger,
         &OnPotentialDropPetAnimator::SetSpongeTrigger)

}  // namespace Corvane::World
