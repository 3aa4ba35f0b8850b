#pragma once

#include <optional>
#include <string>

#include "engine/assets/Asset.h"
#include "engine/core/List.h"

namespace Engine {

/// A bus: one volume for all sources that play into it, and for the groups below it. Volumes are in decibels: 0
/// leaves a sound as it is, -80 and less is silence.
class AudioMixerGroup : public Asset {
 public:
  /// The factor on a source's samples now, with those of the groups above.
  float GetGain() const;

 protected:
  void Loaded() override;

 private:
  friend class AudioMixer;

  float GetOwnGain() const;
  float GetBlendedGain() const;
  void BlendTo(float decibels, float seconds);

  Ref<AudioMixerGroup> _parent;
  float _volume = 0;       // where a snapshot doesn't name the group
  std::string _exposedAs;  // the name by which code sets the volume

  float _fromGain = 1;
  float _toGain = 1;
  double _blendStart = 0;  // on the audio clock
  double _blendEnd = 0;
  std::optional<float> _exposedVolume;

  FIELDS(Asset, _parent, _volume, _exposedAs)
};

/// One line of a snapshot.
struct AudioGroupVolume : Record {
  Ref<AudioMixerGroup> Group;
  float Volume = 0;

  FIELDS(Record, Group, Volume)
};

/// A setting of a whole mixer: the groups that differ from their own volume.
class AudioMixerSnapshot : public Asset {
 private:
  friend class AudioMixer;

  List<AudioGroupVolume> _volumes;

  FIELDS(Asset, _volumes)
};

/// The groups that are set together.
class AudioMixer : public Asset {
 public:
  /// Blends from what is heard now, also out of another blend.
  void TransitionTo(Ref<AudioMixerSnapshot> snapshot, float seconds);

  /// Takes an exposed volume away from the snapshots. False when none has the name.
  bool SetFloat(std::string_view name, float decibels);
  std::optional<float> GetFloat(std::string_view name) const;

 private:
  Ref<AudioMixerGroup> FindExposed(std::string_view name) const;

  List<Ref<AudioMixerGroup>> _groups;

  FIELDS(Asset, _groups)
};

}  // namespace Engine
