/*
 * Results that are slow to make live as files named by a hash of their description. Orders queue
 * up as jobs, TakeKept fills those whose file exists, and Finish makes the rest and stores them
 * for the next bake; Get does both steps at once for a single result. A job writes through a
 * pointer into the caller's string, which therefore has to stay in place until Finish returns.
 */
#include "tools/bake/Workshop.h"

#include <unistd.h>

#include <atomic>
#include <thread>

#include "engine/assets/BundleFile.h"
#include "engine/core/Format.h"
#include "engine/device/Files.h"

namespace Bake {
namespace {

/// Calls work(0) to work(count - 1) on all cores, in any order.
template <class Work>
void DoSideBySide(size_t count, Work work) {
  std::atomic<size_t> next = 0;
  const auto workOn = [&] {
    for (size_t number = next++; number < count; number = next++) work(number);
  };
  // Declared last and so destroyed first, and a jthread joins then, so no thread outlives `next`
  // or `work`. An unknown number of cores reads as 0, hence the max.
  std::vector<std::jthread> workers;
  while (workers.size() < std::max(1u, std::thread::hardware_concurrency())) workers.emplace_back(workOn);
}

}  // namespace

void Workshop::Order(std::string_view description, Maker make, std::string& result) {
  _jobs.push_back({Engine::BundleHash(description) + KeptEnding, std::move(make), &result});
}

std::string Workshop::Get(std::string_view description, Maker make) {
  std::string result;
  Job job = {Engine::BundleHash(description) + KeptEnding, std::move(make), &result};
  if (!TakeFromFolder(job)) Make(job, _jobs.size());
  if (job.Failure) std::rethrow_exception(job.Failure);
  return result;
}

void Workshop::TakeKept() {
  DoSideBySide(_jobs.size(), [&](size_t number) { _jobs[number].IsDone = TakeFromFolder(_jobs[number]); });
}

int Workshop::Finish() {
  std::erase_if(_jobs, [](const Job& job) { return job.IsDone; });
  DoSideBySide(_jobs.size(), [&](size_t number) { Make(_jobs[number], number); });

  for (const Job& job : _jobs) {
    if (job.Failure) std::rethrow_exception(job.Failure);
  }
  if (!_jobs.empty()) DropStale();
  return static_cast<int>(_jobs.size());
}

bool Workshop::TakeFromFolder(Job& job) const {
  std::optional<std::string> kept = Engine::TryReadFile(_folder / job.Key);
  if (!kept) return false;

  // Its time tells when it was last wanted, to the day.
  const auto now = std::filesystem::file_time_type::clock::now();
  std::error_code ignored;
  if (std::filesystem::last_write_time(_folder / job.Key, ignored) < now - std::chrono::days(1)) {
    std::filesystem::last_write_time(_folder / job.Key, now, ignored);
  }
  *job.Result = std::move(*kept);
  return true;
}

void Workshop::Make(Job& job, size_t number) const {
  // An exception that leaves a thread's function ends the program, so it waits in the job until
  // Finish or Get throws it again.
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
    // A failed look at the time answers the earliest time there is, which would pass for stale;
    // hence the check of `error` after it.
    if (isOurs && entry.last_write_time(error) < oldest && !error) std::filesystem::remove(entry.path(), error);
  }
}

}  // namespace Bake
