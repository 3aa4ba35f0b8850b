#include "engine/input/SystemEvents.h"

#include <SDL_events.h>

#include <map>
#include <optional>

#include "engine/core/Frame.h"
#include "engine/device/Window.h"
#include "engine/input/Input.h"

namespace Engine {
namespace {

using SystemFinger = std::pair<SDL_TouchID, SDL_FingerID>;

constexpr SystemFinger MouseAsFinger{SDL_MOUSE_TOUCHID, 0};

/// The system uses its ids again; ours never repeat.
std::map<SystemFinger, int> fingerIds;
ON_RESET(Engine, [] { fingerIds.clear(); })

/// How long it takes until a finger that went down and up between two frames has been shown as both.
constexpr int FramesOfTap = 2;
int framesUntilNewSize = 0;

/// For how many frames the mouse button has been up although the system takes it for held: nobody told it of a release
/// while the window was minimised. It then keeps the next press to itself. One frame may be the release's own way here.
int framesOfMissedRelease = 0;

Vector2 GetWindowSize() { return Window::GetSize() + 2.0f * Vector2(Window::GetBars()); }

/// From the window's bottom left to the screen's.
Vector2 ToScreen(Vector2 windowPoint) { return windowPoint - Vector2(Window::GetBars()); }

void PressSystemFinger(SystemFinger finger, Vector2 position) {
  if (fingerIds.contains(finger)) InputFeed::LoseFinger(fingerIds[finger]);
  if (position != glm::clamp(position, Vector2(0), Window::GetSize())) return;  // on a bar
  fingerIds[finger] = InputFeed::PressFinger(position);
}

void MoveSystemFinger(SystemFinger finger, Vector2 position) {
  if (fingerIds.contains(finger)) InputFeed::MoveFinger(fingerIds[finger], position);
}

void LiftSystemFinger(SystemFinger finger, Vector2 position) {
  MoveSystemFinger(finger, position);
  if (const auto lifted = fingerIds.extract(finger)) {
    InputFeed::LiftFinger(lifted.mapped());
    framesUntilNewSize = FramesOfTap;
  }
}

bool IsHeld(Uint32 (*readMouse)(int*, int*)) { return readMouse(nullptr, nullptr) & SDL_BUTTON_LMASK; }

bool HasMissedRelease() { return framesOfMissedRelease > 1; }

bool IsStillDown(SystemFinger finger) {
  if (finger == MouseAsFinger) return IsHeld(&SDL_GetMouseState) && !HasMissedRelease();

  for (int index = 0; index < SDL_GetNumTouchFingers(finger.first); ++index) {
    if (SDL_GetTouchFinger(finger.first, index)->id == finger.second) return true;
  }
  return false;
}

void LoseVanishedFingers() {
  std::erase_if(fingerIds, [](const auto& entry) {
    const bool hasVanished = !IsStillDown(entry.first);
    if (hasVanished) InputFeed::LoseFinger(entry.second);
    return hasVanished;
  });
}

void ReadFingerEvent(const SDL_TouchFingerEvent& event) {
  // Fingers on a touchpad are not on the picture.
  if (SDL_GetTouchDeviceType(event.touchId) != SDL_TOUCH_DEVICE_DIRECT) return;

  const SystemFinger finger{event.touchId, event.fingerId};
  const Vector2 position = ToScreen(Vector2(event.x, 1 - event.y) * GetWindowSize());
  if (event.type == SDL_FINGERDOWN) PressSystemFinger(finger, position);
  if (event.type == SDL_FINGERMOTION) MoveSystemFinger(finger, position);
  if (event.type == SDL_FINGERUP) LiftSystemFinger(finger, position);
}

Vector2 MiddleOfWindowPixel(int x, int y) { return ToScreen({x + 0.5f, GetWindowSize().y - y - 0.5f}); }

void FindWithheldPress() {
  if (!IsHeld(&SDL_GetMouseState)) {
    framesOfMissedRelease = 0;
  } else if (!IsHeld(&SDL_GetGlobalMouseState)) {
    ++framesOfMissedRelease;
  } else if (HasMissedRelease() && SDL_GetMouseFocus()) {
    framesOfMissedRelease = 0;
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    PressSystemFinger(MouseAsFinger, MiddleOfWindowPixel(x, y));
  }
}

// The system repeats the first finger as a mouse, under SDL_TOUCH_MOUSEID.
void ReadMouseButtonEvent(const SDL_MouseButtonEvent& event) {
  if (event.which == SDL_TOUCH_MOUSEID || event.button != SDL_BUTTON_LEFT) return;

  const Vector2 position = MiddleOfWindowPixel(event.x, event.y);
  if (HasMissedRelease() && event.state == SDL_RELEASED) PressSystemFinger(MouseAsFinger, position);
  framesOfMissedRelease = 0;
  event.state == SDL_PRESSED ? PressSystemFinger(MouseAsFinger, position) : LiftSystemFinger(MouseAsFinger, position);
}

void ReadMouseMotionEvent(const SDL_MouseMotionEvent& event) {
  if (event.which == SDL_TOUCH_MOUSEID) return;

  InputFeed::MoveMouse(MiddleOfWindowPixel(event.x, event.y));
  MoveSystemFinger(MouseAsFinger, MiddleOfWindowPixel(event.x, event.y));
}

/// What a key stands for. One that has a letter of another script counts by its place, where others have a Latin one.
SDL_Keycode GetCode(const SDL_Keysym& key) {
  constexpr SDL_Keycode LastAscii = 0x7F;
  const bool isLetterPlace = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
  if (!isLetterPlace || key.sym <= LastAscii) return key.sym;
  return SDLK_a + (key.scancode - SDL_SCANCODE_A);
}

std::optional<Key> TranslateKey(SDL_Keycode code) {
  struct KeyRow {
    SDL_Keycode First;
    Key FirstKey;
    int Count = 1;
  };
  static constexpr KeyRow rows[] = {
      {SDLK_a, Key::A, 26},        {SDLK_0, Key::Digit0, 10},   {SDLK_F1, Key::F1, 12},
      {SDLK_ESCAPE, Key::Escape},  {SDLK_AC_BACK, Key::Escape}, {SDLK_RETURN, Key::Enter},
      {SDLK_KP_ENTER, Key::Enter}, {SDLK_DELETE, Key::Delete},  {SDLK_BACKSPACE, Key::Backspace},
      {SDLK_TAB, Key::Tab},        {SDLK_SPACE, Key::Space},    {SDLK_LEFT, Key::Left},
      {SDLK_RIGHT, Key::Right},    {SDLK_UP, Key::Up},          {SDLK_DOWN, Key::Down},
      {SDLK_HOME, Key::Home},      {SDLK_END, Key::End},        {SDLK_LSHIFT, Key::Shift},
      {SDLK_RSHIFT, Key::Shift},   {SDLK_LCTRL, Key::Control},  {SDLK_RCTRL, Key::Control},
      {SDLK_LALT, Key::Alt},       {SDLK_RALT, Key::Alt}};

  for (const KeyRow& row : rows) {
    const int place = code - row.First;
    if (place >= 0 && place < row.Count) return static_cast<Key>(static_cast<int>(row.FirstKey) + place);
  }
  return std::nullopt;
}

void ReadKeyEvent(const SDL_KeyboardEvent& event) {
  const bool isFreshPress = event.state == SDL_PRESSED && !event.repeat;
  if (event.keysym.sym == SDLK_F11 && isFreshPress) Window::SetIsFullScreen(!Window::IsFullScreen());

  const std::optional<Key> key = TranslateKey(GetCode(event.keysym));
  if (key) event.state == SDL_PRESSED ? InputFeed::PressKey(*key) : InputFeed::ReleaseKey(*key);
}

std::optional<SystemNotice> TranslateWindowEvent(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_EXPOSED:
      Window::MarkPictureLost();
      return std::nullopt;
    case SDL_WINDOWEVENT_MINIMIZED:
      return SystemNotice::Paused;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
      return SystemNotice::Resumed;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      return SystemNotice::FocusLost;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return SystemNotice::FocusGained;
    default:
      return std::nullopt;
  }
}

std::optional<SystemNotice> ReadSystemEvent(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      return SystemNotice::Quit;
    case SDL_APP_LOWMEMORY:
      return SystemNotice::LowMemory;
    case SDL_WINDOWEVENT:
      return TranslateWindowEvent(event.window);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      ReadFingerEvent(event.tfinger);
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      ReadMouseButtonEvent(event.button);
      break;
    case SDL_MOUSEMOTION:
      ReadMouseMotionEvent(event.motion);
      break;
    case SDL_MOUSEWHEEL:
      InputFeed::TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      ReadKeyEvent(event.key);
      break;
    case SDL_TEXTINPUT:
      InputFeed::TypeText(event.text.text);
      break;
  }
  return std::nullopt;
}

}  // namespace

std::vector<SystemNotice> ReadSystemEvents() {
  std::vector<SystemNotice> notices;
  for (SDL_Event event; SDL_PollEvent(&event);) {
    if (const std::optional<SystemNotice> notice = ReadSystemEvent(event)) notices.push_back(*notice);
  }
  FindWithheldPress();
  LoseVanishedFingers();

  // A tap is for what the player saw, so it comes before a new size moves everything.
  if (framesUntilNewSize == 0) {
    Window::FollowSystemSize();
  } else {
    --framesUntilNewSize;
  }
  return notices;
}

}  // namespace Engine
