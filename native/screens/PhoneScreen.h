#pragma once

#include <string_view>

#include "engine/scene/Component.h"
#include "native/Value.h"

namespace Native {

/// The root of something that the phone shows over the game: ordinary UI objects with a camera of their own, which
/// outlast a change of scene. The newest one keeps the back key from the game.
class PhoneScreen : public Component {
 public:
  template <class T>
  static Ref<T> Open(std::string_view templatePath) {
    return Instantiate(templatePath)->RequireComponent<T>();
  }

  static void TakeBackKey();

 protected:
  virtual void BackPressed() {}

 private:
  static Ref<SceneObject> Instantiate(std::string_view templatePath);

  FIELDS(Component)
};

}  // namespace Native
