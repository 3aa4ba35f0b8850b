#pragma once

#include <memory>

#include "engine/core/Enum.h"
#include "engine/scene/Component.h"

namespace Engine {

class AudioClip;
class AudioListener;
class AudioMixerGroup;
class MixChannel;
struct StereoGain;

/// How a placed sound dies away between its two distances.
ENUM(AudioRolloffMode, Logarithmic, Linear);

/// Where a sound seems to come from.
struct AudioPlacement {
  float PanStereo = 0;     // -1 is left, 1 right
  float SpatialBlend = 0;  // 0 is flat; at 1 the listener hears distance and side
  float MinDistance = 1;   // full volume up to here
  float MaxDistance = 100;
  AudioRolloffMode RolloffMode = AudioRolloffMode::Linear;

  template <class Json>
  void Members(Json& json) {
    json("panStereo", PanStereo)("spatialBlend", SpatialBlend)("minDistance", MinDistance)("maxDistance", MaxDistance)(
        "rolloffMode", RolloffMode);
  }
};

/// Plays one clip at a time, while it is enabled. A silent source costs nothing. What a frame changes is heard
/// together at its end; scheduled times are seconds of Audio::GetTime, and are kept to the sample.
class AudioSource : public Component {
 public:
  AudioSource();

  /// From the beginning, or from a time that was set since the source last played. Forgets a scheduled end.
  void Play();
  void PlayScheduled(double time);
  void SetScheduledEndTime(double time);
  void Stop();
  /// A pause postpones the scheduled times by its length.
  void Pause();
  void Resume();

  /// Also while it waits for its scheduled start; not while it is paused.
  bool IsPlaying() const;

  /// Seconds into the clip. It stays where the clip ended; Stop puts it back to 0.
  double GetTime() const;
  void SetTime(double seconds);
  int GetTimeSamples() const;

  Ref<AudioClip> GetClip() const { return _clip; }
  /// Stops the source.
  void SetClip(Ref<AudioClip> clip);
  void SetMixerGroup(Ref<AudioMixerGroup> group) { _mixerGroup = group; }
  /// From 0 to 1.
  float GetVolume() const { return _volume; }
  void SetVolume(float volume) { _volume = volume; }
  /// The speed: 2 is an octave higher.
  float GetPitch() const { return _pitch; }
  void SetPitch(float pitch) { _pitch = pitch; }
  void SetLoop(bool loop) { _loop = loop; }
  bool GetMute() const { return _mute; }
  void SetMute(bool mute) { _mute = mute; }
  const AudioPlacement& GetPlacement() const { return _placement; }
  void SetPlacement(const AudioPlacement& placement) { _placement = placement; }

  /// For the engine's frame: gives the settings of the playing sources to their voices.
  static void UpdateAll();

 protected:
  void Enabled() override;
  void Disabled() override;

 private:
  /// False once there is nothing left to play.
  bool UpdateVoice(Ref<AudioListener> listener);
  StereoGain ComputeGain(Ref<AudioListener> listener) const;
  float ComputeRolloff(float distance) const;
  void SetPosition(double samples);

  Ref<AudioClip> _clip;
  Ref<AudioMixerGroup> _mixerGroup;
  float _volume = 1;
  float _pitch = 1;
  bool _loop = false;
  bool _mute = false;
  bool _playOnEnable = false;
  AudioPlacement _placement;

  std::shared_ptr<MixChannel> _channel;
  bool _rewindsAtPlay = false;
  bool _isListed = false;

  FIELDS(Component, _clip, _mixerGroup, _volume, _pitch, _loop, _mute, _playOnEnable, _placement)
};

}  // namespace Engine
