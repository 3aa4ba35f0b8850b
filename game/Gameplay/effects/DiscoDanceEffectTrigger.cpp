#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"

namespace Corvane::World {

/// Makes the characters dance while its prop is switched on.
class DiscoDanceEffectTrigger : public PropTag {
 protected:
  // The machine may enter its first state before this tag has a session.
  void OnPropInitialized(Shared<SavedProp>) override {
    if (!_stateMachineComponent) _stateMachineComponent = GetComponent<StateMachineComponent>();
    UntilDespawn(_stateMachineComponent->OnStateChanged.Add(this, [this](auto&) { Recount(); }));
    Recount();
  }

  void OnDespawn() override { SetIsCounted(false); }
  void Enabled() override { Recount(); }
  void Disabled() override { SetIsCounted(false); }

 private:
  void Recount() {
    if (!GetProp() || GetProp()->IsDespawning() || !IsActiveAndEnabled()) return;
    SetIsCounted(
        _stateMachineComponent->IsCurrentState(_stateMachineComponent->GetAllStates()[_ONStateIndex].GetState()));
  }

  void SetIsCounted(bool isCounted) {
    if (std::exchange(_isCounted, isCounted) == isCounted) return;
    GetGameplaySession()->ChangeNumActiveDiscoDanceEffects(isCounted ? 1 : -1);
  }

  Ref<StateMachineComponent> _stateMachineComponent;  // left out: the one on its own object
  int _ONStateIndex = 1;

  bool _isCounted = false;

  FIELDS(PropTag, _stateMachineComponent, _ONStateIndex)
};

REGISTER(DiscoDanceEffectTrigger)

}  // namespace Corvane::World
