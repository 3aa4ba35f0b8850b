/*
 * Lends out reusable sound handles and passes one-shot sounds, stops and the frame update on to
 * one event manager. Both live in a state for the whole file, which Init has to fill before the
 * rest is used and which the game's reset empties. A handle stays in the list while it is lent:
 * acquiring and releasing only change the marks it carries, so one object serves one holder after
 * another.
 */
#include "game/media/audio/AudioManager.h"

#include "engine/core/Frame.h"
#include "game/media/audio/AudioEventManager.h"

namespace Corvane::World {
namespace {

struct AudioManagerState {
  Shared<AudioEventManager> Manager;
  List<Shared<AudioObject>> AudioObjectsPool;
} audioManagerState;

// Reads each handle's place of acquiring without a check, so each must have been acquired. Its
// caller gets here only after finding no free handle.
std::string ListAudioObjectHolders() {
  std::string lines;
  for (const Shared<AudioObject>& handle : audioManagerState.AudioObjectsPool) {
    const Ref<AudioEventData> data = handle->GetAudioEventData();
    if (!lines.empty()) lines += '\n';
    lines += Format("{0} {1}", data ? std::string(data->GetName()) : "(isnull)", *handle->GetAcquiredAt());
  }
  return lines;
}

}  // namespace

void AudioManager::Init(int maxConcurrentAudioSources) {
  // Replacing the whole state drops the handles of an earlier Init, so the list holds exactly the
  // number asked for: 16 sources give 16 handles.
  audioManagerState = {AudioEventManager::Create(maxConcurrentAudioSources)};
  for (int i = 0; i < maxConcurrentAudioSources; ++i) audioManagerState.AudioObjectsPool.Add(MakeShared<AudioObject>());
}

bool AudioManager::IsInitialized() { return audioManagerState.Manager != nullptr; }

void AudioManager::Update() { GetAudioEventManager()->OnUpdate(); }

void AudioManager::PlayOneShot(Ref<AudioEventData> audioData, Ref<Transform> transform) {
  if (!audioData) ThrowArgumentNull("audioData");
  GetAudioEventManager()->PlayOneShot(audioData, transform);
}

void AudioManager::StopAll(const ReadOnlyList<Ref<AudioEventData>>& excludedAudioEvents) {
  GetAudioEventManager()->StopAll(excludedAudioEvents);
}

Shared<AudioObject> AudioManager::AcquireInstance(Ref<AudioEventData> audioData, const CallerInfo& caller) {
  if (!audioData) ThrowArgumentNull("audioData");

  for (const Shared<AudioObject>& handle : audioManagerState.AudioObjectsPool) {
    // A handle that was never used and one that was released both count as free. The list keeps
    // its pointer, so a former holder must not use its own after the release: the same object may
    // by then belong to someone else.
    if (handle->IsAcquired()) continue;
    handle->Acquire(audioData, caller);
    return handle;
  }
  throw InvalidOperationError("Unable to acquire new audio object. Pool too small or a memory leak: " +
                              ListAudioObjectHolders());
}

void AudioManager::ReleaseInstance(Shared<AudioObject> audioObject, const CallerInfo& caller) {
  if (!audioObject) ThrowArgumentNull("audioObject");
  // Looked at here so that the error can name the place of the first release.
  if (audioObject->IsReleased()) {
    throw InvalidOperationError(
        Format("Given AudioObject was already released at: ${0}", *audioObject->GetReleasedAt()));
  }
  audioObject->Release(caller);
}

int AudioManager::GetNumberOfAcquiredInstances() {
  return std::ranges::count_if(audioManagerState.AudioObjectsPool.Items(),
                               [](const Shared<AudioObject>& handle) { return handle->IsAcquired(); });
}

Shared<AudioEventManager> AudioManager::GetAudioEventManager() { return audioManagerState.Manager; }

ON_RESET(Game, [] { audioManagerState = {}; })

}  // namespace Corvane::World
