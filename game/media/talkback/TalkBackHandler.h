#pragma once

#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/media/talkback/VoiceConversion.h"

namespace Engine {
class AudioClip;
class AudioMixerGroup;
class AudioSource;
}  // namespace Engine

namespace Corvane::World {

class MicrophoneHandler;

/// A stretch of speech at about one pitch. Times are seconds of the changed voice.
struct TalkFrame {
  int Index = 0;  // of the talk value at which it ends
  float Volume = 0;
  float StartTime = 0;
  float EndTime = 0;
};

/// Listens when it is told to, and says the changed recording once when it is told to.
class TalkBackHandler : public Component {
 public:
  Event<> CallbackRecordingStarted;
  /// With the seconds that there are to say.
  Event<float> CallbackRecordingStopped;
  /// With whether it was interrupted, as it also is by a conversion that fails.
  Event<bool> CallbackTalkingStopped;
  /// Every frame of the talking, with the talk value.
  Event<float> CallbackTalk;

  /// In Hz.
  static float CalculateZeroCrossingFrequency(int sampleRate, std::span<const float> data);

  void Init();
  /// Only while the microphone handler is idle.
  void TryStartListening();
  void StopListening();
  /// Only when there is a recording that wasn't said yet.
  void StartTalking();
  void StopRepeating(bool interrupted);
  void Stop();

  /// From the first word until the recording is ready.
  bool IsListening() const { return _listening; }
  bool CanTalk() const { return _canTalk; }
  bool IsTalking() const;
  float GetLength() const;
  float GetTalkPosition() const;
  /// The one so many seconds from what is being said; all zero where there is none.
  TalkFrame GetTalkFrame(float offset) const;
  bool GetMute() const;
  void SetMute(bool mute);

  Ref<TalkBackSettings> GetTalkBackSettings() const { return _talkBackSettings; }
  Ref<AudioSource> GetAudioSource() const { return _audioSource; }

 protected:
  void Update() override;
  void ApplicationPaused(bool isPaused) override;
  void Disabled() override;
  void Destroyed() override;

 private:
  void OnConvertingDone(const ProcessedSound& sound);
  void BuildTalkFrames();

  Ref<TalkBackSettings> _talkBackSettings;
  Ref<MicrophoneHandler> _microphoneHandler;
  Ref<AudioMixerGroup> _talkBackMixerGroup;

  Ref<AudioSource> _audioSource;
  Ref<AudioClip> _clip;
  ProcessedSound _processedSound;
  std::vector<TalkFrame> _talkFrames;
  bool _listening = false;
  bool _canTalk = false;
  bool _playing = false;  // its end has not been told yet
  std::vector<Connection> _connections;

  FIELDS(Component, _talkBackSettings, _microphoneHandler, _talkBackMixerGroup)
};

}  // namespace Corvane::World
