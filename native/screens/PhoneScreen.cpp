/*
 * Makes screens from templates so that they outlast a change of scene, and gives a press of the
 * back key to the last screen found.
 */
#include "native/screens/PhoneScreen.h"

#include "engine/assets/Assets.h"
#include "engine/core/Frame.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"

namespace Native {

Ref<SceneObject> PhoneScreen::Instantiate(std::string_view templatePath) {
  Ref<SceneObject> root = Engine::Instantiate(Assets::Load<Template>(templatePath));
  root->KeepAcrossScenes();
  return root;
}

void PhoneScreen::TakeBackKey() {
  if (!Input::KeyWentDown(Key::Back)) return;
  const List<Ref<PhoneScreen>> screens = Scene::FindComponents<PhoneScreen>();
  // TakeKey comes second, so with no screen open the key is left for the game.
  if (!screens.IsEmpty() && Input::TakeKey(Key::Back)) screens.Last()->BackPressed();
}

FRAME_STEP(PointerEvents, &PhoneScreen::TakeBackKey)
REGISTER(PhoneScreen)

}  // namespace Native
