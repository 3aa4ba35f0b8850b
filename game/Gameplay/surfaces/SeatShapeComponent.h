#pragma once

#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// Decides where the legs of those on a seat go: they hang over the edge of a chair, vanish in something as deep as a
/// boat, and lie stretched out on something as long as a sledge.
ENUM(SeatShape, Chair, Deep, Long);

/// On a surface with the pose Seat, or on the holder around it. A seat without one is a chair.
class SeatShapeComponent : public Component {
 public:
  static SeatShape GetShape(Ref<PropParent> seat) {
    Ref<SeatShapeComponent> found = seat->GetComponent<SeatShapeComponent>();
    if (!found) found = seat->GetTransform()->GetParent()->GetComponent<SeatShapeComponent>();
    return found ? found->_shape : SeatShape::Chair;
  }

 private:
  SeatShape _shape = SeatShape::Chair;

  FIELDS(Component, _shape)
};

}  // namespace Corvane::World
