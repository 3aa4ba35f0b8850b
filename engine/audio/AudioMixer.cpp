/*
 * Works out the gain of mixer groups and blends it on the audio clock. A group's own gain comes
 * from its exposed volume once SetFloat has set one, else from its latest blend, and is multiplied
 * by the gains of the groups above. TransitionTo starts a blend in each group of the mixer.
 */
#include "engine/audio/AudioMixer.h"

#include "engine/audio/Audio.h"
#include "engine/core/Format.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

constexpr float SilentDecibels = -80;
constexpr float LoudestDecibels = 20;
constexpr int DeepestGroup = 16;

float DecibelsToGain(float decibels) {
  // -20 gives 0.1, 0 gives 1, and 20 or more gives 10. At -80 the factor is a true 0, not 0.0001.
  return decibels > SilentDecibels ? std::pow(10.0f, std::min(decibels, LoudestDecibels) / 20) : 0;
}

float GainToDecibels(float gain) { return gain > 0 ? std::max(20 * std::log10(gain), SilentDecibels) : SilentDecibels; }

}  // namespace

void AudioMixerGroup::Loaded() {
  BlendTo(_volume, 0);

  int depth = 0;
  for (Ref<AudioMixerGroup> above = _parent; above; above = above->_parent) {
    // The 16th group above counts as a circle, in which GetGain would recurse without end. The
    // parent is cut off before the throw, so this group's GetGain still ends.
    if (++depth < DeepestGroup) continue;
    _parent = nullptr;
    throw InvalidOperationError(Format("The groups above {0} form a circle", GetName()));
  }
}

float AudioMixerGroup::GetGain() const { return GetOwnGain() * (_parent ? _parent->GetGain() : 1); }

float AudioMixerGroup::GetOwnGain() const {
  return _exposedVolume ? DecibelsToGain(*_exposedVolume) : GetBlendedGain();
}

float AudioMixerGroup::GetBlendedGain() const {
  const double now = Audio::GetTime();
  // A blend of no length returns here, before the division by its length.
  if (now >= _blendEnd) return _toGain;

  return Lerp(_fromGain, _toGain, (now - _blendStart) / (_blendEnd - _blendStart));
}

void AudioMixerGroup::BlendTo(float decibels, float seconds) {
  // Must come first, as it reads the old blend that the next lines overwrite. A blend from 1 to 0
  // left halfway goes on from 0.5.
  _fromGain = GetBlendedGain();
  _toGain = DecibelsToGain(decibels);
  _blendStart = Audio::GetTime();
  _blendEnd = _blendStart + (seconds > 0 ? seconds : 0);
}

void AudioMixer::TransitionTo(Ref<AudioMixerSnapshot> snapshot, float seconds) {
  for (const Ref<AudioMixerGroup>& group : _groups) {
    float decibels = group->_volume;
    for (const AudioGroupVolume& line : snapshot->_volumes) {
      // Of several lines for one group, the last counts.
      if (line.Group == group) decibels = line.Volume;
    }
    group->BlendTo(decibels, seconds);
  }
}

bool AudioMixer::SetFloat(std::string_view name, float decibels) {
  const Ref<AudioMixerGroup> group = FindExposed(name);
  if (group) group->_exposedVolume = decibels;
  return group != nullptr;
}

std::optional<float> AudioMixer::GetFloat(std::string_view name) const {
  const Ref<AudioMixerGroup> group = FindExposed(name);
  if (!group) return std::nullopt;

  return group->_exposedVolume.value_or(GainToDecibels(group->GetBlendedGain()));
}

Ref<AudioMixerGroup> AudioMixer::FindExposed(std::string_view name) const {
  for (const Ref<AudioMixerGroup>& group : _groups) {
    // Groups that aren't exposed have an empty _exposedAs, which an empty name would otherwise
    // match.
    if (!name.empty() && group->_exposedAs == name) return group;
  }
  return nullptr;
}

REGISTER(AudioMixerGroup)
REGISTER(AudioGroupVolume)
REGISTER(AudioMixerSnapshot)
REGISTER(AudioMixer)

}  // namespace Engine
