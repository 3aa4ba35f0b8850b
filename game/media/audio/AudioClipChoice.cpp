/*
 * Picks the index of the next clip. ChooseNext serves the two global modes from a cursor and a
 * pool in the event data, which its instances share, and hands the rest to ChooseByScript or
 * ChooseAlone, which advance this instance's own state. A script goes through ChooseAlone as well,
 * so an entry that names a global mode or Custom yields no index.
 */
#include "game/media/audio/AudioClipChoice.h"

#include <algorithm>

#include "engine/math/Random.h"

namespace Corvane::World {

std::optional<int> AudioClipChoice::ChooseNext(AudioEventData& data, int wantedIndex) {
  const int count = data.AudioDefinitions.Count();
  switch (data.PlayMode) {
    case EPlayMode::Custom:
      return ChooseByScript(data);
    case EPlayMode::RandomNoRepeatGlobal:
      return PlayModeIndex = TakeFromShuffle(data.GlobalPlayModeIndexPool, count);
    case EPlayMode::SequentialGlobal:
      return PlayModeIndex = TakeInSequence(data.GlobalPlayModeIndex, count);
    default:
      return ChooseAlone(data, data.PlayMode, wantedIndex);
  }
}

void AudioClipChoice::Reset() {
  PlayModeIndexPool.clear();
  PlayModeIndex = CustomPlayModeIndex = CustomPlayModeValue = 0;
}

std::optional<int> AudioClipChoice::ChooseByScript(const AudioEventData& data) {
  const CustomPlayModeEntry& entry = data.CustomPlayModeList[CustomPlayModeIndex];
  const std::optional<int> chosen = ChooseAlone(data, entry.PlayMode, entry.Value);

  ++CustomPlayModeValue;
  // Value means a number of plays, forever if negative, but in UserDefined mode it is the clip's
  // index, so such an entry plays once. With a Value of 3 the counter stays at 1 and 2 and moves
  // on at 3.
  const bool stays = entry.Value < 0 || (CustomPlayModeValue < entry.Value && entry.PlayMode != EPlayMode::UserDefined);
  if (!stays) {
    TakeInSequence(CustomPlayModeIndex, data.CustomPlayModeList.Count());
    CustomPlayModeValue = 0;
  }
  return chosen;
}

std::optional<int> AudioClipChoice::ChooseAlone(const AudioEventData& data, EPlayMode mode, int wantedIndex) {
  const int count = data.AudioDefinitions.Count();
  switch (mode) {
    case EPlayMode::Sequential:
      return TakeInSequence(PlayModeIndex, count);
    case EPlayMode::Probability:
      return PlayModeIndex = DrawByWeight(data.AudioDefinitions);
    case EPlayMode::RandomNoRepeat:
      return PlayModeIndex = TakeFromShuffle(PlayModeIndexPool, count);
    case EPlayMode::UserDefined:
      return PlayModeIndex = std::clamp(wantedIndex, 0, count - 1);
    default:
      return std::nullopt;
  }
}

int AudioClipChoice::TakeInSequence(int& cursor, int count) {
  const int taken = cursor;
  if (++cursor >= count) cursor = 0;
  return taken;
}

int AudioClipChoice::DrawByWeight(const List<AudioEventDataClip>& clips) {
  double sum = 0;
  for (const AudioEventDataClip& clip : clips) sum += clip.Probability;

  double rest = Random::Value() * sum;
  // Weights needn't add up to 1. With weights 1 and 3, a draw of 0.2 leaves 0.8 and takes index 0;
  // 0.5 leaves 2 and falls through to the last clip, which also absorbs rounding.
  for (int i = 0; i < clips.Count() - 1; ++i) {
    rest -= clips[i].Probability;
    if (rest <= 0) return i;
  }
  return clips.Count() - 1;
}

int AudioClipChoice::TakeFromShuffle(std::vector<int>& pool, int count) {
  // Refills while one entry is left, not when none is, because Refill needs that entry to lead the
  // new round.
  if (pool.size() <= 1) Refill(pool, count);

  const int taken = pool.front();
  pool.erase(pool.begin());
  return taken;
}

/// The entry that was left over stays first and isn't added again, so no clip comes twice in a row.
void AudioClipChoice::Refill(std::vector<int>& pool, int count) {
  const int kept = pool.size();
  for (int index = 0; index < count; ++index) {
    if (kept == 0 || pool.front() != index) pool.push_back(index);
  }
  // Shuffles only the places behind the kept entry: a pool of 2 with four clips becomes 2, 0, 1,
  // 3, and the last three are mixed.
  for (int place = kept; place < count; ++place) std::swap(pool[place], pool[Random::RangeInt(place, count)]);
}

}  // namespace Corvane::World
