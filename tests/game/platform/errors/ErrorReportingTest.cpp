/*
 * Follows reports made through CvLog::Report until they reach the phone's activity. Reports from a
 * worker wait until Step runs on the main thread, so the tests look at the result only after a
 * Step. Exceptions are also logged as errors, which the tests collect at the end with ExpectError
 * or TakeErrors. A fatal report closes the way for later exceptions but not for breadcrumbs.
 */
#include <latch>
#include <thread>

#include "engine/core/Background.h"
#include "game/log/CvLog.h"
#include "game/platform/lifecycle/EnterpriseInitializer.h"
#include "game/platform/plugins/ExceptionHandlingPlugin.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise {

using namespace Testing;

namespace {

/// Starts the framework, and keeps what its crash reporter gets.
struct CrashReporter {
  std::vector<std::string> Reports;

  CrashReporter() {
    EnterpriseInitializer::Init();
    // The second start must change nothing: if it hooked up the reporting again, each report would
    // arrive twice and the exact lists below would not match.
    EnterpriseInitializer::Init();
    auto activity = Native::Phone::Get().GetActivity();
    // The handlers hold this, so the reporter must stay in place for as long as reports can still
    // arrive.
    activity->Define("reportBreadcrumb", [this](Text message) { Keep("crumb", message); });
    activity->Define("reportNonFatalError", [this](Text message, List<Text>) { Keep("non-fatal", message); });
    activity->Define("dispatchException", [this](Text message, List<Text>) { Keep("fatal", message); });
  }

  void Keep(std::string_view kind, const Text& message) {
    // Marks a report that arrives off the main thread, so the plain texts expected below also
    // prove the thread. A breadcrumb "one" delivered on a worker would read "crumb on a worker
    // one".
    Reports.push_back(std::string(kind) + (IsMainThread() ? " " : " on a worker ") + *message);
  }
};

Task<> FailUnobserved() {
  // Puts the throw into a later frame, when the caller has already dropped the task and nobody is
  // left to receive the error.
  co_await NextFrame();
  throw Error("Lost");
}

}  // namespace

TEST("Breadcrumbs and metadata reach the phone once the framework has started") {
  // Reports made before the start are dropped and not kept for later, so the phone is told of just
  // the two that follow.
  CvLog::Report.LeaveBreadcrumb("too early");
  EnterpriseInitializer::Init();
  CvLog::Report.LeaveBreadcrumb("Saved", BreadcrumbType::Log, {{"map", "home"}});
  CvLog::Report.AddMetadata("Cv", "currentMap", "");
  CHECK_THROWS_AS(CvLog::Report.AddMetadata("Cv", "currentMap", nullptr), ArgumentNullError);

  CHECK(TakeTold() ==
        "reportBreadcrumbWithMetadata(Saved, {\"map\":\"home\"}, Log)\naddErrorReportingMetadata(Cv, currentMap, )");
}

TEST("Reports of a worker reach the phone on the main thread, in order with its own") {
  CrashReporter reporter;
  // Each thread is joined before the next report is made, which fixes the order. "three" comes
  // from the main thread while two reports still wait, and must not overtake them.
  std::thread([] {
    CvLog::Report.LeaveBreadcrumb("one");
    CvLog::Report.NotifyException(Error("two"));
  }).join();
  CHECK(reporter.Reports.empty());

  CvLog::Report.LeaveBreadcrumb("three");
  std::thread([] { CvLog::Report.LeaveBreadcrumb("four"); }).join();
  Step();

  CHECK(reporter.Reports == std::vector<std::string>{"crumb one",
                                                     "non-fatal AggregateError: Dispatch exception ---> Error: two",
                                                     "crumb three", "crumb four"});
  ExpectError("two");
}

TEST("Of two fatal reports at the same moment exactly one arrives, and no exception after it") {
  CrashReporter reporter;
  std::latch start(2);
  auto fail = [&] {
    // Both threads wait here for each other, so their fatal reports are made as close together as
    // possible.
    start.arrive_and_wait();
    CvLog::Report.NotifyFatalException(Error("Broken"));
  };
  std::thread first(fail), second(fail);
  first.join();
  second.join();
  Step();
  CvLog::Report.NotifyException(Error("Late"));
  CvLog::Report.LeaveBreadcrumb("play goes on");

  CHECK(reporter.Reports ==
        std::vector<std::string>{"fatal AggregateError: Dispatch fatal exception ---> Error: Broken",
                                 "crumb play goes on"});
  // Dropped reports are still logged: the two "Broken" errors and "Late" make three, although one
  // exception reached the phone.
  CHECK(TakeErrors().size() == 3);
}

TEST("What nobody reported as harmless is fatal, and plain log lines are no reports") {
  CrashReporter reporter;
  CvLog::Report.NotifyException(Error("Harmless"));
  Log::Error("An error");
  Log::Warning("A warning");
  // Only "Harmless" has arrived. The logged error and warning add nothing, so whatever comes later
  // is due to the subcase.
  REQUIRE(reporter.Reports.size() == 1);

  // Each subcase runs the whole test again from the top with a new reporter. The three errors
  // counted at the end are therefore "Harmless", "An error" and the "Lost" of that one subcase;
  // the warning doesn't count.
  SUBCASE("an error at a barrier") {
    Barrier([] { throw Error("Lost"); });
  }
  SUBCASE("a failed assertion") { Log::Write(LogType::Assert, "Error: Lost"); }
  SUBCASE("a failed task that nobody awaited") { FailUnobserved(); }
  Step();

  CHECK(reporter.Reports.back() == "fatal Error: Lost");
  CHECK(TakeErrors().size() == 3);
}

TEST("A stack trace is cut into frames of method and arguments") {
  // A semicolon parts the method from its arguments. A frame needs a name before a closed pair of
  // brackets, so "()) (" gives none. Line breaks and blanks before a name stay with it, while the
  // place after the arguments is left out, even when it holds brackets as in "<a(b)>". Of nested
  // brackets the inner pair counts, which turns "Run(function<void (int)>)" into "function<void
  // ;(int)".
  const std::pair<const char*, std::vector<Text>> cases[] = {
      {"Toy::Fall(float)\nRoom::Update()\n", {"Toy::Fall;(float)", "\nRoom::Update;()"}},
      {"Toy.Fall (float) (at Toy.cpp:12)\nRoom.Update ()", {"Toy.Fall ;(float)", "\nRoom.Update ;()"}},
      {"Toy.Fall () [0x1f] in <a(b)>:0 \nRoom.Update ()", {"Toy.Fall ;()", " \nRoom.Update ;()"}},
      {"Run(function<void (int)>)\n", {"function<void ;(int)"}},
      {"no frames\n", {}},
      {"()) (", {}},
  };
  for (const auto& [trace, frames] : cases) {
    CAPTURE(std::string_view(trace));
    CHECK(ExceptionHandlingPlugin::GetMatchSeparateStacktrace(trace).Items() == frames);
  }
}

}  // namespace Corvane::Enterprise
