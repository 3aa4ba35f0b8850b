/*
 * Takes an effect from its template's pool, hangs it below a transform and returns it once,
 * whether a caller stops it or it ends by itself. Copies of a player share one loan, and the
 * effect reference in that loan decides whether there is still something to stop. Play and Stop
 * are also announced on the event bus.
 */
#include "game/media/effects/AttachedVfxPlayer.h"

#include "engine/core/Format.h"
#include "game/log/CvLog.h"

namespace Corvane::World {

AttachedVfxPlayer::AttachedVfxPlayer(Ref<SceneObject> prefab, Ref<Transform> transform) : _loan(MakeShared<Loan>()) {
  _loan->Pool = AttachedVfxPools::Instance()->GetOrAddPool(prefab);
  _loan->Effect = GetAttachedVfxFromPool(transform, _loan->Pool);
  // The handler holds the loan: an effect that nobody remembers still goes back when it ends.
  _loan->StoppedPlaying = _loan->Effect->OnStoppedPlaying.Add([player = *this] { AttachedVfxPlayer(player).Stop(); });
}

Ref<AttachedVfx> AttachedVfxPlayer::GetAttachedVfxFromPool(Ref<Transform> transform, Shared<AttachedVfxPool> pool) {
  if (!pool) throw ArgumentError(Format("Pool is null: {0}", transform ? transform->GetName() : ""));

  const Ref<AttachedVfx> effect = pool->Get();
  effect->ParentTo(transform);
  CvLog::Report.LeaveBreadcrumb("AttachedVfxPlayer - Get: " + effect->GetName());
  return effect;
}

void AttachedVfxPlayer::Play() const {
  // After the effect has gone back there is none here, and Play does not borrow another; that
  // takes a new player.
  const Ref<AttachedVfx> effect = GetAttachedVfx();
  if (!effect) return;

  CvLog::Report.LeaveBreadcrumb("AttachedVfxPlayer - Play: " + effect->GetName());
  effect->Play();
  AttachedVfxEventBus::Instance()->OnAttachedVfxPlayed.Raise(effect);
}

void AttachedVfxPlayer::Stop() const {
  // IsSet tells a loan already returned from one whose effect was destroyed. The latter must go
  // on, so that the pool can lower its count.
  if (!_loan || !_loan->Effect.IsSet()) return;
  // Cleared before the effect is stopped: if stopping raises OnStoppedPlaying, its handler calls
  // Stop again and must find nothing to return.
  const Ref<AttachedVfx> effect = std::exchange(_loan->Effect, nullptr);
  if (!effect) return _loan->Pool->Release(effect);  // it has ended with its parent

  CvLog::Report.LeaveBreadcrumb("AttachedVfxPlayer - Stop: " + effect->GetName());
  effect->Stop();
  // Raised before the release, while the effect still has its parent for the listeners.
  AttachedVfxEventBus::Instance()->OnAttachedVfxStopped.Raise(effect);
  ReleaseAttachedVfxToPool(effect);
}

void AttachedVfxPlayer::ReleaseAttachedVfxToPool(Ref<AttachedVfx> effect) const {
  CvLog::Report.LeaveBreadcrumb("AttachedVfxPlayer - Release: " + effect->GetName());
  // Otherwise this loan would hear the end of the effect's next use. The handler works on a copy
  // of its player, so the loan outlives its removal here.
  _loan->StoppedPlaying.Disconnect();
  effect->ParentTo(nullptr);
  _loan->Pool->Release(effect);
}

}  // namespace Corvane::World
