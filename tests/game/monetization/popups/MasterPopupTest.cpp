/*
 * Checks when a pop-up may open, by its cooldowns, its show caps and the screens it opens between.
 * A made-up moment stands in for the session and timing services and also sets the phone's clock
 * and version. The first test shows a pop-up once, then asks a fresh one over the same preferences
 * whether it may open at another moment. The second checks the transition rules by themselves.
 */
#include "engine/core/Clock.h"
#include "engine/json/Json.h"
#include "game/monetization/popups/MasterPopup.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/timing/IAppSession.h"
#include "game/platform/timing/IAppTiming.h"
#include "game/platform/util/TimeUtils.h"
#include "native/Phone.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace Corvane::Enterprise::MasterPopupTest {

using namespace Testing;

// Adds nothing of its own; it is the registered type that the JSON in PopupWith can name.
class NewsPopup : public MasterPopup {
  FIELDS(MasterPopup)
};

REGISTER(NewsPopup)

struct When {
  // The defaults are the moment of the first show, so a case lists only what has changed since.
  int Seconds = 100;  // since the first start; the session began 60 after that
  int Session = 3;
  int SessionOfDay = 1;
  int Day = 1;
  const char* Version = "2.7.1";
};

// One object plays both services, which is why the tests pass it twice. Creating one changes
// global state, so the latest to be made sets the clock and version.
struct Moment : When, IAppSession, IAppTiming {
  /// Sets the phone's calendar and version too.
  explicit Moment(const When& when) : When(when) {
    Clock::UseVirtual(DateTime(2026, 1, Day, 12, 0, 0, DateTimeKind::Utc));
    TimeUtils::ResetEngineFrameNumber();
    Native::Phone::Get().GetActivity()->DefineConstant("getAppVersion", Version);
    AppPlugin::Reset();
  }

  int GetSessionId() const override { return Session; }
  int GetSessionIdForCurrentDate() const override { return SessionOfDay; }
  // With 259 seconds since the first start, the session has run for 199.
  TimeSpan GetCurrentSessionRunningDuration() const override { return TimeSpan::FromSeconds(Seconds - 60); }
  int GetActiveDaysSinceInstall() const override { return Day; }
  TimeSpan GetFirstStartRunningDuration() const override { return TimeSpan::FromSeconds(Seconds); }

  void RegisterAndTriggerOnNewSessionEvent(NewSessionAction) override {}
  bool IsFirstStart() const override { return false; }
  TimeSpan GetActiveDuration() const override { return {}; }
  TimeSpan GetRunningTime(const std::string&, TimeSpan fallback) const override { return fallback; }
  TimeSpan ResetRunningTime(const std::string&) override { return {}; }
  void CheckAndUpdateActiveDays() override {}
};

// The rules are spliced in as bare JSON fields. The id must stay "news", which is also the end of
// the preferences key used below.
Ref<MasterPopup> PopupWith(const std::string& rules) {
  return ReadAsset<MasterPopup>(R"({"is": "NewsPopup", "masterPopupConfiguration": {"id": "news", )" + rules + "}}");
}

TEST("Each rule holds a pop-up that was shown in an earlier run back, until its moment") {
  // Held is the last moment that the rule still blocks, Allowed one that it lets through; without
  // Allowed, the rule blocks for good. A show at 100 with a cooldown of 30 holds at 129 and opens
  // at 130, or at once in another session. For the version cap 2.7.2 still counts as 2.7.1, while
  // 2.8 starts afresh. The daily session cooldown gives way to a new day.
  const struct {
    std::string Rule;
    When Held;
    std::optional<When> Allowed;
  } cases[] = {
      {R"("secondsCooldownAfterCleanInstall": 200)", {.Seconds = 199}, When{.Seconds = 200}},
      {R"("secondsCooldownAfterStartOfNewSession": 200)", {.Seconds = 259}, When{.Seconds = 260}},
      {R"("secondsCooldownAfterLastShow": 30)", {.Seconds = 129}, When{.Seconds = 130}},
      {R"("secondsCooldownAfterLastShow": 30)", {}, When{.Session = 4}},
      {R"("globalSessionsCooldownAfterLastShow": 2)", {.Session = 4}, When{.Session = 5}},
      {R"("activeDaysCooldownAfterCleanInstall": 1)", {}, When{.Day = 2}},
      {R"("activeDaysCooldownAfterLastShow": 2)", {.Day = 2}, When{.Day = 3}},
      {R"("dailySessionsCooldownAfterNewActiveDay": 2)", {}, When{.SessionOfDay = 2}},
      {R"("dailySessionsCooldownAfterLastShow": 2)", {.SessionOfDay = 2}, When{.SessionOfDay = 3}},
      {R"("dailySessionsCooldownAfterLastShow": 2)", {}, When{.SessionOfDay = 0, .Day = 2}},
      {R"("dailyShowCap": 1)", {.Session = 9}, When{.Day = 2}},
      {R"("currentVersionShowCap": 1)", {.Version = "2.7.2"}, When{.Version = "2.8"}},
      {R"("lifetimeShowCap": 1)", {.Day = 9, .Version = "3.0"}, std::nullopt},
  };
  for (const auto& each : cases) {
    CAPTURE(each.Rule);
    Preferences preferences("game");
    // An unreadable record must not stop the pop-up from loading, nor from keeping the show that
    // follows.
    preferences.Set("InternalMasterPopUp.news", "{damaged");
    const Moment shown({});
    const Ref<MasterPopup> earlier = PopupWith(each.Rule);
    earlier->Init(preferences);
    earlier->OnOpen(shown, shown, preferences);
    earlier->OnClose(shown, preferences);

    const auto mayOpen = [&](const When& when) {
      // The moment comes first, so that the pop-up loads under that clock and version. It is a new
      // object each time and knows of the show only through the preferences.
      const Moment now(when);
      const Ref<MasterPopup> popup = PopupWith(each.Rule);
      popup->Init(preferences);
      popup->CheckAndSetConfigurationDefaults();
      return popup->ArePopupSessionConditionsSatisfied(now, now) && popup->ArePopupConditionsSatisfied(now, now);
    };
    // Asked before the allowed moment, as the cases run forward in time.
    CHECK(!mayOpen(each.Held));
    if (each.Allowed) CHECK(mayOpen(*each.Allowed));
  }
}

TEST("A transition must be allowed, and not prohibited; a group stands for its screens") {
  // Two groups share a name, and only the first one counts: Shop is in the second, so it isn't
  // reached through "Rooms".
  const auto groups = FromJson<MasterPopup::StateGroups>(
      R"([{"groupName": "Rooms", "states": ["Home", "Salon"]}, {"groupName": "Rooms", "states": ["Shop"]}])");
  const auto popup = PopupWith(R"("allowedTransitions": [{"f": "*", "t": "Rooms"}],
                                  "prohibitedTransitions": [{"f": "Start", "t": "Home"}])");
  CHECK(popup->CanOpenOnTransition("Map", "Home", groups));
  // The ban is on Start to Home alone, so Salon stays open from Start.
  CHECK(popup->CanOpenOnTransition("Start", "Salon", groups));
  // Allowed by "*" to "Rooms", yet prohibited by name: the ban wins.
  CHECK(!popup->CanOpenOnTransition("Start", "Home", groups));
  CHECK(!popup->CanOpenOnTransition("Map", "Shop", groups));
  // An empty list of allowed transitions lets none through, even with nothing prohibited.
  CHECK(!PopupWith(R"("allowedTransitions": [])")->CanOpenOnTransition("Map", "Home", groups));
}

}  // namespace Corvane::Enterprise::MasterPopupTest
