#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Animator;
}

namespace Corvane::World {

/// What feeding, carrying and brushing tell an animal's animator, whichever graph it has. Each trigger clears the
/// others.
class GenericAnimalAnimatorComponent : public Component {
 public:
  /// The graph sets it at the moment of the poop.
  virtual bool GetSpawnPoopFlag() const = 0;
  virtual void SetSpawnPoopFlag(bool spawnPoop) = 0;
  /// The graph clears it.
  virtual void SetPoopFlag(bool poop) = 0;
  virtual void SetEatReadyFlag(bool eatReady) = 0;
  virtual void SetFloatTrigger() = 0;
  virtual void SetStandTrigger() = 0;
  virtual void SetEatTrigger() = 0;
  virtual void SetBrushingStartTrigger() = 0;
  virtual void SetBrushingStopTrigger() = 0;
  virtual void SetSpongeStartTrigger() = 0;
  virtual void SetSpongeStopTrigger() = 0;
  virtual Ref<Animator> GetAnimator() const = 0;

  FIELDS(Component)
};

}  // namespace Corvane::World
