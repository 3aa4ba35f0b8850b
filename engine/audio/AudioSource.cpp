/*
 * Turns the settings of a playing source into a voice for the mixer. Calls such as Play, Stop and
 * SetTime only edit `_channel->Wanted`; nothing is heard until Mixdown::Exchange copies it over.
 * UpdateAll has to run before that exchange, or a new voice would start without its gain. A source
 * is listed from PlayScheduled until UpdateAll finds that its voice no longer plays.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/Mixdown.h"
#include "engine/core/Frame.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

constexpr float HighestPitch = 32;

std::vector<Ref<AudioSource>> playingSources;

/// Like Clamp, but what is no number becomes `min`: nothing else may reach the mixer.
double KeepWithin(double value, double min, double max) { return value > min ? std::min(value, max) : min; }

// The upper bound keeps the product within int64_t: 1e12 s * 44100 is 4.41e16. Half a second
// becomes 22050.
int64_t ToOutputFrames(double seconds) { return std::llround(KeepWithin(seconds, 0, 1e12) * Voice::OutputRate); }

}  // namespace

AudioSource::AudioSource() : _channel(std::make_shared<MixChannel>()) {}

void AudioSource::Enabled() {
  if (_playOnEnable) Play();
}

void AudioSource::Disabled() { Stop(); }

void AudioSource::Play() { PlayScheduled(Audio::GetTime()); }

void AudioSource::PlayScheduled(double time) {
  if (!_clip || !IsActiveAndEnabled()) return;

  Voice& voice = _channel->Wanted;
  // A position set while stopped survives one Play: after SetTime(3) the first Play starts at 3 s,
  // the next at 0.
  if (std::exchange(_rewindsAtPlay, true)) voice.Position = 0;
  voice.Samples = _clip->_sound;
  voice.Start = ToOutputFrames(time);
  voice.End = Voice::Never;
  voice.IsPlaying = true;
  voice.IsPaused = false;
  // Without this the exchange would overwrite Position and IsPlaying with what was last mixed.
  _channel->HasJumped = true;

  Audio::GetMixdown().Add(_channel);
  if (!std::exchange(_isListed, true)) playingSources.push_back(this);
}

void AudioSource::SetScheduledEndTime(double time) { _channel->Wanted.End = ToOutputFrames(time); }

void AudioSource::Stop() {
  _channel->Wanted.IsPlaying = false;
  // Also marks the jump, without which the exchange would set IsPlaying back to the mixer's value.
  SetPosition(0);
}

void AudioSource::Pause() { _channel->Wanted.IsPaused = true; }

void AudioSource::Resume() { _channel->Wanted.IsPaused = false; }

bool AudioSource::IsPlaying() const { return _channel->Wanted.IsPlaying && !_channel->Wanted.IsPaused; }

double AudioSource::GetTime() const { return _clip ? _channel->Wanted.Position / _clip->GetSampleRate() : 0; }

void AudioSource::SetTime(double seconds) { SetPosition(_clip ? std::round(seconds * _clip->GetSampleRate()) : 0); }

int AudioSource::GetTimeSamples() const { return static_cast<int>(_channel->Wanted.Position); }

void AudioSource::SetPosition(double samples) {
  _channel->Wanted.Position = KeepWithin(samples, 0, _clip ? _clip->GetSamples() : 0);
  _channel->HasJumped = true;
  _rewindsAtPlay = _channel->Wanted.IsPlaying;
}

void AudioSource::SetClip(Ref<AudioClip> clip) {
  Stop();
  _clip = clip;
}

void AudioSource::UpdateAll() {
  const Ref<AudioListener> listener = AudioListener::GetHeard();
  std::erase_if(playingSources, [&](const Ref<AudioSource>& source) {
    if (!source) return true;
    // The exchange brings IsPlaying back from the mixer, so a clip that ran out is dropped here; a
    // paused one stays listed.
    source->_isListed = source->UpdateVoice(listener);
    return !source->_isListed;
  });
}

bool AudioSource::UpdateVoice(Ref<AudioListener> listener) {
  if (!_clip) Stop();

  Voice& voice = _channel->Wanted;
  if (!voice.IsPlaying) return false;

  voice.Gain = ComputeGain(listener);
  voice.Pitch = KeepWithin(_pitch, 0, HighestPitch);
  voice.Loops = _loop;
  return true;
}

StereoGain AudioSource::ComputeGain(Ref<AudioListener> listener) const {
  // A muted voice gets zero gain but keeps moving through its clip.
  if (_mute) return {};

  float gain = KeepWithin(_volume, 0, 1) * (_mixerGroup ? _mixerGroup->GetGain() : 1);
  float pan = _placement.PanStereo;
  if (listener && _placement.SpatialBlend > 0) {
    const Vector3 offset = GetTransform()->GetPosition() - listener->GetTransform()->GetPosition();
    gain *= Lerp(1.0f, KeepWithin(ComputeRolloff(glm::length(offset)), 0, 1), _placement.SpatialBlend);
    pan = Lerp(pan, Normalized(offset).x, _placement.SpatialBlend);
  }
  // The nearer side stays full and the other drops: an offset of (3, 0, 4) at blend 1 gives pan
  // 0.6, so left gets 0.4 of the gain and right all of it.
  return {static_cast<float>(gain * KeepWithin(1 - pan, 0, 1)), static_cast<float>(gain * KeepWithin(1 + pan, 0, 1))};
}

// With distances 1 and 100, linear gives 0.5 at 50.5; the other mode gives 0.25 at 4 and stays at
// 0.01 beyond 100.
float AudioSource::ComputeRolloff(float distance) const {
  if (distance <= _placement.MinDistance) return 1;
  if (_placement.RolloffMode == AudioRolloffMode::Linear) {
    return InverseLerp(_placement.MaxDistance, _placement.MinDistance, distance);
  }
  return _placement.MinDistance / std::min(distance, _placement.MaxDistance);
}

REGISTER(AudioSource, &AudioSource::Play, &AudioSource::Stop, &AudioSource::Pause, &AudioSource::Resume,
         &AudioSource::SetVolume, &AudioSource::SetPitch, &AudioSource::SetMute)
ON_RESET(Engine, [] { playingSources.clear(); })

}  // namespace Engine
