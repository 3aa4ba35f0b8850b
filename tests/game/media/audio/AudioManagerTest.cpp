/*
 * Plays steady sounds through AudioManager and judges the outcome by the level heard after some
 * frames. Levels add up, so a sum such as 0.07 tells which sounds are alive. A ticker on the stage
 * drives the manager's update, so time passes only while the stage runs. Small pools and limits of
 * one or two make a place that is not given back show up as a later sound being refused.
 */
#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/scene/Transform.h"
#include "game/media/audio/AudioMixerExtensionInternal.h"
#include "tests/game/media/audio/AudioStage.h"

namespace Corvane::World {
namespace {

using Testing::Near;

TEST("in a full pool the oldest of the least important sounds gives way, and only to a more important one") {
  AudioStage stage(3);
  auto play = [&](float level, EPriority priority) {
    Ref<AudioEventData> data = stage.Define({level});
    data->Priority = priority;
    AudioManager::PlayOneShot(data);
    return stage.Run();
  };
  play(0.01f, EPriority::Normal);
  play(0.02f, EPriority::Low);
  // The levels double, so a sum can be made in one way only: 0.01 + 0.02 + 0.04 fills the three
  // places.
  CHECK(play(0.04f, EPriority::Low) == Near{0.07});
  // Equal importance is not enough to push out a Low sound; 0.5 would stand out at once if it were
  // let in.
  CHECK(play(0.5f, EPriority::Low) == Near{0.07});
  // Priority decides before age: 0.02 leaves as the older of the two Low sounds, although the
  // Normal 0.01 is older still.
  CHECK(play(0.08f, EPriority::High) == Near{0.01 + 0.04 + 0.08});
  CHECK(play(0.16f, EPriority::Normal) == Near{0.01 + 0.08 + 0.16});
  CHECK(play(0.5f, EPriority::Normal) == Near{0.01 + 0.08 + 0.16});
  // No Low sound is left, so the two Normal ones, 0.01 and 0.16, are the least important, and the
  // older makes room.
  CHECK(play(0.32f, EPriority::High) == Near{0.08 + 0.16 + 0.32});
}

TEST("at an event's limit the new sound is refused, or takes the place of the oldest or the newest") {
  // The clips come in sequence and two may sound at once. Refusing the third leaves 0.01 + 0.02,
  // stealing the oldest leaves 0.02 + 0.04, and stealing the newest leaves 0.01 + 0.04.
  const std::pair<StealInstance, double> cases[] = {
      {StealInstance::Dont, 0.03}, {StealInstance::StealOldest, 0.06}, {StealInstance::StealNewest, 0.05}};
  AudioStage stage;
  for (auto [rule, expected] : cases) {
    Ref<AudioEventData> data = stage.Define({0.01f, 0.02f, 0.04f});
    data->PlayMode = EPlayMode::SequentialGlobal;
    data->InstanceLimit = 2;
    data->StealInstance = rule;
    for (int i = 0; i < 3; ++i) AudioManager::PlayOneShot(data);
    CHECK(stage.Run() == Near{expected});
    // The cases share one stage, so sounds left over would add to the next sum.
    AudioManager::StopAll();
  }
}

TEST("an overlap limit and a group's cap refuse sounds until there is room again") {
  AudioStage stage;
  Ref<AudioEventData> first = stage.Define({0.1f}, 1);
  Ref<AudioEventData> second = stage.Define({0.01f}, 1);
  first->InstanceLimit = 5;
  first->OverlappingLimitRelativeLength = 0.5f;
  first->Group = second->Group = MakeAsset<AudioGroupData>();
  first->Group->maxInstances = 2;
  auto play = [&](Ref<AudioEventData> data) {
    AudioManager::PlayOneShot(data);
    return stage.Run(0.3);
  };
  CHECK(play(first) == Near{0.1});
  // Asked for at 0.3 s, before half of the one-second clip has passed, so it is refused. The next
  // request, at 0.6 s, is let in.
  CHECK(play(first) == Near{0.1});
  CHECK(play(first) == Near{0.2});
  // At 0.9 s both of the group's places are taken, so `second` is refused; the first sound then
  // ends at 1 s, leaving 0.1. That frees the place which the next request gets.
  CHECK(play(second) == Near{0.1});
  CHECK(play(second) == Near{0.11});
}

TEST("one faulty sound silences no other, and is reported once") {
  AudioStage stage(4);
  Ref<AudioEventData> rising = stage.Define({0.4f});
  // A fade of one second makes the healthy sound reach half its level, 0.2, after 0.5 s, so the
  // checks also prove that its fade went on.
  rising->FadeInOut.FadeInTime = {1, 1};

  SUBCASE("its pitch becomes 0") {
    stage.Start(stage.Define({0.1f}))->SetPitch(0);
    stage.Start(rising);
    CHECK(stage.Run(0.5) == Near{0.2});
    Testing::ExpectError("Unable to play audio with pitch set to 0! SourceMain: AudioEvent, SourceAux: AudioEvent");
  }
  SUBCASE("it has no pitch from the start") {
    Ref<AudioEventData> faulty = stage.Define({0.1f});
    faulty->Pitch = {0, 0};
    CHECK_THROWS_AS(AudioManager::PlayOneShot(faulty), InvalidOperationError);
    stage.Start(rising);
    CHECK(stage.Run(0.5) == Near{0.2});
  }
  SUBCASE("its cycle comes to a missing clip") {
    // The good clip lasts 0.4 s, so the turn of the missing one comes within the 0.5 s that are
    // run.
    Ref<AudioEventData> faulty = stage.Define({0.1f, 0.1f}, 0.4);
    faulty->LoopMode = ELoopMode::LoopCycle;
    faulty->AudioDefinitions[1].ClipReference = nullptr;
    stage.Start(faulty);
    stage.Start(rising);
    CHECK(stage.Run(0.5) == Near{0.2});
    Testing::ExpectError("targetSource.clip == null, Name: AudioEvent, PlayModeIndex: 1");
  }
  SUBCASE("it has no clips") {
    AudioManager::PlayOneShot(stage.Define({}));
    stage.Start(rising);
    CHECK(stage.Run(0.5) == Near{0.2});
  }

  // The faulty one has given its place back.
  for (int i = 0; i < 3; ++i) AudioManager::PlayOneShot(stage.Define({0.01f}));
  // Three sounds of 0.01 and the rising one, now at its full 0.4, need all four places. One place
  // still held by the faulty sound would give 0.42.
  CHECK(stage.Run(1) == Near{0.43});
}

TEST("a sound whose object or definition is gone ends quietly and counts no more") {
  AudioStage stage(1);
  Ref<AudioEventData> first = stage.Define({0.1f});
  Ref<AudioEventData> second = stage.Define({0.2f});
  first->InstanceLimit = 1;
  first->Group = second->Group = MakeAsset<AudioGroupData>();
  first->Group->maxInstances = 1;

  DestroyNow(stage.Start(first)->GetOwner());
  CHECK(stage.Run() == 0);
  AudioManager::PlayOneShot(first);
  CHECK(stage.Run() == Near{0.1});

  // The definition goes while its sound plays. `second` shares the group, so its cap of one would
  // refuse it if the lost sound were still counted.
  first->Unload();
  CHECK(stage.Run() == 0);
  AudioManager::PlayOneShot(second);
  CHECK(stage.Run() == Near{0.2});
}

TEST("stopping all spares the excluded events") {
  AudioStage stage;
  Ref<AudioEventData> spared = stage.Define({0.1f});
  for (Ref<AudioEventData> data : {stage.Define({0.2f}), spared, stage.Define({0.4f})}) AudioManager::PlayOneShot(data);
  AudioManager::StopAll({spared});
  CHECK(stage.Run() == Near{0.1});
}

TEST("a handle restarts its sound, and lets go of an instance that has returned to the pool") {
  AudioStage stage(1);
  Ref<AudioEventData> data = stage.Define({0.2f}, 0.5);
  data->InstanceLimit = 1;
  Shared<AudioObject> handle = AudioManager::AcquireInstance(data);
  handle->SetVolume(1.5f);
  handle->Play();
  // The clip is heard at its own 0.2, not at 0.3: a volume of 1.5 does not amplify it.
  CHECK(stage.Run(0.4) == Near{0.2});
  handle->Play();
  handle->SetVolume(0.5f);
  // Without a restart the half-second clip would have ended by now, 0.8 s after the first Play.
  CHECK(stage.Run(0.4) == Near{0.1});
  CHECK(handle->IsPlaying());

  stage.Run(0.2);
  // The handle's sound has ended, and the only place in the pool now belongs to this one. The
  // calls on the old handle below must not reach it.
  AudioManager::PlayOneShot(stage.Define({0.3f}));
  CHECK(!handle->IsPlaying());
  handle->Pause();
  handle->SetVolume(0);
  handle->StopImmediately();
  AudioManager::ReleaseInstance(handle);
  CHECK(stage.Run() == Near{0.3});
}

TEST("a mixer parameter blends on a straight line, and a new blend takes over from where it is") {
  AudioStage stage;
  const AudioMixerGroupKey key{Assets::Load<AudioMixer>("sounds/mixer/mixer"), "RadioGroupVolume"};
  auto decibelsAfter = [&](double seconds) {
    stage.Run(seconds);
    return key.Mixer->GetFloat(key.Name).value();
  };
  key.Mixer->SetFloat(key.Name, 0);

  AudioMixerExtensionInternal::Blend(key, -40, 2);
  CHECK(decibelsAfter(0.5) == Near{-10});
  AudioMixerExtensionInternal::Blend(key, -2, 0.5f);
  // The second blend starts at -10, not at 0 or -40; half of the way to -2 is -6.
  CHECK(decibelsAfter(0.25) == Near{-6});
  CHECK(decibelsAfter(1) == -2);

  key.Mixer->SetFloat(key.Name, -3);
  // A finished blend must stop writing, or it would put -2 back over the value set by hand.
  CHECK(decibelsAfter(0.1) == -3);
}

TEST("a leak, a second release and a use after release name the culprit") {
  AudioStage stage(2);
  Ref<AudioEventData> data = stage.Define({0.2f});
  Shared<AudioObject> handle = AudioManager::AcquireInstance(data, {"Wake", "Lamp.cpp", 7});
  AudioManager::AcquireInstance(data, {"Open", "Door.cpp", 9});
  CHECK_THROWS_WITH(AudioManager::AcquireInstance(data),
                    "Unable to acquire new audio object. Pool too small or a memory leak: "
                    "test Lamp.cpp:7 - Wake\ntest Door.cpp:9 - Open");

  handle->Play();
  handle->SetAttachTransform(stage.GetListener()->GetTransform());
  AudioManager::ReleaseInstance(handle, {"Sleep", "Lamp.cpp", 8});
  CHECK(stage.Run() == 0);
  CHECK_THROWS_WITH(AudioManager::ReleaseInstance(handle),
                    "Given AudioObject was already released at: $Lamp.cpp:8 - Sleep");
  CHECK_THROWS_WITH(handle->Play(), "AudioObject is no longer valid. It was released at: Lamp.cpp:8 - Sleep");
  // Only the instance from Door.cpp is still out; the refused second release must not lower the
  // count again.
  CHECK(AudioManager::GetNumberOfAcquiredInstances() == 1);

  // The next check expects this call on the line directly above it, so nothing, not even a
  // comment, may come between the two. With the other instance still out, this reuses the one
  // released above, which must come back without its attached transform.
  handle = AudioManager::AcquireInstance(data);
  CHECK(handle->GetAcquiredAt()->LineNumber == __LINE__ - 1);
  CHECK(!handle->GetAttachTransform());
}

}  // namespace
}  // namespace Corvane::World
