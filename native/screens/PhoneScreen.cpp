#include "native/screens/PhoneScreen.h"

#include "engine/assets/Assets.h"
#include "engine/scene/Template.h"

namespace Native {

Ref<SceneObject> PhoneScreen::Instantiate(std::string_view templatePath) {
  Ref<SceneObject> root = Engine::Instantiate(Assets::Load<Template>(templatePath));
  root->KeepAcrossScenes();
  return root;
}

REGISTER(PhoneScreen)

}  // namespace Native
