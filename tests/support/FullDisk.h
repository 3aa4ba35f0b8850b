#pragma once

#include <sys/resource.h>

#include <csignal>

namespace Testing {

/// While it lives, no file of this process grows beyond so many bytes.
class FullDisk {
 public:
  explicit FullDisk(rlim_t bytes) {
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &_usual);
    const rlimit tiny{bytes, _usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &tiny);
  }
  FullDisk(const FullDisk&) = delete;
  ~FullDisk() { setrlimit(RLIMIT_FSIZE, &_usual); }

 private:
  rlimit _usual{};
};

}  // namespace Testing
