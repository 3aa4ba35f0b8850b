#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Collider;
class Renderer;
}  // namespace Engine

namespace Corvane::World {

class ActionMessageBroadcastReceiver;
class CharacterActionBase;
class MonsterAnimatorController;
class StateComponent;
class StateMachineComponent;

/// A monster. Outside a holder, a tap on it calls everybody to heroic deeds, which make it laugh until it gives up.
class MonsterPropComponent : public PropTag {
 public:
  void OnTap();
  /// For the reactions of its receiver.
  void GetDamage();
  void Hide();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Started() override;
  void Update() override;

 private:
  void SetAlive(bool isAlive);
  void SetRenderersEnabled(bool isEnabled) const;

  List<Ref<Renderer>> _renderers;  // left out: all at and below its object
  Ref<MonsterAnimatorController> _monsterAnimatorController;
  Ref<StateMachineComponent> _damageStateMachine;
  Ref<StateComponent> _terminalState;
  Ref<ActionMessageBroadcastReceiver> _actionMessageBroadcastReceiver;
  Ref<Collider> _tapCollider;
  List<Ref<CharacterActionBase>> _superheroActions;  // of which everybody does the first that is possible

  bool _canBeHit = false;

  FIELDS(PropTag, _renderers, _monsterAnimatorController, _damageStateMachine, _terminalState,
         _actionMessageBroadcastReceiver, _tapCollider, _superheroActions)
};

}  // namespace Corvane::World
