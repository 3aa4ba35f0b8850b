#pragma once

#include <map>
#include <string>

#include "native/desktop/PreferenceFile.h"

namespace Native {

class Phone;

/// The game's collections of preferences, a file each.
class DesktopPreferences {
 public:
  DesktopPreferences(Phone& phone, std::filesystem::path folder);

  bool AreAtRest() const;
  bool AreSaved() const;
  void BeginWrite();
  void WriteNow();
  /// Before the game opens a collection, or after it has closed.
  void DeleteAll();

 private:
  PreferenceFile& Open(const Text& name);

  std::filesystem::path _folder;
  std::map<std::string, PreferenceFile> _files;
};

}  // namespace Native
