/*
 * Sets up 512 pooled entries at most once, however many starters are created, and drives the
 * AudioManager each frame.
 */
#include "game/showroom/AudioStarter.h"

#include "game/media/audio/AudioManager.h"

namespace Corvane::Showroom {

void AudioStarter::Created() {
  constexpr int PoolSize = 512;
  if (!World::AudioManager::IsInitialized()) World::AudioManager::Init(PoolSize);
}

void AudioStarter::Update() { World::AudioManager::Update(); }

REGISTER(AudioStarter)

}  // namespace Corvane::Showroom
