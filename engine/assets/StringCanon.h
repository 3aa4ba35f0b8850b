#pragma once

#include <string_view>

namespace Engine {

/// Keeps one instance of each text for the life of the process, so that thousands of references to an asset cost one
/// GUID. Main thread only.
class StringCanon {
 public:
  /// An empty text comes back as it is.
  static std::string_view Canon(std::string_view text);
};

}  // namespace Engine
