#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Native {

/// The latest calls to the phone, a line each, for scripts and tests. Analytics lines, breadcrumbs and crash reports
/// are calls too:
///   reportBreadcrumb(ScreenEnter: WorldMapState)
///   getPermissions.requestCrucialPermission(Gallery, false, true)
class Told {
 public:
  static void Add(std::string line);

  /// The newest lines, read or not, oldest first.
  static std::vector<std::string> GetLast(size_t count);
  static std::vector<std::string> TakeUnread();
  /// Reads on to the first unread line that holds the text. False, and nothing is read, when there is none.
  static bool ReadUpTo(std::string_view text);

  static void Reset();
};

}  // namespace Native
