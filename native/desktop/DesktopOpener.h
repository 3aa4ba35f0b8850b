#pragma once

#include <sys/types.h>

#include <filesystem>
#include <string>
#include <vector>

#include "native/Value.h"

namespace Native {

class DesktopPhone;

/// Hands web and mail addresses and shared films to the desktop's programs.
class DesktopOpener {
 public:
  explicit DesktopOpener(DesktopPhone& phone);

  /// The path is absolute, so that it can't be taken for an option or an address.
  void OpenFile(const std::filesystem::path& file) { HandOver(file.string()); }

 private:
  /// Only http, https and mailto; any other address is reported.
  void Open(const std::string& address);
  void HandOver(const std::string& argument);
  void Start(std::string program, std::string argument);

  DesktopPhone& _phone;
  std::vector<pid_t> _children;  // not yet waited for
};

}  // namespace Native
