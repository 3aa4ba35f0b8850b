#include "game/Gameplay/characters/actions/HopscotchActionExecutionHandle.h"

#include "engine/math/Math.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/actions/HopscotchComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/animation/StateHelperBehaviour.h"
#include "game/data/actions/CharacterPlacementAction.h"

namespace Corvane::World {

HopscotchActionExecutionHandle::HopscotchActionExecutionHandle(Ref<PropComponent> hopscotchProp,
                                                               Ref<CharacterPropComponent> characterPropComponent,
                                                               Ref<HopscotchCharacterAction> hopscotchAction)
    : _hopscotch(hopscotchProp->GetTag<HopscotchComponent>()),
      _character(characterPropComponent),
      _action(hopscotchAction) {
  if (!_hopscotch) throw Error("Could not find HopscotchComponent on " + hopscotchProp->GetName());
  _stateHelper = ActionUtils::RequireStateHelper(_character, *this, _action);
}

void HopscotchActionExecutionHandle::Execute() {
  if (std::exchange(_isActive, true)) return;
  if (_stateHelper->IsEntered()) return Abort();

  _stateExit = _stateHelper->StateExit.Add(this, [this](auto...) {
    _stateExit.Disconnect();
    _isFinished = true;
    OnComplete.Raise(this);
  });
  _character->GetCharacterAnimatorController()->SetActionIndex(_action->GetActionAnimationIndex());
  _hopscotch->SetHopscotchActionExecution(this);
}

void HopscotchActionExecutionHandle::Abort() {
  if (!_isActive || _isFinished) return;
  _stateExit.Disconnect();
  OnAbort.Raise(this);
}

float HopscotchActionExecutionHandle::GetHopscotchInAirAnimationTime() const {
  const float begin = _action->GetHopscotchStateMoveTimeBegin(), end = _action->GetHopscotchStateMoveTimeEnd();
  // Until the state is entered, its helper still has the time of the hop before.
  if (begin == end || !_stateHelper->IsEntered()) return 0;
  return Clamp01((_stateHelper->GetNormalizedTime() - begin) / (end - begin));
}

class HopscotchStateHelperIdentifier : public IStateHelperBehaviourIdentifier {
  bool Identify(const IAsyncActionExecutionHandle& identifier) const override {
    return dynamic_cast<const HopscotchActionExecutionHandle*>(&identifier) != nullptr;
  }

  FIELDS(IStateHelperBehaviourIdentifier)
};

REGISTER(HopscotchStateHelperIdentifier)

}  // namespace Corvane::World
