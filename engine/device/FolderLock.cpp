#include "engine/device/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

#include "engine/device/Files.h"

namespace Engine {

FolderLock::FolderLock(const std::filesystem::path& folder) {
  std::error_code toldBySaving;
  std::filesystem::create_directories(folder, toldBySaving);

  _descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (_descriptor < 0 || flock(_descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;

  close(_descriptor);
  throw FileError("Another program is using " + folder.string());
}

FolderLock::~FolderLock() {
  if (_descriptor >= 0) close(_descriptor);
}

}  // namespace Engine
