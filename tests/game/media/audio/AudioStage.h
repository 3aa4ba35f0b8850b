#pragma once

#include "engine/scene/Transform.h"
#include "game/media/audio/AudioEventManager.h"
#include "game/media/audio/AudioManager.h"
#include "tests/support/Ears.h"
#include "tests/support/Test.h"

namespace Corvane::World {

/// The audio manager, started and heard.
struct AudioStage : Testing::Ears {
  struct Ticker : Component {
    void Update() override { AudioManager::Update(); }
  };

  explicit AudioStage(int poolSize = 8) {
    AudioManager::Init(poolSize);
    GetListener()->GetOwner()->AddComponent<Ticker>();
  }

  /// An event of steady clips, one for each level.
  static Ref<AudioEventData> Define(std::vector<float> levels, double seconds = 10) {
    Ref<AudioEventData> data = MakeAsset<AudioEventData>();
    data->SetIdentity({}, "test");
    for (float level : levels) {
      data->AudioDefinitions.Add({});
      data->AudioDefinitions.Last().ClipReference = Testing::MakeSteadyClip(level, seconds);
    }
    return data;
  }

  static Ref<AudioEvent> Start(Ref<AudioEventData> data, const AudioPlayOptions& options = {}) {
    Ref<AudioEvent> instance =
        AudioManager::GetAudioEventManager()->CreateAudioEvent(data, nullptr, EAudioEventAttributes::AutoDelete);
    instance->PlayFullArg(options);
    return instance;
  }

  /// Runs frames for so long, and answers the level that is heard at the end.
  float Run(double seconds = 1.0 / 60) {
    Testing::Step(std::lround(seconds * 60));
    return Now();
  }
};

}  // namespace Corvane::World
