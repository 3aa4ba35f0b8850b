#include <set>

#include "engine/json/JsonValue.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Town.h"

namespace Testing::TrackersTest {

/// Of the lines of these groups: event, and the two texts.
std::string Outline(const std::string& lines, const std::set<std::string>& groups) {
  std::string outline;
  for (std::string_view rest = lines; !rest.empty();) {
    const std::string_view line = rest.substr(0, rest.find('\n'));
    rest.remove_prefix(std::min(rest.size(), line.size() + 1));
    const JsonValue event = JsonValue::Parse(line);
    if (!groups.contains(event.At("gid").AsString())) continue;
    for (const char* key : {"eid", "p1", "p2"}) {
      if (const JsonValue* text = event.Find(key); text && text->IsString()) outline += text->AsString() + " ";
    }
    outline += "| ";
  }
  return outline;
}

TEST("a visit posts its screens, taps and drops in order, and nothing of a room that was left") {
  Town town;
  BigQueryEventBuilder::SetActiveGroupIds({"object"});
  PostedEvents posted;
  town.Enter(Town::Home);
  const Shared<GameplaySession> home = town.GetSession();
  const Ref<PropComponent> ball = Scene::FindAll("Ball")[0]->GetComponent<PropComponent>();
  const Vector2 middle = Vector2(ball->GetTransform()->GetPosition()) + Vector2(0, 0.4f);

  const int finger = town.Press(middle);
  Wait(0.5);
  town.Lift(finger);
  home->GetGameEventBus()->OnWillDestroyProp.Raise(ball, nullptr);
  town.Pause(100);
  town.Leave();
  home->GetGameEventBus()->OnWillDestroyProp.Raise(ball, ball);

  const std::string lines = posted.Take();
  CHECK(Outline(lines, {"screen", "object"}) ==
        "screen-enter WorldMapState_Base HouseBackground | tap Ball | drop Ball HouseBackground | "
        "screen-enter HouseBackground WorldMapState_Base | ");
  CHECK(lines.find(R"("eid":"heartbeat")") != lines.npos);

  // The pause doesn't count as time in the home.
  const std::string leaving = lines.substr(lines.rfind(R"({"gid":"screen")"));
  CHECK(JsonValue::Parse(leaving.substr(0, leaving.find('\n'))).At("res").AsDouble() < 50'000);
}

}  // namespace Testing::TrackersTest
