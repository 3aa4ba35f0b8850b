/*
 * Holds the includes of the code against the table in README.md. House turns the table's rows into
 * path prefixes with floor numbers, and CheckIncludes compares the floor of a source with the
 * floors of the headers that it includes in quotes. The paths are relative, so the test has to run
 * from the project's folder.
 */
#include <filesystem>
#include <set>
#include <sstream>

#include "engine/device/Files.h"
#include "tests/support/Test.h"

namespace Testing::Rooms {

using namespace Engine;

/// The table of rooms on the main page, whose lower rows stand on the upper ones.
class House {
 public:
  House() {
    std::istringstream page(ReadFile("README.md"));
    for (std::string line; std::getline(page, line);) {
      const size_t end = line.find('|', 1);
      if (line.starts_with("| ") && line.substr(0, end).find("/`") != std::string::npos) {
        AddRow(FindNames(line.substr(0, end)), FindNames(line.substr(end)));
      } else if (!_floors.empty()) {
        // The first line that isn't such a row ends the table, so later tables that name folders
        // add nothing.
        return;
      }
    }
  }

  /// Of the folder or file, counted from the ground; none outside the house.
  std::optional<int> FindFloor(const std::string& path) const {
    for (const auto& [room, floor] : _floors) {
      if (path.starts_with(room)) return floor;
    }
    return std::nullopt;
  }

  std::set<std::string> GetTopFolders() const {
    std::set<std::string> folders;
    for (const auto& [room, floor] : _floors) folders.insert(room.substr(0, room.find('/')));
    return folders;
  }

 private:
  /// The engine's row names its own rooms, from the ground up too.
  void AddRow(const std::vector<std::string>& rooms, const std::vector<std::string>& contents) {
    if (rooms.front() == "engine/") {
      // The size is taken before the room is added, so each engine room gets a floor of its own:
      // core and json in a first row become engine/core/ on 0 and engine/json/ on 1.
      for (const std::string& room : contents) _floors.emplace_back("engine/" + room + "/", _floors.size());
      return;
    }
    // Rooms of one row share a floor and may include each other. After two engine rooms, a row of
    // two gets 2 for both and the next row gets 4; gaps don't matter, since floors are only
    // compared.
    const int floor = _floors.size();
    for (const std::string& room : rooms) _floors.emplace_back(room, floor);
  }

  static std::vector<std::string> FindNames(const std::string& text) {
    std::vector<std::string> names;
    for (size_t begin = 0; (begin = text.find('`', begin)) != std::string::npos;) {
      const size_t end = text.find('`', begin + 1);
      names.push_back(text.substr(begin + 1, end - begin - 1));
      begin = end + 1;
    }
    return names;
  }

  std::vector<std::pair<std::string, int>> _floors;
};

void CheckIncludes(const House& house, const std::string& source) {
  const std::optional<int> own = house.FindFloor(source);
  if (!own) {
    FAIL_CHECK(source, " lies in no room: give its folder a place in the table of README.md.");
    return;
  }

  constexpr std::string_view include = "#include \"";
  std::istringstream text(ReadFile(source));
  for (std::string line; std::getline(text, line);) {
    if (!line.starts_with(include)) continue;
    // For a/b.h the last quote is at 15 and the prefix has 10 characters, which leaves 5 for the
    // name.
    const std::string header = line.substr(include.size(), line.rfind('"') - include.size());
    const std::optional<int> other = house.FindFloor(header);
    CHECK_MESSAGE(other, source, " includes ", header, " by a path that doesn't begin at the project's folder.");
    // An empty optional is less than any number, so an unknown header fails only the check above.
    CHECK_MESSAGE(other <= own, source, " includes ", header,
                  ", whose room comes later in the table of README.md: raise an event that the later room hears, be "
                  "handed what you need, or move what both need into the earlier room.");
  }
}

TEST("a room includes only itself and those that it stands on") {
  const House house;
  const std::set<std::string> folders = house.GetTopFolders();
  // With no rows read, the loops below would have nothing to check and the test would pass.
  REQUIRE(folders.contains("game"));
  for (const std::string& folder : folders) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      const std::string path = file.path().generic_string();
      if (path.ends_with(".h") || path.ends_with(".cpp")) CheckIncludes(house, path);
    }
  }
}

}  // namespace Testing::Rooms
