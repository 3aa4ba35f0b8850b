/*
 * Plays sound and mixer assets on a stepped clock and judges them by the samples that Ears
 * recorded. StartClip gives a clip a source, a position and a start, Step or Wait moves time on by
 * frames of a sixtieth of a second, and the checks then ask for a stretch of what was heard.
 * Errors that a test provokes are taken with ExpectError.
 */
#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/scene/Transform.h"
#include "tests/support/BakedContent.h"
#include "tests/support/Ears.h"
#include "tests/support/Test.h"

namespace Engine {
namespace {

using namespace Testing;

Ref<AudioSource> StartClip(Ref<AudioClip> clip, double time = 0) {
  Ref<AudioSource> source = MakeAudioSource(clip);
  source->SetTime(time);
  source->Play();
  return source;
}

TEST("an Ogg file sounds at its pitch") {
  Ears ears;
  Ref<AudioClip> noteA5 = Assets::Load<AudioClip>("sounds/clips/xylophone-6");
  CHECK(noteA5->GetLength() == Near{0.64, 0.01});
  StartClip(noteA5);
  Wait(0.5);

  const std::vector<float> heard = ears.Between(0.2, 0.4);
  int waves = 0;
  // A step from below zero to zero or above happens once per wave, so 0.2 seconds at 880 Hz count
  // 176, give or take one at the edges.
  for (size_t i = 1; i < heard.size(); ++i) waves += heard[i - 1] < 0 && heard[i] >= 0;
  CHECK(waves == Near{0.2 * 880, 1});
}

TEST("long music sounds the same when it is entered in the middle, and again after its pages were dropped") {
  Ears ears;
  Ref<AudioSource> source = StartClip(Assets::Load<AudioClip>("sounds/music/clips/home"), 30);
  Step(90);
  source->SetTime(30.25);
  Step(30);

  const std::vector<float> first = ears.Between(0.3, 0.7);
  CHECK(std::ranges::max(first) > 0.05f);
  // The jump to 30.25 comes after 90 frames, at 1.5 seconds. So 1.55 to 1.95 holds clip time 30.3
  // to 30.7, as 0.3 to 0.7 did, and must match it bit for bit.
  CHECK((first == ears.Between(1.55, 1.95)));
}

TEST("a missing or damaged sound is reported once by its name, and is silent where it is damaged") {
  std::string scratched = ReadFile("content/sounds/clips/wind.ogg");
  const BakedContent content({{"sounds/scratched.ogg", scratched}, {"sounds/torn.ogg", scratched}});
  // Both sounds are baked from the whole file first, and the damage goes into the baked bytes
  // afterwards, so that it is met when loading or playing.
  std::fill_n(scratched.begin() + scratched.size() / 2, 3000, 'x');
  content.ReplaceBytes("sounds", "sounds/scratched", scratched);
  content.ReplaceBytes("sounds", "sounds/torn", "OggS and nothing");
  Ears ears;

  for (const char* name : {"sounds/missing", "sounds/torn"}) {
    Ref<AudioSource> source = StartClip(Assets::Load<AudioClip>(name));
    CHECK(source->IsPlaying());
    Step(15);
    ExpectError(name);
    CHECK(!source->IsPlaying());
  }
  // 0.4 seconds at 44100 samples a second are 17640 zeros.
  CHECK(ears.Between(0, 0.4) == std::vector<float>(17640));

  StartClip(Assets::Load<AudioClip>("sounds/scratched"), 3);
  Wait(3.1);
  ExpectError("sounds/scratched");
  // The two loops before took 30 frames, so this source starts at 0.5 seconds. The later stretch
  // lies behind the damage and shows that playing went on.
  CHECK(std::ranges::max(ears.Between(0.5, 1)) > 0.01f);
  CHECK(std::ranges::max(ears.Between(3, 3.5)) > 0.01f);
}

TEST("snapshots blend the groups, and an exposed volume holds against them") {
  Ears ears;
  Ref<AudioMixer> mixer = Assets::Load<AudioMixer>("sounds/mixer/mixer");
  auto blendTo = [&](const std::string& snapshot, float seconds) {
    mixer->TransitionTo(Assets::Load<AudioMixerSnapshot>("sounds/mixer/" + snapshot), seconds);
  };
  auto hearAfter = [&](double seconds) {
    // The extra frame lets even a wait of 0 seconds mix something with the new settings.
    Step(std::lround(seconds * 60) + 1);
    return ears.Now();
  };
  for (auto [group, level] : {std::pair{"music", 0.4f}, {"effects", 0.02f}, {"radio", 0.1f}}) {
    StartClip(MakeSteadyClip(level, 10))
        ->SetMixerGroup(Assets::Load<AudioMixerGroup>(Format("sounds/mixer/{0}", group)));
  }
  // Radio is heard through the music group: 0.4 and 0.1 add up to the 0.5 that the music gain is
  // applied to.
  const double music = 0.501;           // -6 dB
  const double effects = 0.02 * 0.708;  // -3 dB
  CHECK(hearAfter(0) == Near{effects + music * 0.5});

  blendTo("mute-music", 1);
  CHECK(hearAfter(0.5) == Near{effects + music * 0.25});
  // The second blend sets out from where the first one stands, with music at half, and doesn't
  // jump.
  blendTo("mute-effects", 1);
  CHECK(hearAfter(0) == Near{effects + music * 0.25, 0.01});
  CHECK(hearAfter(1) == Near{music * 0.5});

  CHECK(!mixer->SetFloat("Unknown", 0));
  CHECK(mixer->SetFloat("RadioGroupVolume", -100));
  blendTo("start", 0);
  CHECK(hearAfter(0) == Near{effects + music * 0.4});
  mixer->SetFloat("RadioGroupVolume", 0);
  blendTo("mute-all", 0);
  // Radio is back at full volume here, but the muted music group above it still silences it.
  CHECK(hearAfter(0) == 0);

  mixer->SetFloat("RadioGroupVolume", -6);
  CHECK(mixer->GetFloat("RadioGroupVolume") == -6);
}

TEST("a circle of groups is reported and broken up") {
  BakedContent content({{"sounds/a.json", R"({ "is": "AudioMixerGroup", "parent": "sounds/b" })"},
                        {"sounds/b.json", R"({ "is": "AudioMixerGroup", "parent": "sounds/a" })"}});
  CHECK(Assets::Load<AudioMixerGroup>("sounds/a")->GetGain() == 1);
  ExpectError("form a circle");
}

}  // namespace
}  // namespace Engine
