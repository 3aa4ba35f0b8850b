#pragma once

#include <compare>
#include <string>

#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// A version number; two are compared part by part.
struct Version {
  int Major = 0;
  int Minor = 0;
  int Build = 0;
  int Revision = 0;

  /// All four parts: "1.2.0.0".
  std::string ToString() const;
  auto operator<=>(const Version&) const = default;
};

class VersionUtils {
 public:
  /// Reads two to four numbers with dots between them. Throws ArgumentNullError, ArgumentError (too few or too many
  /// parts), FormatError, OutOfRangeError (a negative part) or OverflowError.
  static Version ParseMissingToZero(const Text& version);
  /// Those two parts of the application's own: "1.3".
  static std::string GetAppMajorAndMinor();
};

}  // namespace Corvane::Enterprise
