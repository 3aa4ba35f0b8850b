/*
 * Runs a whole test game through screens, pauses and a restart, and checks the performance reports
 * it sends. The configuration switches the reports' group on, and Reports collects the lines of
 * one kind from the event builder. Time passes in steps of the test clock, so counts and averages
 * can be predicted. A Reports has to exist before the thing it should hear, as it gets nothing
 * from the past.
 */
#include "game/analytics/performance/PerformanceTracker.h"

#include "engine/json/JsonValue.h"
#include "game/platform/events/BigQueryEventBuilder.h"
#include "game/states/SceneSM.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"

namespace PerformanceTrackerTest {

using namespace Testing;

constexpr const char* Measured = R"({"activeEventGroups": ["performance"], "cq": {}})";

// Gives the simulated phone the class that the graphics extensions are asked from, before the game
// starts.
void KnowGraphics(Native::Phone& phone) {
  phone.ProvideClass(Native::Phone::OpenGlInfoClass).DefineConstant("GetExtensions", "GL_one");
}

/// The reports of one kind, while it lives.
struct Reports {
  explicit Reports(const char* kind) {
    // The handler keeps a pointer to this object, so a Reports must stay where it was made and not
    // be copied or moved.
    Heard = BigQueryEventBuilder::OnAddEvent.Add([this, kind](const std::string& line) {
      const JsonValue event = JsonValue::Parse(line);
      if (event.At("gid") != JsonValue("performance") || event.At("eid") != JsonValue(kind)) return;
      if (event.Find("p1")) Screens += event.At("p1").AsString() + " ";
      // The data is JSON packed into a string, so it is parsed a second time.
      Data.push_back(JsonValue::Parse(event.At("data").AsString()));
    });
  }

  std::string Screens;
  std::vector<JsonValue> Data;
  // Stands last so that it goes first: the handler is gone before the lists it writes to.
  Connection Heard;
};

TEST("Each screen is measured while it is the topmost, without pauses, if it lasts three frames") {
  TestGame game({.Configuration = Measured, .Prepare = KnowGraphics});
  // Blank states take the place of the real ones.
  for (const uint32_t state : {SceneSM::Base::WorldMapState, SceneSM::Dialog::SettingsState}) {
    game.Replace(state, Build(R"({"components": [{"is": "BlankState"}]})")->GetComponent<BaseState>());
  }
  game.Show(SceneSM::Base::WorldMapState);
  Step(3);
  const Reports states("state"), loads("transition");
  const auto showFor = [&](uint32_t state, int frames) {
    game.GetMachine()->QueueStateChange(state);
    Step(frames);
  };

  showFor(SceneSM::Dialog::SettingsState, 20);
  game.Pause(60);
  Step(11);
  // Two frames are too few for a report, so nothing comes between the two of SettingsState.
  showFor(SceneSM::Dialog::DefaultState, 2);
  showFor(SceneSM::Dialog::SettingsState, 3);
  // A screen is reported when it is left; this change brings out the second report of
  // SettingsState.
  showFor(SceneSM::Dialog::DefaultState, 1);
  CHECK(loads.Screens == "SettingsState SettingsState ");
  // Stops the test if reports are missing, since the checks below index into them.
  REQUIRE(states.Screens == "WorldMapState SettingsState SettingsState ");
  // Of the 20 + 11 steps 30 are counted. The pause between them adds no frame, and the average
  // stays at that of 60 frames a second.
  CHECK(states.Data[1].At("sC").AsInt() == 30);
  CHECK(states.Data[1].At("a").AsDouble() == doctest::Approx(16.7));
  CHECK(states.Data[1].At("vSs").AsInt64() > 0);
}

TEST("The time of the start leaves pauses out") {
  TestGame game({.Configuration = Measured, .Prepare = KnowGraphics});
  const Reports starts("app-loading-time");
  game->GetPerformanceTracker()->InitAppLoadingTimer();
  Step(60);
  game.Pause(100);
  Step(61);
  game->GetPerformanceTracker()->TrackAppFinishedLoad("WorldMapState");
  // The 60 and 61 steps hold 120 whole frames of a sixtieth of a second, which make 2000 ms; the
  // pause of 100 isn't in it.
  CHECK(starts.Data.at(0).At("a").AsDouble() == doctest::Approx(2000).epsilon(0.001));
  CHECK(starts.Data.at(0).At("iFl").AsBool());
}

TEST("The device is described once, when its group is first asked for") {
  TestGame game({.Prepare = KnowGraphics});
  {
    const Reports devices("device-info");
    // The group comes, goes and comes again, and still the device is described just once.
    for (const char* configuration : {R"({"cq": {}})", Measured, R"({"cq": {}})", Measured})
      ReceiveConfiguration(configuration);
    REQUIRE(devices.Data.size() == 1);
    CHECK(devices.Data[0].At("sMs").AsInt() == 4096);
  }

  // The listener from before is gone by now. The new one hears nothing, so the game remembers
  // across a restart that the description was sent.
  game.Restart();
  const Reports devices("device-info");
  ReceiveConfiguration(Measured);
  CHECK(devices.Data.empty());
}

}  // namespace PerformanceTrackerTest
