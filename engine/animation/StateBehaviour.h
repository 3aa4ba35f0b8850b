#pragma once

#include "engine/types/Fields.h"

namespace Engine {

class Animator;

struct AnimatorStateInfo {
  int Number = 0;
  /// Whole loops that are completed, and the part of the present one.
  double NormalizedTime = 0;
};

/// Code on a state. Each animator has copies of its own, which last as long as it plays the same graph, with whatever
/// clips. Each call is a barrier, and comes after the pose has been written.
class StateBehaviour : public Record {
 public:
  /// When the transition to the state begins.
  virtual void OnStateEnter(Ref<Animator>, AnimatorStateInfo, int /*layerIndex*/) {}
  /// At every later evaluation in which the state is the present one.
  virtual void OnStateUpdate(Ref<Animator>, AnimatorStateInfo, int /*layerIndex*/) {}
  /// When the transition away from it is complete, or another begins.
  virtual void OnStateExit(Ref<Animator>, AnimatorStateInfo, int /*layerIndex*/) {}

  FIELDS(Record)
};

}  // namespace Engine
