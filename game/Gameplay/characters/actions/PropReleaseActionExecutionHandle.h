#pragma once

#include "engine/core/Ref.h"
#include "game/Gameplay/characters/actions/IActionExecutionHandle.h"

namespace Corvane::World {

class CharacterPropComponent;
class PropComponent;
class PropReleaseCharacterAction;
class ReleaseActionComponent;
class StateHelperBehaviour;

/// Lets go of a prop part of the way through an animation.
class PropReleaseActionExecutionHandle : public IAsyncActionExecutionHandle {
 public:
  PropReleaseActionExecutionHandle(Ref<PropReleaseCharacterAction> releaseCharacterAction,
                                   Ref<CharacterPropComponent> characterProp, Ref<PropComponent> releaseProp);

  Ref<PropReleaseCharacterAction> GetPropReleaseCharacterAction() const { return _action; }

  void Execute() override;
  void Abort() override;
  void Update() override;

 private:
  Ref<PropReleaseCharacterAction> _action;
  Ref<CharacterPropComponent> _character;
  Ref<ReleaseActionComponent> _releaseActionComponent;
  Shared<StateHelperBehaviour> _stateHelper;
  Connection _stateExit;
  float _elapsedTime = 0;
  bool _isReleased = false;
};

}  // namespace Corvane::World
