#pragma once

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/List.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"

namespace Native {

using namespace Engine;

class Service;

/// A call to the phone failed: no such method, other arguments or another result than it has, or a fault inside.
ERROR_KIND(NativeError, Error, "A call to the phone failed.");

/// Bytes that cross to the phone as they are, not as text.
struct Bytes {
  std::string Data;
};

/// What a call to the phone takes and gives. The first kind is "no result".
using Value =
    std::variant<std::monostate, bool, int, int64_t, float, Text, List<Text>, Bytes, List<float>, Shared<Service>>;
using Arguments = std::vector<Value>;

}  // namespace Native
