/*
 * Gives a test a fresh engine on a virtual clock and turns logged errors into failures. The
 * constructor of FreshEngine puts a listener on the log that gathers error texts in one list
 * behind a mutex; ExpectError and TakeErrors take them out again, and the destructor reports what
 * is left. Step and Wait run the frames.
 */
#include "tests/support/Test.h"

#include <cmath>
#include <cstdlib>
#include <mutex>
#include <optional>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/device/Machine.h"
#include "engine/device/Paths.h"

namespace Testing {
namespace {

using namespace Engine;

constexpr int64_t NoonOfNewYear2026 = 1'767'268'800'000;

std::mutex loggedErrorsMutex;
std::vector<std::string> loggedErrors;
std::optional<LogListener> errorListener;

std::filesystem::path MakeTemporaryFolder() {
  std::string path = std::filesystem::temp_directory_path() / "klwworld-test-XXXXXX";
  // mkdtemp writes the real name over the six X in place, so it needs a string of its own to
  // change.
  REQUIRE(mkdtemp(path.data()));
  return path;
}

}  // namespace

FreshEngine::FreshEngine() : _persistentFolder(MakeTemporaryFolder()) {
  Paths::SetPersistent(_persistentFolder);
  Machine::PretendMemorySize(4096);
  Machine::PretendReachability(Reachability::LocalNetwork);
  Log::SetIsPrinting(false);
  errorListener.emplace([](std::string_view text, std::string_view, LogType type) {
    std::lock_guard lock(loggedErrorsMutex);
    if (type != LogType::Log && type != LogType::Warning) loggedErrors.emplace_back(text);
  });
  Clock::UseVirtual(DateTime::FromUnixMilliseconds(NoonOfNewYear2026));
}

FreshEngine::~FreshEngine() {
  // The listener stays until after the reset, so that an error logged while the engine shuts down
  // fails the test too.
  Frame::Reset();
  for (const std::string& error : TakeErrors()) FAIL_CHECK("Unexpected error: " << error);
  errorListener.reset();
  std::filesystem::remove_all(_persistentFolder);
}

void Step(int frames) {
  for (int i = 0; i < frames; ++i) Frame::Run();
}

void Wait(double seconds) {
  // Sums of 1/60 s are inexact: Wait(1) should take 60 frames, not a 61st because the clock stands
  // a hair below the end.
  constexpr double rounding = 1e-6;
  for (double end = Clock::GetRealTime() + seconds - rounding; Clock::GetRealTime() < end;) Step();
}

void ExpectError(std::string_view text) {
  std::lock_guard lock(loggedErrorsMutex);
  size_t times = std::erase_if(loggedErrors, [&](const std::string& error) { return error.find(text) != error.npos; });
  CHECK_MESSAGE(times == 1, "Expected once in the log: " << text);
}

std::vector<std::string> TakeErrors() {
  std::lock_guard lock(loggedErrorsMutex);
  return std::exchange(loggedErrors, {});
}

}  // namespace Testing
