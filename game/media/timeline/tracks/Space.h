#pragma once

#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Reads and writes transforms either in their parents' space or in the world's.
struct Space {
  Vector3 GetPosition(const Transform& of) const { return IsLocal ? of.GetLocalPosition() : of.GetPosition(); }
  void SetPosition(Transform& of, Vector3 to) const { IsLocal ? of.SetLocalPosition(to) : of.SetPosition(to); }
  Quaternion GetRotation(const Transform& of) const { return IsLocal ? of.GetLocalRotation() : of.GetRotation(); }
  void SetRotation(Transform& of, Quaternion to) const { IsLocal ? of.SetLocalRotation(to) : of.SetRotation(to); }

  bool IsLocal = true;
};

}  // namespace Corvane::World
