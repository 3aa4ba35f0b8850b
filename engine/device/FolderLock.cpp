/*
 * Holds an exclusive flock on the folder itself, trying again every 50 ms until the patience runs
 * out. The lock goes when the descriptor is closed, also when the process dies, so a crash leaves
 * no stale lock.
 */
#include "engine/device/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>
#include <thread>

#include "engine/device/Files.h"

namespace Engine {

FolderLock::FolderLock(const std::filesystem::path& folder, std::chrono::milliseconds patience) {
  std::error_code toldBySaving;
  std::filesystem::create_directories(folder, toldBySaving);

  _descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  const auto end = std::chrono::steady_clock::now() + patience;
  // Only a lock held elsewhere is waited for; another failure ends the loop without a lock.
  while (_descriptor >= 0 && flock(_descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    if (std::chrono::steady_clock::now() >= end) {
      // The destructor doesn't run after a throwing constructor.
      close(_descriptor);
      throw FileError("Another program is using " + folder.string());
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
}

FolderLock::~FolderLock() {
  if (_descriptor >= 0) close(_descriptor);
}

}  // namespace Engine
