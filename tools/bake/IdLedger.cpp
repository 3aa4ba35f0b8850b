/*
 * Compares the ids of this bake with those recorded in ids.txt. The constructor does all checks
 * and collects new ids in memory; the file changes only when Keep is called.
 */
#include "tools/bake/IdLedger.h"

#include <sstream>

#include "engine/device/Files.h"
#include "tools/bake/BakeError.h"

namespace Bake {

IdLedger::IdLedger(const std::filesystem::path& root, const std::set<std::string>& given) : _file(root / FileName) {
  std::istringstream text(Engine::TryReadFile(_file).value_or(""));
  for (std::string line; std::getline(text, line);) {
    if (!line.empty()) _lines.insert(line);
  }

  std::string vanished;
  for (const std::string& line : _lines) {
    // A line passes if its id is still given, if it ends in " gone", or if a second line marks the
    // same id as gone.
    if (!given.contains(line) && !line.ends_with(" gone") && !_lines.contains(line + " gone"))
      vanished += "\n  " + line;
  }
  if (!vanished.empty()) {
    throw BakeError(FileName,
                    "saved worlds may name these ids, which nothing has any more. An object that was renamed or moved "
                    "says \"was\": \"Old/Path\". If it is meant to go, end its line with \" gone\"; delete the line if "
                    "it never shipped." +
                        vanished);
  }

  for (const std::string& id : given) {
    if (_lines.contains(id + " gone")) throw BakeError(FileName, id + ": this id is gone, and can't be used again");
    // Once one id was new, the flag stays set for the rest.
    _hasGrown |= _lines.insert(id).second;
  }
}

void IdLedger::Keep() const {
  if (!_hasGrown) return;

  std::string text;
  // The set is sorted, so the file is too, whatever order the ids came in.
  for (const std::string& line : _lines) text += line + "\n";
  Engine::WriteFile(_file, text);
}

}  // namespace Bake
