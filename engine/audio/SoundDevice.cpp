#include "engine/audio/SoundDevice.h"

#include <SDL.h>

#include "engine/audio/Mixdown.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"

namespace Engine {

SoundDevice::SoundDevice(Mixdown& mixdown) {
  SDL_AudioSpec format{};
  format.freq = Voice::OutputRate;
  format.format = AUDIO_F32SYS;
  format.channels = 2;
  format.samples = BufferFrames;
  format.userdata = &mixdown;
  format.callback = [](void* source, Uint8* buffer, int bytes) {
    static_cast<Mixdown*>(source)->Render({reinterpret_cast<float*>(buffer), bytes / sizeof(float)});
  };

  _hasDriver = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (_hasDriver) _id = SDL_OpenAudioDevice(nullptr, false, &format, nullptr, 0);
  if (!IsOpen()) Log::Warning(Format("Playing without sound: {0}", SDL_GetError()));

  SetIsPaused(false);
}

SoundDevice::~SoundDevice() {
  if (IsOpen()) SDL_CloseAudioDevice(_id);
  if (_hasDriver) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void SoundDevice::SetIsPaused(bool isPaused) {
  if (IsOpen()) SDL_PauseAudioDevice(_id, isPaused);
}

}  // namespace Engine
