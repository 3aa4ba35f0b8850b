/*
 * Plays through visits, drags, tray moves and long stretches of time, catches the analytics lines
 * posted meanwhile and compares them with what was done. Each line is one JSON object with a group
 * in "gid", an event in "eid" and parameters from "p1" on; "data" holds a second JSON document as
 * text, so it is parsed twice. PostedEvents gathers the lines, and Take hands them over and
 * empties it, so each check sees only what came since the one before. Most tests drive a whole
 * Town with fingers, while the heartbeat and the train call their trackers directly in a PlayRoom.
 */
#include <set>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/json/JsonValue.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/SliderComponent.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/progression/FtueManager.h"
#include "game/screens/trackers/GameplayStateTracker.h"
#include "game/screens/trackers/ScreenTrackers.h"
#include "game/screens/trackers/TrainStateTracker.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/PlayRoom.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Town.h"

namespace Testing::TrackersTest {

/// Of the lines of these groups: event, and the two texts.
std::string Outline(const std::string& lines, const std::set<std::string>& groups) {
  std::string outline;
  // Each round cuts one line off the front. The min matters for a last line without a newline: for
  // "b" it removes 1 character rather than 2, which would run past the end.
  for (std::string_view rest = lines; !rest.empty();) {
    const std::string_view line = rest.substr(0, rest.find('\n'));
    rest.remove_prefix(std::min(rest.size(), line.size() + 1));
    const JsonValue event = JsonValue::Parse(line);
    if (!groups.contains(event.At("gid").AsString())) continue;
    for (const char* key : {"eid", "p1", "p2"}) {
      // A parameter that is absent or a number is skipped, so a tap without a second text gives
      // "tap Ball | ".
      if (const JsonValue* text = event.Find(key); text && text->IsString()) outline += text->AsString() + " ";
    }
    outline += "| ";
  }
  return outline;
}

TEST("a visit posts its screens, taps, drops and tray in order, and nothing of a room that was left") {
  Town town;
  BigQueryEventBuilder::SetActiveGroupIds({"object"});
  town.GetBuilding(Town::Home)->UnwrapBuilding();
  Wait(3.1);
  // Created after the unwrapping, so that the expected outline can begin with the entry into the
  // home.
  PostedEvents posted;
  town.Lift(town.Press(town.GetBuilding(Town::Home)->GetZoomInLocator()->GetPosition()));
  town.Settle();
  // Held past Leave, because the last raise below goes to the event bus of a session that the town
  // has already left.
  const Shared<GameplaySession> home = town.GetSession();
  const Ref<PropComponent> ball = Scene::FindAll("Ball")[0]->GetComponent<PropComponent>();
  const Vector2 middle = Vector2(ball->GetTransform()->GetPosition()) + Vector2(0, 0.4f);

  const int finger = town.Press(middle);
  Wait(0.5);
  // Fingers move in screen coordinates, so a point of the world has to go through the camera
  // first.
  InputFeed::MoveFinger(finger, town.GetCamera()->WorldToScreenPoint(middle + Vector2(0.3f, 0)));
  Wait(0.2);
  town.Lift(finger);
  town.GetLocation()->OpenCharacterTray();
  town.Settle();
  town.PressBack();
  town.Settle();
  // Neither this raise, with no second prop, nor the one after Leave has an entry in the expected
  // outline.
  home->GetGameEventBus()->OnWillDestroyProp.Raise(ball, nullptr);
  town.Pause(100);
  town.Leave();
  home->GetGameEventBus()->OnWillDestroyProp.Raise(ball, ball);

  const std::string lines = posted.Take();
  CHECK(Outline(lines, {"screen", "object", "character-tray"}) ==
        "screen-enter WorldMapState_Base HouseBackground | tap Ball | drop Ball HouseBackground | "
        "screen-enter HouseBackground CharacterTrayState_CharacterTray | open HouseBackground | "
        "close HouseBackground | screen-enter CharacterTrayState_CharacterTray HouseBackground | "
        "screen-enter HouseBackground WorldMapState_Base | ");
  // Only the first event of the group is compared; others may follow it.
  CHECK(Outline(lines, {"scene"}).starts_with("select HouseBackground "));
  CHECK(lines.find(R"("eid":"heartbeat")") != lines.npos);

  // The pause doesn't count as time in the home.
  const std::string leaving = lines.substr(lines.rfind(R"({"gid":"screen")"));
  // The time is in milliseconds: a pause of 100 seconds would add 100'000 if it counted, twice the
  // bound.
  CHECK(JsonValue::Parse(leaving.substr(0, leaving.find('\n'))).At("res").AsDouble() < 50'000);
}

TEST("a heartbeat tells where the camera was in the last hour, and nothing older") {
  PlayRoom room;
  // With frames of one second, an hour passes in 3600 turns of the loop and without real waiting.
  Clock::UseVirtual(Clock::GetUtcNow(), /*frameTime=*/1);
  const auto heart = MakeShared<HeartbeatTracker>(room.Session);
  PostedEvents posted;
  std::string beat;
  for (int second = 0; second <= 61 * 60; ++second) {
    // The camera's x is the number of the second, so every recorded position tells when it was
    // taken.
    room.Session->GetWorldCamera()->GetTransform()->SetPosition(Vector3(second, 0, 0));
    Clock::BeginFrame();
    heart->OnUpdate();
    // Most frames post nothing; the last heartbeat that came is the one that stays.
    if (const std::string line = posted.Take(); !line.empty()) beat = line;
  }
  const JsonValue data = JsonValue::Parse(JsonValue::Parse(beat).At("data").AsString());
  const auto& path = data.At("centerPositionPerSecond").Items();
  REQUIRE(path.size() == 3600);
  // The loop runs through seconds 0 to 3660, which are 3661 positions. The 3600 latest are 61 to
  // 3660, so the first 61 must have been dropped.
  CHECK((path.front().AsInt() == 61 && path.back().AsInt() == 3660));
}

TEST("a drop tells where and when its own finger lifted it, though another one lifts its like meanwhile") {
  Town town;
  BigQueryEventBuilder::SetActiveGroupIds({"object"});
  town.Enter(Town::Home);
  // Leaves the finger down and answers its id, so that the caller decides when, or whether, to
  // lift it.
  const auto lift = [&](Vector2 from) {
    const int finger = town.Press(from + Vector2(0, 0.4f));
    InputFeed::MoveFinger(finger, town.GetCamera()->WorldToScreenPoint(from + Vector2(-3, 3)));
    Wait(0.1);
    return finger;
  };
  // Read before the touch, since the ball then goes along with the finger.
  const Vector3 place = Scene::Find("Ball")->GetTransform()->GetPosition();
  const Vector3 besideIt = place + Vector3(2, 0, 0);
  // A second prop of the same catalog entry: a tracker that told drags apart by the prop's name
  // would mix the two up.
  const Ref<PropComponent> another = town.GetSession()->GetPropLifeTimeUtils()->Spawn(Town::GetEntry("Ball"));
  town.GetSession()->GetGroundSurface()->ForceAddChild(another, besideIt, false);
  const int finger = lift(place);
  Wait(3);
  // This finger is never lifted, so the one drop that follows belongs to the first.
  lift(besideIt);

  PostedEvents posted;
  town.Lift(finger);
  const std::string lines = posted.Take();
  const size_t start = lines.find(R"({"gid":"object","eid":"drop")");
  REQUIRE(start != lines.npos);
  const JsonValue drop = JsonValue::Parse(lines.substr(start, lines.find('\n', start) - start));
  const JsonValue data = JsonValue::Parse(drop.At("data").AsString());
  CHECK(drop.At("p1").AsString() == "Ball");
  // The first finger has been down for about 0.1 + 3 + 0.1 seconds, the second for only 0.1. Mixed
  // up, the time would be near 100 and the start two units further right.
  CHECK(data.At("timeSinceDragStart").AsDouble() > 3000);
  CHECK(data.At("coordinates").At("start").At("x").AsDouble() == doctest::Approx(place.x).epsilon(0.01));
}

TEST("the tray tells who left which slot, who came, and at its closing what was done with it") {
  Town town;
  town->GetFtueManager()->FinishCharacterCreatorTutorial();
  town.Enter(Town::Salon);
  PostedEvents posted;
  const auto open = [&] {
    town.GetLocation()->OpenCharacterTray();
    town.Settle();
    Wait(0.4);
  };
  // The finger rests for 0.2 seconds before it moves, which lets it take hold of the character.
  // The stop halfway gives the drag a path instead of a single jump.
  const auto carry = [&](Vector2 from, Vector2 to) {
    const int finger = town.Press(from);
    Wait(0.2);
    for (const Vector2& point : {(from + to) / 2.0f, to}) {
      InputFeed::MoveFinger(finger, town.GetCamera()->WorldToScreenPoint(point));
      Wait(0.3);
    }
    town.Lift(finger);
    Wait(1);
  };
  // Moves on without resting first, half a unit a frame after the first step, so that the tray
  // scrolls and nobody is lifted.
  const auto scroll = [&](Vector2 from) {
    const int finger = town.Press(from);
    for (const float way : {-1.0f, -1.5f, -2.0f, -2.5f, -3.0f}) {
      InputFeed::MoveFinger(finger, town.GetCamera()->WorldToScreenPoint(from + Vector2(way, 0)));
      Step();
    }
    town.Lift(finger);
  };
  // Answers the last tray event since the previous call as "eid value", or an empty text if there
  // was none. Calling it uses up the lines, so a second call without a new event finds nothing.
  const auto told = [&](const char* key) {
    const std::string lines = posted.Take();
    const size_t start = lines.rfind(R"({"gid":"character-tray")");
    if (start == lines.npos) return std::string();
    const JsonValue event = JsonValue::Parse(lines.substr(start, lines.find('\n', start) - start));
    const JsonValue& value = event.At(key);
    return event.At("eid").AsString() + " " + (value.IsString() ? value.AsString() : Format("{0}", value.AsDouble()));
  };

  open();
  CHECK(told("p1") == std::string("open ") + Town::Salon);
  const Ref<CharacterTraySurface> seats =
      town.GetSession()->GetMap()->GetCharacterTray()->GetCharacterTrayComponent()->GetCharacterSurface();
  const auto chest = [&](int slot) { return Vector2(seats->GetSlotWorldPosition(slot)) + Vector2(0, 0.6f); };
  Ref<PropComponent> third;
  for (const Ref<PropComponent> character : seats->GetChildren()) {
    // Slots count from 0, so slot 2 holds the third character. The reference is kept because the
    // character is looked for again after leaving the slot.
    if (seats->GetCharacterSlotIndex(character) == 2) third = character;
  }

  carry(chest(2), {town.GetCameraX(), -3});
  CHECK(told("p4") == "move-out 2");
  // The character lies in the room now, so it is grabbed where it stands. It is dropped 1.4 to the
  // right of slot 0, which the tray takes as slot 1.
  carry(Vector2(third->GetTransform()->GetPosition()) + Vector2(0, 0.6f), chest(0) + Vector2(1.4f, 0));
  CHECK(told("p4") == "move-in 1");
  // A move that is reported as ending on the seats, for somebody who already sits there, posts no
  // further event.
  town.GetSession()->GetGameEventBus()->OnPropMoveEnded.Raise(third, seats, nullptr);
  CHECK(told("p4") == "");
  town.PressBack();
  town.Settle();
  CHECK(told("p4") == "close 1");

  // Every opening counts anew.
  for (const bool scrolls : {true, false}) {
    open();
    // The scrolling round goes first, so the second one fails if the mark of a scroll outlives the
    // closing. Its short carry lifts a character by 0.6 and lets go, which is neither a scroll nor
    // a departure.
    scrolls ? scroll(chest(1)) : carry(chest(1), chest(1) + Vector2(0, 0.6f));
    CHECK(told("eid").starts_with("open"));  // nobody has left or come
    town.PressBack();
    town.Settle();
    CHECK(told("p5") == (scrolls ? "close true" : "close false"));
  }
}

TEST("the list of places says which are given away, owned and locked") {
  const Town town;
  // One place is given away through its lock setting and one is owned through its purchase suffix.
  // The third, snow_valley, is left as it is and has to come out locked.
  Current::UserData()->SceneLockConfigs.Set("sunny_shop", LockConfig::Free);
  Current::UserData()->SerializedCompletedNonConsumableIapSuffixes.Set("street_shop", true);
  PostedEvents posted;
  Scene::FindAll("Trackers")[0]->GetComponent<AnalyticsTrackerSystem>()->SendSceneStateEvent();

  std::string states;
  const JsonValue places = JsonValue::Parse(JsonValue::Parse(posted.Take()).At("data").AsString());
  for (const JsonValue& place : places.At("sceneList").Items())
    states += place.At("iapSuffix").AsString() + " " + place.At("state").AsString() + " | ";
  for (const char* expected : {"snow_valley locked | ", "sunny_shop free | ", "street_shop purchased | "}) {
    // Looks for each entry by itself, so neither the order of the list nor further places matter;
    // a failure prints the whole list.
    CHECK_MESSAGE(states.find(expected) != std::string::npos, states);
  }
}

TEST("a train tells its buttons with its state, and its lever in three digits") {
  PlayRoom room;
  BigQueryEventBuilder::SetActiveGroupIds({"prop-train-button"});
  PostedEvents posted;
  const Prop lamp = room.Put("SliderLamp");  // has states and a lever, as a train does
  const auto tracker = lamp->GetOwner()->AddComponent<TrainStateTracker>();
  // The tracker is added by code here, so its authored field has to be filled by name before a
  // button is pressed.
  FieldOf<Ref<StateMachineComponent>>(*tracker, "trainStateMachineComponent") = lamp->GetTag<StateMachineComponent>();

  // The second text of the click, "Half", is the state that the lamp's state machine is in.
  tracker->OnTrainButtonPressed(SceneObject::Create("Whistle"));
  // The share is cut to whole percents, not rounded, and padded to three digits: 0.456 gives 45.6
  // and so "045", while 1.0 gives "100".
  for (const float value : {0.456f, 1.0f}) {
    lamp->GetTag<SliderComponent>()->SetNormalizedValue(value);
    tracker->OnTrainSpeedLeverDragEnded(lamp->GetTag<SliderComponent>());
  }
  CHECK(Outline(posted.Take(), {"prop-train-button"}) ==
        "click Whistle Half | click TrainSpeedLever 045 | click TrainSpeedLever 100 | ");
}

}  // namespace Testing::TrackersTest
