/*
 * Opens SDL's default output, lets its thread pull samples from the mixdown, and reopens it after
 * a loss. Update notices the loss and tries again at most every two seconds. Only a device that
 * was open before is tried again.
 */
#include "engine/audio/SoundDevice.h"

#include <SDL.h>

#include "engine/audio/Mixdown.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"

namespace Engine {

SoundDevice::SoundDevice(Mixdown& mixdown) : _mixdown(mixdown) {
  TryOpen();
  if (!IsOpen()) Log::Warning(Format("Playing without sound: {0}", SDL_GetError()));
}

void SoundDevice::TryOpen() {
  SDL_AudioSpec format{};
  format.freq = Voice::OutputRate;
  format.format = AUDIO_F32SYS;
  format.channels = 2;
  format.samples = BufferFrames;
  format.userdata = &_mixdown;
  // `bytes` covers both channels: 512 frames are 4096 bytes, or 1024 floats.
  format.callback = [](void* source, Uint8* buffer, int bytes) {
    static_cast<Mixdown*>(source)->Render({reinterpret_cast<float*>(buffer), bytes / sizeof(float)});
  };

  _hasDriver = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (_hasDriver) _id = SDL_OpenAudioDevice(nullptr, false, &format, nullptr, 0);
  if (!IsOpen()) return;

  // While a sound server starts anew, another driver would take the speaker from it.
  SDL_SetHint(SDL_HINT_AUDIODRIVER, SDL_GetCurrentAudioDriver());
  // SDL opens devices paused, so this starts it, or keeps a pause that was set earlier.
  SetIsPaused(_isPaused);
}

void SoundDevice::Close() {
  // Both members are cleared, so a second Close does nothing. The device goes before its driver.
  if (IsOpen()) SDL_CloseAudioDevice(std::exchange(_id, 0));
  if (std::exchange(_hasDriver, false)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void SoundDevice::SetIsPaused(bool isPaused) {
  _isPaused = isPaused;
  if (IsOpen()) SDL_PauseAudioDevice(_id, isPaused);
}

void SoundDevice::Update() {
  if (IsOpen() && SDL_GetAudioDeviceStatus(_id) == SDL_AUDIO_STOPPED) {
    Log::Warning("The sound device has gone.");
    _isMissed = true;
    Close();
  }
  if (!_isMissed || Clock::GetRealTime() < _nextTry) return;

  _nextTry = Clock::GetRealTime() + SecondsBetweenTries;
  TryOpen();
  _isMissed = !IsOpen();
  if (_isMissed) Close();  // a new server needs a new driver
}

}  // namespace Engine
