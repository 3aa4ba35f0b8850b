#include "tools/bake/Workshop.h"

#include <unistd.h>

#include <atomic>
#include <thread>

#include "engine/assets/BundleFile.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"

namespace Bake {

void Workshop::Order(std::string_view description, Maker make, std::string& result) {
  _jobs.push_back({Engine::BundleHash(description) + KeptEnding, std::move(make), &result, nullptr});
}

std::string Workshop::Get(std::string_view description, Maker make) {
  std::string result;
  Job job = {Engine::BundleHash(description) + KeptEnding, std::move(make), &result, nullptr};
  if (!TakeFromFolder(job)) Make(job, _jobs.size());
  if (job.Failure) std::rethrow_exception(job.Failure);
  return result;
}

int Workshop::Finish() {
  std::atomic<size_t> next = 0;
  std::atomic<int> madeCount = 0;
  const auto work = [&] {
    for (size_t number = next++; number < _jobs.size(); number = next++) {
      if (TakeFromFolder(_jobs[number])) continue;
      Make(_jobs[number], number);
      ++madeCount;
    }
  };
  std::vector<std::jthread> workers;
  while (workers.size() < std::max(1u, std::thread::hardware_concurrency())) workers.emplace_back(work);
  workers.clear();

  for (const Job& job : _jobs) {
    if (job.Failure) std::rethrow_exception(job.Failure);
  }
  if (madeCount > 0) DropStale();
  return madeCount;
}

bool Workshop::TakeFromFolder(Job& job) const {
  std::optional<std::string> kept = Engine::TryReadFile(_folder / job.Key);
  if (!kept) return false;

  std::error_code ignored;
  std::filesystem::last_write_time(_folder / job.Key, std::filesystem::file_time_type::clock::now(), ignored);
  *job.Result = std::move(*kept);
  return true;
}

void Workshop::Make(Job& job, size_t number) const {
  try {
    *job.Result = job.Make(_folder / Engine::Format("{0}.{1}.{2}", job.Key, getpid(), number));
    Engine::WriteFile(_folder / job.Key, *job.Result);
  } catch (...) {
    job.Failure = std::current_exception();
  }
}

void Workshop::DropStale() const {
  const auto oldest = std::filesystem::file_time_type::clock::now() - std::chrono::days(30);
  std::error_code error;  // another bake may be dropping the same files
  for (const auto& entry : std::filesystem::directory_iterator(_folder, error)) {
    const bool isOurs = entry.path().extension() == KeptEnding;
    if (isOurs && entry.last_write_time(error) < oldest && !error) std::filesystem::remove(entry.path(), error);
  }
}

}  // namespace Bake
