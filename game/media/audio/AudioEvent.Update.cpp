/*
 * Carries a playing event from frame to frame. OnUpdate waits out a delayed start, advances the
 * fades, carries out a stop that is due, and then brings volume and pitch to both sources. In
 * LoopCycle mode the sources take turns: the next clip is scheduled on SourceAux ahead of time,
 * and the two are swapped when SourceMain falls silent. Flags in EventStateInternal tell what is
 * still pending, and its times are on the audio clock.
 */
#include "game/media/audio/AudioEvent.h"

#include "engine/audio/Audio.h"
#include "engine/core/Format.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Corvane::World {

void AudioEvent::OnUpdate(float deltaTime, bool updateLoop) {
  // The event's bundle was closed, or a source destroyed.
  if (!IsComplete()) return StopNow();

  // Enabled sets this flag, and it is cleared here so that one restart is tried. OutInfo is passed
  // again because PlayFullArg overwrites it.
  if (std::exchange(_playsAgain, false) && !SourceMain->IsPlaying()) return PlayFullArg({.OutInfo = OutInfo});

  SyncFollowTransform();
  RefreshOutInfo();
  if (WaitsForStart()) return;

  // Fades move before UpdateStop, so an event whose fade-out ends in this frame also stops in it.
  for (AudioEventFade* fade : {&FadeMain, &CrossFadeMain, &CrossFadeAux}) fade->OnUpdate(deltaTime);
  UpdateStop();
  if (!IsPlaying()) return;

  if (!Has(State::Paused)) {
    if (EventDataInternal->LoopMode == ELoopMode::LoopCycle) {
      ScheduleNextClip();
      StartCrossFadeWhenDue();
    }
    // Begin passes false for updateLoop, so its first pass never takes a source for ended.
    if (updateLoop && !SourceMain->IsPlaying()) OnMainSourceEnded();
  }

  ApplyVolume();
  ApplyPitch();
  RefreshOutInfo();
}

bool AudioEvent::WaitsForStart() {
  if (!Has(State::DelayedPlay)) return false;
  // The earlier time wakes it: with a start in 3 seconds and a stop in 1, it goes on after 1
  // second, and UpdateStop ends it before it was heard.
  const double wakesAt = Has(State::DelayedStop) ? std::min(StartDelayDspTime, StopDelayDspTime) : StartDelayDspTime;
  if (Audio::GetTime() < wakesAt) return true;

  if (_fadesInAtStart) FadeMain.StartFadeIn();
  EventStateInternal &= ~State::DelayedPlay;
  // One flag serves both the fade-in of a delayed start and the fade-out of a delayed stop, so it
  // must survive while a stop is pending.
  if (!Has(State::DelayedStop)) EventStateInternal &= ~State::DelayedFade;
  return false;
}

void AudioEvent::UpdateStop() {
  if (IsStopping() && !FadeMain.IsActive()) return StopNow();
  if (!Has(State::DelayedStop)) return;

  const double now = Audio::GetTime();
  if (Has(State::DelayedFade)) {
    const float fadeTime = EventDataInternal->FadeInOut.FadeOutTime.Draw();
    // With a stop at 10 and a fade of 1.5 seconds, the fade-out starts at 8.5. Without a fade time
    // the flag is dropped, and the event ends at 10 unfaded.
    const bool isDue = fadeTime > 0 && now >= StopDelayDspTime - fadeTime;
    if (isDue) FadeMain.StartFadeOut(fadeTime);
    if (isDue || fadeTime <= 0) EventStateInternal &= ~State::DelayedFade;
  }
  if (now >= StopDelayDspTime) StopNow();
}

void AudioEvent::ScheduleNextClip() {
  constexpr float LongestLookAhead = 2;
  const double remaining = GetRemainingTime();
  // A clip on SourceAux means that the next one is already chosen. The look-ahead is 2 seconds, or
  // half of a clip shorter than 4.
  if (SourceAux->GetClip() || remaining >= std::min(GetSourceLength() / 2, LongestLookAhead)) return;

  // Throws unless the pitch is above 0, so it must come before the divisions below.
  ApplyPitch();
  // The last index goes in as the wanted one, so UserDefined mode repeats its clip.
  if (!InitClipFromPlayMode(_choice.GetPlayModeIndex(), SourceAux, ClipDataAux)) return;

  // Remaining time is in seconds of the clip: at pitch 2, 1.5 of them pass in 0.75 seconds on the
  // audio clock. The lead is divided alike.
  const double end = Audio::GetTime() + remaining / GetTotalPitch();
  const double lead = ClipDataMain.LeadOutLength + ClipDataAux.LeadInLength;
  const double stop = Has(State::DelayedStop) ? StopDelayDspTime : Infinity;
  SourceMain->SetScheduledEndTime(std::min(end, stop));
  SourceAux->SetLoop(false);
  SourceAux->PlayScheduled(end - lead / GetTotalPitch());
  SourceAux->SetScheduledEndTime(stop);

  // The next clip may begin between two updates. Without a lead-in to fade it in, its volume must be up by then.
  if (ClipDataAux.LeadInLength <= 0) CrossFadeAux.SetFull();
}

void AudioEvent::StartCrossFadeWhenDue() {
  if (Has(State::CrossFade) || !SourceAux->GetClip()) return;

  const float lead = ClipDataMain.LeadOutLength + ClipDataAux.LeadInLength;
  if (lead <= 0 || GetRemainingTime() > lead) return;

  EventStateInternal |= State::CrossFade;
  CrossFadeMain.StartFadeOut(ClipDataMain.LeadOutLength);
  CrossFadeAux.StartFadeIn(ClipDataAux.LeadInLength);
}

void AudioEvent::OnMainSourceEnded() {
  // A source in LoopSingle mode repeats by itself, so the next line leaves it alone.
  if (EventDataInternal->LoopMode == ELoopMode::OneShot) return StopNow();
  if (EventDataInternal->LoopMode != ELoopMode::LoopCycle || !SourceAux->GetClip()) return;

  std::swap(SourceMain, SourceAux);
  // The empty clip lets ScheduleNextClip choose again.
  SourceAux->SetClip(nullptr);
  EventStateInternal &= ~State::CrossFade;
  CrossFadeMain.SetFull();
  CrossFadeAux.Reset();
}

void AudioEvent::ApplyVolume() {
  const float volume = VolumeInitial * VolumeInternal * ClipDataMain.Volume * FadeMain.GetFadeVolume();
  SourceMain->SetVolume(volume * CrossFadeMain.GetFadeVolume());
  SourceAux->SetVolume(volume * CrossFadeAux.GetFadeVolume());
}

void AudioEvent::ApplyPitch() {
  const float pitch = GetTotalPitch();
  if (pitch <= 0) {
    throw InvalidOperationError(Format("Unable to play audio with pitch set to 0! SourceMain: {0}, SourceAux: {1}",
                                       SourceMain->GetName(), SourceAux->GetName()));
  }
  SourceMain->SetPitch(pitch);
  SourceAux->SetPitch(pitch);
}

double AudioEvent::GetRemainingTime() const {
  const Ref<AudioClip> clip = SourceMain->GetClip();
  // In seconds of the clip, whatever the pitch: 441000 samples at 44100 Hz, played up to 7.5,
  // leave 2.5.
  return clip ? static_cast<double>(clip->GetSamples()) / clip->GetSampleRate() - SourceMain->GetTime() : 0;
}

void AudioEvent::SyncFollowTransform() {
  if (FollowTransform) GetTransform()->SetPosition(FollowTransform->GetPosition());
}

void AudioEvent::RefreshOutInfo() {
  if (OutInfo) *OutInfo = {EventStateInternal, SourceMain ? SourceMain->GetClip() : nullptr};
}

}  // namespace Corvane::World
