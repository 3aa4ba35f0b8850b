/*
 * Checks the session count and the measured play time over pauses, restarts, new versions and
 * changes of the clock. An Install drives the game through one history: Play lets time pass in the
 * foreground, Pause and CloseFor leave it, and both send the pause event first because that is
 * when the times are saved. What a later run knows comes from the shared preferences. Durations
 * are chosen so that each sum shows which stretches were counted.
 */
#include "engine/core/Clock.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/timing/AppSession.h"
#include "game/platform/timing/AppTiming.h"
#include "game/platform/util/TimeUtils.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise::TimingTest {

using namespace Testing;

// In seconds, the unit that Clock::Sleep takes.
constexpr double Minute = 60;
constexpr double Hour = 60 * Minute;
constexpr double Day = 24 * Hour;

/// One install of the game, whose runs share the phone's preferences.
struct Install {
  // The order matters: handlers and the kept version go before the new objects are built, and the
  // frame's time is renewed so that the run starts at the present. Timing comes before Session,
  // which measures with it.
  void Start(const char* version = "1.0") {
    LifecycleEventHandler::Reset();
    AppPlugin::Reset();
    Native::Phone::Get().GetActivity()->DefineConstant("getAppVersion", version);
    TimeUtils::ResetEngineFrameNumber();
    Stored = MakeShared<Preferences>("game");
    Timing = MakeShared<AppTiming>(Stored);
    Session = MakeShared<AppSession>(Timing, Stored, nullptr);
    // A session opened by the start itself is heard too, although this registration comes after
    // the Session is built. Session 0 isn't heard.
    Session->RegisterAndTriggerOnNewSessionEvent([this](int id) { Heard += std::to_string(id) + " "; });
  }

  // The game's time is held for a frame; the reset lets the next reading see the seconds that
  // passed.
  void Play(double seconds) {
    Clock::Sleep(seconds);
    TimeUtils::ResetEngineFrameNumber();
  }

  /// No frame runs meanwhile, so the frame's clock stays at the pause.
  void Pause(double seconds) {
    LifecycleEventHandler::TriggerOnPauseActions();
    Clock::Sleep(seconds);
    LifecycleEventHandler::TriggerOnResumeActions();
  }

  // There is no resume: the old objects are replaced while the preferences and Heard carry on.
  void CloseFor(double seconds, const char* nextVersion = "1.0") {
    LifecycleEventHandler::TriggerOnPauseActions();
    Clock::Sleep(seconds);
    Start(nextVersion);
  }

  Shared<Preferences> Stored;
  Shared<AppTiming> Timing;
  Shared<AppSession> Session;
  std::string Heard;
};

TEST("A pause of up to three minutes continues the session; a longer one, or a clock set back, opens the next") {
  // Exactly 180 seconds still continue the session and 181 don't. A clock set back by one second
  // opens a new one, since the length of the pause can't be known.
  const std::pair<double, int> sessionsAfterPauses[] = {{179, 0}, {180, 0}, {181, 1}, {-1, 1}};
  for (const auto& [seconds, opened] : sessionsAfterPauses) {
    for (bool isClosed : {false, true}) {
      INFO(seconds, " s, closed: ", isClosed);
      // Each case needs a first start, or the session ids would go on from the case before.
      Preferences("game").Clear();
      Install game;
      game.Start();
      game.Play(40);
      isClosed ? game.CloseFor(seconds) : game.Pause(seconds);
      game.Play(2);

      CHECK(game.Session->GetSessionId() == opened);
      CHECK(game.Heard == (opened ? "1 " : ""));
      // 40 and 2 seconds of play make 42, with the pause left out. A new session has just the 2
      // after it.
      CHECK(game.Session->GetCurrentSessionRunningDuration().GetTotalSeconds() == (opened ? 2 : 42));
    }
  }
}

TEST("The first run and every later session are told to analytics, with the times of the one that ended") {
  PostedEvents posted;
  Install game;
  game.Start();
  CHECK(posted.Take().starts_with(R"({"gid":"session","eid":"new-session","res":0,"wifi")"));

  game.Play(10);
  game.Pause(100);
  game.Play(20.0009);
  // A pause of 100 seconds stays within the session, so nothing is posted.
  CHECK(posted.Take() == "");

  TimeSpan previous;
  Connection ended = game.Session->OnNewSession.Add([&](TimeSpan duration) { previous = duration; });
  game.Pause(2.9 * Day);
  // The ended session lasted 10 + 100 + 20.0009 seconds with its pause, cut to 130000 ms. Its
  // foreground time without the pause is 30000 ms.
  CHECK(posted.Take().starts_with(R"({"gid":"session","eid":"new-session","res":130000,"p3":2,"p4":30000,)"));
  // The event inside the game gets the exact duration, without the cut to milliseconds.
  CHECK(previous == TimeSpan::FromSeconds(30.0009));
  CHECK(BigQueryEventBuilder::GetSessionId() == 1);

  game.CloseFor(1);
  CHECK(posted.Take() == "");
}

TEST("Foreground time leaves pauses out over three runs") {
  Install game;
  game.Start();
  game.Play(100);
  game.Pause(Hour);
  game.Play(20);
  // 100 + 20 seconds; the hour between them isn't counted. The reset returns the time that it
  // ends.
  CHECK(game.Timing->ResetRunningTime("gift").GetTotalSeconds() == 120);
  game.Play(3);
  CHECK(game.Timing->IsFirstStart());

  game.CloseFor(5 * Hour);
  game.Play(400);
  game.Pause(10);
  game.Pause(10);
  game.Play(50);

  game.CloseFor(Minute, "1.1");
  // The time of the start with the new version, which must become the update time.
  const DateTime updated = TimeUtils::GetUtcNow();
  game.Play(7);

  CHECK(!game.Timing->IsFirstStart());
  CHECK(game.Timing->GetFirstStartTime() == DateTime(2026, 1, 1, 12));
  CHECK(game.Timing->GetAppUpdateTime() == updated);
  // 123 seconds in the first run, 450 in the second and 7 in the third. "gift" was reset at 120,
  // which leaves 460.
  CHECK(game.Timing->GetActiveDuration().GetTotalSeconds() == 580);
  CHECK(game.Timing->GetFirstStartRunningDuration().GetTotalSeconds() == 580);
  CHECK(game.Timing->GetRunningTime("gift").GetTotalSeconds() == 460);
  // A name that was never reset gives the whole active time, unless the caller passes a default.
  CHECK(game.Timing->GetRunningTime("never reset").GetTotalSeconds() == 580);
  CHECK(game.Timing->GetRunningTime("never reset", TimeSpan(5)) == TimeSpan(5));

  // The save that follows a pause reads the whole total.
  LifecycleEventHandler::TriggerOnPauseActions();
  CHECK(game.Timing->GetActiveDuration().GetTotalSeconds() == 580);
  CHECK(game.Stored->GetString("AppTiming.ActiveDuration", nullptr) == "5800000000");
  // In ticks of 100 ns. The session began with the second run, after five hours away, and so has
  // 450 + 7 = 457 seconds; the run and the update have 7.
  CHECK(game.Stored->GetString("AppTiming.RunningTimes", nullptr) ==
        R"({"!start":70000000,"!firstStart":5800000000,"!appUpdate":70000000,"AppSession.session":4570000000,)"
        R"("gift":4600000000})");
}

TEST("The clocks stand still in a pause in which frames go on, as under an ad") {
  Install game;
  game.Start();
  game.Play(100);
  LifecycleEventHandler::TriggerOnPauseActions();
  // Unlike Pause, this renews the frame's time between the two events, so a clock that merely read
  // the present would count on.
  game.Play(20);
  CHECK(game.Timing->GetActiveDuration().GetTotalSeconds() == 100);
  // A reset during the pause starts from the halted time, so "gift" has just the 5 seconds after
  // the resume.
  CHECK(game.Timing->ResetRunningTime("gift").GetTotalSeconds() == 100);
  game.Play(10);
  CHECK(game.Timing->GetFirstStartRunningDuration().GetTotalSeconds() == 100);

  LifecycleEventHandler::TriggerOnResumeActions();
  game.Play(5);
  CHECK(game.Timing->GetFirstStartRunningDuration().GetTotalSeconds() == 105);
  CHECK(game.Timing->GetRunningTime("gift").GetTotalSeconds() == 5);
}

TEST("A clock that is set back during play never makes the played time negative") {
  Install game;
  game.Start();
  game.Play(100);
  // The step back is far larger than the 100 seconds played, so the difference would be negative;
  // it reads as zero.
  game.Play(-30 * Day);
  CHECK(game.Timing->GetFirstStartRunningDuration() == TimeSpan::Zero());
  // The pause and resume set a new starting point. The 20 seconds after it count, and the 100
  // before the step don't come back.
  game.Pause(1);
  game.Play(20);
  CHECK(game.Timing->GetFirstStartRunningDuration().GetTotalSeconds() == 20);
  CHECK(game.Timing->GetActiveDuration().GetTotalSeconds() == 20);
}

TEST("Each UTC day counts once as active, and numbers its sessions from 0") {
  Install game;
  // The session's id since the install, its number within the UTC day, and the count of active
  // days.
  const auto expect = [&](int session, int ofTheDay, int days) {
    CHECK(game.Session->GetSessionId() == session);
    CHECK(game.Session->GetSessionIdForCurrentDate() == ofTheDay);
    CHECK(game.Timing->GetActiveDaysSinceInstall() == days);
  };
  game.Start();
  expect(0, 0, 1);
  game.CloseFor(Hour);
  expect(1, 1, 1);

  // The game started at 12:00 and was closed for an hour, so this play ends at 23:59.
  game.Play(11 * Hour - Minute);
  game.Pause(2 * Minute);  // over midnight
  // At 00:01 the session goes on with id 1 but is number 0 of the new day. The day isn't counted
  // as active yet; the next start does that.
  expect(1, 0, 1);
  game.CloseFor(1);
  expect(1, 0, 2);

  // Five days away add one active day, not five.
  game.Pause(5 * Day);
  expect(2, 0, 3);
  game.Pause(Hour);
  expect(3, 1, 3);
  game.Pause(Day);
  // The day's pause opened session 4 as number 0 of its day, so the forced one is 5 and number 1.
  game.Session->DbgForceNewSession(true);
  expect(5, 1, 4);
  CHECK(game.Heard == "1 2 3 4 5 ");
}

TEST("Damaged running times start again from what an older version counted, and the largest don't overflow") {
  // The older count is stored before the first start, as each start with damaged times falls back
  // to it. Nothing is played in between, so it stays at 90.
  Preferences("game").Set("AdManager.TimeSpentInApp", TimeSpan::FromSeconds(90));
  Install game;
  for (const char* damaged : {" ", "null", "[1]", R"({"!firstStart":"long"})"}) {
    Preferences("game").Set("AppTiming.RunningTimes", damaged);
    game.Start();
    CHECK(game.Timing->GetFirstStartRunningDuration().GetTotalSeconds() == 90);
  }

  game.Timing->ResetRunningTime("for ever", TimeSpan::MaxValue());
  // One more second on top of the largest value would overflow; the sum has to stop there, and
  // also survive being saved and read again.
  game.Play(1);
  game.CloseFor(1);
  CHECK(game.Timing->GetRunningTime("for ever") == TimeSpan::MaxValue());
}

}  // namespace Corvane::Enterprise::TimingTest
