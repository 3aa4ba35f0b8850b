#pragma once

#include "game/Gameplay/characters/animation/BaseAnimatorController.h"
#include "game/Gameplay/props/PropTag.h"

#define MONSTER_ANIMATOR_TABLE(TRIGGER, VALUE) \
  TRIGGER(Hit)                                 \
  TRIGGER(Poke)                                \
  VALUE(IsAlive, bool, Bool)                   \
  VALUE(RandomAction, int, Integer)            \
  VALUE(IsMoving, bool, Bool)                  \
  TRIGGER(Hide)

namespace Engine {
class Collider;
class Renderer;
}  // namespace Engine

namespace Corvane::World {

class ActionMessageBroadcastReceiver;
class CharacterActionBase;
class StateComponent;
class StateMachineComponent;

ENUM(MonsterAnimatorControllerLayerEnum, BaseLayer);

/// How code drives the animator of a monster.
class MonsterAnimatorController : public BaseAnimatorController {
 public:
  ANIMATOR_PARAMETERS(MONSTER_ANIMATOR_TABLE)

  void SetLayerWeight(MonsterAnimatorControllerLayerEnum layer, float weight) {
    GetAnimator()->SetLayerWeight(static_cast<int>(layer), weight);
  }

  /// For the events of its clips. What is no sound is ignored.
  void PlayOneShot(Ref<Object> argument);

  FIELDS(BaseAnimatorController)
};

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
