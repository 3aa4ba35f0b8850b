/*
 * Runs jobs on two pool threads and brings their results back to the main thread. Run tracks a job
 * in `trackedWork` and queues it; DeliverFinished, a step of the frame, hands over what has
 * finished. Other threads reach the main thread with Post, which waits for that step, or Send,
 * which blocks until its work has run. `trackedWork` has no lock, so only one thread may use it.
 */
#include "engine/core/Background.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"

namespace Engine {
namespace {

const std::thread::id mainThreadId = std::this_thread::get_id();

/// What other threads have for the main thread.
struct MainThreadInbox {
  std::mutex Mutex;
  std::condition_variable Changed;  // something was sent, or a job has finished
  std::vector<std::function<void()>> Posted;
  std::vector<std::function<void()>> Sent;

  auto Take(std::vector<std::function<void()>>& queue) {
    std::lock_guard lock(Mutex);
    // Emptied under the lock but run outside it, so the work may post or send again.
    return std::exchange(queue, {});
  }

  void RunSent() {
    for (auto& work : Take(Sent)) work();
  }

  // A job may be blocked in Send, so sent work has to run during the wait, or both would wait
  // forever.
  void WaitFor(BackgroundWork& work) {
    // Not all work tells when it finishes, so the wait is short.
    for (RunSent(); !work.IsFinished(); RunSent()) {
      std::unique_lock lock(Mutex);
      if (Sent.empty()) Changed.wait_for(lock, std::chrono::microseconds(200));
    }
  }
} mainThreadInbox;

/// Is kept by the main thread until it is finished, so that what it captured ends there.
class PoolJob : public BackgroundWork {
 public:
  PoolJob(std::function<void()> job, std::function<void(std::exception_ptr)> deliver)
      : _job(std::move(job)), _deliver(std::move(deliver)) {}

  void Run() {
    try {
      _job();
    } catch (...) {
      _error = std::current_exception();
    }
    // Set last: it publishes `_error`, and from here on the main thread may destroy the job.
    _isFinished = true;
  }

  bool IsFinished() override { return _isFinished; }
  void Deliver() override {
    _job = nullptr;
    std::exchange(_deliver, nullptr)(_error);
  }

 private:
  std::function<void()> _job;
  std::function<void(std::exception_ptr)> _deliver;
  std::exception_ptr _error;
  std::atomic<bool> _isFinished = false;
};

class JobPool {
 public:
  void Add(PoolJob& job) {
    std::lock_guard lock(_mutex);
    while (_threads.size() < ThreadCount) _threads.emplace_back([this](std::stop_token stop) { Work(stop); });
    _jobs.push_back(&job);
    _hasJobs.notify_one();
  }

 private:
  static constexpr size_t ThreadCount = 2;

  void Work(std::stop_token stop) {
    std::unique_lock lock(_mutex);
    // After a stop request this is still true while jobs are queued, so they run before the thread
    // ends.
    while (_hasJobs.wait(lock, stop, [this] { return !_jobs.empty(); })) {
      PoolJob* job = _jobs.front();
      _jobs.pop_front();
      lock.unlock();
      job->Run();
      mainThreadInbox.Changed.notify_one();
      lock.lock();
    }
  }

  std::mutex _mutex;
  std::condition_variable_any _hasJobs;
  std::deque<PoolJob*> _jobs;
  // Last member, so the threads are joined while the mutex and the queue still exist.
  std::vector<std::jthread> _threads;
};

struct TrackedWork {
  std::vector<std::shared_ptr<BackgroundWork>> Due;
  std::vector<std::shared_ptr<BackgroundWork>> Held;
  bool IsHolding = false;
} trackedWork;

JobPool jobPool;  // after trackedWork, so that its threads end before their jobs

// Does nothing for work that was delivered earlier or dropped by Reset. `work` must not refer into
// the two lists, since the erase would destroy it.
void DeliverOnce(const std::shared_ptr<BackgroundWork>& work) {
  if (std::erase(trackedWork.Due, work) + std::erase(trackedWork.Held, work) > 0) Barrier([&] { work->Deliver(); });
}

}  // namespace

bool IsMainThread() { return std::this_thread::get_id() == mainThreadId; }

void Post(std::function<void()> work) {
  std::lock_guard lock(mainThreadInbox.Mutex);
  mainThreadInbox.Posted.push_back(std::move(work));
}

void Send(const std::function<void()>& work) {
  if (IsMainThread()) return work();

  // std::function needs something copyable, which a packaged_task is not. The plain reference to
  // `work` holds because done.get() waits; that call also rethrows what the work threw.
  const auto call = std::make_shared<std::packaged_task<void()>>(std::cref(work));
  std::future<void> done = call->get_future();
  {
    std::lock_guard lock(mainThreadInbox.Mutex);
    mainThreadInbox.Sent.push_back([call] { (*call)(); });
  }
  mainThreadInbox.Changed.notify_one();
  done.get();
}

void Background::Track(std::shared_ptr<BackgroundWork> work) {
  (trackedWork.IsHolding ? trackedWork.Held : trackedWork.Due).push_back(std::move(work));
}

std::shared_ptr<BackgroundWork> Background::Run(std::function<void()> job,
                                                std::function<void(std::exception_ptr)> deliver) {
  auto work = std::make_shared<PoolJob>(std::move(job), std::move(deliver));
  Track(work);
  jobPool.Add(*work);
  return work;
}

void Background::FinishNow(std::shared_ptr<BackgroundWork> work) {
  mainThreadInbox.WaitFor(*work);
  DeliverOnce(work);
}

void Background::Hold() { trackedWork.IsHolding = true; }

void Background::Release() {
  // Cleared first, or Track would put the work back into Held.
  trackedWork.IsHolding = false;
  for (auto& work : std::exchange(trackedWork.Held, {})) Track(work);
}

void Background::DeliverFinished() {
  // All is collected before anything is delivered: what a delivery starts belongs to the next frame.
  mainThreadInbox.RunSent();
  std::vector<std::shared_ptr<BackgroundWork>> finished;
  for (const auto& work : std::vector(trackedWork.Due)) {
    // With a virtual clock, the frame of a delivery then doesn't depend on the speed of the
    // threads.
    if (Clock::IsVirtual()) mainThreadInbox.WaitFor(*work);
    if (work->IsFinished()) finished.push_back(work);
  }
  // Taken after the waits and run before the deliveries, so what a job posted comes before its
  // result.
  const auto posted = mainThreadInbox.Take(mainThreadInbox.Posted);

  for (auto& work : posted) Barrier(work);
  for (const auto& work : finished) DeliverOnce(work);
}

void Background::Reset() {
  Release();
  const auto running = std::exchange(trackedWork.Due, {});
  for (const auto& work : running) work->Abandon();
  for (const auto& work : running) mainThreadInbox.WaitFor(*work);
  // Last, because a job can still post until it has finished.
  mainThreadInbox.Take(mainThreadInbox.Posted);
}

FRAME_STEP(Deliver, &Background::DeliverFinished)

}  // namespace Engine
