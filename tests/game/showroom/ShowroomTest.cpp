/*
 * Walks through the door of the lobby into each showroom scene and back, with taps alone. The
 * scenes are taken from the content folder, so a new one without a door in the lobby fails.
 */
#include <filesystem>

#include "engine/core/Format.h"
#include "engine/run/SceneLoader.h"
#include "engine/run/Script.h"
#include "engine/scene/Scene.h"
#include "game/showroom/SceneDoor.h"
#include "tests/support/Test.h"

using namespace Engine;
using namespace Corvane::Showroom;
using namespace Testing;

namespace {

void PlayLines(std::string_view text) { Script("lines", text).Play(); }

void EnterShowroomScene(const std::string& name) {
  SceneLoader::Open("showroom/" + name);
  Step();
}

}  // namespace

TEST("A finger reaches every scene of the showroom from the lobby, and comes back") {
  EnterShowroomScene("lobby");
  for (const auto& file : std::filesystem::directory_iterator("content/showroom")) {
    const std::string name = file.path().stem();
    // Skips folders, the lobby itself and the import file, which needs no door.
    if (!file.is_regular_file() || name == "lobby" || name == "import") continue;

    Ref<SceneDoor> wayIn;
    for (const Ref<SceneDoor>& door : Scene::FindComponents<SceneDoor>()) {
      if (door->GetScene() == "showroom/" + name) wayIn = door;
    }
    REQUIRE_MESSAGE(wayIn, "The lobby has no door to " << name);
    PlayLines(Format("tap {0}\nuntil no object Lobby 1\nwait 0.1", wayIn->GetName()));
    // Leaves by the first door found, and waits for the lobby, where the next round looks for its
    // door.
    PlayLines(Format("tap {0}\nuntil object Lobby 1", Scene::FindComponent<SceneDoor>()->GetOwner()->GetPath()));
  }
}
