#pragma once

#include <exception>
#include <unordered_map>

#include "game/media/audio/AudioEvent.h"

namespace Corvane::World {

ENUM(AudioEventOperation, Created, Released);

/// Owns a fixed pool of instances, admits sounds by their limits, and updates those that play.
class AudioEventManager : public SharedObject {
 public:
  static Shared<AudioEventManager> Create(int poolSize);

  /// None when a limit refuses the sound, or it has no clips.
  Ref<AudioEvent> CreateAudioEvent(Ref<AudioEventData> eventData, Ref<Transform> transform,
                                   EAudioEventAttributes attributes);
  void PlayOneShot(Ref<AudioEventData> eventData, Ref<Transform> transform);
  /// Stops the instance at once and returns it to the pool.
  void DeleteAudioEvent(Ref<AudioEvent> audioEvent);
  /// With their fades. The list may be absent.
  void StopAll(const ReadOnlyList<Ref<AudioEventData>>& excludedAudioEvents);

  /// Also makes room, where the event may take another's place.
  bool CanPlay(Ref<AudioEventData> eventData);
  bool IsAudioGroupOutOfInstances(Ref<AudioGroupData> group) const;

  /// An instance that fails is deleted; its error is raised when all others have had their update.
  void OnUpdate();

  /// The instances that play, oldest first.
  ReadOnlyList<Ref<AudioEvent>> GetActiveAudioEvents() const { return ActiveAudioEvents; }

  // For the instances.
  void RegisterActiveAudioEvent(Ref<AudioEvent> audioEvent) { ActiveAudioEvents.Add(audioEvent); }
  void UnregisterActiveAudioEvent(Ref<AudioEvent> audioEvent) { ActiveAudioEvents.Remove(audioEvent); }
  /// Takes an instance out of use and out of all counts. False when it wasn't in use.
  bool DropAudioEvent(Ref<AudioEvent> audioEvent);

 private:
  Ref<AudioEvent> CreateInstanceObject();
  Ref<AudioEvent> TakeFreeInstance();
  bool MakeRoomWithinLimit(Ref<AudioEventData> eventData);
  bool OverlapsTooEarly(Ref<AudioEventData> eventData) const;
  void MakeRoomInPool(EPriority priority);
  void UpdateInstanceCounts(Ref<AudioEvent> audioEvent, AudioEventOperation operation);
  std::exception_ptr UpdateActiveInstances(float deltaTime);
  void DeleteFinishedInstances();

  int PoolSize = 0;
  List<Ref<AudioEvent>> AudioEventPoolFree;
  List<Ref<AudioEvent>> AudioEventPoolUsed;  // oldest first
  List<Ref<AudioEvent>> ActiveAudioEvents;
  std::unordered_map<Ref<AudioGroupData>, int> ActiveAudioGroups;
  Ref<SceneObject> GroupParent;
};

}  // namespace Corvane::World
