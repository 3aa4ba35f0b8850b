/*
 * Opens its scene a quarter of a second after it is asked to, by a call or by the back key.
 */
#include "samples/components/SceneDoor.h"

#include "engine/input/Input.h"
#include "engine/run/SceneLoader.h"

namespace Corvane::Showroom {

void SceneDoor::Open() { StopWith(this, OpenSoon()); }

void SceneDoor::Created() {
  if (!SceneLoader::Has(_scene)) GetOwner()->SetActive(false);
}

void SceneDoor::Update() {
  if (_answersBackKey && Input::KeyWentDown(Key::Back)) Open();
}

Task<> SceneDoor::OpenSoon() {
  // Real time, so that a paused game doesn't hold the door.
  co_await DelayRealTime(0.25);
  SceneLoader::Open(_scene);
}

REGISTER(SceneDoor, &SceneDoor::Open)

}  // namespace Corvane::Showroom
