#pragma once

#include "engine/core/Ref.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Camera;
}

namespace Corvane::World::MiscUtils {

// In world units.
Vector2 GetWorldFrustumSize(Ref<Camera> camera);
Vector2 GetSafeAreaSize(Ref<Camera> camera);
/// The margin left of the safe area less that on its right.
float GetSafeAreaHorizontalOffset(Ref<Camera> camera);

/// From the screen's right edge to the safe area's, in pixels: zero or negative.
float SafeAreaXOffset();

bool RandomBool(float trueChancePercentNumber);

}  // namespace Corvane::World::MiscUtils
