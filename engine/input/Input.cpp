/*
 * Collects input events as they arrive and shows them as a snapshot that lasts for one frame.
 * InputFeed writes to the contacts and to `Gathered`. The frame step ShowGatheredInput turns these
 * into `Touches` and `Shown`, which the queries of Input read, so an event can't be seen before
 * the next step.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <bitset>

#include "engine/core/Frame.h"

namespace Engine {
namespace {

/// A finger as it was last reported.
struct Contact {
  int FingerId = 0;
  Vector2 PressPosition;
  Vector2 Position;
  std::optional<Vector2> ShownPosition;  // absent until a frame has seen it
  // Set when the finger is lifted or lost. The contact stays until a frame has shown this.
  std::optional<TouchPhase> Ending;
};

/// Everything but the fingers, gathered between two frames and then shown for one.
struct KeysAndMouse {
  using Keys = std::bitset<static_cast<size_t>(Key::F12) + 1>;

  Keys Held;
  Keys WentDown;
  Keys CameUp;
  Keys Typed;
  std::string Text;
  Vector2 Wheel;
  Vector2 MousePosition;
};

struct InputState {
  int NextFingerId = 0;
  std::vector<Contact> Contacts;
  std::vector<Touch> Touches;
  KeysAndMouse Gathered;
  KeysAndMouse Shown;
} input;

size_t KeyBit(Key key) { return static_cast<size_t>(key); }

// Skips fingers that have ended, so a late move or a second ending changes nothing.
Contact* FindContactStillDown(int fingerId) {
  for (Contact& contact : input.Contacts) {
    if (contact.FingerId == fingerId && !contact.Ending) return &contact;
  }
  return nullptr;
}

// A finger begins where it was pressed, whatever happened since, and the rest follows a frame
// later. Pressed at (10, 10), moved to (14, 10) and lifted between two frames, it shows Began at
// (10, 10), then Ended at (14, 10) with a delta of (4, 0).
Touch ShowContact(Contact& contact) {
  Touch touch{contact.FingerId, TouchPhase::Began, contact.PressPosition, {}, contact.PressPosition};
  if (contact.ShownPosition) {
    const bool hasMoved = contact.Position != *contact.ShownPosition;
    touch.Phase = contact.Ending.value_or(hasMoved ? TouchPhase::Moved : TouchPhase::Stationary);
    touch.Position = contact.Position;
    touch.DeltaPosition = contact.Position - *contact.ShownPosition;
  }
  // Remembers what was shown rather than the latest position, or the movement before the first
  // frame would be lost.
  contact.ShownPosition = touch.Position;
  return touch;
}

void ShowGatheredInput() {
  input.Touches.clear();
  for (Contact& contact : input.Contacts) input.Touches.push_back(ShowContact(contact));
  // Has to follow the loop above: FindTouch looks in `Touches`, where each contact now has an
  // entry.
  std::erase_if(input.Contacts, [](const Contact& contact) { return Input::FindTouch(contact.FingerId)->IsLifted(); });

  input.Shown = std::move(input.Gathered);
  // Held keys and the mouse position last beyond a frame, while presses, text and wheel start
  // empty. They come from `Shown`, as `Gathered` has just been moved from.
  input.Gathered = {.Held = input.Shown.Held, .MousePosition = input.Shown.MousePosition};
}

FRAME_STEP(Input, &ShowGatheredInput)
ON_RESET(Engine, [] { input = {}; })

}  // namespace

const std::vector<Touch>& Input::GetTouches() { return input.Touches; }

std::optional<Touch> Input::FindTouch(int fingerId) {
  for (const Touch& touch : input.Touches) {
    if (touch.FingerId == fingerId) return touch;
  }
  return std::nullopt;
}

bool Input::IsKeyHeld(Key key) { return input.Shown.Held.test(KeyBit(key)); }

bool Input::KeyWentDown(Key key) { return input.Shown.WentDown.test(KeyBit(key)); }

bool Input::KeyCameUp(Key key) { return input.Shown.CameUp.test(KeyBit(key)); }

bool Input::TakeKey(Key key) {
  if (!KeyWentDown(key)) return false;
  KeysAndMouse& shown = input.Shown;
  // Clearing the gathered `Held` as well keeps the key from showing as held in the next frame, and
  // its release from counting as CameUp.
  for (auto* keys : {&shown.Held, &shown.WentDown, &shown.CameUp, &shown.Typed, &input.Gathered.Held})
    keys->reset(KeyBit(key));
  return true;
}

bool Input::KeyWasTyped(Key key) { return input.Shown.Typed.test(KeyBit(key)); }

const std::string& Input::GetTypedText() { return input.Shown.Text; }

Vector2 Input::GetWheel() { return input.Shown.Wheel; }

Vector2 Input::GetMousePosition() { return input.Shown.MousePosition; }

int InputFeed::PressFinger(Vector2 position) {
  input.Contacts.push_back({input.NextFingerId, position, position});
  return input.NextFingerId++;
}

void InputFeed::MoveFinger(int fingerId, Vector2 position) {
  if (Contact* contact = FindContactStillDown(fingerId)) contact->Position = position;
}

void InputFeed::LiftFinger(int fingerId) {
  if (Contact* contact = FindContactStillDown(fingerId)) contact->Ending = TouchPhase::Ended;
}

void InputFeed::LoseFinger(int fingerId) {
  if (Contact* contact = FindContactStillDown(fingerId)) contact->Ending = TouchPhase::Canceled;
}

void InputFeed::PressKey(Key key) {
  KeysAndMouse& keys = input.Gathered;
  // A repeated press of a held key counts as typed, but not as going down again.
  if (!keys.Held.test(KeyBit(key))) keys.WentDown.set(KeyBit(key));
  keys.Held.set(KeyBit(key));
  keys.Typed.set(KeyBit(key));
}

void InputFeed::ReleaseKey(Key key) {
  KeysAndMouse& keys = input.Gathered;
  // A key pressed and released between two frames shows both WentDown and CameUp, though it is
  // never seen as held.
  if (keys.Held.test(KeyBit(key))) keys.CameUp.set(KeyBit(key));
  keys.Held.reset(KeyBit(key));
}

void InputFeed::TypeText(std::string_view text) { input.Gathered.Text += text; }

void InputFeed::MoveMouse(Vector2 position) { input.Gathered.MousePosition = position; }

// Turns add up until the next frame, whereas only the last mouse position counts.
void InputFeed::TurnWheel(Vector2 notches) { input.Gathered.Wheel += notches; }

void InputFeed::LetGoOfEverything() {
  // A finger that no frame has seen would begin after all others have ended.
  std::erase_if(input.Contacts, [](const Contact& contact) { return !contact.ShownPosition; });
  // Fingers that were already lifted keep their ending, since LoseFinger passes them over.
  for (const Contact& contact : input.Contacts) LoseFinger(contact.FingerId);

  // Must come before the reset, which forgets the keys that were held.
  input.Gathered.CameUp |= input.Gathered.Held;
  input.Gathered.Held.reset();
}

}  // namespace Engine
