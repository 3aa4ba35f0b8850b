#pragma once

#include "engine/core/List.h"
#include "engine/core/Shared.h"
#include "game/media/audio/AudioObject.h"

namespace Corvane::World {

class AudioEventManager;

/// How the game plays sounds: once and forgotten, or through a handle out of a fixed pool.
class AudioManager {
 public:
  /// Makes so many instances and so many handles. Once, before all else.
  static void Init(int maxConcurrentAudioSources);
  static bool IsInitialized();
  /// Once a frame.
  static void Update();

  /// The sound follows the transform, if there is one. A limit may refuse it.
  static void PlayOneShot(Ref<AudioEventData> audioData, Ref<Transform> transform = nullptr);
  /// With their fades.
  static void StopAll(const ReadOnlyList<Ref<AudioEventData>>& excludedAudioEvents = nullptr);

  /// Every handle must be released again: an empty pool throws, and names all who hold one.
  static Shared<AudioObject> AcquireInstance(Ref<AudioEventData> audioData,
                                             const CallerInfo& caller = CallerInfo::Here());
  /// Stops its sound with the fade.
  static void ReleaseInstance(Shared<AudioObject> audioObject, const CallerInfo& caller = CallerInfo::Here());
  static int GetNumberOfAcquiredInstances();

  static Shared<AudioEventManager> GetAudioEventManager();
};

}  // namespace Corvane::World
