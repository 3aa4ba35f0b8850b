#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/math/Vector.h"

namespace Engine {

enum class TouchPhase {
  Began,
  Moved,
  Stationary,
  Ended,
  Canceled,  // lifted by the engine: the finger vanished, or the application was paused or lost the focus
};

/// A finger in this frame; the mouse is one while its left button is held. Every finger is `Began` for one frame,
/// and `Ended` or `Canceled` for a later one. Positions are screen pixels from the bottom left.
struct Touch {
  int FingerId = 0;  // from 0 up, never used twice
  TouchPhase Phase = TouchPhase::Began;
  Vector2 Position;
  Vector2 DeltaPosition;  // since the last frame
  Vector2 PressPosition;

  bool IsLifted() const { return Phase == TouchPhase::Ended || Phase == TouchPhase::Canceled; }
};

// clang-format off
ENUM(Key,
  Escape, Enter, Backspace, Delete, Tab, Space, Left, Right, Up, Down, Home, End, Shift, Control, Alt,
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  Back = Escape);
// clang-format on

/// What fingers and keys do. It changes once a frame, before the UI's pointer events, and then stands still.
class Input {
 public:
  /// The oldest first.
  static const std::vector<Touch>& GetTouches();
  static std::optional<Touch> FindTouch(int fingerId);

  static bool IsKeyHeld(Key key);
  static bool KeyWentDown(Key key);
  static bool KeyCameUp(Key key);
  /// Like KeyWentDown, but nobody who asks later learns of this press, nor of its end.
  static bool TakeKey(Key key);
  /// Went down in this frame, or repeated because it is held: for editing text.
  static bool KeyWasTyped(Key key);
  /// The characters of this frame, in UTF-8.
  static const std::string& GetTypedText();

  /// Notches turned in this frame; y is positive away from the player, x to the right.
  static Vector2 GetWheel();
  /// Where the mouse was last seen, pressed or not.
  static Vector2 GetMousePosition();
};

/// Where the window, scripts and tests report what hands do. It shows in `Input` from the next frame on.
class InputFeed {
 public:
  /// Returns the new finger's id. Later reports about a finger that is gone are ignored.
  static int PressFinger(Vector2 position);
  static void MoveFinger(int fingerId, Vector2 position);
  static void LiftFinger(int fingerId);
  static void LoseFinger(int fingerId);

  /// Pressing a key that is held repeats it.
  static void PressKey(Key key);
  static void ReleaseKey(Key key);
  static void TypeText(std::string_view text);

  static void MoveMouse(Vector2 position);
  static void TurnWheel(Vector2 notches);

  /// Loses all fingers and releases all keys.
  static void LetGoOfEverything();
};

}  // namespace Engine
