#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

ENUM(CharacterHand, Left, Right, Both);

/// Holds a hand out while something is in it or hovers over it. Both close round a pet.
class CharacterHandHoldComponent : public PropTag, public IPotentialDropHandler {
 public:
  /// For props that need the arms for something else, as drums do.
  void SetAnimationEnabledState(bool isEnabled);

  void HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget>) override { AddSender(); }
  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override { RemoveSender(); }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  void AddSender();
  void RemoveSender();
  void SetHandHold(bool holds) const;

  CharacterHand _characterHand = CharacterHand::Left;
  Ref<PropParent> _handHoldSurface;

  int _potentialDropSendersCount = 0;  // what hovers, and what is held
  bool _animationEnabled = true;

  FIELDS(PropTag, _characterHand, _handHoldSurface)
};

}  // namespace Corvane::World
