/*
 * Records one channel through SDL's capture queue: the constructor starts the device, SDL gathers
 * samples in the background, and Take empties the queue.
 */
#include "engine/audio/Microphone.h"

#include <SDL.h>

#include "engine/core/Format.h"
#include "engine/core/Log.h"

namespace Engine {

bool Microphone::IsPresent() {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
  // Below 0 the driver can't list its devices, but may well have one.
  const bool isPresent = SDL_GetNumAudioDevices(true) != 0;
  // SDL counts the starts of a subsystem, so this ends only the one above.
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  return isPresent;
}

Microphone::Microphone(int sampleRate) {
  // No callback is set, which makes SDL queue the samples for SDL_DequeueAudio.
  SDL_AudioSpec format{};
  format.freq = sampleRate;
  format.format = AUDIO_F32SYS;
  format.channels = 1;
  format.samples = 1024;

  _hasDriver = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (_hasDriver) _id = SDL_OpenAudioDevice(nullptr, true, &format, nullptr, 0);
  if (IsOpen()) {
    // SDL opens devices paused.
    SDL_PauseAudioDevice(_id, false);
  } else {
    Log::Warning(Format("The microphone can't be opened: {0}", SDL_GetError()));
  }
}

Microphone::~Microphone() {
  if (IsOpen()) SDL_CloseAudioDevice(_id);
  if (_hasDriver) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

std::vector<float> Microphone::Take() {
  if (!IsOpen()) return {};
  std::vector<float> samples(SDL_GetQueuedAudioSize(_id) / sizeof(float));
  // Cut to what was really taken; samples that arrive after the size was read wait for the next
  // call.
  samples.resize(SDL_DequeueAudio(_id, samples.data(), samples.size() * sizeof(float)) / sizeof(float));
  return samples;
}

}  // namespace Engine
