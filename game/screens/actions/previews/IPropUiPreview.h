#pragma once

#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Base of the pictures of a prop that the interface can put anywhere. Its object has a rectangle.
class IPropUiPreview : public Component {
 public:
  virtual void SetupForPreview(Ref<Transform> parent, Vector3 localScale, Vector3 anchoredPosition);

 protected:
  IPropUiPreview() = default;

  FIELDS(Component)
};

}  // namespace Corvane::World
