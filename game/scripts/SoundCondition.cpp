#include "engine/run/ScriptCommand.h"
#include "game/media/audio/AudioEventManager.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {
namespace {

/// For scripts: `expect sound sounds/pop` holds while an instance of that event plays or fades out.
ScriptFinding AskSound(ScriptWords& words) {
  const std::string wanted = words.Take("the name of an audio event");
  if (!AudioManager::IsInitialized()) return {false, "no audio manager"};

  bool isPlaying = false;
  std::string names;
  for (const Ref<AudioEvent>& instance : AudioManager::GetAudioEventManager()->GetActiveAudioEvents()) {
    if (!instance->GetEventData()) continue;
    const std::string& name = instance->GetEventData()->GetName();
    isPlaying = isPlaying || name == wanted;
    names += (names.empty() ? "the sounds " : ", ") + name;
  }
  return {isPlaying, names.empty() ? "no sound" : names};
}

const ScriptCondition soundCondition("sound", &AskSound);

}  // namespace
}  // namespace Corvane::World
