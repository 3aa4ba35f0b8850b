#pragma once

#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Math.h"
#include "engine/math/Rect.h"

namespace Engine {

struct WindowSettings {
  std::string Title;
  int Width = 1280;
  int Height = 720;
  bool IsFullScreen = false;
  // Width by height. In a window of any other shape the screen lies in the middle, between black bars.
  float NarrowestScreen = 0;
  float WidestScreen = Infinity;
};

/// The one window and the display it is on. Until it is opened the program is headless: the screen has a size, and
/// nothing shows it. All sizes are pixels, counted from the bottom left.
class Window {
 public:
  /// False when there is no display; the program then stays headless. Throws when the machine can't draw.
  static bool Open(const WindowSettings& settings);
  /// Calls when the display goes, as after logging out, perhaps in the middle of drawing. By then the program is
  /// headless again. The call must end the process, as the driver may not survive a return to it.
  static void EndWithDisplay(void (*endProgram)());
  static bool IsHeadless();
  /// The picture that stands for the window on the desktop: rows from the top.
  static void SetIcon(int width, int height, const std::vector<Color>& colors);

  /// The screen's: at least 1. Headless 1280 by 720, unless set.
  static int GetWidth();
  static int GetHeight();
  static Vector2 GetSize();
  /// The window's.
  static void SetSize(int width, int height);
  /// Takes over the size that the system has given the window. Until then the screen keeps the old one.
  static void FollowSystemSize();
  static void LimitScreen(float narrowest, float widest);
  /// The width of the bar on either side of the screen, and the height of that above it and below.
  static Vector2Int GetBars();

  static bool IsFullScreen();
  static void SetIsFullScreen(bool isFullScreen);
  /// Fills the display with so many pixels, or the nearest that it offers. Does nothing to a window.
  static void SetFullScreenResolution(Vector2Int size);

  /// The part of the screen that no notch or rounded corner hides.
  static Rect GetSafeArea();
  /// Pretends that the edges hide so much: left, bottom, right, top.
  static void SetSafeAreaInsets(Vector4 insets);

  static Vector2Int GetDisplaySize();
  /// Pixels an inch; 0 when the display doesn't say.
  static float GetDensity();
  /// Pictures a second, as the display runs now; 60 when it doesn't say.
  static float GetRefreshRate();
  /// Every rate that the display offers, lowest first.
  static std::vector<float> GetRefreshRates();

  /// Gives the main thread its OpenGL ES 3 context, without a display too. Only the first call costs anything.
  /// Throws when the machine can't draw.
  static void RequireContext();
  /// Shows what was drawn.
  static void Present();
  /// Whether the system has forgotten what was shown last, as when another window lay over this one.
  static bool IsPictureLost();
  static void MarkPictureLost();

  /// Back to the headless screen's defaults. Window and context last as long as the process.
  static void Reset();
};

}  // namespace Engine
