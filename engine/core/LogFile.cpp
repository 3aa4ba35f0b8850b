#include "engine/core/LogFile.h"

#include <atomic>
#include <cstdio>

namespace Engine {
namespace {

std::atomic<std::FILE*> openLogFile = nullptr;  // to the end of the process, like the log itself

}  // namespace

void LogFile::Open(const std::filesystem::path& path) { openLogFile = std::fopen(path.c_str(), "ae"); }

bool LogFile::Write(const std::string& message) {
  std::FILE* const file = openLogFile;
  return file && std::fputs(message.c_str(), file) >= 0 && std::fflush(file) == 0;
}

}  // namespace Engine
