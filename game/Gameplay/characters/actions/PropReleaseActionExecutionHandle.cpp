#include "game/Gameplay/characters/actions/PropReleaseActionExecutionHandle.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/animation/StateHelperBehaviour.h"
#include "game/Gameplay/reactions/ReleaseActionComponent.h"
#include "game/data/actions/CharacterPlacementAction.h"

namespace Corvane::World {

PropReleaseActionExecutionHandle::PropReleaseActionExecutionHandle(
    Ref<PropReleaseCharacterAction> releaseCharacterAction, Ref<CharacterPropComponent> characterProp,
    Ref<PropComponent> releaseProp)
    : _action(releaseCharacterAction),
      _character(characterProp),
      _releaseActionComponent(releaseProp->GetTag<ReleaseActionComponent>()) {
  _stateHelper = ActionUtils::RequireStateHelper(_character, *this, _action);
}

void PropReleaseActionExecutionHandle::Execute() {
  _character->GetCharacterAnimatorController()->SetActionIndex(_action->GetActionAnimationIndex());
  _stateExit = _stateHelper->WhenLeft(this, [this] {
    _stateExit.Disconnect();
    OnComplete.Raise(this);
  });
}

void PropReleaseActionExecutionHandle::Abort() {
  OnAbort.Raise(this);
  _stateExit.Disconnect();
}

void PropReleaseActionExecutionHandle::Update() {
  if (_isReleased) return;
  _elapsedTime += Clock::GetDeltaTime();
  if (_elapsedTime < _action->GetReleaseTime()) return;

  _isReleased = true;
  _releaseActionComponent->Release();
  _character->GetCharacterAnimatorController()->SetActionIndex(0);
}

class PropReleaseStateHelperIdentifier : public IStateHelperBehaviourIdentifier {
  bool Identify(const IAsyncActionExecutionHandle& identifier) const override {
    const auto* handle = dynamic_cast<const PropReleaseActionExecutionHandle*>(&identifier);
    return handle && _releaseAction && handle->GetPropReleaseCharacterAction() == _releaseAction;
  }

  Ref<PropReleaseCharacterAction> _releaseAction;

  FIELDS(IStateHelperBehaviourIdentifier, _releaseAction)
};

REGISTER(PropReleaseStateHelperIdentifier)

}  // namespace Corvane::World
