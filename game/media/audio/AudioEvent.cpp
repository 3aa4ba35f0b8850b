/*
 * Starts, stops and adjusts one pooled event that sounds through two sources. Construct must come
 * first and Initialize before a play; ResetForPool takes the event data away again. PlayFullArg
 * has Begin choose a clip and start it at once or on the audio clock, while delayed stops and
 * fades only leave flags and times here for OnUpdate to act on. StopNow is where failures,
 * finished fades and pooling meet: it clears the state and takes the instance off the manager's
 * active list.
 */
#include "game/media/audio/AudioEvent.h"

#include "engine/audio/Audio.h"
#include "engine/core/Format.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/scene/Transform.h"
#include "game/media/audio/AudioEventManager.h"

namespace Corvane::World {

void AudioEvent::Construct(Shared<AudioEventManager> manager) {
  _manager = manager;
  SourceMain = GetOwner()->AddComponent<AudioSource>();
  SourceAux = GetOwner()->AddComponent<AudioSource>();
}

void AudioEvent::Initialize(Ref<AudioEventData> eventData, Ref<Transform> followTransform) {
  EventDataInternal = eventData;
  _group = eventData->Group;
  FollowTransform = followTransform;
  SyncFollowTransform();
  DrawInitialValues();

  eventData->SourceData.ApplyTo(SourceMain);
  eventData->SourceData.ApplyTo(SourceAux);
  FadeMain.Initialize(eventData, &AudioEventData::FadeInOut);
  CrossFadeMain.Initialize(eventData, &AudioEventData::CrossFade);
  CrossFadeAux.Initialize(eventData, &AudioEventData::CrossFade);
  ResetPlaybackMode();
}

void AudioEvent::ResetForPool() {
  // Must come while OutInfo is still set, so that whoever reads it sees the stopped state before
  // the link is cut.
  StopNow();
  ++_useCount;
  EventDataInternal = nullptr;
  _group = nullptr;
  EventAttributes = EAudioEventAttributes::None;
  FollowTransform = nullptr;
  OutInfo = nullptr;
  GetTransform()->SetLocalPosition({0, 0, 0});
  SetMute(false);

  VolumeInitial = VolumeInternal = PitchInitial = PitchInternal = 1;
  ResetPlaybackMode();
  ClipDataMain = {};
  StartPoint = 0;
  StartDelayDspTime = StopDelayDspTime = 0;
}

// An event that was playing is marked here; the next OnUpdate plays it again if its source has
// fallen silent.
void AudioEvent::Enabled() { _playsAgain = IsPlaying(); }

void AudioEvent::Destroyed() {
  if (_manager) _manager->DropAudioEvent(this);
}

void AudioEvent::PlayFullArg(const AudioPlayOptions& options) {
  if (!EventDataInternal) throw InvalidOperationError("EventDataInternal is null");

  // Playing an event that is fading out or due to stop revives it: the pending stop is called off
  // and it fades in again. If its source still sounds, it goes on with the same clip and nothing
  // is begun anew.
  if (IsPlaying()) {
    if (Has(State::DelayedStop)) CancelDelayedStop();
    FadeMain.StartFadeIn();
    EventStateInternal &= ~State::Stopping;
  }
  OutInfo = options.OutInfo;
  if (SourceMain->IsPlaying()) return;

  try {
    Begin(options);
  } catch (...) {
    // A clip choice or pitch that throws must not leave a half-started event on the active list.
    // The caller still gets the error.
    StopNow();
    throw;
  }
  // Last, because the intro may take this very instance's place in a full pool.
  PlayCompanion(EventDataInternal->Intro);
}

void AudioEvent::Begin(const AudioPlayOptions& options) {
  if (!options.ClipAlreadySet) {
    if (options.ResetPlayMode) ResetPlaybackMode();
    InitClipFromPlayMode(options.PlayModeIndex, SourceMain, ClipDataMain);
  }
  DrawInitialValues();
  CrossFadeMain.SetFull();
  CrossFadeAux.Reset();
  SourceAux->SetClip(nullptr);
  SourceMain->SetLoop(EventDataInternal->LoopMode == ELoopMode::LoopSingle);
  // Assigned, not added, so flags of an earlier play such as Paused or Stopping are gone.
  // StartMainDelayed adds its own afterwards, and would lose them if this came later.
  EventStateInternal = State::Playing;

  // Both delays add up: 0.5 from the clip and 1 from the caller start it after 1.5 seconds.
  const float delay = ClipDataMain.Delay + options.Delay;
  if (delay > 0) {
    StartMainDelayed(delay, options.WithFade);
  } else {
    StartMainNow(options.WithFade);
  }

  _manager->UnregisterActiveAudioEvent(this);
  _manager->RegisterActiveAudioEvent(this);
  // A pass of no length, so that volume, pitch and OutInfo are right at once and not only after
  // the next frame.
  OnUpdate(0, false);
}

void AudioEvent::StartMainNow(bool withFade) {
  SourceMain->Play();
  SourceMain->SetTime(StartPoint);
  FadeMain.StartFadeIn(withFade ? AudioEventFade::DrawnTime : 0);
}

void AudioEvent::StartMainDelayed(float delay, bool withFade) {
  EventStateInternal |= State::DelayedPlay;
  if (!SourceMain->GetClip()) return;

  StartDelayDspTime = Audio::GetTime() + delay;
  SourceMain->PlayScheduled(StartDelayDspTime);
  SourceMain->SetTime(StartPoint);
  // Only noted here; WaitsForStart begins the fade-in when the time has come. A range whose
  // maximum is 0 can't give a fade.
  _fadesInAtStart = withFade && EventDataInternal->FadeInOut.FadeInTime.Max > 0;
  if (_fadesInAtStart) {
    EventStateInternal |= State::DelayedFade;
    FadeMain.Reset();
  } else {
    FadeMain.SetFull();
  }

  // No update touches the sources before the start, which falls between two frames.
  ApplyVolume();
  ApplyPitch();
}

// Drawn at the start and then kept, so the sound doesn't waver from one update to the next.
void AudioEvent::DrawInitialValues() {
  VolumeInitial = EventDataInternal->Volume.Draw();
  PitchInitial = EventDataInternal->Pitch.Draw();
}

bool AudioEvent::InitClipFromPlayMode(int playModeIndex, Ref<AudioSource> targetSource,
                                      AudioEventDataClip& targetClipData) {
  const std::optional<int> index = _choice.ChooseNext(*EventDataInternal, playModeIndex);
  // None was chosen, and the target source and its clip data stay as they were.
  if (!index) return false;

  targetClipData = EventDataInternal->AudioDefinitions[*index];
  targetSource->SetClip(targetClipData.GetClip());
  const List<float>& startPoints = targetClipData.StartPoints;
  StartPoint = startPoints.IsEmpty() ? 0 : startPoints[Random::Below(startPoints.Count())];

  // In this mode a source without a clip counts as free, so ScheduleNextClip would choose again at
  // every update. A record without a clip is therefore an error.
  if (EventDataInternal->LoopMode == ELoopMode::LoopCycle && !targetSource->GetClip()) {
    const std::string record = Format("{0}[{1}]", EventDataInternal->GetName(), *index);
    throw InvalidOperationError(
        Format("targetSource.clip == null, Name: {0}, PlayModeIndex: {1}, dataClip: {2}, targetDataClip: {3}",
               GetName(), *index, record, record));
  }
  return true;
}

void AudioEvent::Stop(bool immediate) {
  if (immediate || !IsComplete()) return StopNow();

  // Asked before the state changes below. A second Stop during the fade-out finds the event
  // stopping already, so the outro isn't played twice.
  const Ref<AudioEventData> outro = IsStoppingOrStopped() ? nullptr : EventDataInternal->Outro;
  // What has not begun has nothing to fade, and must not begin any more.
  if (IsPlaying()) FadeMain.StartFadeOut(Has(State::DelayedPlay) ? 0 : AudioEventFade::DrawnTime);
  // While a fade runs, the event goes on sounding, and UpdateStop calls StopNow when the fade has
  // ended.
  if (FadeMain.IsActive()) {
    EventStateInternal |= State::Stopping;
  } else {
    StopNow();
  }
  // Last, like the intro.
  PlayCompanion(outro);
}

void AudioEvent::PlayCompanion(Ref<AudioEventData> eventData) {
  // It doesn't follow this instance, which may be back in the pool long before it ends.
  const Vector3 position = GetTransform()->GetPosition();
  // The position was read beforehand because the manager may recycle this very instance for the
  // companion, and ResetForPool moves it to the origin.
  const Ref<AudioEvent> companion =
      _manager->CreateAudioEvent(eventData, FollowTransform, EAudioEventAttributes::AutoDelete);
  if (!companion) return;
  companion->GetTransform()->SetPosition(position);
  companion->Play();
}

void AudioEvent::StopNow() {
  EventStateInternal = State::Stopped;
  _playsAgain = false;
  FadeMain.Reset();
  CrossFadeMain.Reset();
  CrossFadeAux.Reset();
  // A source may be gone already, since OnUpdate also comes here when one was destroyed.
  for (Ref<AudioSource> source : {SourceMain, SourceAux}) {
    if (source) source->SetClip(nullptr);
  }
  RefreshOutInfo();
  _manager->UnregisterActiveAudioEvent(this);
}

void AudioEvent::StopDelayed(float delay, bool immediate) {
  StopDelayDspTime = Audio::GetTime() + delay;
  // The sources end by the audio clock, even between two frames. The flags set below let
  // UpdateStop begin a fade-out in time and tidy up afterwards.
  SourceMain->SetScheduledEndTime(StopDelayDspTime);
  if (SourceAux->GetClip()) SourceAux->SetScheduledEndTime(StopDelayDspTime);

  // Cleared first, so that an immediate stop doesn't inherit the fade of an earlier call. A
  // delayed fade-in isn't lost, since _fadesInAtStart remembers it.
  EventStateInternal &= ~State::DelayedFade;
  EventStateInternal |= immediate ? State::DelayedStop : State::DelayedStop | State::DelayedFade;
}

void AudioEvent::StopByItself() {
  constexpr float loopLength = 2;
  // A one-shot ends without help. A loop gets 2 more seconds, its fade-out included: a fade of 0.5
  // begins after 1.5.
  if (IsPlaying() && EventDataInternal->LoopMode != ELoopMode::OneShot) StopDelayed(loopLength, false);
}

void AudioEvent::CancelDelayedStop() {
  // An infinite end time means that none is scheduled.
  SourceMain->SetScheduledEndTime(Infinity);
  SourceAux->SetScheduledEndTime(Infinity);
  EventStateInternal &= ~(State::DelayedStop | State::DelayedFade);
}

// Only the Paused bit changes, so the other flags outlast the pause. Fades and a delayed stop run
// on meanwhile, because OnUpdate handles them before it looks at this bit.
void AudioEvent::Pause(bool pause) {
  EventStateInternal = pause ? EventStateInternal | State::Paused : EventStateInternal & ~State::Paused;
  for (Ref<AudioSource> source : {SourceMain, SourceAux}) pause ? source->Pause() : source->Resume();
}

void AudioEvent::SetMute(bool mute) {
  for (Ref<AudioSource> source : {SourceMain, SourceAux}) {
    if (source) source->SetMute(mute);
  }
}

void AudioEvent::SetVolume(float volume) {
  // Kept even when the event isn't complete; the next ApplyVolume uses it.
  VolumeInternal = Clamp01(volume);
  if (IsComplete()) ApplyVolume();
}

void AudioEvent::SetPitch(float pitch) {
  PitchInternal = Clamp(pitch, 0, 5);
  // A total pitch of 0 is stored but not applied here, because ApplyPitch throws for it.
  if (IsComplete() && GetTotalPitch() > 0) ApplyPitch();
}

// Counted from the end of the lead-in, so it is negative during it: 0.2 seconds into a clip with a
// lead-in of 0.5 gives -0.3.
float AudioEvent::GetSourceTime() const { return SourceMain ? SourceMain->GetTime() - ClipDataMain.LeadInLength : 0; }

float AudioEvent::GetSourceLength() const {
  return SourceMain && SourceMain->GetClip() ? SourceMain->GetClip()->GetLength() : 0;
}

const AudioEventDataClip& AudioEvent::GetActiveAudioEventDataClip() const {
  return EventDataInternal->AudioDefinitions[_choice.GetPlayModeIndex()];
}

std::string AudioEvent::ToString() const {
  return Format(
      "[AudioEvent: {0}\nVolume={1:F2}, Pitch={2:F2}, IsPlaying={3}\nAttr={4}\nState={5}\n{6}\nTime={7:F2} / {8:F2}]",
      EventDataInternal ? std::string(EventDataInternal->GetName()) : "none", VolumeInternal, PitchInternal,
      IsPlaying(), EventAttributes, EventStateInternal, FadeMain, SourceMain ? SourceMain->GetTime() : 0,
      GetSourceLength());
}

REGISTER(AudioEvent)

}  // namespace Corvane::World
