/*
 * Checks sources, listeners, the device and the pause against the audio clock. Most tests step a
 * virtual clock and compare single samples, so the expected values follow from frames of a
 * sixtieth of a second and 44100 samples a second. The device tests and the end of the last one
 * need real time, and therefore sleep, poll with a limit on the tries, or allow a wide margin.
 */
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <thread>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Mixdown.h"
#include "engine/core/Clock.h"
#include "engine/device/Paths.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"
#include "tests/support/Ears.h"
#include "tests/support/Test.h"

namespace Engine {
namespace {

using namespace Testing;

TEST("a scheduled source starts and ends to the sample") {
  Ears ears;
  Ref<AudioSource> source = MakeAudioSource(MakeSteadyClip(0.25f, 1));
  constexpr double Sample = 1.0 / 44100;
  source->PlayScheduled(1001 * Sample);
  // The end is exclusive: samples 1001 to 3001 sound, which makes 2001 of them, and sample 3002 is
  // silent again.
  source->SetScheduledEndTime(3002 * Sample);
  CHECK(source->IsPlaying());
  Wait(0.1);

  CHECK(ears.At(1000 * Sample) == 0);
  CHECK(ears.Between(1001 * Sample, 3002 * Sample) == std::vector(2001, 0.25f));
  CHECK(ears.At(3002 * Sample) == 0);
  CHECK(!source->IsPlaying());
}

TEST("pitch, sample rate, position and loop decide where in the clip a source is, heard or not") {
  for (bool isHeard : {true, false}) {
    Ears ears;
    ears.GetListener()->SetEnabled(isHeard);
    Ref<AudioSource> source = MakeAudioSource(MakeRisingClip(1, 22050));
    source->SetPitch(2);
    source->SetLoop(true);
    source->SetTime(0.5);
    source->Play();
    // 24 frames are 0.4 seconds, or 0.8 seconds of the clip at pitch 2. From 0.5 that leads to
    // 1.3, which the loop wraps to 0.3. The position counts in the clip's own 22050 samples a
    // second, not in those of the output.
    Step(24);
    CHECK(source->GetTimeSamples() == Near{0.3 * 22050, 1});
    // The rising clip has half its position as its value: after 0.1 seconds the source is at 0.7
    // and gives 0.35.
    if (isHeard) CHECK(ears.At(0.1) == Near{0.35});
    if (isHeard) CHECK(ears.Now() == Near{0.15});

    source->SetLoop(false);
    // From 0.3 the remaining 0.7 seconds take 0.35 at pitch 2, so 24 frames pass the end. A new
    // Play then begins at 0 and not at the 0.5 set before.
    Step(24);
    CHECK(!source->IsPlaying());
    source->Play();
    CHECK(source->GetTime() == 0);
    source->Stop();
  }
}

TEST("a source that is stopped, switched off, destroyed or robbed of its clip dies away without a click") {
  const std::function<void(Ref<AudioSource>)> endings[] = {
      [](auto source) { source->Stop(); },
      [](auto source) { source->SetMute(true); },
      [](auto source) { source->SetEnabled(false); },
      [](auto source) { DestroyNow(source->GetOwner()); },
      [](auto source) { source->GetClip()->Unload(); },
  };
  for (const auto& end : endings) {
    Ears ears;
    Ref<AudioSource> source = MakeAudioSource(MakeSteadyClip(0.5f, 1));
    source->Play();
    Step(6);
    // The ending comes at 0.1 seconds. The sound must still be at its level there, at about half
    // of it 3 milliseconds later, and at zero by the end of the next frame, even if the source or
    // its clip is gone by then.
    end(source);
    Step();
    CHECK(ears.At(0.1) == Near{0.5});
    CHECK(ears.At(0.103) == Near{0.25, 0.02});
    CHECK(ears.Now() == 0);
  }
}

TEST("too much at once is bent below full scale, and what is no number stays out of the mix") {
  Ears ears;
  Ref<AudioSource> broken = MakeAudioSource(MakeSteadyClip(0.5f, 1));
  broken->Play();
  broken->SetVolume(NAN);
  broken->SetPitch(NAN);
  broken->SetTime(Infinity);
  // Ten times 0.5 would be 5. The result has to lie between 0.95 and 1, and a single NaN from the
  // broken source would spoil the whole sum.
  for (int i = 0; i < 10; ++i) MakeAudioSource(MakeSteadyClip(0.5f, 1))->Play();
  Step();
  CHECK(ears.Now() == Near{0.975, 0.025});
}

TEST("only the latest listener is heard, and the one before it when that goes") {
  Ears first;
  Ref<AudioSource> source = MakeAudioSource(MakeRisingClip(1));
  source->Play();
  Step(6);
  Ears second;
  Step(6);
  // The clip rises by 0.5 a second. The first listener stopped hearing at 0.1 seconds, so its last
  // value stays 0.05 while the second has reached 0.1.
  CHECK(first.Now() == Near{0.05});
  CHECK(second.Now() == Near{0.1});

  DestroyNow(second.GetListener()->GetOwner());
  Step(6);
  CHECK(first.Now() == Near{0.15});
}

TEST("a device drives the clock on a thread of its own, and holds it while paused") {
  Ears ears;
  setenv("SDL_AUDIODRIVER", "dummy", true);
  Audio::OpenDevice();
  REQUIRE(Audio::HasDevice());
  auto sleepAndStep = [] {
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    Step();
  };

  Ref<AudioSource> source = MakeAudioSource(MakeSteadyClip(0.25f, 0.05));
  source->Play();
  // The device runs in real time, so the test polls; the limit on the tries turns a clock that
  // stands still into a failed check instead of an endless loop.
  for (int tries = 0; source->IsPlaying() && tries < 1000; ++tries) sleepAndStep();
  Audio::SetIsPaused(true);
  Step();
  const double pausedAt = Audio::GetTime();
  sleepAndStep();

  CHECK(!source->IsPlaying());
  CHECK(Audio::GetTime() == pausedAt);
  // 0.05 seconds are 2205 samples: none may be lost or doubled between the two threads.
  CHECK(std::ranges::count(ears.Between(0, pausedAt), 0.25f) == 2205);
}

TEST("a speaker that is pulled out and put back, or a sound server that restarts, is heard again") {
  // The device writes to a file, which is a pipe first: it breaks when nobody reads it any longer.
  const std::string speaker = Paths::GetPersistent() / "speaker";
  REQUIRE(mkfifo(speaker.c_str(), 0600) == 0);
  // The reading end is opened first and without blocking, because opening a pipe for writing waits
  // until there is a reader.
  const int reader = open(speaker.c_str(), O_RDONLY | O_NONBLOCK);
  // Without this, writing to a pipe that nobody reads would kill the process instead of returning
  // an error.
  std::signal(SIGPIPE, SIG_IGN);
  setenv("SDL_AUDIODRIVER", "disk", true);
  setenv("SDL_DISKAUDIOFILE", speaker.c_str(), true);
  const auto stepUntil = [](auto condition) {
    for (int tries = 0; !condition() && tries < 1000; ++tries) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      Step();
    }
    REQUIRE(condition());
  };
  Audio::OpenDevice();
  REQUIRE(Audio::HasDevice());

  // A folder takes the pipe's place before the reader closes, so that an attempt to open the
  // speaker again fails until the folder is removed.
  std::filesystem::remove(speaker);
  std::filesystem::create_directory(speaker);
  close(reader);
  stepUntil([] { return !Audio::HasDevice(); });
  const double lostAt = Audio::GetTime();
  Wait(5);
  CHECK(!Audio::HasDevice());
  // With no device the clock goes on with the steps.
  CHECK(Audio::GetTime() == Near{lostAt + 5, 0.1});

  std::filesystem::remove(speaker);
  stepUntil([] { return Audio::HasDevice(); });
  stepUntil([&] { return std::filesystem::file_size(speaker) > 0; });
}

TEST("an error of the tap ends on the thread that mixes") {
  SceneObject::Create("Ears")->AddComponent<AudioListener>()->SetTap(
      [](std::span<const float>, int) { throw InvalidOperationError("no tape"); });
  // An exception that left the thread's function would end the program, so Render has to catch
  // what the tap throws. Joining first makes sure that the error is there to be expected.
  std::jthread([] {
    float output[64];
    Audio::GetMixdown().Render(output);
  }).join();
  ExpectError("no tape");
}

TEST("a pause holds the audio clock also without a device") {
  Audio::SetIsPaused(true);
  Step(10);
  Audio::SetIsPaused(false);
  Step(6);
  // The ten paused frames count for nothing; the six after them make 0.1 seconds.
  CHECK(Audio::GetTime() == Near{0.1});

  Clock::UseReal();
  Step();
  const double pausedAt = Audio::GetTime();
  Audio::SetIsPaused(true);
  std::this_thread::sleep_for(std::chrono::milliseconds(500));
  Audio::SetIsPaused(false);
  Step();
  // Half a second passed during the pause. Less than half of it may show up in the audio time,
  // which leaves room for a slow machine.
  CHECK(Audio::GetTime() - pausedAt < 0.25);
}

}  // namespace
}  // namespace Engine
