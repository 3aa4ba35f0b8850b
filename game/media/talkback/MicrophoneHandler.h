#pragma once

#include <memory>

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class RecordingBuffer;
class TalkBackSettings;
struct ProcessedSound;

ENUM(MicState, Idle, AquiringMicrophone, AquiringSilenceBarrier, AnalysingSound, Recording, Processing, Processed);

/// Listens for one utterance: learns how loud the room is, records from the first word to the next silence, and hands
/// out the changed voice. The phone closes the microphone by itself once nobody fetches from it.
class MicrophoneHandler : public Component {
 public:
  Event<> OnRecordingStarted;
  Event<const ProcessedSound&> OnConvertingDone;
  /// It has been reported, and the handler is idle.
  Event<> OnConvertingFailed;

  MicrophoneHandler();
  ~MicrophoneHandler() override;

  void Init();
  /// Does nothing while it is active, and stays idle without a microphone.
  void AcquireMicrophone();
  /// Drops what it has heard.
  void ReleaseMicrophone();

  MicState GetMicrophoneState() const { return _microphoneState; }
  bool IsActive() const { return _microphoneState != MicState::Idle && _microphoneState != MicState::Processed; }

 protected:
  void Update() override;
  void ApplicationPaused(bool) override { ReleaseMicrophone(); }
  void Destroyed() override { ReleaseMicrophone(); }

 private:
  /// How many it kept; -1 when none came.
  int AddSamplesToRecordingBuffer();
  void AnalyseSound();
  void ContinueRecording();
  void FinishConverting();

  Ref<TalkBackSettings> _talkBackSettings;

  std::unique_ptr<RecordingBuffer> _recordingBuffer;
  MicState _microphoneState = MicState::Idle;
  double _recordingStartTime = 0;

  FIELDS(Component, _talkBackSettings)
};

}  // namespace Corvane::World
