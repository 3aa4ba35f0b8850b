#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class PropParent;

/// Tests how many props rest on a surface.
class ChildCountConditionUtils {
 public:
  MEMBER_ENUM(Mode, NoChildren, HasChildren, Equals, LessThan, GreaterThan);

  static bool Evaluate(Ref<PropParent> surface, int targetChildCount, Mode mode);
  /// Each of them must pass.
  static bool Evaluate(const ReadOnlyList<Ref<PropParent>>& surfaces, int targetChildCount, Mode mode);
};

}  // namespace Corvane::World
