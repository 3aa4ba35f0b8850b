#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Engine {

// Vectors start as zero, quaternions and matrices as the identity. x runs right, y up, z into the screen.
using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Vector2Int = glm::ivec2;
using Quaternion = glm::quat;  // constructed in the order w, x, y, z
using Matrix4 = glm::mat4;     // indexed [column][row]

}  // namespace Engine
