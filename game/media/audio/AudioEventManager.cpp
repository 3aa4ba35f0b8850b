/*
 * Lends pooled instances to sounds and takes them back. A request passes the limits, which may
 * delete another instance to make room, then takes a free one, initializes it and counts it for
 * its event and group. The used list holds what is lent out, the active list what is registered as
 * playing. An update advances the active ones, then returns those that are marked for
 * auto-deletion and no longer play.
 */
#include "game/media/audio/AudioEventManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Transform.h"
#include "game/media/audio/AudioMixerExtensionInternal.h"

namespace Corvane::World {

Shared<AudioEventManager> AudioEventManager::Create(int poolSize) {
  auto manager = MakeShared<AudioEventManager>();
  manager->PoolSize = poolSize;
  for (int i = 0; i < poolSize; ++i) manager->AudioEventPoolFree.Add(manager->CreateInstanceObject());
  AudioMixerExtensionInternal::OnInit();
  return manager;
}

Ref<AudioEvent> AudioEventManager::CreateInstanceObject() {
  if (!GroupParent) {
    GroupParent = SceneObject::Create("AudioEvents");
    GroupParent->KeepAcrossScenes();
  }
  Ref<AudioEvent> audioEvent =
      SceneObject::Create("AudioEvent", GroupParent->GetTransform())->AddComponent<AudioEvent>();
  audioEvent->Construct(this);
  return audioEvent;
}

Ref<AudioEvent> AudioEventManager::CreateAudioEvent(Ref<AudioEventData> eventData, Ref<Transform> transform,
                                                    EAudioEventAttributes attributes) {
  if (!CanPlay(eventData)) return nullptr;
  Ref<AudioEvent> audioEvent = TakeFreeInstance();
  if (!audioEvent) return nullptr;

  AudioEventPoolUsed.Add(audioEvent);
  audioEvent->EventAttributes = attributes;
  audioEvent->Initialize(eventData, transform);
  // The counts are found through the instance's event and group, so this has to follow Initialize.
  UpdateInstanceCounts(audioEvent, AudioEventOperation::Created);
  return audioEvent;
}

Ref<AudioEvent> AudioEventManager::TakeFreeInstance() {
  // With a pool size of 8 and no free instance, a new object is made while 7 or fewer are in use;
  // at 8 the request gets none.
  if (AudioEventPoolFree.IsEmpty()) return AudioEventPoolUsed.Count() < PoolSize ? CreateInstanceObject() : nullptr;

  const Ref<AudioEvent> audioEvent = AudioEventPoolFree.First();
  AudioEventPoolFree.RemoveAt(0);
  return audioEvent ? audioEvent : CreateInstanceObject();
}

void AudioEventManager::PlayOneShot(Ref<AudioEventData> eventData, Ref<Transform> transform) {
  const Ref<AudioEvent> audioEvent = CreateAudioEvent(eventData, transform, EAudioEventAttributes::AutoDelete);
  if (!audioEvent) return;
  audioEvent->Play();
  audioEvent->StopByItself();
}

void AudioEventManager::DeleteAudioEvent(Ref<AudioEvent> audioEvent) {
  // Dropping comes before the reset, since the counts are lowered through the instance's own event
  // and group. A second delete finds it no longer in use and ends here, so it can't enter the free
  // list twice.
  if (!audioEvent || !DropAudioEvent(audioEvent)) return;

  audioEvent->ResetForPool();
  AudioEventPoolFree.Add(audioEvent);
}

bool AudioEventManager::DropAudioEvent(Ref<AudioEvent> audioEvent) {
  if (!AudioEventPoolUsed.Remove(audioEvent)) return false;

  UnregisterActiveAudioEvent(audioEvent);
  UpdateInstanceCounts(audioEvent, AudioEventOperation::Released);
  return true;
}

void AudioEventManager::UpdateInstanceCounts(Ref<AudioEvent> audioEvent, AudioEventOperation operation) {
  const int change = operation == AudioEventOperation::Created ? 1 : -1;
  if (Ref<AudioEventData> eventData = audioEvent->GetEventData()) eventData->InstanceCounterInternal += change;
  // The group is held by the instance itself, so its count still falls when the event is gone.
  if (!audioEvent->_group) return;

  int& count = ActiveAudioGroups[audioEvent->_group];
  count = std::max(count + change, 0);
}

void AudioEventManager::StopAll(const ReadOnlyList<Ref<AudioEventData>>& excludedAudioEvents) {
  // Stopping can take an instance out of the active list, so the walk goes over a copy.
  const List<Ref<AudioEvent>> active = ActiveAudioEvents.Clone();
  for (int i = active.Count() - 1; i >= 0; --i) {
    if (excludedAudioEvents && excludedAudioEvents.Contains(active[i]->GetEventData())) continue;
    active[i]->Stop(false);
  }
}

bool AudioEventManager::CanPlay(Ref<AudioEventData> eventData) {
  if (!eventData || eventData->AudioDefinitions.IsNullOrEmpty()) return false;
  if (IsAudioGroupOutOfInstances(eventData->Group)) return false;
  if (eventData->InstanceLimit > 0 && (!MakeRoomWithinLimit(eventData) || OverlapsTooEarly(eventData))) return false;

  // Finding no victim here doesn't refuse the sound; CreateAudioEvent then gets no instance from
  // the full pool and returns none.
  if (AudioEventPoolUsed.Count() >= PoolSize) MakeRoomInPool(eventData->Priority);
  return true;
}

bool AudioEventManager::IsAudioGroupOutOfInstances(Ref<AudioGroupData> group) const {
  const auto entry = ActiveAudioGroups.find(group);
  return group && entry != ActiveAudioGroups.end() && entry->second >= group->GetMaxInstances();
}

bool AudioEventManager::MakeRoomWithinLimit(Ref<AudioEventData> eventData) {
  if (eventData->GetInstanceCounter() < eventData->InstanceLimit) return true;
  if (eventData->StealInstance == StealInstance::Dont) return false;

  Ref<AudioEvent> victim;
  // The used list is oldest first: StealOldest ends at the first match, StealNewest runs on to the
  // last.
  for (const Ref<AudioEvent>& used : AudioEventPoolUsed) {
    if (used->GetEventData() != eventData) continue;
    victim = used;
    if (eventData->StealInstance == StealInstance::StealOldest) break;
  }
  DeleteAudioEvent(victim);
  return victim != nullptr;
}

bool AudioEventManager::OverlapsTooEarly(Ref<AudioEventData> eventData) const {
  const float fraction = eventData->OverlappingLimitRelativeLength;
  if (fraction <= 0) return false;

  for (const Ref<AudioEvent>& active : ActiveAudioEvents) {
    // For a clip of 4 seconds and a fraction of 0.25, a new instance is refused until the active
    // one has played 1 second.
    if (active->GetEventData() == eventData && active->GetSourceTime() < active->GetSourceLength() * fraction) {
      return true;
    }
  }
  return false;
}

void AudioEventManager::MakeRoomInPool(EPriority priority) {
  Ref<AudioEvent> victim;
  for (const Ref<AudioEvent>& used : AudioEventPoolUsed) {
    // The bar sinks with each victim found, which leaves the oldest of the lowest priority. For a
    // High request over Normal, Low, Low, the first Low goes. Instances without AutoDelete are
    // passed over, as is an equal priority.
    if (!used->IsAutoDelete() || !used->GetEventData() || used->GetEventData()->Priority >= priority) continue;
    victim = used;
    priority = used->GetEventData()->Priority;
  }
  DeleteAudioEvent(victim);
}

void AudioEventManager::OnUpdate() {
  const float deltaTime = Clock::GetDeltaTime();
  AudioMixerExtensionInternal::OnUpdate(deltaTime);
  // The error is held back so that finished instances still return to the pool in this update.
  const std::exception_ptr error = UpdateActiveInstances(deltaTime);
  DeleteFinishedInstances();
  if (error) std::rethrow_exception(error);
}

std::exception_ptr AudioEventManager::UpdateActiveInstances(float deltaTime) {
  std::exception_ptr firstError;
  for (int i = 0; i < ActiveAudioEvents.Count();) {
    const Ref<AudioEvent> audioEvent = ActiveAudioEvents[i];
    try {
      audioEvent->OnUpdate(deltaTime, true);
    } catch (...) {
      DeleteAudioEvent(audioEvent);
      // Only one error can be raised by OnUpdate, so those after the first are logged.
      if (firstError) Log::Exception(std::current_exception());
      if (!firstError) firstError = std::current_exception();
    }
    // An instance that has stopped has left the list, and the next one has moved into its place.
    if (i < ActiveAudioEvents.Count() && ActiveAudioEvents[i] == audioEvent) ++i;
  }
  return firstError;
}

void AudioEventManager::DeleteFinishedInstances() {
  // A deleted instance leaves the list and the next moves into its place, so the index advances
  // only past those that stay.
  for (int i = 0; i < AudioEventPoolUsed.Count();) {
    const Ref<AudioEvent> audioEvent = AudioEventPoolUsed[i];
    if (audioEvent->IsPlaying() || !audioEvent->IsAutoDelete()) {
      ++i;
    } else {
      DeleteAudioEvent(audioEvent);
    }
  }
}

}  // namespace Corvane::World
