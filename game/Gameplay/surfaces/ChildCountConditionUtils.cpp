#include "game/Gameplay/surfaces/ChildCountConditionUtils.h"

#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

bool ChildCountConditionUtils::Evaluate(Ref<PropParent> surface, int targetChildCount, Mode mode) {
  const int count = surface->GetChildren().Count();
  switch (mode) {
    case Mode::NoChildren:
      return count == 0;
    case Mode::HasChildren:
      return count > 0;
    case Mode::Equals:
      return count == targetChildCount;
    case Mode::LessThan:
      return count < targetChildCount;
    case Mode::GreaterThan:
      return count > targetChildCount;
  }
  return false;
}

bool ChildCountConditionUtils::Evaluate(const ReadOnlyList<Ref<PropParent>>& surfaces, int targetChildCount,
                                        Mode mode) {
  for (Ref<PropParent> surface : surfaces) {
    if (!Evaluate(surface, targetChildCount, mode)) return false;
  }
  return true;
}

}  // namespace Corvane::World
