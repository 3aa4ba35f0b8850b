#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace Bake {

/// Makes what is slow to make, side by side where it can wait, and keeps it in a folder under the hash of what it is
/// made from. Any number of bakes may share the folder, also at the same time.
class Workshop {
 public:
  /// Gets a path where it may keep a file meanwhile. It runs on any thread.
  using Maker = std::function<std::string(const std::filesystem::path& scratch)>;

  explicit Workshop(std::filesystem::path folder) : _folder(std::move(folder)) {}

  /// `description` holds everything that the result depends on. `result` is written by TakeKept or Finish.
  void Order(std::string_view description, Maker make, std::string& result);

  /// What is needed at once.
  std::string Get(std::string_view description, Maker make);

  /// Fills the orders that an earlier bake has made.
  void TakeKept();
  /// Makes the others, and drops what nobody has ordered for a month. Answers how many it made.
  int Finish();

 private:
  static constexpr const char* KeptEnding = ".baked";

  struct Job {
    std::string Key;
    Maker Make;
    std::string* Result;
    bool IsDone = false;
    std::exception_ptr Failure = nullptr;
  };

  bool TakeFromFolder(Job& job) const;
  void Make(Job& job, size_t number) const;
  void DropStale() const;

  std::filesystem::path _folder;
  std::vector<Job> _jobs;
};

}  // namespace Bake
