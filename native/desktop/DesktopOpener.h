#pragma once

#include <filesystem>
#include <string>

#include "engine/core/Shared.h"
#include "engine/core/Task.h"
#include "native/Value.h"

namespace Native {

class DesktopPhone;

/// Hands web and mail addresses and shared films to the desktop's programs.
class DesktopOpener : public SharedObject {
 public:
  explicit DesktopOpener(DesktopPhone& phone);

  /// The path is absolute, so that it can't be taken for an option or an address.
  void OpenFile(const std::filesystem::path& file) { HandOver(file.string()); }

 private:
  /// Only http, https and mailto; any other address is reported.
  void Open(const std::string& address);
  void HandOver(const std::string& argument);
  /// A parent is told when nothing here can open it.
  Task<> Start(std::string program, std::string argument);

  DesktopPhone& _phone;
};

}  // namespace Native
