/*
 * Plays audio events from timeline clips. In each frame that advances, the mixer tells every
 * clip's behaviour what is bound and whether the owner is active, and the behaviour weighs that
 * against its own weight to start, keep or stop its sound. Triggers fire once and are rearmed when
 * time runs backwards; other sounds take their weight as volume. The sound object comes from
 * AudioManager at the first play and goes back to it when the behaviour is destroyed.
 */
#include "game/media/timeline/tracks/PlayAudioEventTrack.h"

#include "engine/core/Log.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {
namespace {

class TimelineAudioEventBehaviour : public PlayableBehaviourBase {
 public:
  TimelineAudioEventBehaviour(Ref<AudioEventData> eventData, const AudioEventClipBase& clip)
      : _eventData(eventData), _isTrigger(clip.isTrigger), _stopWithTimeline(clip.stopWithTimeline) {}

  void Follow(Ref<Object> bound, bool isOwnerActive) {
    if (!_eventData) return;
    // An inactive owner silences only sounds that aren't triggers. A trigger whose weight has
    // dropped to 0 reaches neither branch and is left to play out.
    if (GetWeight() > 0 && (_isTrigger || isOwnerActive)) {
      Play(bound.As<Transform>());
    } else if (!_isTrigger) {
      Stop();
    }
  }

  void Reset() { _wasTriggered = false; }

 private:
  void Play(Ref<Transform> transform) {
    // The flag is set in the same step that tests it, so a trigger gets past here once until
    // Reset.
    if (_isTrigger && std::exchange(_wasTriggered, true)) return;
    if (!_audioObject) _audioObject = AudioManager::AcquireInstance(_eventData);

    _audioObject->SetAttachTransform(transform);
    if (_isTrigger && !_stopWithTimeline) {
      _audioObject->PlayOnce();
    } else if (_isTrigger || _isStopped || !_audioObject->IsPlaying()) {
      // A sound that isn't a trigger comes by in every frame with weight, so it is started only if
      // it was halted or has ended by itself.
      _audioObject->Play();
    }
    if (!_isTrigger) _audioObject->SetVolume(GetWeight());
    _isStopped = false;
  }

  /// Once: every call would begin the fade anew.
  void Stop() {
    if (_audioObject && !std::exchange(_isStopped, true)) _audioObject->Stop();
  }

  void Paused() override {
    if (_isTrigger || _isStopped || !_audioObject) return;

    // A paused sound couldn't fade.
    const bool isTimelinePaused = !GetGraph()->GetRoot()->IsPlaying();
    if (!IsActive() || (_stopWithTimeline && !isTimelinePaused)) return Stop();
    _audioObject->Pause();
    _isStopped = true;
  }

  void GraphStopped() override {
    if (_stopWithTimeline) Stop();
  }

  void Destroyed() override {
    if (_audioObject) AudioManager::ReleaseInstance(std::exchange(_audioObject, nullptr));
  }

  Ref<AudioEventData> _eventData;
  bool _isTrigger;
  bool _stopWithTimeline;

  Shared<AudioObject> _audioObject;  // from the first frame that is heard
  bool _wasTriggered = false;
  bool _isStopped = false;  // or paused: the next play starts the sound anew
};

class PlayAudioEventMixerBehaviour : public MixerBehaviourBase {
 public:
  explicit PlayAudioEventMixerBehaviour(Ref<SceneObject> owner) : _owner(owner) {}

  void RevertChanges() override {}

 private:
  void ProcessFrame(const FrameData& frame, Ref<Object> bound) override {
    // Leaving before _lastTime is updated keeps a jump back made in such a frame visible to the
    // next one that advances.
    if (frame.DeltaTime <= 0) return;

    // If the last frame was at 4.0 and this one is at 1.5, every trigger may fire again.
    const bool hasJumpedBack = GetTime() < std::exchange(_lastTime, GetTime());
    const bool isOwnerActive = !_owner || _owner->IsActiveInHierarchy();
    for (int i = 0; i < GetInputCount(); ++i) {
      auto& clip = GetBehaviour<TimelineAudioEventBehaviour>(i);
      if (hasJumpedBack) clip.Reset();
      Barrier([&] { clip.Follow(bound, isOwnerActive); });
    }
  }

  Ref<SceneObject> _owner;
  double _lastTime = 0;
};

}  // namespace

Ref<PlayableBehaviourBase> AudioEventClipBase::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<TimelineAudioEventBehaviour>(FindEvent(graph), *this);
}

double PlayAudioEventClip::GetNaturalDuration() const {
  // Lengths of 1.5 and 4 give 4. Entries without a clip are skipped, and if nothing is longer than
  // 0 the base class decides.
  float longest = 0;
  if (_eventData) {
    for (const AudioEventDataClip& clip : _eventData->AudioDefinitions) {
      if (clip.GetClip()) longest = std::max(longest, clip.GetClip()->GetLength());
    }
  }
  return longest > 0 ? longest : Base::GetNaturalDuration();
}

Ref<AudioEventData> PlayExposedAudioEventClip::FindEvent(Ref<PlayableGraph> graph) const {
  return exposedAudioEvent.Resolve(graph->GetResolver());
}

Ref<Playable> PlayAudioEventTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) {
  return AddMixer<PlayAudioEventMixerBehaviour>(graph, owner);
}

REGISTER(AudioEventClipBase)
REGISTER(PlayAudioEventClip)
REGISTER(PlayExposedAudioEventClip)
REGISTER(PlayAudioEventTrack)

}  // namespace Corvane::World
