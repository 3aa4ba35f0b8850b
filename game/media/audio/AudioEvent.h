#pragma once

#include "engine/core/Shared.h"
#include "engine/scene/Component.h"
#include "game/media/audio/AudioClipChoice.h"
#include "game/media/audio/AudioEventFade.h"

namespace Corvane::World {

class AudioEventManager;

/// DelayedFade: the fade that belongs to a delayed start or stop has still to begin.
FLAGS_ENUM(EAudioEventState, Stopped = 0, Playing = 1, Paused = 2, Stopping = 4, DelayedPlay = 8, DelayedStop = 16,
           DelayedFade = 32, CrossFade = 64);
/// AutoDelete: the manager takes the instance back once it no longer plays.
FLAGS_ENUM(EAudioEventAttributes, None = 0, AutoDelete = 1);

/// What a caller is told of an instance, at every update.
struct AudioEventInfo {
  EAudioEventState EventState = EAudioEventState::Stopped;
  Ref<AudioClip> CurrentClip;
};

/// The arguments of AudioEvent::PlayFullArg.
struct AudioPlayOptions {
  bool WithFade = true;
  int PlayModeIndex = 0;  // the clip, in UserDefined mode
  Shared<AudioEventInfo> OutInfo;
  float Delay = 0;  // seconds
  bool ResetPlayMode = false;
  bool ClipAlreadySet = false;
};

/// One playing instance of an audio event, out of the manager's pool. It has two sources, so that a cycle can
/// schedule its next clip on the audio clock while the present one plays.
class AudioEvent : public Component {
 public:
  /// Adds the two sources to the object.
  void Construct(Shared<AudioEventManager> manager);
  void Initialize(Ref<AudioEventData> eventData, Ref<Transform> followTransform);
  void ResetForPool();

  void Play() { PlayFullArg({}); }
  /// Starts the sound; one that is stopping or about to stop goes on instead. After an error it is stopped.
  void PlayFullArg(const AudioPlayOptions& options);
  void Stop(bool immediate);
  void StopDelayed(float delay, bool immediate);
  /// For a sound that nobody will stop: a loop fades out after two seconds, any other ends by itself.
  void StopByItself();
  void Pause(bool pause);
  void Release() { EventAttributes |= EAudioEventAttributes::AutoDelete; }
  void SetMute(bool mute);
  void ResetPlaybackMode() { _choice.Reset(); }

  /// Called by the manager. Only with `updateLoop` does a source that has ended lead to the next clip or the stop.
  void OnUpdate(float deltaTime, bool updateLoop);

  /// The caller's factors on those of the event: 0 to 1, and 0 to 5.
  float GetVolume() const { return VolumeInternal; }
  void SetVolume(float volume);
  float GetPitch() const { return PitchInternal; }
  void SetPitch(float pitch);

  Ref<AudioEventData> GetEventData() const { return EventDataInternal; }
  /// Where the sound comes from, or none.
  Ref<Transform> GetFollowTransform() const { return FollowTransform; }
  EAudioEventState GetEventState() const { return EventStateInternal; }
  EFadeDirection GetEventFadeStatus() const { return FadeMain.GetFadeDirection(); }
  bool IsPlaying() const { return Has(State::Playing); }
  bool IsStopping() const { return Has(State::Stopping); }
  bool IsStoppingOrStopped() const { return IsStopping() || EventStateInternal == State::Stopped; }
  bool IsAutoDelete() const { return HasFlag(EventAttributes, EAudioEventAttributes::AutoDelete); }
  /// Goes up whenever the instance returns to the pool.
  unsigned GetUseCount() const { return _useCount; }

  /// In seconds, from the end of the clip's lead-in.
  float GetSourceTime() const;
  float GetSourceLength() const;
  const AudioEventDataClip& GetActiveAudioEventDataClip() const;
  std::string ToString() const;

 protected:
  void Enabled() override;
  void Destroyed() override;

 private:
  friend class AudioEventManager;
  using State = EAudioEventState;

  bool Has(State bit) const { return HasFlag(EventStateInternal, bit); }
  bool IsComplete() const { return EventDataInternal && SourceMain && SourceAux; }

  void Begin(const AudioPlayOptions& options);
  void StartMainNow(bool withFade);
  void StartMainDelayed(float delay, bool withFade);
  void CancelDelayedStop();
  void StopNow();
  /// An intro or outro, from where this one sounds.
  void PlayCompanion(Ref<AudioEventData> eventData);
  void DrawInitialValues();
  /// False when no clip was chosen.
  bool InitClipFromPlayMode(int playModeIndex, Ref<AudioSource> targetSource, AudioEventDataClip& targetClipData);

  bool WaitsForStart();
  void UpdateStop();
  void ScheduleNextClip();
  void StartCrossFadeWhenDue();
  void OnMainSourceEnded();
  void ApplyVolume();
  void ApplyPitch();
  float GetTotalPitch() const { return PitchInternal * PitchInitial * ClipDataMain.Pitch; }
  /// Of the main source's clip, in seconds of the clip.
  double GetRemainingTime() const;
  void SyncFollowTransform();
  void RefreshOutInfo();

  Shared<AudioEventManager> _manager;
  Ref<AudioSource> SourceMain;
  Ref<AudioSource> SourceAux;
  unsigned _useCount = 0;

  Ref<AudioEventData> EventDataInternal;
  Ref<AudioGroupData> _group;  // the one that counts this instance: it may outlast the event
  EAudioEventAttributes EventAttributes = EAudioEventAttributes::None;
  State EventStateInternal = State::Stopped;
  Ref<Transform> FollowTransform;
  Shared<AudioEventInfo> OutInfo;

  float VolumeInitial = 1;
  float PitchInitial = 1;
  float VolumeInternal = 1;
  float PitchInternal = 1;

  AudioClipChoice _choice;
  AudioEventDataClip ClipDataMain;  // in a cycle only the sources change roles: this stays the first clip's
  AudioEventDataClip ClipDataAux;
  float StartPoint = 0;
  bool _fadesInAtStart = false;  // of a delayed start
  bool _playsAgain = false;      // at the next update: when this is enabled, its sources are not yet

  AudioEventFade FadeMain;
  AudioEventFade CrossFadeMain;
  AudioEventFade CrossFadeAux;

  // On the audio clock.
  double StartDelayDspTime = 0;
  double StopDelayDspTime = 0;

  FIELDS(Component)
};

}  // namespace Corvane::World
