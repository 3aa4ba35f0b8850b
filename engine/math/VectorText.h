#pragma once

#include <string>

#include "engine/math/Vector.h"

namespace Engine {

// For messages: "(1.00, 2.50)". A rotation is its x, y, z and w.
std::string Describe(Vector2 vector);
std::string Describe(Vector3 vector);
std::string Describe(Quaternion rotation);

}  // namespace Engine
