#pragma once

#include <string>

#include "engine/core/Format.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Two values that belong together.
template <class F, class S>
struct Pair {
  F First{};
  S Second{};

  std::string ToString() const { return Format("[Pair: First={0}, Second={1}]", First, Second); }
};

}  // namespace Corvane::Enterprise
