#pragma once

#include <sys/types.h>

#include <string>
#include <vector>

#include "native/Value.h"

namespace Native {

class DesktopPhone;

/// Hands web and mail addresses to the desktop's browser and mail program.
class DesktopOpener {
 public:
  explicit DesktopOpener(DesktopPhone& phone);

 private:
  /// Only http, https and mailto; any other address is reported.
  void Open(const std::string& address);
  void Start(std::string program, std::string argument);

  DesktopPhone& _phone;
  std::vector<pid_t> _children;  // not yet waited for
};

}  // namespace Native
