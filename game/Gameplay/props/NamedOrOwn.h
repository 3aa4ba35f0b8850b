#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// For a field that content may leave out when it means the component beside the one that asks.
template <class T>
Ref<T> NamedOrOwn(Ref<T> named, const Component& asker) {
  return named ? named : asker.GetComponent<T>();
}

}  // namespace Corvane::World
