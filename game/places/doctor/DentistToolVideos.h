#pragma once

#include <map>
#include <string>

#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The videos by which the dentist's tools were opened. Forgotten when the child comes to a dentist's chair from
/// anywhere but its activity.
struct DentistToolVideos {
  /// When the last one for each tool ended, by the names of their objects, in real time.
  static inline std::map<std::string, double> EndTimes;
};

}  // namespace Corvane::World
