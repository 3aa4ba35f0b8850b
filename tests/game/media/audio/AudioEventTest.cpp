/*
 * Plays sounds against simulated time and reads the output level at chosen moments. Nearly all
 * clips hold a constant level, so a single sample tells which clip sounds, how far it has faded
 * and whether two overlap. A test sets up the event's data, starts an instance and lets the stage
 * run between its calls; samples already put out can still be read by their time.
 */
#include <algorithm>

#include "engine/scene/Transform.h"
#include "tests/game/media/audio/AudioStage.h"

namespace Corvane::World {
namespace {

using Testing::Near;

Ref<AudioEventData> DefineFading(float level, float fadeIn, float fadeOut) {
  Ref<AudioEventData> data = AudioStage::Define({level});
  data->FadeInOut.FadeInTime = {fadeIn, fadeIn};
  data->FadeInOut.FadeOutTime = {fadeOut, fadeOut};
  return data;
}

TEST("the clips of a cycle join to the sample, at any pitch") {
  for (float pitch : {1.0f, 2.0f, 0.5f}) {
    CAPTURE(pitch);
    AudioStage stage;
    Ref<AudioEventData> data = stage.Define({0.2f, 0.3f}, 0.31);  // they end between two frames
    data->LoopMode = ELoopMode::LoopCycle;
    data->Pitch = {pitch, pitch};
    Ref<AudioEvent> instance = stage.Start(data);
    const double length = 0.31 / pitch;
    stage.Run(4.5 * length);

    for (int clip = 0; clip < 4; ++clip) CHECK(stage.At((clip + 0.5) * length) == Near{clip % 2 ? 0.3 : 0.2});
    // A gap at a joint would pull the lowest sample below 0.2, and two clips sounding together
    // would lift the highest towards 0.5, so the two limits catch a joint that is off either way.
    const auto [lowest, highest] = std::ranges::minmax(stage.Between(0, 4.2 * length));
    CHECK(lowest >= (pitch < 1 ? 0.099f : 0.199f));  // slowed down, a clip's last sample is halfway to silence
    CHECK(highest <= 0.301f);
    instance->Stop(true);
    stage.Run();
  }
}

TEST("the clips of a cycle overlap by their leads, and each fades over its own") {
  AudioStage stage;
  Ref<AudioEventData> data = stage.Define({0.2f, 0.4f}, 3);
  data->LoopMode = ELoopMode::LoopCycle;
  data->AudioDefinitions[0].LeadOutLength = 0.5f;
  // The second clip starts at 3 - 0.5 - 0.5 = 2 s: the first gives up its lead-out and the second
  // comes early by its lead-in.
  data->AudioDefinitions[1].LeadInLength = 0.5f;
  data->AudioDefinitions[1].Volume = 0.1f;  // the first clip's record rules the whole cycle
  stage.Start(data);
  stage.Run(6);

  CHECK(stage.At(1.99) == Near{0.2});
  // A quarter of the way into the 0.5 s fade, the smooth curve 3t^2 - 2t^3 gives 0.156 for the
  // second clip and leaves 0.844 for the first.
  CHECK(stage.At(2.125) == Near{0.2 * 0.844 + 0.4 * 0.156, 0.01});
  CHECK(stage.At(2.25) == Near{0.3, 0.015});
  CHECK(stage.At(2.6) == Near{0.4});
  CHECK(stage.At(4.45) == Near{0.4});
  CHECK(stage.At(4.75) == Near{0.2 + 0.4 * 0.5, 0.03});  // the second began at 2 s; the first has no lead-in
  CHECK(stage.At(5.1) == Near{0.2});
  CHECK(std::ranges::min(stage.Between(0, 6)) >= 0.199f);
}

TEST("a paused sound is silent and goes on where it was, also across the joint of a cycle") {
  for (ELoopMode mode : {ELoopMode::OneShot, ELoopMode::LoopCycle}) {
    AudioStage stage;
    Ref<AudioEventData> data = stage.Define({0.2f, 0.3f}, 1);
    data->LoopMode = mode;
    Ref<AudioEvent> instance = stage.Start(data);
    stage.Run(0.8);
    // The second clip of the cycle is already scheduled for 1 s here, so the pause has to move it
    // by its own full second, to 2 s.
    instance->Pause(true);
    CHECK(stage.Run(1) == 0);
    instance->Pause(false);
    stage.Run(0.5);

    CHECK(stage.At(1.999) == Near{0.2});
    CHECK(stage.At(2.001) == Near{mode == ELoopMode::OneShot ? 0 : 0.3});
  }
}

TEST("a sound fades in and out, turns back when played again, and has one intro and one outro") {
  AudioStage stage;
  Ref<AudioEventData> data = DefineFading(0.4f, 1, 1);
  data->Intro = stage.Define({0.01f}, 0.2);
  data->Outro = stage.Define({0.02f}, 0.2);
  Ref<AudioEvent> instance = stage.Start(data);
  CHECK(stage.Run() == Near{0.01});
  CHECK(stage.Run(0.5 - 1.0 / 60) == Near{0.2});
  CHECK(stage.Run(1) == Near{0.4});

  instance->Stop(false);
  // Stopping twice must not start a second outro: one gives 0.4 + 0.02 = 0.42, two would give
  // 0.44.
  instance->Stop(false);
  CHECK(stage.Run() == Near{0.42});
  CHECK(stage.Run(0.5 - 1.0 / 60) == Near{0.2});
  CHECK(instance->IsStopping());

  instance->Play();
  // The fade turns round at 0.2 and needs 0.5 s for the rest. Begun anew from silence, it would
  // have reached just 0.24 by now.
  CHECK(stage.Run(0.6) == Near{0.4});
  CHECK(!instance->IsStopping());

  instance->Stop(false);
  CHECK(stage.Run(1.1) == 0);
  CHECK(data->GetInstanceCounter() == 0);
}

TEST("a delayed sound starts on time at its start point, and fades in from there") {
  AudioStage stage;
  Ref<AudioEventData> sudden = stage.Define({0});
  sudden->AudioDefinitions[0].ClipReference = Testing::MakeRisingClip(1);
  // The clip's delay adds to that of the start: 0.105 + 0.1 = 0.205 s, which lies between two
  // frames. From the start point at 0.8 s, a clip of one second has 0.2 s left, so it ends at
  // 0.405 s.
  sudden->AudioDefinitions[0].Delay = 0.105f;
  sudden->AudioDefinitions[0].StartPoints = {0.8f};
  sudden->Volume = {0.5f, 0.5f};
  stage.Start(sudden, {.Delay = 0.1f});
  stage.Start(DefineFading(0.4f, 1, 0), {.Delay = 1});
  stage.Start(DefineFading(0.1f, 1, 1), {.Delay = 0.5f})->Stop(false);
  stage.Run(2.5);

  CHECK(stage.At(0.2049) == 0);
  CHECK(stage.At(0.2051) == Near{0.2});
  CHECK(std::ranges::max(stage.Between(0.41, 1)) == 0);
  CHECK(stage.At(1.5) == Near{0.2, 0.015});
  CHECK(stage.Now() == Near{0.4});
}

TEST("a delayed stop fades towards its time, unless the sound is played again") {
  AudioStage stage;
  Ref<AudioEvent> instance = stage.Start(DefineFading(0.4f, 0, 0.5f));
  instance->StopDelayed(1, false);
  // A fade-out of 0.5 s has to end at the time of the stop, so it began at 0.5 s and is half done
  // when Play turns it back.
  stage.Run(0.75);
  instance->Play();
  CHECK(stage.Run(1) == Near{0.4});

  instance->StopDelayed(2, false);
  CHECK(stage.Run(1.5) == Near{0.4});
  CHECK(stage.Run(0.25) == Near{0.2, 0.025});
  CHECK(stage.Run(0.3) == 0);
  CHECK(!instance->IsPlaying());
}

TEST("a cycle ends at a delayed stop, and goes on without a gap when the stop is called off") {
  // The second clip is scheduled at 0.5 s and begins at 1 s.
  const struct {
    double AskedAt;
    float StopAt;
    bool IsCalledOff;
  } cases[] = {{0.2, 0.9f, false}, {0.2, 1.305f, false}, {0.6, 1.305f, false},
               {0.2, 0.9f, true},  {0.6, 0.9f, true},    {0.6, 1.305f, true}};
  // The cases vary two things: whether the stop is asked for before or after the second clip is
  // scheduled, and whether it falls before or after that clip begins. Asked at 0.6 s to stop at
  // 0.9 s, the scheduled clip must not sound, yet it has to come on time once Play calls the stop
  // off at 0.8 s.
  for (const auto& [askedAt, stopAt, isCalledOff] : cases) {
    AudioStage stage;
    Ref<AudioEventData> data = stage.Define({0.2f, 0.3f}, 1);
    data->LoopMode = ELoopMode::LoopCycle;
    Ref<AudioEvent> instance = stage.Start(data);
    stage.Run(askedAt);
    instance->StopDelayed(stopAt - askedAt, true);
    stage.Run(0.8 - askedAt);
    if (isCalledOff) instance->Play();
    stage.Run(1.7);

    CHECK(std::ranges::min(stage.Between(0, isCalledOff ? 2.4 : stopAt - 0.001)) >= 0.199f);
    CHECK(instance->IsPlaying() == isCalledOff);
    if (isCalledOff) {
      CHECK(stage.At(1.5) == Near{0.3});
    } else {
      CHECK(std::ranges::max(stage.Between(stopAt + 0.001, 2.4)) == 0);
    }
    instance->Stop(true);
    stage.Run();
  }
}

TEST("a delayed stop takes nothing from a delayed fade-in, and one before the start ends the sound") {
  AudioStage stage;
  // Both delays count from the call: the sound fades in from 0.5 to 1 s and out from 1.5 to 2 s.
  stage.Start(DefineFading(0.4f, 0.5f, 0.5f), {.Delay = 0.5f})->StopDelayed(2, false);
  const Ref<AudioEvent> never = stage.Start(DefineFading(0.1f, 0, 0), {.Delay = 1});
  never->StopDelayed(0.2f, true);
  CHECK(stage.Run(0.4) == 0);
  CHECK(!never->IsPlaying());
  CHECK(stage.Run(0.85) == Near{0.4});
  CHECK(stage.Run(0.5) == Near{0.2, 0.025});
  CHECK(stage.Run(0.3) == 0);
}

TEST("a loop goes round, and plays again when its object is switched on again") {
  AudioStage stage;
  Ref<AudioEventData> data = stage.Define({0.4f}, 0.2);
  data->LoopMode = ELoopMode::LoopSingle;
  Ref<AudioEvent> instance = stage.Start(data);
  CHECK(stage.Run(0.5) == Near{0.4});
  instance->GetOwner()->SetActive(false);
  CHECK(stage.Run(0.1) == 0);
  instance->GetOwner()->SetActive(true);
  CHECK(stage.Run(0.5) == Near{0.4});
}

TEST("an outro sounds from where its sound was, also when the instance serves another") {
  AudioStage stage;
  Ref<AudioEventData> data = stage.Define({0.01f});
  data->Outro = stage.Define({0.4f});
  data->Outro->SourceData.spatialBlend = 1;
  data->Outro->SourceData.maxDistance = 10;
  Ref<SceneObject> car = SceneObject::Create("Car");
  car->GetTransform()->SetPosition({-5, 0, 0});
  AudioManager::PlayOneShot(data, car->GetTransform());
  // The car is gone before the stop, so the outro has to use the last known place: 5 away, with a
  // maximum of 10, gives half of 0.4.
  DestroyNow(car);
  AudioManager::GetAudioEventManager()->StopAll(nullptr);
  CHECK(stage.Run(0.2) == Near{0.2});
}

TEST("a placed sound follows its object") {
  AudioStage stage;
  Ref<AudioEventData> data = stage.Define({0.4f});
  data->SourceData.spatialBlend = 1;
  data->SourceData.maxDistance = 10;
  Ref<SceneObject> car = SceneObject::Create("Car");
  AudioManager::PlayOneShot(data, car->GetTransform());
  CHECK(stage.Run() == Near{0.4});

  car->GetTransform()->SetPosition({-5, 0, 0});
  CHECK(stage.Run() == Near{0.2});
  CHECK(stage.Now(1) == Near{0});

  DestroyNow(car);
  CHECK(stage.Run() == Near{0.2});
}

}  // namespace
}  // namespace Corvane::World
