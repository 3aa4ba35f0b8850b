#pragma once

#include "engine/core/Ref.h"
#include "game/Gameplay/characters/actions/IActionExecutionHandle.h"

namespace Corvane::World {

class CharacterPropComponent;
class HopscotchCharacterAction;
class HopscotchComponent;
class PropComponent;
class StateHelperBehaviour;

/// One hop. The hopscotch carries the character while its animation plays.
class HopscotchActionExecutionHandle : public IAsyncActionExecutionHandle {
 public:
  HopscotchActionExecutionHandle(Ref<PropComponent> hopscotchProp, Ref<CharacterPropComponent> characterPropComponent,
                                 Ref<HopscotchCharacterAction> hopscotchAction);

  Ref<CharacterPropComponent> GetCharacterPropComponent() const { return _character; }
  /// From 0 at take-off to 1 at the landing.
  float GetHopscotchInAirAnimationTime() const;

  /// Aborts at once while the hop before still plays.
  void Execute() override;
  void Abort() override;

 private:
  Ref<HopscotchComponent> _hopscotch;
  Ref<CharacterPropComponent> _character;
  Ref<HopscotchCharacterAction> _action;
  Shared<StateHelperBehaviour> _stateHelper;
  Connection _stateExit;
  bool _isActive = false;
  bool _isFinished = false;
};

}  // namespace Corvane::World
