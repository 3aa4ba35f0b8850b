/*
 * Carries one utterance through a state machine that Update moves on: microphone requested, room
 * measured, speech awaited, recorded, converted, handed out. Samples pulled from AudioPlugin go
 * into the RecordingBuffer, whose window tests decide when speech begins and ends. Init has to
 * come first, because without a buffer AcquireMicrophone leaves the state at Idle. After a
 * successful conversion the state stays Processed until the next Update, which clears the buffer
 * and returns to Idle.
 */
#include "game/media/talkback/MicrophoneHandler.h"

#include "engine/core/Clock.h"
#include "game/log/CvLog.h"
#include "game/media/talkback/RecordingBuffer.h"
#include "game/media/talkback/TalkBackSettings.h"
#include "game/platform/plugins/AppPlugin.h"

namespace Corvane::World {

MicrophoneHandler::MicrophoneHandler() = default;

// Defined here, where RecordingBuffer is a complete type, as deleting it through the unique_ptr
// requires.
MicrophoneHandler::~MicrophoneHandler() = default;

void MicrophoneHandler::Init() {
  _microphoneState = MicState::Idle;
  _recordingBuffer = std::make_unique<RecordingBuffer>(_talkBackSettings);
}

void MicrophoneHandler::AcquireMicrophone() {
  if (IsActive()) return;

  ReleaseMicrophone();
  _recordingStartTime = Clock::GetTime();
  if (!_recordingBuffer || !_talkBackSettings->GetListeningEnabled()) return;
  if (!AudioPlugin::ResetMicrophoneBuffer()) AudioPlugin::AcquireMicrophone();
  _microphoneState = MicState::AquiringMicrophone;
}

void MicrophoneHandler::ReleaseMicrophone() {
  _microphoneState = MicState::Idle;
  if (_recordingBuffer) _recordingBuffer->ClearBuffer();
}

void MicrophoneHandler::Update() {
  switch (_microphoneState) {
    case MicState::Idle:
      return;
    case MicState::AquiringMicrophone:
      if (AudioPlugin::IsMicrophoneAcquired()) _microphoneState = MicState::AquiringSilenceBarrier;
      return;
    case MicState::AquiringSilenceBarrier:
    case MicState::AnalysingSound:
      return AnalyseSound();
    case MicState::Recording:
      return ContinueRecording();
    case MicState::Processing:
      // On the virtual clock, background work takes no time.
      if (!_recordingBuffer->IsRunning() || Clock::IsVirtual()) FinishConverting();
      return;
    case MicState::Processed:
      return ReleaseMicrophone();
  }
}

int MicrophoneHandler::AddSamplesToRecordingBuffer() {
  if (Clock::GetTime() < _recordingStartTime + _talkBackSettings->MicrophoneRecordingStartDelay) return -1;
  const std::vector<float> data = AudioPlugin::GetMicrophoneData();
  return data.empty() ? -1 : _recordingBuffer->AddSamples(data);
}

void MicrophoneHandler::AnalyseSound() {
  AddSamplesToRecordingBuffer();
  if (!_recordingBuffer->GetEnoughtSamplesForSilenceDetection()) return;

  // The first window is always taken for the room.
  if (_microphoneState == MicState::AquiringSilenceBarrier || !_recordingBuffer->ShouldStartRecording()) {
    // This also empties the window, so the next test hears only new sound. Once speech is found
    // the window is kept, and the first word is part of the recording.
    _recordingBuffer->CalculateSilenceBarrier();
    _microphoneState = MicState::AnalysingSound;
    return;
  }
  _microphoneState = MicState::Recording;
  _recordingBuffer->StartConverting();
  OnRecordingStarted.Raise();
}

void MicrophoneHandler::ContinueRecording() {
  const int added = AddSamplesToRecordingBuffer();
  // A -1 ends the recording only if the microphone is gone, while 0 means that the buffer took
  // nothing more. A converter that stopped early, as after an exception, ends it too, and
  // FinishConverting then picks up the failure.
  const bool hasEnded =
      added < 0 ? !AudioPlugin::IsMicrophoneAcquired() : added == 0 || _recordingBuffer->ShouldStopRecording();
  if (!hasEnded && _recordingBuffer->IsRunning()) return;
  _microphoneState = MicState::Processing;
  _recordingBuffer->SetDoneCollectingData();
}

void MicrophoneHandler::FinishConverting() {
  ProcessedSound sound;
  try {
    sound = _recordingBuffer->TakeProcessedSound();
  } catch (...) {
    CvLog::Report.NotifyException(std::current_exception());
    ReleaseMicrophone();
    return OnConvertingFailed.Raise();
  }
  // Set before the event, so that listeners already find the handler inactive.
  _microphoneState = MicState::Processed;
  OnConvertingDone.Raise(sound);
}

REGISTER(MicrophoneHandler)

}  // namespace Corvane::World
