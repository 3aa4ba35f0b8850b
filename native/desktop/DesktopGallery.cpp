/*
 * Saves the game's films for the user or hands them to another program. Both ways go through
 * CopyInto, which picks a free name and turns file errors into NativeError; they differ in the
 * folder, which is the gallery for saving and an emptied "shared" folder for sharing.
 */
#include "native/desktop/DesktopGallery.h"

#include <cstdlib>
#include <sstream>

#include "engine/device/Files.h"
#include "native/desktop/DesktopPhone.h"

namespace Native {

DesktopGallery::DesktopGallery(DesktopPhone& phone, DesktopOpener& opener) : _phone(phone) {
  Service& files = phone.Provide("getFileManager");
  files.Define("saveFileToGallery",
               [this](const Text& path, const Text& /*kind*/) { CopyInto(GetFolder(), path.ToString()); });

  // The game deletes its file soon, perhaps before the other program has read it. Only the latest copy is kept.
  files.Define("shareFile", [&opener](const Text& path, const Text& /*kind*/) {
    const std::filesystem::path folder = DesktopPhone::GetFolder() / "shared";
    std::error_code ignored;
    // An old copy that can't be removed is no reason to fail: CopyInto then finds its name taken
    // and numbers the new one.
    std::filesystem::remove_all(folder, ignored);
    opener.OpenFile(CopyInto(folder, path.ToString()));
  });
}

std::filesystem::path DesktopGallery::GetFolder() const {
  // Without hands the user's own folders are left alone, even when the settings name a gallery.
  if (!DesktopPhone::HasHands()) return DesktopPhone::GetFolder() / "gallery";
  const Text& named = _phone.Settings.Gallery;
  return named ? std::filesystem::path(*named) : FindUsersVideosFolder();
}

std::filesystem::path DesktopGallery::FindUsersVideosFolder() {
  const char* home = std::getenv("HOME");
  if (!home) return DesktopPhone::GetFolder() / "gallery";

  const char* configuration = std::getenv("XDG_CONFIG_HOME");
  const std::filesystem::path settings = configuration ? configuration : std::filesystem::path(home) / ".config";
  std::istringstream lines(TryReadFile(settings / "user-dirs.dirs").value_or(""));
  constexpr std::string_view key = "XDG_VIDEOS_DIR=\"", fromHome = "$HOME/";
  for (std::string line; std::getline(lines, line);) {
    // Passes over comments and the other folders' lines. The first line that fits decides.
    if (!line.starts_with(key) || !line.ends_with('"')) continue;
    const std::string folder = line.substr(key.size(), line.size() - key.size() - 1);
    // XDG_VIDEOS_DIR="$HOME/Films" is cut to $HOME/Films and then to Films, and lands below the
    // home folder. An absolute path such as /mnt/films replaces the home folder when joined to it.
    return std::filesystem::path(home) / (folder.starts_with(fromHome) ? folder.substr(fromHome.size()) : folder);
  }
  return std::filesystem::path(home) / "Videos";
}

std::filesystem::path DesktopGallery::CopyInto(const std::filesystem::path& folder, const std::filesystem::path& file) {
  try {
    std::filesystem::path copy = folder / file.filename();
    // When film.mp4 is taken, film-2.mp4 is tried, then film-3.mp4.
    for (int number = 2; exists(copy); ++number)
      copy = folder / (file.stem().string() + "-" + std::to_string(number) + file.extension().string());
    // The whole file is read before the copy is begun, so a missing source creates nothing.
    WriteFile(copy, ReadFile(file));
    return std::filesystem::absolute(copy);
  } catch (const std::runtime_error& error) {
    throw NativeError(error.what());
  }
}

}  // namespace Native
