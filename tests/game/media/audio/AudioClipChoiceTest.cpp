/*
 * Asks for runs of clip choices and compares or counts the indexes that come out. The place of a
 * single instance lives in its choice object, while the global modes keep theirs with the event's
 * data, so a second run on the same data goes on where the first one ended.
 */
#include <algorithm>

#include "tests/game/media/audio/AudioStage.h"

namespace Corvane::World {
namespace {

std::vector<int> ChooseClips(Ref<AudioEventData> data, int count, int wantedIndex = 0) {
  AudioClipChoice choice;
  std::vector<int> chosen;
  for (int i = 0; i < count; ++i) chosen.push_back(choice.ChooseNext(*data, wantedIndex).value_or(-1));
  return chosen;
}

Ref<AudioEventData> DefineChoice(EPlayMode mode, int clips) {
  Ref<AudioEventData> data = AudioStage::Define(std::vector<float>(clips), 0.01);
  data->PlayMode = mode;
  return data;
}

TEST("clips are chosen in sequence, by the caller or by a script") {
  using enum EPlayMode;
  struct Case {
    EPlayMode Mode;
    int WantedIndex;
    std::vector<std::pair<EPlayMode, int>> Script;
    std::vector<int> Expected;
  };
  // In a script, Value is a number of choices for Sequential but a clip for UserDefined, which
  // also sets where Sequential goes on. So UserDefined 2 with Sequential -1 gives 2 once, then 2,
  // 0, 1, 2, 0 without handing back. A wanted index of 7 is held to the last clip, 2, and -1 to 0.
  const Case cases[] = {
      {Sequential, 0, {}, {0, 1, 2, 0, 1}},
      {UserDefined, 7, {}, {2, 2}},
      {UserDefined, -1, {}, {0, 0}},
      {Custom, 0, {{Sequential, 2}, {UserDefined, 0}}, {0, 1, 0, 0, 1, 0}},
      {Custom, 0, {{UserDefined, 2}, {Sequential, -1}}, {2, 2, 0, 1, 2, 0}},
      {Custom, 0, {{SequentialGlobal, 1}, {Sequential, 1}}, {-1, 0, -1, 1}},
  };
  for (const Case& one : cases) {
    CAPTURE(&one - cases);
    Ref<AudioEventData> data = DefineChoice(one.Mode, 3);
    for (auto [mode, value] : one.Script) {
      data->CustomPlayModeList.Add({});
      data->CustomPlayModeList.Last().PlayMode = mode;
      data->CustomPlayModeList.Last().Value = value;
    }
    CHECK(ChooseClips(data, one.Expected.size(), one.WantedIndex) == one.Expected);
  }
}

TEST("a shuffle plays every clip and none twice in a row") {
  CHECK(ChooseClips(DefineChoice(EPlayMode::RandomNoRepeat, 1), 3) == std::vector{0, 0, 0});

  for (int clips : {2, 3, 5}) {
    const std::vector<int> chosen = ChooseClips(DefineChoice(EPlayMode::RandomNoRepeat, clips), 600);
    CHECK((std::ranges::adjacent_find(chosen) == chosen.end()));
    for (int clip = 0; clip < clips; ++clip) CHECK(std::ranges::count(chosen, clip) > 500 / clips);
    // Five clips make rounds of five, so a shift of 20 compares a stretch with the one four rounds
    // later. Equality would mean that one shuffled order is being repeated.
    if (clips == 5) CHECK(!std::equal(chosen.begin(), chosen.begin() + 50, chosen.begin() + 20));
  }
}

TEST("the global modes go on from one instance to the next") {
  Ref<AudioEventData> sequence = DefineChoice(EPlayMode::SequentialGlobal, 3);
  CHECK(ChooseClips(sequence, 2) == std::vector{0, 1});
  CHECK(ChooseClips(sequence, 2) == std::vector{2, 0});

  Ref<AudioEventData> shuffle = DefineChoice(EPlayMode::RandomNoRepeatGlobal, 3);
  std::vector<int> chosen;
  for (int instance = 0; instance < 100; ++instance) chosen.push_back(ChooseClips(shuffle, 1)[0]);
  CHECK((std::ranges::adjacent_find(chosen) == chosen.end()));
}

TEST("clips are drawn by their weights") {
  Ref<AudioEventData> data = DefineChoice(EPlayMode::Probability, 3);
  data->AudioDefinitions[1].Probability = 0;
  data->AudioDefinitions[2].Probability = 300;
  const std::vector<int> chosen = ChooseClips(data, 1000);
  CHECK(std::ranges::count(chosen, 0) == Testing::Near{250, 50});
  CHECK(std::ranges::count(chosen, 1) == 0);

  // With no weight anywhere, the first clip is chosen rather than none.
  for (AudioEventDataClip& clip : data->AudioDefinitions) clip.Probability = 0;
  CHECK(ChooseClips(data, 3) == std::vector{0, 0, 0});
}

}  // namespace
}  // namespace Corvane::World
