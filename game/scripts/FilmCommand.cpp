// For scripts: `film out.mp4` films what the lowest camera shows, which is a place without its buttons, until `cut`.

#include "engine/audio/AudioListener.h"
#include "engine/graphics/Camera.h"
#include "engine/run/RunOptions.h"
#include "engine/run/ScriptCommand.h"
#include "engine/scene/Scene.h"
#include "game/media/recording/ScreenRecorder.h"

namespace Corvane::World {
namespace {

const ScriptCommand filmCommand("film", [](ScriptWords& words) {
  const std::filesystem::path file = RunOptions::Get().OutputFolder / words.Take("a file's name");
  SceneObject::Create("FilmCamera")
      ->AddComponent<ScreenRecorder>()
      ->StartRecording(file, Camera::GetMain(), AudioListener::GetHeard());
});

const ScriptCommand cutCommand("cut", [](ScriptWords&) {
  const Ref<SceneObject> camera = Scene::Find("FilmCamera");
  if (!camera || !camera->GetComponent<ScreenRecorder>()->StopRecording()) throw ScriptError("found no film");
  Destroy(camera);
});

}  // namespace
}  // namespace Corvane::World
