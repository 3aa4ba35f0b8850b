/*
 * Takes a handle from the pool when a sound starts and gives it back when it stops, so the pointer
 * itself tells whether a sound is held. A sound that ends by itself keeps its handle until Stop.
 */
#include "game/media/audio/HeldSound.h"

#include "engine/scene/Transform.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

void HeldSound::Start(Ref<AudioEventData> data, Ref<Transform> transform, const CallerInfo& caller) {
  if (_audioObject || !data) return;

  _audioObject = AudioManager::AcquireInstance(data, caller);
  // Set before Play, which passes the transform to the new instance.
  _audioObject->SetAttachTransform(transform);
  _audioObject->Play();
}

void HeldSound::Stop(const CallerInfo& caller) {
  // The member is cleared before the release, so a second Stop finds nothing to give back.
  if (_audioObject) AudioManager::ReleaseInstance(std::exchange(_audioObject, nullptr), caller);
}

void HeldSound::SetVolume(float volume) {
  if (_audioObject) _audioObject->SetVolume(volume);
}

}  // namespace Corvane::World
