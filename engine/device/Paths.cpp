/*
 * Answers each folder from the choice made for it, else works out a default at each call. An empty
 * path stands for no choice, so setting one brings the default back.
 */
#include "engine/device/Paths.h"

#include <cstdlib>

namespace Engine {
namespace {

std::filesystem::path chosenShippedFolder;
std::filesystem::path chosenPersistentFolder;

std::filesystem::path FindUserDataFolder() {
  const char* dataHome = std::getenv("XDG_DATA_HOME");
  // A variable that is set but empty counts as missing.
  if (dataHome && *dataHome) return dataHome;

  const char* home = std::getenv("HOME");
  return std::filesystem::path(home ? home : ".") / ".local/share";
}

}  // namespace

std::filesystem::path Paths::GetShipped() {
  if (!chosenShippedFolder.empty()) return chosenShippedFolder;
  // The link leads to the running program: /opt/game/bin/play gives /opt/game/content.
  return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "content";
}

void Paths::SetShipped(const std::filesystem::path& folder) { chosenShippedFolder = folder; }

std::filesystem::path Paths::GetPersistent() {
  if (!chosenPersistentFolder.empty()) return chosenPersistentFolder;
  return FindUserDataFolder() / "klwworld";
}

void Paths::SetPersistent(const std::filesystem::path& folder) { chosenPersistentFolder = folder; }

}  // namespace Engine
