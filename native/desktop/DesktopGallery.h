#pragma once

#include <filesystem>

#include "native/Value.h"

namespace Native {

class DesktopOpener;
class DesktopPhone;

/// The phone's file manager: it copies a film into the user's videos folder, or hands it to the opener. A copy that
/// fails throws NativeError, and leaves nothing behind.
class DesktopGallery {
 public:
  DesktopGallery(DesktopPhone& phone, DesktopOpener& opener);

 private:
  std::filesystem::path GetFolder() const;
  static std::filesystem::path FindUsersVideosFolder();
  /// Overwrites nothing. Answers the copy's path.
  static std::filesystem::path CopyInto(const std::filesystem::path& folder, const std::filesystem::path& file);

  DesktopPhone& _phone;
};

}  // namespace Native
