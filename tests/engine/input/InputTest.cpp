/*
 * Feeds fingers and keys to InputFeed and reads them back through Input. What is fed shows only
 * after Step, which makes one frame of it, so the tests feed several events between two steps to
 * see how they are gathered or spread over frames.
 */
#include "engine/input/Input.h"

#include "tests/support/Test.h"

using namespace Engine;
using namespace Testing;

namespace {

/// Runs a frame and tells what a finger does in it.
std::optional<TouchPhase> NextPhaseOf(int fingerId) {
  Step();
  const std::optional<Touch> touch = Input::FindTouch(fingerId);
  return touch ? std::optional(touch->Phase) : std::nullopt;
}

}  // namespace

TEST("A finger begins, rests, moves and ends, and the next one has another id") {
  const int finger = InputFeed::PressFinger({10, 20});
  CHECK(Input::GetTouches().empty());
  CHECK(NextPhaseOf(finger) == TouchPhase::Began);
  CHECK(NextPhaseOf(finger) == TouchPhase::Stationary);

  InputFeed::MoveFinger(finger, {12, 20});
  InputFeed::MoveFinger(finger, {15, 24});
  CHECK(NextPhaseOf(finger) == TouchPhase::Moved);
  // The two moves within one frame add up: from (10, 20) to (15, 24).
  CHECK(Input::FindTouch(finger)->DeltaPosition == Vector2(5, 4));
  CHECK(Input::FindTouch(finger)->PressPosition == Vector2(10, 20));

  InputFeed::LiftFinger(finger);
  // A lifted finger ignores further moves, so it ends at (15, 24).
  InputFeed::MoveFinger(finger, {99, 99});
  CHECK(NextPhaseOf(finger) == TouchPhase::Ended);
  CHECK(Input::FindTouch(finger)->Position == Vector2(15, 24));
  CHECK(!NextPhaseOf(finger));
  CHECK(InputFeed::PressFinger({10, 20}) != finger);
}

TEST("A flick between two frames begins where it was pressed and ends a frame later") {
  const int finger = InputFeed::PressFinger({10, 20});
  InputFeed::MoveFinger(finger, {50, 20});
  // Move and lift wait for the next frame, so that the first one can show the press where it
  // happened.
  InputFeed::LiftFinger(finger);

  CHECK(NextPhaseOf(finger) == TouchPhase::Began);
  CHECK(Input::FindTouch(finger)->Position == Vector2(10, 20));
  CHECK(NextPhaseOf(finger) == TouchPhase::Ended);
  CHECK(Input::FindTouch(finger)->Position == Vector2(50, 20));
}

TEST("A key that is struck between two frames went down and came up, and a repeat only types") {
  InputFeed::PressKey(Key::Escape);
  InputFeed::ReleaseKey(Key::Escape);
  InputFeed::PressKey(Key::A);
  Step();
  // Unlike a finger, a key may go down and up within one frame. Escape is read as Back.
  CHECK((Input::KeyWentDown(Key::Back) && Input::KeyCameUp(Key::Back) && !Input::IsKeyHeld(Key::Back)));

  // A has not been released, so this press counts as a repeat.
  InputFeed::PressKey(Key::A);
  Step();
  CHECK((!Input::KeyWentDown(Key::Back) && !Input::KeyCameUp(Key::Back)));
  CHECK((Input::IsKeyHeld(Key::A) && Input::KeyWasTyped(Key::A) && !Input::KeyWentDown(Key::A)));
}

TEST("Letting go of everything leaves no finger and no key after one frame") {
  const int resting = InputFeed::PressFinger({1, 1});
  InputFeed::PressKey(Key::Space);
  Step();
  InputFeed::PressFinger({2, 2});

  InputFeed::LetGoOfEverything();
  CHECK(NextPhaseOf(resting) == TouchPhase::Canceled);
  // The second finger was pressed and let go within the frame and never appears.
  CHECK(Input::GetTouches().size() == 1);
  CHECK((Input::KeyCameUp(Key::Space) && !Input::IsKeyHeld(Key::Space)));
  Step();
  CHECK(Input::GetTouches().empty());
}
