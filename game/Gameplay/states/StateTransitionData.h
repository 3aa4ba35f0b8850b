#pragma once

#include <string>
#include <variant>

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class PropParent;

ENUM(DragEventType, DragBegan, DragEnded);

/// A prop was lifted or put down, and the surface that it has now.
struct ParentDragContext {
  World::DragEventType DragEventType = World::DragEventType::DragBegan;
  Ref<PropParent> NewPropParent;
};

/// What a state's transitions are chosen by; `{}` is nothing.
using StateTransitionData = std::variant<std::monostate, Ref<Object>, std::string, ParentDragContext>;

}  // namespace Corvane::World
