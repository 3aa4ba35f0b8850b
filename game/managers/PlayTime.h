#pragma once

#include <cstdint>

namespace Corvane::World {

/// The foreground time since the first start, in whole milliseconds, as analytics events carry it.
int64_t GetTimeSinceFirstStartAppMs();

}  // namespace Corvane::World
