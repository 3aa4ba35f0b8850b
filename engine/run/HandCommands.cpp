// The script commands that stand for hands: fingers, keys and the wheel.

#include <algorithm>
#include <map>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/device/Window.h"
#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/run/RunOptions.h"
#include "engine/run/Script.h"
#include "engine/run/ScriptPlace.h"

namespace Engine {
namespace {

constexpr float TapSeconds = 0.05f;
constexpr float RestBeforeDragSeconds = 0.1f;

/// The ids of the fingers that a script has numbered.
std::map<int, int> numberedFingers;
// A script's numbers must not point to fingers from before a reset.
ON_RESET(Engine, [] { numberedFingers.clear(); })

void PlayTap(ScriptWords& words) {
  // The finger stays down for TapSeconds, and the last step lets a frame see it lifted.
  const int finger = InputFeed::PressFinger(ScriptPlace::Take(words).Aim());
  Script::Wait(TapSeconds);
  InputFeed::LiftFinger(finger);
  Script::Step();
}

void PlayDrag(ScriptWords& words) {
  // All words are read before the finger goes down, so a mistake in them leaves no finger behind.
  // The start is settled once, but the target is asked for its point again at each progress, so
  // the drag follows a target that moves.
  const Vector2 from = ScriptPlace::Take(words).Aim();
  const ScriptPlace to = ScriptPlace::Take(words);
  const float seconds = words.TakeNumber("seconds");

  const int finger = InputFeed::PressFinger(from);
  try {
    Script::Wait(RestBeforeDragSeconds);
    Script::Wait(seconds, [&](float progress) { InputFeed::MoveFinger(finger, Lerp(from, to.GetPoint(), progress)); });
  } catch (const ScriptError&) {
    // A wait may throw halfway. Without this the finger would stay down for the commands that
    // follow, for instance after a `try`.
    InputFeed::LiftFinger(finger);
    throw;
  }
  InputFeed::LiftFinger(finger);
  Script::Step();
}

// Asks the input rather than the map, so a finger that something else has lifted, such as a pause,
// counts as up.
bool IsFingerDown(int fingerId) {
  const std::optional<Touch> touch = Input::FindTouch(fingerId);
  return touch && !touch->IsLifted();
}

void PlayFinger(ScriptWords& words) {
  const int number = words.TakeWholeNumber("the finger's number");
  // The check with contains comes first, because the brackets would add an unknown number with the
  // id 0.
  const bool isDown = numberedFingers.contains(number) && IsFingerDown(numberedFingers[number]);
  const std::string deed = words.Take("down, move, up or lost");

  if (deed == "down") {
    if (isDown) throw ScriptError("found the finger down already");
    const ScriptPlace place = ScriptPlace::Take(words);
    // An object is aimed at, while a bare point is taken as it is. A number whose finger has gone
    // up may be used again: the new id replaces the old one.
    numberedFingers[number] = InputFeed::PressFinger(place.IsObject() ? place.Aim() : place.GetPoint());
  } else if (!isDown) {
    throw ScriptError("found the finger not down");
  } else if (deed == "move") {
    InputFeed::MoveFinger(numberedFingers[number], ScriptPlace::Take(words).GetPoint());
  } else if (deed == "up") {
    InputFeed::LiftFinger(numberedFingers[number]);
  } else if (deed == "lost") {
    InputFeed::LoseFinger(numberedFingers[number]);
  } else {
    throw ScriptError(Format("wanted down, move, up or lost, found \"{0}\"", deed));
  }
  // Each deed gets a frame of its own, so a down and an up that follow each other are both seen.
  Script::Step();
}

/// Taps, rests, wanders and now and then vanishes.
class RandomFinger {
 public:
  // One roll decides the whole turn. A finger that is up goes down with a chance of 10%. One that
  // is down is lost below 0.005, lifted from there to 0.02, and sent to a new target from there to
  // 0.06; otherwise it goes on to its old target. A roll of 0.03 thus picks a new target and takes
  // the first step towards it.
  void Act(RandomSequence& chance) {
    const float roll = chance.Value();
    if (!_id) {
      if (roll < 0.1f) Press(chance);
    } else if (roll < 0.02f) {
      roll < 0.005f ? InputFeed::LoseFinger(*_id) : InputFeed::LiftFinger(*_id);
      _id.reset();
    } else {
      if (roll < 0.06f) _target = ChoosePoint(chance);
      // A step is an 80th of the window's width: 16 pixels at 1280.
      _position = MoveTowards(_position, _target, Window::GetWidth() / 80.0f);
      InputFeed::MoveFinger(*_id, _position);
    }
  }

  void Press(RandomSequence& chance) {
    // Also called on fingers that are down already, which stay as they are.
    if (_id) return;
    _position = _target = ChoosePoint(chance);
    _id = InputFeed::PressFinger(_position);
  }

 private:
  static Vector2 ChoosePoint(RandomSequence& chance) {
    // Braces evaluate from left to right, so x always gets the first value and the same sequence
    // gives the same points.
    return Vector2{chance.Value(), chance.Value()} * Window::GetSize();
  }

  std::optional<int> _id;
  Vector2 _position;
  Vector2 _target;
};

// The chance starts from the seed in the upper 32 bits and the frame in the lower ones. A run with
// the same seed and frames repeats itself, while a second `random` in a later frame of it moves
// differently.
void PlayRandom(ScriptWords& words) {
  const float seconds = words.TakeNumber("seconds");
  std::vector<RandomFinger> fingers(words.TakeWholeNumber("the number of fingers"));

  // A sequence of their own: the fingers stay the same when the game draws on its chance differently.
  RandomSequence chance(RunOptions::Get().Seed.value_or(1) << 32 | Clock::GetFrameCount());
  // When the progress reaches 1, every finger that is up is pressed, so the command ends with all
  // of them down.
  Script::Wait(seconds, [&](float progress) {
    for (RandomFinger& finger : fingers) progress < 1 ? finger.Act(chance) : finger.Press(chance);
  });
}

// The key is down for one frame, and a second frame sees it released.
void StrikeKey(Key key) {
  InputFeed::PressKey(key);
  Script::Step();
  InputFeed::ReleaseKey(key);
  Script::Step();
}

void PlayKey(ScriptWords& words) {
  const std::string name = words.Take("a key");
  const std::optional<Key> key = ParseEnum<Key>(name);
  // A value that was parsed counts only when it is one of the enum's listed values.
  if (!key || !GetEnumValues<Key>().Contains(*key)) throw ScriptError(Format("there is no key \"{0}\"", name));
  StrikeKey(*key);
}

void PlayType(ScriptWords& words) {
  InputFeed::TypeText(words.Take("a text"));
  Script::Step();
}

void PlayWheel(ScriptWords& words) {
  // The mouse moves first, so that the wheel turns over the place named.
  InputFeed::MoveMouse(ScriptPlace::Take(words).GetPoint());
  Vector2 notches;
  if (!words.TakeIfPoint(notches)) throw ScriptError("wanted the notches as x,y");
  InputFeed::TurnWheel(notches);
  Script::Step();
}

ScriptFinding AskFingers(ScriptWords& words) {
  // Touches that are already lifted can still be in the list and don't count.
  const auto down = std::ranges::count_if(Input::GetTouches(), [](const Touch& touch) { return !touch.IsLifted(); });
  return {down == words.TakeWholeNumber("the number of fingers"), Format("{0} fingers", down)};
}

const ScriptCommand handCommands[] = {
    {"tap", &PlayTap},       {"drag", &PlayDrag},   {"finger", &PlayFinger},
    {"random", &PlayRandom}, {"key", &PlayKey},     {"back", [](ScriptWords&) { StrikeKey(Key::Back); }},
    {"type", &PlayType},     {"wheel", &PlayWheel},
};

const ScriptCondition fingersCondition("fingers", &AskFingers);

}  // namespace
}  // namespace Engine
