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

  /// All that are stored. Throws when the disk lets one not be read: without it, the game would begin anew.
  void Open();

  bool AreAtRest() const;
  bool AreSaved() const;
  void BeginWrite();
  void WriteNow();
  /// Writes what is left. The game must have closed.
  void Close() { _files.clear(); }

 private:
  PreferenceFile& Open(const Text& name);

  std::filesystem::path _folder;
  std::map<std::string, PreferenceFile> _files;
};

}  // namespace Native
