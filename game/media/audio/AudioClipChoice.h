#pragma once

#include <optional>
#include <vector>

#include "game/media/audio/AudioEventData.h"

namespace Corvane::World {

/// Chooses the clips of one playing instance, by the play mode of its event.
class AudioClipChoice {
 public:
  /// An index into the event's clips, of which there must be some; `wantedIndex` counts in UserDefined mode. None
  /// where a custom script names a mode that it can't use.
  std::optional<int> ChooseNext(AudioEventData& data, int wantedIndex);
  /// The last choice; in sequence already the next one.
  int GetPlayModeIndex() const { return PlayModeIndex; }
  /// What an event's instances share is never reset.
  void Reset();

 private:
  std::optional<int> ChooseByScript(const AudioEventData& data);
  std::optional<int> ChooseAlone(const AudioEventData& data, EPlayMode mode, int wantedIndex);
  static int TakeInSequence(int& cursor, int count);
  static int DrawByWeight(const List<AudioEventDataClip>& clips);
  static int TakeFromShuffle(std::vector<int>& pool, int count);
  static void Refill(std::vector<int>& pool, int count);

  int PlayModeIndex = 0;
  std::vector<int> PlayModeIndexPool;
  int CustomPlayModeIndex = 0;
  int CustomPlayModeValue = 0;
};

}  // namespace Corvane::World
