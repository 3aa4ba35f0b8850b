/*
 * Times whole frames while 60 looping noise voices sound, with or without a tap on the listener
 * and with or without animated timelines beside them. One function builds the scene, runs the
 * timed loop and takes the voices down again, and the captures at the end only vary its two
 * arguments. The audio pool is set up before instances are acquired from it, and the listener's
 * object exists before the voices are attached to its transform.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/AssetReader.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/media/audio/AudioObject.h"
#include "game/media/timeline/TimelineDirector.h"

namespace AudioBench {

using namespace Corvane;
using namespace Corvane::World;

/// A second of noise that loops at a pitch of its own.
Ref<AudioEventData> DefineNoise(int channels) {
  // One second for each channel: 44100 floats in mono, 88200 in stereo.
  std::vector<float> samples(44100 * channels);
  for (float& sample : samples) sample = Random::Range(-0.05f, 0.05f);

  Ref<AudioEventData> data = MakeAsset<AudioEventData>();
  data->AudioDefinitions.Add({});
  data->AudioDefinitions[0].ClipReference = AudioClip::Create(samples, channels, 44100);
  data->LoopMode = ELoopMode::LoopSingle;
  data->Pitch = {0.9f, 1.1f};
  return data;
}

/// A toy whose looping timeline moves, turns, scales, fades and switches it, and sends a signal.
constexpr const char* LivelyToy = R"({"is": "Template",
  "children": [{"name": "Body", "components": [{"is": "SpriteRenderer"}]}, {"name": "Glow"}],
  "components": [{"is": "TimelineDirector", "wrapMode": "Loop", "playOnAwake": true, "playOnAwakeDelay": [0, 1],
    "timelineBinder": {"timelineAsset": {
      "markers": [{"at": 0.5, "do": {"target": "#Body", "call": "SetFlipX", "with": true}}],
      "tracks": [
        {"is": "TransformTweenTrack", "target": "#Body", "clips": [
          {"for": 0.5, "position": {"to": [0, 1]}, "rotation": {"from": 0, "to": 30}, "scale": {"to": 1.2}},
          {"for": 0.5, "position": {"to": [0, 0]}, "scale": {"to": 1, "curve": "easeOut"}}]},
        {"is": "AnimationTrack", "target": "#Body", "clips": [{"curves": {"SpriteRenderer.color.a": "easeIn"}}]},
        {"is": "GameObjectActivationTrack", "target": "#Glow", "clips": [{"for": 0.5}]}]}}}]})";

// The template is read once and then instantiated, so that the copies share one parse. With a
// count of 0 it is still read, but nothing is made from it.
void PlayTimelines(int count) {
  struct : AssetLookUp {
    Object* FindAsset(std::string_view) override { return nullptr; }
  } nothing;
  Ref<Asset> toy;
  AssetReader(nothing).Read({.Fields = LivelyToy}, toy);
  KeepMadeAsset(toy);
  AssetReader::TellLoaded(toy);
  for (int i = 0; i < count; ++i) Instantiate(toy.As<Template>());
}

/// A whole frame with 60 of the pool's 512 instances sounding, a tenth of them in stereo. With a tap every sample is
/// mixed inside the frame, which a device does on its own thread.
void SixtyVoices(benchmark::State& state, bool isTapped, int timelines) {
  Clock::UseVirtual({});
  AudioManager::Init(512);
  Ref<SceneObject> ears = SceneObject::Create("Ears");
  if (isTapped) {
    ears->AddComponent<AudioListener>()->SetTap([](auto samples, int) { benchmark::DoNotOptimize(samples[0]); });
  }
  List<Shared<AudioObject>> voices;
  for (int i = 0; i < 60; ++i) {
    // `i % 10` is 0 for 0, 10, 20, 30, 40 and 50, which makes 6 of the 60 voices stereo. Each
    // voice gets noise of its own.
    const Shared<AudioObject> voice = AudioManager::AcquireInstance(DefineNoise(i % 10 ? 1 : 2));
    voice->SetAttachTransform(ears->GetTransform());
    voice->Play();
    voices.Add(voice);
  }
  PlayTimelines(timelines);

  // Only the body of this loop is timed; neither the set-up nor the counting and the release
  // count.
  for (auto _ : state) {
    AudioManager::Update();
    Frame::Run();
  }
  // Reports how many timelines play after the last frame. Fewer than were asked for means that the
  // measured time holds less work than the capture's name says.
  for (Ref<TimelineDirector> director : Scene::FindComponents<TimelineDirector>()) {
    state.counters["playing"] += director->GetPlayer()->GetState() == GraphPlaybackState::Playing;
  }
  // The library may call this function several times to settle on a number of iterations, so each
  // call gives back what it acquired.
  for (const Shared<AudioObject>& voice : voices) AudioManager::ReleaseInstance(voice);
  Frame::Reset();
}
// The two arguments are the tap and the number of timelines. The first two captures differ only in
// the tap, the first and the third only in the 200 timelines.
BENCHMARK_CAPTURE(SixtyVoices, Mixed, true, 0)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SixtyVoices, Unheard, false, 0)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SixtyVoices, MixedWith200Timelines, true, 200)->Unit(benchmark::kMillisecond);

}  // namespace AudioBench
