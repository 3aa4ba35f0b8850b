#include "game/Gameplay/characters/actions/CharacterHandHoldComponent.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void CharacterHandHoldComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(_handHoldSurface->OnChildAdded.Add(this, [this](Ref<PropComponent>) { AddSender(); }));
  UntilDespawn(_handHoldSurface->OnChildRemoved.Add(this, [this](Ref<PropComponent>) { RemoveSender(); }));
}

void CharacterHandHoldComponent::AddSender() {
  ++_potentialDropSendersCount;
  SetHandHold(true);
}

void CharacterHandHoldComponent::RemoveSender() {
  if (--_potentialDropSendersCount == 0 && _handHoldSurface->GetChildren().IsEmpty()) SetHandHold(false);
}

void CharacterHandHoldComponent::SetAnimationEnabledState(bool isEnabled) {
  _animationEnabled = isEnabled;
  SetHandHold(_potentialDropSendersCount != 0 || !_handHoldSurface->GetChildren().IsEmpty());
}

void CharacterHandHoldComponent::SetHandHold(bool holds) const {
  const auto animator = GetProp()->GetCharacterPropComponent()->GetCharacterAnimatorController();
  switch (_characterHand) {
    case CharacterHand::Left:
      return animator->SetHoldLeft(holds && _animationEnabled);
    case CharacterHand::Right:
      return animator->SetHoldRight(holds && _animationEnabled);
    case CharacterHand::Both:
      return animator->SetHoldInArms(holds && _animationEnabled);
  }
  throw NotImplementedError();
}

REGISTER(CharacterHandHoldComponent, &CharacterHandHoldComponent::SetAnimationEnabledState)

}  // namespace Corvane::World
