#pragma once

#include "game/media/effects/AttachedVfxPools.h"

namespace Corvane::World {

/// Borrows an effect from its pool until it is stopped or ends by itself. Copies stand for the same loan, so the effect
/// goes back once, and one that has gone back is never touched again.
class AttachedVfxPlayer {
 public:
  /// Has no effect, and does nothing.
  AttachedVfxPlayer() = default;
  /// Hangs the effect below the transform. Throws ArgumentNullError without a template.
  AttachedVfxPlayer(Ref<SceneObject> prefab, Ref<Transform> transform);

  static Ref<AttachedVfx> GetAttachedVfxFromPool(Ref<Transform> transform, Shared<AttachedVfxPool> pool);

  /// None once it has gone back.
  Ref<AttachedVfx> GetAttachedVfx() const { return _loan ? _loan->Effect : nullptr; }
  void Play() const;
  /// Also gives the effect back.
  void Stop() const;

 private:
  struct Loan {
    Shared<AttachedVfxPool> Pool;
    Ref<AttachedVfx> Effect;
    Connection StoppedPlaying;
  };

  void ReleaseAttachedVfxToPool(Ref<AttachedVfx> effect) const;

  Shared<Loan> _loan;
};

}  // namespace Corvane::World
