/*
 * Steers one playing instance of an event on behalf of a holder. Instances are used again for
 * other sounds, so the handle notes the use count when it gets one, and its methods reach the
 * instance through FindInstance, which compares the counts. Acquire makes the handle valid and
 * Release makes it invalid, after which that lookup throws.
 */
#include "game/media/audio/AudioObject.h"

#include "game/media/audio/AudioEventManager.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

// Clearing everything first also removes the mark of the last release, which makes the handle
// valid again, and forgets the former holder's transform and instance. Volume and pitch are drawn
// once here, so repeated plays by one holder sound alike.
void AudioObject::Acquire(Ref<AudioEventData> eventData, const CallerInfo& acquiredAt) {
  *this = {};
  audioEventData = eventData;
  volume = eventData->Volume.Draw();
  pitch = eventData->Pitch.Draw();
  AcquiredAt = acquiredAt;
}

void AudioObject::Release(const CallerInfo& releasedAt) {
  // Must come before the release is marked, because the lookup throws on a released handle.
  const Ref<AudioEvent> instance = FindInstance();
  ReleasedAt = releasedAt;
  if (instance) instance->Stop(false);
}

void AudioObject::Play() {
  const Shared<AudioEventManager> manager = AudioManager::GetAudioEventManager();
  // Deleted, not only stopped: it must not count against the limits of the instance that replaces it.
  manager->DeleteAudioEvent(FindInstance());

  audioEvent = manager->CreateAudioEvent(audioEventData, attachTransform, EAudioEventAttributes::AutoDelete);
  if (!audioEvent) return;

  // Noted before the start, so that the lookup below can already tell whether the instance still
  // belongs to this play.
  _useCount = audioEvent->GetUseCount();
  audioEvent->Play();
  if (Ref<AudioEvent> instance = FindInstance()) {
    instance->SetVolume(volume);
    instance->SetPitch(pitch);
  }
}

void AudioObject::PlayOnce() {
  Play();
  if (Ref<AudioEvent> instance = FindInstance()) instance->StopByItself();
}

void AudioObject::Stop() {
  if (Ref<AudioEvent> instance = FindInstance()) instance->Stop(false);
}

void AudioObject::StopImmediately() {
  if (Ref<AudioEvent> instance = FindInstance()) instance->Stop(true);
}

void AudioObject::Pause() {
  if (Ref<AudioEvent> instance = FindInstance()) instance->Pause(true);
}

void AudioObject::Resume() {
  if (Ref<AudioEvent> instance = FindInstance()) instance->Pause(false);
}

bool AudioObject::IsPlaying() const {
  const Ref<AudioEvent> instance = FindInstance();
  return instance && instance->IsPlaying();
}

void AudioObject::SetVolume(float value) {
  if (Ref<AudioEvent> instance = FindInstance()) instance->SetVolume(value);
  // Stored after the lookup, so a released handle throws and stays unchanged. The stored value
  // replaces the drawn one in later plays.
  volume = value;
}

Ref<Transform> AudioObject::GetAttachTransform() const {
  CheckIsValid();
  return attachTransform;
}

void AudioObject::SetAttachTransform(Ref<Transform> transform) {
  CheckIsValid();
  attachTransform = transform;
}

void AudioObject::CheckIsValid() const {
  if (!ReleasedAt) return;
  throw InvalidOperationError(Format("AudioObject is no longer valid. It was released at: {0}", *ReleasedAt));
}

Ref<AudioEvent> AudioObject::FindInstance() const {
  CheckIsValid();
  // If 4 was noted and the instance now says 5, it serves another sound and the handle has none.
  return audioEvent && audioEvent->GetUseCount() == _useCount ? audioEvent : nullptr;
}

}  // namespace Corvane::World
