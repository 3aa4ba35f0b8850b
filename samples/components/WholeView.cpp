#include <algorithm>

#include "engine/graphics/Camera.h"
#include "game/util/Namespaces.h"

namespace Corvane::Showroom {

/// Widens its camera's view so that the whole stage is seen in a window of any shape.
class WholeView : public Component {
 protected:
  void Update() override {
    const Ref<Camera> camera = RequireComponent<Camera>();
    camera->SetOrthographicSize(std::max(_size.y, _size.x / camera->GetAspect()) / 2);
  }

 private:
  Vector2 _size{17.06f, 9.6f};  // units

  FIELDS(Component, _size)
};

REGISTER(WholeView)

}  // namespace Corvane::Showroom
