/*
 * Gives the game microphone samples, from a real device or from a sound file that the settings
 * name. Open picks the source once there is one and permission is granted; Take then hands over
 * what has gathered since the last call. A file is played against the real time since opening, so
 * it arrives at the pace of a live recording. Suspending the application closes the source, and so
 * does CloseIfIdle after too long without a Take.
 */
#include "native/desktop/DesktopMicrophone.h"

#include "engine/audio/Microphone.h"
#include "engine/audio/OggSound.h"
#include "engine/core/Clock.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "native/desktop/DesktopPhone.h"
#include "native/screens/PhoneDialog.h"

namespace Native {

DesktopMicrophone::DesktopMicrophone(DesktopPhone& phone, Service& audio) : _phone(phone) {
  audio.DefineConstant("getMicrophoneSampleRate", SampleRate);
  audio.Define("isMicrophoneAvailable", [this] { return IsAvailable(); });
  audio.Define("isMicrophoneAcquired", [this] { return IsOpen(); });
  audio.Define("acquireMicrophone", [this] { Open(); });
  // Takes the waiting samples and drops them, so the next getData starts from now.
  audio.Define("resetBuffer", [this] {
    Take();
    return IsOpen();
  });
  audio.Define("getData", [this] { return List<float>(Take()); });
  _suspending = Application::OnSuspending.Add([this] { Close(); });
}

DesktopMicrophone::~DesktopMicrophone() = default;

void DesktopMicrophone::CloseIfIdle() {
  if (IsOpen() && Clock::GetRealTime() - _lastUseTime > LongestIdleSeconds) Close();
}

bool DesktopMicrophone::IsAvailable() const {
  // A file setting goes before the device, and an empty name pretends that there is no microphone.
  if (const Text& file = _phone.Settings.Microphone) return !file->empty();
  return DesktopPhone::HasHands() && Microphone::IsPresent();
}

void DesktopMicrophone::Open() {
  if (IsOpen()) return;
  if (!IsAvailable()) {
    return PhoneDialog::Tell(_phone.Translate("Microphone"),
                             _phone.Translate("There is no microphone.\nPlug one in, and try again."));
  }
  // Nothing is said here without permission; the game learns it from isMicrophoneAcquired.
  if (!_phone.GetConsents().IsGranted("Microphone")) return;

  _openingTime = _lastUseTime = Clock::GetRealTime();
  _samplesTaken = 0;
  if (const Text& file = _phone.Settings.Microphone) {
    _file = std::make_unique<OggSound>(ReadFile(*file), [] {});
    return;
  }
  _device = std::make_unique<Microphone>(SampleRate);
  if (!_device->IsOpen()) Close();
}

void DesktopMicrophone::Close() {
  _device = nullptr;
  _file = nullptr;
}

std::vector<float> DesktopMicrophone::Take() {
  // Must come first: TakeFromFile uses this time as its "now".
  _lastUseTime = Clock::GetRealTime();
  if (_file) return TakeFromFile();
  return _device ? _device->Take() : std::vector<float>();
}

std::vector<float> DesktopMicrophone::TakeFromFile() {
  std::vector<float> samples;
  // Counts from the opening, not from the last call, so rounding never adds up. If SampleRate were
  // 16000, half a second would make 8000 due; with 6000 taken, 2000 follow.
  for (const auto due = int64_t((_lastUseTime - _openingTime) * SampleRate); _samplesTaken < due; ++_samplesTaken) {
    // Multiplies before dividing to keep the fraction: at those 16000, sample 8000 of a 48000 Hz
    // file is frame 24000.
    const int64_t frame = _samplesTaken * _file->GetSampleRate() / SampleRate;
    float& sample = samples.emplace_back();
    // Past the file's end the sample keeps its 0, so silence follows.
    if (frame >= _file->GetFrames()) continue;
    const Sound::Page page = _file->GetPage(frame);
    // Frames hold their channels side by side, and this takes the first: in stereo, the tenth
    // frame after the page's first is at 20.
    sample = page.Samples[(frame - page.FirstFrame) * _file->GetChannels()];
  }
  return samples;
}

}  // namespace Native
