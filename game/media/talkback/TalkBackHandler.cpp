/*
 * Plays back what the MicrophoneHandler delivers. OnConvertingDone stores the sound, cuts it into
 * stretches of steady pitch and moves the samples into a clip; StartTalking then plays it once,
 * while Update reports the talk value and notices the end. _canTalk marks a recording not yet
 * said, and _playing a playback whose end is still to be told. Init must run before both, since it
 * provides the audio source and connects the events.
 */
#include "game/media/talkback/TalkBackHandler.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"
#include "game/media/talkback/MicrophoneHandler.h"
#include "game/media/talkback/TalkBackSettings.h"

namespace Corvane::World {

void TalkBackHandler::Init() {
  if (!_audioSource) _audioSource = GetOwner()->AddComponent<AudioSource>();
  _audioSource->SetMixerGroup(_talkBackMixerGroup);
  _microphoneHandler->Init();

  _connections.clear();
  _connections.push_back(_microphoneHandler->OnRecordingStarted.Add(this, [this] {
    _listening = true;
    CallbackRecordingStarted.Raise();
  }));
  _connections.push_back(_microphoneHandler->OnConvertingDone.Add(this, &TalkBackHandler::OnConvertingDone));
  _connections.push_back(_microphoneHandler->OnConvertingFailed.Add(this, [this] {
    _listening = false;
    CallbackTalkingStopped.Raise(true);
  }));
}

void TalkBackHandler::TryStartListening() {
  // Processed counts as busy too, so a call right after a conversion does nothing until the
  // microphone handler's next Update.
  if (_microphoneHandler->GetMicrophoneState() != MicState::Idle) return;
  _microphoneHandler->AcquireMicrophone();
  _canTalk = false;
}

void TalkBackHandler::StopListening() {
  _listening = false;
  if (_microphoneHandler) _microphoneHandler->ReleaseMicrophone();
}

void TalkBackHandler::StartTalking() {
  if (!std::exchange(_canTalk, false)) return;
  _listening = false;
  _audioSource->Stop();
  _audioSource->Play();
  _playing = true;
  CallbackTalk.Raise(GetTalkPosition());
}

void TalkBackHandler::StopRepeating(bool interrupted) {
  if (_audioSource) _audioSource->Stop();
  _canTalk = false;
  // Cleared before the event, so that the end is told once, even if a listener calls Stop.
  if (std::exchange(_playing, false)) CallbackTalkingStopped.Raise(interrupted);
}

void TalkBackHandler::Stop() {
  StopListening();
  StopRepeating(false);
}

bool TalkBackHandler::IsTalking() const { return _audioSource && _audioSource->IsPlaying(); }

float TalkBackHandler::GetLength() const { return _clip ? _clip->GetLength() : 0; }

float TalkBackHandler::GetTalkPosition() const {
  return IsTalking() ? _processedSound.TalkFrame(_audioSource->GetTimeSamples()) : 0;
}

TalkFrame TalkBackHandler::GetTalkFrame(float offset) const {
  const float time = (IsTalking() ? _audioSource->GetTime() : 0) + offset;
  for (const TalkFrame& frame : _talkFrames) {
    if (frame.StartTime <= time && time < frame.EndTime) return frame;
  }
  return {};
}

bool TalkBackHandler::GetMute() const { return _audioSource->GetMute(); }

void TalkBackHandler::SetMute(bool mute) { _audioSource->SetMute(mute); }

void TalkBackHandler::Update() {
  if (!_playing) return;
  IsTalking() ? CallbackTalk.Raise(GetTalkPosition()) : StopRepeating(false);
}

void TalkBackHandler::ApplicationPaused(bool isPaused) {
  if (isPaused) Stop();
}

void TalkBackHandler::Disabled() {
  StopListening();
  StopRepeating(true);
}

void TalkBackHandler::Destroyed() {
  if (_clip) _clip->Unload();
}

void TalkBackHandler::OnConvertingDone(const ProcessedSound& sound) {
  _listening = false;
  _canTalk = true;
  _processedSound = sound;
  // Has to come before the samples are moved into the clip, as it measures them. The talk values
  // stay behind for GetTalkPosition.
  BuildTalkFrames();

  if (_clip) _clip->Unload();
  _clip = AudioClip::Create(std::move(_processedSound.Data), 1, sound.SampleRate);
  _audioSource->SetClip(_clip);
  CallbackRecordingStopped.Raise(GetLength());
}

void TalkBackHandler::BuildTalkFrames() {
  constexpr int shortest = 6;  // talk values
  const ProcessedSound& sound = _processedSound;
  const size_t length = sound.SampleRate / sound.TalkFramesPerSecond;
  const float perSecond = sound.TalkFramesPerSecond;
  // The last talk value may cover a partial batch, and is left out; with fewer than two values the
  // loop doesn't run.
  const int last = std::ssize(sound.TalkFrames) - 2;

  _talkFrames.clear();
  int start = 0;
  float loudest = -1, lastFrequency = -1;
  // Cutting off the end shortens the samples but not the talk values, hence the second bound.
  for (int i = 0; i <= last && length * (i + 1) <= sound.Data.size(); ++i) {
    const float frequency =
        CalculateZeroCrossingFrequency(sound.SampleRate, std::span(sound.Data).subspan(length * i, length));
    loudest = std::max(loudest, sound.TalkFrames[i]);
    const bool ends = std::abs(lastFrequency - frequency) > _talkBackSettings->TalkFrameFrequencyThreshold || i == last;
    // A stretch too short or too soft isn't closed but runs on. At 15 values a second, a jump in
    // pitch at value 8 can close 0 to 0.53 s, and the next stretch starts at 8; a jump at value 4
    // is passed over.
    if (ends && lastFrequency > 0 && i - start >= shortest && loudest > _talkBackSettings->MinTalkFrameVolume) {
      _talkFrames.push_back({i, loudest, start / perSecond, i / perSecond});
      start = i;
      loudest = -1;
    }
    lastFrequency = frequency;
  }
}

float TalkBackHandler::CalculateZeroCrossingFrequency(int sampleRate, std::span<const float> data) {
  int crossings = 0;
  for (size_t i = 0; i + 1 < data.size(); ++i)
    crossings += (data[i] > 0 && data[i + 1] <= 0) || (data[i] < 0 && data[i + 1] >= 0);
  // Two crossings make a cycle: 27 of them in 1066 samples at 16000 Hz count as 13 cycles in
  // 0.0666 s, about 195 Hz.
  return static_cast<float>(crossings / 2) / (static_cast<float>(data.size()) / sampleRate);
}

REGISTER(TalkBackHandler)

}  // namespace Corvane::World
