/*
 * Reads whole files, and replaces files by writing a temporary one beside the target and renaming
 * it over. WriteFile runs the three steps of PendingFile in order: construct, Append, Commit. A
 * failed system call leaves its reason in errno until ThrowFileError turns it into a FileError, so
 * no step between the two may disturb errno.
 */
#include "engine/device/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <exception>
#include <system_error>

namespace Engine {
namespace {

// Reads errno before it builds the message, as building it may change errno. Call it straight
// after the failed call.
[[noreturn]] void ThrowFileError(const char* action, const std::filesystem::path& path) {
  const std::string reason = std::generic_category().message(errno);
  throw FileError(std::string("Could not ") + action + " '" + path.string() + "': " + reason);
}

/// On failure errno tells why.
bool ReadToEnd(int descriptor, std::string& bytes) {
  struct stat status;
  if (fstat(descriptor, &status) != 0) return false;

  // The size is only a hint: the kernel's own files claim to be empty.
  bytes.resize(status.st_size > 0 ? status.st_size + 1 : 4096);
  size_t filled = 0;
  while (true) {
    // A full buffer would make read answer 0, which would pass for the end, so it grows first. The
    // spare byte asked for above avoids this in the usual case: 10 bytes get a buffer of 11, the
    // first read answers 10 and the second 0.
    if (filled == bytes.size()) bytes.resize(filled * 2);
    const ssize_t count = read(descriptor, bytes.data() + filled, bytes.size() - filled);
    if (count == 0) break;
    if (count < 0 && errno != EINTR) return false;
    if (count > 0) filled += count;
  }
  bytes.resize(filled);
  return true;
}

// Makes a rename in the folder outlast a loss of power. Failure is ignored, since the new file is
// already in place by then.
void FlushFolder(const std::filesystem::path& folder) {
  const int descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (descriptor < 0) return;
  fsync(descriptor);
  close(descriptor);
}

}  // namespace

std::optional<std::string> TryReadFile(const std::filesystem::path& path) {
  const int descriptor = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (descriptor < 0) return std::nullopt;

  std::string bytes;
  const bool isWhole = ReadToEnd(descriptor, bytes);
  // close may overwrite errno, and ReadFile still needs the reason.
  const int reason = errno;
  close(descriptor);
  errno = reason;

  if (!isWhole) return std::nullopt;
  return bytes;
}

std::string ReadFile(const std::filesystem::path& path) {
  std::optional<std::string> bytes = TryReadFile(path);
  if (!bytes) ThrowFileError("read", path);
  return std::move(*bytes);
}

void WriteFile(const std::filesystem::path& path, std::string_view bytes) {
  PendingFile file(path);
  file.Append(bytes);
  file.Commit();
}

std::filesystem::path MoveAside(const std::filesystem::path& path) {
  std::string aside = path.string() + ".damaged";
  // Counts up to the first free name: with "a" and "a.damaged" there, the answer is "a.damaged-2".
  for (int number = 2; access(aside.c_str(), F_OK) == 0; ++number) {
    aside = path.string() + ".damaged-" + std::to_string(number);
  }
  if (rename(path.c_str(), aside.c_str()) != 0) ThrowFileError("move", path);
  return aside;
}

void RemoveAll(const std::filesystem::path& path) {
  std::exception_ptr failure;
  std::error_code error;
  // symlink_status doesn't follow links, so a link to a folder is removed itself and what it
  // points to stays.
  if (std::filesystem::is_directory(std::filesystem::symlink_status(path, error))) {
    for (const auto& entry : std::filesystem::directory_iterator(path, error)) {
      try {
        RemoveAll(entry.path());
      } catch (const FileError&) {
        if (!failure) failure = std::current_exception();
      }
    }
  }
  // A folder that still holds something can't be removed, so the first cause is told rather than
  // "not empty".
  if (failure) std::rethrow_exception(failure);
  if (std::remove(path.c_str()) != 0) ThrowFileError("remove", path);
}

// The temporary file lies in the target's own folder, so that the rename in Commit stays within
// one file system and replaces the target in a single step.
PendingFile::PendingFile(std::filesystem::path path)
    : _path(std::move(path)), _temporaryPath(_path.string() + ".pending-XXXXXX") {
  // A folder that can't be made shows up as a failure of mkostemp just below.
  std::error_code toldByOpening;
  std::filesystem::create_directories(_path.parent_path(), toldByOpening);

  _descriptor = mkostemp(_temporaryPath.data(), O_CLOEXEC);
  if (_descriptor < 0) ThrowFileError("write", _path);
  // mkostemp lets only the owner read the file; this opens it to other readers.
  fchmod(_descriptor, 0644);
}

PendingFile::~PendingFile() {
  close(_descriptor);
  if (!_temporaryPath.empty()) unlink(_temporaryPath.c_str());
}

void PendingFile::RemoveLeftovers(const std::filesystem::path& folder) {
  std::error_code ignored;
  for (const auto& entry : std::filesystem::directory_iterator(folder, ignored)) {
    // The random letters count as part of the extension: "a.txt.pending-Ab12Cd" has the extension
    // ".pending-Ab12Cd".
    if (entry.path().extension().string().starts_with(".pending-")) std::filesystem::remove(entry.path(), ignored);
  }
}

void PendingFile::Append(std::string_view bytes) {
  // write may take only a part of the bytes or be interrupted, so it is repeated with what is
  // left.
  while (!bytes.empty()) {
    const ssize_t count = write(_descriptor, bytes.data(), bytes.size());
    if (count < 0 && errno != EINTR) ThrowFileError("write", _path);
    if (count > 0) bytes.remove_prefix(count);
  }
}

void PendingFile::Commit() {
  // The bytes must reach the disk before the name does; otherwise a loss of power could leave the
  // new name on a file without its contents.
  if (fsync(_descriptor) != 0 || rename(_temporaryPath.c_str(), _path.c_str()) != 0) ThrowFileError("write", _path);

  // Tells the destructor that there is nothing left to unlink.
  _temporaryPath.clear();
  FlushFolder(_path.has_parent_path() ? _path.parent_path() : ".");
}

}  // namespace Engine
