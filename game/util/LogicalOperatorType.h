#pragma once

#include "engine/core/Enum.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

ENUM(LogicalOperatorType, And, Or);

/// Asks the members in order until one decides. An empty list passes for both operators.
template <class Member, class Test>
bool EvaluateInOrder(const List<Member>& members, LogicalOperatorType type, Test passes) {
  if (members.IsEmpty()) return true;
  if (type != LogicalOperatorType::And && type != LogicalOperatorType::Or) throw NotImplementedError();

  const bool deciding = type == LogicalOperatorType::Or;
  for (const Member& member : members) {
    if (passes(member) == deciding) return deciding;
  }
  return !deciding;
}

/// Asks the members from the last to the first until one decides. An empty `Or` fails.
template <class Member, class Test>
bool EvaluateBackwards(const List<Member>& members, LogicalOperatorType type, Test passes) {
  if (type != LogicalOperatorType::And && type != LogicalOperatorType::Or)
    throw OutOfRangeError("_logicalOperatorType");

  const bool deciding = type == LogicalOperatorType::Or;
  for (const Member member : members.Backwards()) {
    if (passes(member) == deciding) return deciding;
  }
  return !deciding;
}

}  // namespace Corvane::World
