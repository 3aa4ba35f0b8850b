/*
 * Runs the engine on the showroom's own content and lobby scene, with the audio manager set up
 * before the first scene.
 */
#include "engine/core/Frame.h"
#include "engine/device/Application.h"
#include "engine/device/Paths.h"
#include "engine/run/Program.h"
#include "engine/run/RunOptions.h"
#include "game/media/audio/AudioManager.h"

using Corvane::World::AudioManager;

// The stage and the sound pads play the game's sounds.
BEFORE_FIRST_SCENE([] { AudioManager::Init(/*handles=*/512); })
FRAME_STEP(Tasks, &AudioManager::Update)

int main(int count, char** arguments) {
  // The content is a sibling of the default shipped folder, the saved data a folder inside the
  // default one.
  Engine::Paths::SetShipped(Engine::Paths::GetShipped().parent_path() / "showroom-content");
  Engine::Paths::SetPersistent(Engine::Paths::GetPersistent() / "showroom");
  Engine::RunOptions& defaults = Engine::RunOptions::Get();
  defaults.Screen.Title = "showroom";
  defaults.Scene = "showroom/lobby";
  return Engine::Program::Run({arguments, arguments + count});
}
