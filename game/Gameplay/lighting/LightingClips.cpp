// How timelines move the light: two clips of a PlayableTrack, and a listener to a TweenValueTrack.

#include "engine/core/WhileAlive.h"
#include "engine/math/Math.h"
#include "engine/timeline/ExposedReference.h"
#include "engine/timeline/PlayableGraph.h"
#include "engine/timeline/TimelineClip.h"
#include "game/Gameplay/lighting/DayCycleStateMachineComponent.h"
#include "game/Gameplay/lighting/LightingArea.h"
#include "game/media/timeline/tracks/TweenValueTrack.h"

namespace Corvane::World {

class TimelineDayCycleBehaviour : public Playable {
 public:
  TimelineDayCycleBehaviour(float from, float to) : _from(from), _to(to) {}

 protected:
  void ProcessFrame(const FrameData&, Ref<Object>) override {
    DayCycleStateMachineComponent::UpdateTimeOfDay(Lerp(_from, _to, GetNormalizedTime()));
  }

 private:
  float _from;
  float _to;
};

/// Sweeps the time of day, of which it is the only writer.
class TimelineDayCycleAsset : public PlayableAsset {
 public:
  Ref<Playable> CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject>) override {
    return graph->Add<TimelineDayCycleBehaviour>(_fromNormalizedTime, _toNormalizedTime);
  }

 private:
  float _fromNormalizedTime = 0;
  float _toNormalizedTime = 1;

  FIELDS(PlayableAsset, _fromNormalizedTime, _toNormalizedTime)
};

class TimelineLightingAreaBehaviour : public Playable {
 public:
  TimelineLightingAreaBehaviour(Ref<LightingAreaGroup> group, float start, float end, float timeOfDayInfluence)
      : _group(group), _start(start), _end(end), _timeOfDayInfluence(timeOfDayInfluence) {}

 protected:
  void ProcessFrame(const FrameData&, Ref<Object>) override {
    if (!_group) return;

    const float day = DayCycleStateMachineComponent::GetCurrentTimeOfDay();
    const float weight = Lerp(1, _timeOfDayInfluence > 0 ? day : 1 - day, std::abs(_timeOfDayInfluence));
    const float multiplier = Lerp(1, Lerp(_start, _end, GetNormalizedTime()), weight);
    for (Ref<LightingArea> area : _group->LightingAreas) area->SetLightingMultiplier(multiplier);
  }

 private:
  Ref<LightingAreaGroup> _group;
  float _start;
  float _end;
  float _timeOfDayInfluence;
};

/// Dims or brightens a group of areas. They stay as it leaves them.
class TimelineLightingAreaAsset : public PlayableAsset {
 public:
  Ref<Playable> CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject>) override {
    return graph->Add<TimelineLightingAreaBehaviour>(_lightingAreaGroup.Resolve(graph->GetResolver()),
                                                     _lightingMultiplierStart, _lightingMultiplierEnd,
                                                     _timeOfDayInfluence);
  }

 private:
  ExposedReference<LightingAreaGroup> _lightingAreaGroup;
  float _lightingMultiplierStart = 1;
  float _lightingMultiplierEnd = 1;
  float _timeOfDayInfluence = 0;  // at 1 it acts by day only, at -1 by night only

  FIELDS(PlayableAsset, _lightingAreaGroup, _lightingMultiplierStart, _lightingMultiplierEnd, _timeOfDayInfluence)
};

/// Lets a prop's timeline, which can't name a place's areas, brighten them: both name the same value. The light is as
/// usual again as soon as nobody moves that.
class LightingFlashComponent : public Component {
 protected:
  void Enabled() override {
    // Never cleared: the next place may be listening before this one goes.
    _brightness->SetUpdateDelegate(WhileAlive(this, [this](float brightness) { _heard = brightness; }));
  }

  void LateUpdate() override {
    const float brightness = std::exchange(_heard, 1);
    if (std::exchange(_shown, brightness) == brightness) return;
    for (Ref<LightingArea> area : _lightingAreaGroup->LightingAreas) area->SetLightingMultiplier(brightness);
  }

 private:
  Ref<FloatTweenTrack> _brightness;
  Ref<LightingAreaGroup> _lightingAreaGroup;

  float _heard = 1;
  float _shown = 1;

  FIELDS(Component, _brightness, _lightingAreaGroup)
};

REGISTER(LightingFlashComponent)
REGISTER(TimelineDayCycleAsset)
REGISTER(TimelineLightingAreaAsset)

}  // namespace Corvane::World
