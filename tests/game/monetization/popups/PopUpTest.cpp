#include "game/monetization/popups/PopUp.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "game/monetization/popups/PopUpManager.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/timing/IAppSession.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace PopUpTest {

using namespace Testing;
using namespace Corvane;
using namespace Corvane::Enterprise;

/// A session whose number and age the test sets.
struct HeldSession : IAppSession {
  int GetSessionId() const override { return Id; }
  int GetSessionIdForCurrentDate() const override { return 0; }
  TimeSpan GetCurrentSessionRunningDuration() const override { return TimeSpan::FromSeconds(Seconds); }
  void RegisterAndTriggerOnNewSessionEvent(NewSessionAction action) override { OnNew = action; }
  void BeginNext() {
    Seconds = 0;
    OnNew(++Id);
  }

  int Id = 0;
  double Seconds = 100;
  NewSessionAction OnNew;
};

/// One pop-up "news" with these rules, and no cooldown between pop-ups unless the remote configuration brings one.
struct Stage {
  explicit Stage(std::string rules) : Rules(std::move(rules)) {
    SetVersion("1.3.0");
    Restart();
  }
  static void SetVersion(const char* version) {
    Native::Phone::Get().GetActivity()->DefineConstant("getAppVersion", version);
    AppPlugin::Reset();
  }
  void Restart() {
    News = ReadAsset<PopUp>(Format(R"({{"is": "PopUp", "config": {{"id": "news", {0}}}}})", Rules));
    Manager = MakeShared<PopUpManager>(Remote, Session, Stored, List<Ref<PopUp>>{News},
                                       MakeShared<MasterPopUpBEConfig>(MasterPopUpBEConfig{3, 0, 0}));
  }
  /// The reason of the refusal, or "yes".
  std::string Ask(const char* from = "Map", const char* to = "Home") const {
    std::string reason;
    return Manager->CanShow(News, from, to, reason) ? "yes" : reason;
  }
  void ShowAndClose() const {
    Manager->OnPopUpOpened(News);
    Manager->OnPopUpClosed(News);
    Session->Seconds += 0.5;
  }

  std::string Rules;
  Shared<BackendConfigurationManager> Remote = MakeRemoteConfiguration();
  Shared<HeldSession> Session = MakeShared<HeldSession>();
  Shared<Preferences> Stored = MakeShared<Preferences>("pop-ups");
  Ref<PopUp> News;
  Shared<PopUpManager> Manager;
};

TEST("A pop-up keeps silent at the start of the first sessions, and at the start of each") {
  Stage stage(R"("fSSD": 30, "fSSSC": 2, "sSSD": 10, "pSSD": 5)");
  const struct {
    int Session;
    double Seconds;
    const char* Answer;
    bool CanPrepare;
  } cases[] = {{1, 30, "first-start-silence", false},
               {1, 31, "yes", true},
               {2, 4, "session-time-silence", false},
               {2, 9, "session-time-silence", true},
               {2, 10, "yes", true}};
  for (const auto& moment : cases) {
    stage.Session->Id = moment.Session;
    stage.Session->Seconds = moment.Seconds;
    CHECK(stage.Ask() == moment.Answer);
    CHECK(stage.Manager->CanPrepare(stage.News) == moment.CanPrepare);
  }
}

TEST("After a show a pop-up waits, also over a restart while it was open, but not into the next session") {
  Stage stage(R"("sLSSD": 60, "pLSSD": 40)");
  stage.Manager->OnPopUpOpened(stage.News);
  stage.Session->Seconds = 1000;
  CHECK(stage.Ask() == "last-show-time");
  CHECK(!stage.Manager->CanPrepare(stage.News));

  stage.Restart();
  stage.Session->Seconds = 1059;
  CHECK(stage.Ask() == "last-show-time");
  CHECK(stage.Manager->CanPrepare(stage.News));
  stage.Session->Seconds = 1060;
  CHECK(stage.Ask() == "yes");

  stage.ShowAndClose();
  stage.Session->BeginNext();
  CHECK(stage.Ask() == "yes");
}

TEST("Each cap survives a restart, and only its own occasion lifts it") {
  Stage stage(R"("lSSSC": 1, "dC": 2, "aUC": 3, "fSC": 4)");
  const auto showInNewSession = [&] {
    stage.Session->BeginNext();
    REQUIRE(stage.Ask() == "yes");
    stage.ShowAndClose();
    stage.Restart();
    CHECK(stage.Ask() == "session-silence");
    stage.Session->BeginNext();
  };
  showInNewSession();
  showInNewSession();
  CHECK(stage.Ask() == "daily-cap");

  Clock::Sleep(12 * 3600);
  showInNewSession();
  Stage::SetVersion("1.3.7");
  CHECK(stage.Ask() == "app-update-cap");

  Stage::SetVersion("1.4");
  showInNewSession();
  Clock::Sleep(24 * 3600);
  CHECK(stage.Ask() == "first-start-cap");

  stage.Stored->Set("InternalPopUp.news", "{broken");
  stage.Restart();
  CHECK(stage.Ask() == "yes");
}

TEST("The rules for all limit the number at the start of a session, and the time between them later") {
  Stage stage(R"("dC": 0)");
  ReceiveConfiguration(R"({"ext": {"pUC": {"sL": 2}}})");
  stage.Session->BeginNext();
  stage.ShowAndClose();
  CHECK(stage.Ask() == "yes");
  stage.Manager->OnPopUpOpened(stage.News);
  CHECK(stage.Ask() == "popup-start-limit-reached");
  stage.Session->Seconds = 20;
  CHECK(stage.Ask() == "");

  stage.Manager->OnPopUpClosed(stage.News);
  stage.Restart();
  stage.Session->Seconds = 35;
  CHECK(stage.Ask() == "popup-mid-time-window-active");
  stage.Session->Seconds = 35.1;
  CHECK(stage.Ask() == "yes");
}

TEST("Remote transitions name states, groups or anything, and give way to the authored ones when they go") {
  Stage stage(R"("sTSIds": [{"f": "Shop", "t": "Map"}])");
  ReceiveConfiguration(R"({"ext": {"pUC": {"tSGs": [null, {"gN": "Places", "sNs": ["Home", "Park"]}, {"sNs": null}]},
    "ps": [null, {"id": "news", "sTSIds": [{"f": "Places", "t": "*"}, null], "pSTSIds": [{"f": "*", "t": "Shop"}]}]}})");
  CHECK(stage.Ask("Park", "Map") == "yes");
  CHECK(stage.Ask("Park", "Shop") == "transition-disabled");
  CHECK(stage.Ask("Shop", "Map") == "transition-disabled");

  ReceiveConfiguration(R"({"ext": {"ps": [{"id": "news", "sTSIds": null, "pSTSIds": [{"f": "*", "t": "*"}]}]}})");
  CHECK(stage.Ask("Park", "Shop") == "yes");

  ReceiveConfiguration(R"({"ext": {"ps": [{"id": "other"}]}})");
  CHECK(stage.Ask("Park", "Map") == "transition-disabled");
  CHECK(stage.Ask("Shop", "Map") == "yes");
}

}  // namespace PopUpTest
