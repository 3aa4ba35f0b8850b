#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Engine {
class ParticleSystem;
}

namespace Corvane::World {

class TimelineDirector;

/// The root of a pooled effect, which hangs below another object while it plays.
class AttachedVfx : public Component {
 public:
  /// It has finished by itself.
  Event<> OnStoppedPlaying;

  /// None while it lies in its pool.
  Ref<Transform> GetParent() const { return _parent; }
  /// It keeps its local place.
  void ParentTo(Ref<Transform> parent);

  void Initialize() { OnInitialize(); }
  virtual void Play() = 0;
  virtual void Stop() = 0;

 protected:
  virtual void OnInitialize() = 0;

 private:
  Ref<Transform> _parent;

  FIELDS(Component)
};

class AttachedParticleVfx : public AttachedVfx {
 public:
  void Play() override;
  void Stop() override;

 protected:
  void OnInitialize() override;

 private:
  bool _clearParticlesOnStop = false;
  Ref<ParticleSystem> _particleSystem;  // left out: the one on its object

  Connection _stopped;

  FIELDS(AttachedVfx, _clearParticlesOnStop, _particleSystem)
};

class AttachedTimelineDirectorVfx : public AttachedVfx {
 public:
  void Play() override;
  void Stop() override;

 protected:
  void OnInitialize() override;

 private:
  Ref<TimelineDirector> _timelineDirector;  // left out: the one on its object

  Connection _completed;

  FIELDS(AttachedVfx, _timelineDirector)
};

/// Tells of every attached effect that starts or stops. At both moments it hangs below its parent.
class AttachedVfxEventBus {
 public:
  Event<Ref<AttachedVfx>> OnAttachedVfxPlayed;
  Event<Ref<AttachedVfx>> OnAttachedVfxStopped;

  static Shared<AttachedVfxEventBus> Instance();
  /// Begins anew, without listeners.
  static void Initialize() { _instance = MakeShared<AttachedVfxEventBus>(); }

 private:
  static inline Shared<AttachedVfxEventBus> _instance;
};

}  // namespace Corvane::World
