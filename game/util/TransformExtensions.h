#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Corvane::World::TransformExtensions {

/// What is mirrored is turned half round about its up axis.
inline void ResetLocalRotation(Ref<Transform> transform, bool isMirrored) {
  transform->SetLocalRotation(isMirrored ? Quaternion(0, 0, 1, 0) : Quaternion(1, 0, 0, 0));
}

inline void ResetLocalScale(Ref<Transform> transform) { transform->SetLocalScale(Vector3(1)); }

}  // namespace Corvane::World::TransformExtensions
