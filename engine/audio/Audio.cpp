/*
 * Runs the sound output and its clock, which is the mixdown's count of frames divided by the
 * output rate. Each Update moves the sources on, lets the mixdown exchange and updates the device.
 * With no open device, and unless paused, it then skips the mixdown ahead by the frame's time.
 */
#include "engine/audio/Audio.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Mixdown.h"
#include "engine/audio/SoundDevice.h"
#include "engine/core/Clock.h"
#include "engine/core/Frame.h"

namespace Engine {
namespace {

struct AudioOutput {
  Mixdown Mix;
  std::unique_ptr<SoundDevice> Device;  // after the mixdown, so that its thread ends first
  double OwedFrames = 0;                // what rounding has left over without a device
  bool IsPaused = false;
  double ResumedAt = 0;  // in real time: the frame after a pause reaches back to before it
};

std::unique_ptr<AudioOutput> audioOutput = std::make_unique<AudioOutput>();

}  // namespace

void Audio::OpenDevice() {
  // A device that exists but isn't open counts as none and is replaced.
  if (!HasDevice()) audioOutput->Device = std::make_unique<SoundDevice>(audioOutput->Mix);
}

bool Audio::HasDevice() { return audioOutput->Device && audioOutput->Device->IsOpen(); }

void Audio::SetIsPaused(bool isPaused) {
  audioOutput->IsPaused = isPaused;
  audioOutput->ResumedAt = Clock::GetRealTime();
  if (audioOutput->Device) audioOutput->Device->SetIsPaused(isPaused);
}

double Audio::GetTime() { return static_cast<double>(GetMixdown().GetClock()) / Voice::OutputRate; }

int Audio::GetSampleRate() { return Voice::OutputRate; }

Mixdown& Audio::GetMixdown() { return audioOutput->Mix; }

void Audio::Update() {
  AudioSource::UpdateAll();
  GetMixdown().Exchange();
  if (audioOutput->Device) audioOutput->Device->Update();
  if (HasDevice() || audioOutput->IsPaused) return;

  // A frame of 5 s that ends 0.01 s after the resumption adds only 0.01 s.
  const double sinceResumed = Clock::GetRealTime() - audioOutput->ResumedAt;
  audioOutput->OwedFrames += std::min<double>(Clock::GetUnscaledDeltaTime(), sinceResumed) * Voice::OutputRate;
  // With 800.6 frames owed, 801 are skipped and -0.4 stays owed, so rounding errors don't add up
  // over many frames.
  const int64_t frames = std::llround(audioOutput->OwedFrames);
  audioOutput->OwedFrames -= frames;
  GetMixdown().Skip(frames);
  GetMixdown().Exchange();
}

FRAME_STEP(Sound, &Audio::Update)
ON_RESET(Engine, [] { audioOutput = std::make_unique<AudioOutput>(); })

}  // namespace Engine
