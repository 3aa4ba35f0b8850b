#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// A point by which its prop can rest on a surface: its foot, its handle.
class SurfaceAttachPointComponent : public PropTag {
 public:
  /// From the prop's origin, at the prop's default scale.
  Vector3 GetAttachPivotLocalPosition() const;

  FIELDS(PropTag)
};

}  // namespace Corvane::World
