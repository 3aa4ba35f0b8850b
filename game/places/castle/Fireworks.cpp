#include "engine/core/Clock.h"
#include "engine/math/Gradient.h"
#include "engine/math/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

/// On a map's prop: sends rockets up, which burst around the middle of the view.
class SceneFireworksComponent : public PropTag {
 public:
  /// Nothing while as many wait for their launch as there are effects.
  void TriggerFirework() {
    for (const Shared<SimpleTimer>& timer : _fireworkTimers) {
      if (timer->IsPlaying()) continue;
      return timer->Start(Random::Range(_minMaxFireworkDelay.x, _minMaxFireworkDelay.y), /*loop=*/false);
    }
  }

 protected:
  void OnInit(Shared<SavedProp>) override {
    _currentFireworkIndex = Random::Below(_particleSystems.Count());
    for (int i = 0; i < _particleSystems.Count(); ++i) {
      const auto timer = MakeShared<SimpleTimer>();
      timer->OnComplete.Add(this, &SceneFireworksComponent::Launch).Keep();
      _fireworkTimers.Add(timer);
    }
  }

  void FixedUpdate() override {
    for (const Shared<SimpleTimer>& timer : _fireworkTimers) timer->Update(Clock::GetDeltaTime());
  }

 private:
  void Launch() {
    _currentFireworkIndex = (_currentFireworkIndex + 1) % _particleSystems.Count();
    const Ref<ParticleSystem> firework = _particleSystems[_currentFireworkIndex];
    const Gradient& colors = _fireworkGradientVariations[Random::Below(_fireworkGradientVariations.Count())];
    for (Ref<ParticleSystem> part : firework->GetComponentsInChildren<ParticleSystem>(Inactive::Include)) {
      part->SetStartColors(colors.Evaluate(0), colors.Evaluate(1));
    }

    const Ref<Transform> place = firework->GetTransform();
    Vector3 position = place->GetPosition();
    position.x = _cameraDragComponent->GetScrollPositionX() + Random::Range(-_fireworkMaxOffsetX, _fireworkMaxOffsetX);
    place->SetPosition(position);

    _fireworkTimeline->Stop();
    _fireworkTimeline->GetTimelineDirector()->SetTrackBinding("FireworkParticleSystem", firework);
    _fireworkTimeline->PlayFromStart(/*rebuildPlayer=*/true);
  }

  List<Ref<ParticleSystem>> _particleSystems;  // used in turn
  Ref<TimelineDirectorHelper> _fireworkTimeline;
  List<Gradient> _fireworkGradientVariations;  // the colours of a burst lie between the two ends of one
  Ref<CameraDragComponent> _cameraDragComponent;
  Vector2 _minMaxFireworkDelay;   // seconds
  float _fireworkMaxOffsetX = 0;  // from the middle of the view

  int _currentFireworkIndex = 0;
  List<Shared<SimpleTimer>> _fireworkTimers;

  FIELDS(PropTag, _particleSystems, _fireworkTimeline, _fireworkGradientVariations, _cameraDragComponent,
         _minMaxFireworkDelay, _fireworkMaxOffsetX)
};

/// On a launcher, which may stand on any map.
class PropFireworksComponent : public PropTag {
 public:
  void TriggerFirework() {
    const auto fireworks = GetGameplaySession()->GetMap()->GetProp()->GetTag<SceneFireworksComponent>();
    if (fireworks) fireworks->TriggerFirework();
  }

  FIELDS(PropTag)
};

REGISTER(SceneFireworksComponent, &SceneFireworksComponent::TriggerFirework)
REGISTER(PropFireworksComponent, &PropFireworksComponent::TriggerFirework)

}  // namespace Corvane::World
