#pragma once

#include <filesystem>
#include <set>
#include <string>

namespace Bake {

/// ids.txt: every id that saved worlds may be filed under, one a line.
class IdLedger {
 public:
  static constexpr const char* FileName = "ids.txt";

  /// Throws BakeError when an id of the file is not among the given ones, and its line doesn't end in " gone".
  IdLedger(const std::filesystem::path& root, const std::set<std::string>& given);

  /// Writes the file if an id is new.
  void Keep() const;

 private:
  std::filesystem::path _file;
  std::set<std::string> _lines;
  bool _hasGrown = false;
};

}  // namespace Bake
