/*
 * Keeps the program's one window and its OpenGL ES context, and answers questions about size,
 * display and full screen. A null shownWindow means headless: questions then get defaults, and
 * drawing uses a hidden window that is never stored. Open has to come before the first
 * RequireContext, since a context made for the hidden window rules out a visible one.
 * FollowSystemSize brings the stored pixel size up to date with the real window.
 */
#include "engine/device/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <csignal>
#include <set>

#include "engine/core/Errors.h"
#include "engine/core/Frame.h"
#include "engine/device/XDisplay.h"

namespace Engine {
namespace {

constexpr Vector2Int DefaultHeadlessSize{1280, 720};
constexpr float DefaultRefreshRate = 60;

SDL_Window* shownWindow = nullptr;
SDL_GLContext drawingContext = nullptr;
// In pixels. With a window it changes when FollowSystemSize is called, without one when SetSize
// is.
Vector2Int windowSize = DefaultHeadlessSize;
// x and y are taken off the minimum corner of the safe area, z and w off the maximum corner.
Vector4 safeAreaInsets;
bool isPictureLost = true;
// Limits of width divided by height; 0 and Infinity leave the screen free.
float narrowestScreen = 0;
float widestScreen = Infinity;

SDL_Window* CreateDrawableWindow(const WindowSettings& settings, Uint32 flags) {
  // These choose the window's pixel format, so they must be set before the window is made.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  for (SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE, SDL_GL_STENCIL_SIZE}) {
    SDL_GL_SetAttribute(channel, 8);
  }
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);

  return SDL_CreateWindow(settings.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, settings.Width,
                          settings.Height, flags | SDL_WINDOW_OPENGL);
}

/// A context needs a window even when everything is drawn into textures.
SDL_Window* CreateOffscreenWindow() {
  // The highest priority, so that a driver named in the environment doesn't win.
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;

  return CreateDrawableWindow({.Width = 1, .Height = 1}, SDL_WINDOW_HIDDEN);
}

/// Within what panels and the window's own frame leave free. The system tells of the frame once the window stands.
void FitIntoDisplay(SDL_Window* window) {
  SDL_Rect room;
  int top = 0, left = 0, bottom = 0, right = 0, width = 0, height = 0;
  if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) != 0) return;
  SDL_PumpEvents();
  SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
  SDL_GetWindowSize(window, &width, &height);
  // SDL sizes and places a window without its frame, so the frame is taken off the room here and
  // added to the position below. With 1920x1040 free at the origin and a title bar of 30, a window
  // of 1920x1080 becomes 1920x1010 at y = 30.
  room.w -= left + right;
  room.h -= top + bottom;
  if (width <= room.w && height <= room.h) return;

  SDL_SetWindowSize(window, std::min(width, room.w), std::min(height, room.h));
  SDL_SetWindowPosition(window, room.x + left + std::max(0, room.w - width) / 2,
                        room.y + top + std::max(0, room.h - height) / 2);
}

/// Closing the terminal from which it was started ends the program as any request to quit does, not on the spot.
void QuitWithTerminal() {
  const auto ask = [](int) { std::raise(SIGTERM); };
  if (std::signal(SIGHUP, ask) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // it was started to outlive the terminal
}

bool HasRealVideoDriver() {
  // The video system must be running, else SDL answers null here.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

// Never below 1, because GetBars multiplies the height by a limit that may be infinite, and 0
// times infinity is not a number.
Vector2Int GetWindowPixels() { return glm::max(windowSize, 1); }

/// All zero when headless or unknown.
SDL_DisplayMode GetDesktopMode() {
  SDL_DisplayMode mode{};
  if (shownWindow) SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(shownWindow), &mode);
  return mode;
}

}  // namespace

bool Window::Open(const WindowSettings& settings) {
  if (shownWindow) return true;

  // Set before anything can fail, so that it serves as the headless size if no window opens.
  windowSize = {settings.Width, settings.Height};
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");   // only a WakeLock keeps the display on
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the press that brings the window to the front counts
  if (drawingContext || SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;

  const Uint32 flags = SDL_WINDOW_RESIZABLE | (settings.IsFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  // SDL may settle for a driver that shows nothing, which counts as having no window.
  if (HasRealVideoDriver()) shownWindow = CreateDrawableWindow(settings, flags);
  if (!shownWindow) {
    // Lets CreateOffscreenWindow start the video system anew with its own driver.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }

  QuitWithTerminal();
  RequireContext();
  if (!settings.IsFullScreen) FitIntoDisplay(shownWindow);
  // The window may have been made smaller, and its pixels may differ from the size asked for.
  FollowSystemSize();
  return true;
}

void Window::EndWithDisplay(void (*endProgram)()) {
  // A lambda that captures nothing can reach the function only through a static.
  static void (*end)() = nullptr;
  end = endProgram;
  CallWhenDisplayIsGone([] {
    // Forgotten first, so that whatever runs at the end finds the program headless and leaves the
    // lost window alone.
    shownWindow = nullptr;
    end();
  });
}

bool Window::IsHeadless() { return !shownWindow; }

void Window::SetIcon(int width, int height, const std::vector<Color>& colors) {
  if (!shownWindow) return;
  // The cast comes before the product, so that large sizes don't overflow an int.
  if (colors.size() != static_cast<size_t>(width) * height) throw ArgumentError("An icon needs a colour a pixel.");

  std::vector<uint8_t> bytes;
  for (const Color& color : colors) {
    for (const float part : {color.R, color.G, color.B, color.A}) {
      // Clamped before scaling, as the cast would wrap round outside 0 to 255; 0.5 gives 128.
      bytes.push_back(static_cast<uint8_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)));
    }
  }
  // The surface borrows the bytes instead of copying them, so it must be freed before they go.
  SDL_Surface* icon =
      SDL_CreateRGBSurfaceWithFormatFrom(bytes.data(), width, height, 32, 4 * width, SDL_PIXELFORMAT_RGBA32);
  if (icon) SDL_SetWindowIcon(shownWindow, icon);
  SDL_FreeSurface(icon);
}

int Window::GetWidth() { return static_cast<int>(GetSize().x); }

int Window::GetHeight() { return static_cast<int>(GetSize().y); }

Vector2 Window::GetSize() { return GetWindowPixels() - 2 * GetBars(); }

void Window::SetSize(int width, int height) {
  // The system may grant another size or take its time, so windowSize waits for FollowSystemSize.
  if (shownWindow) return SDL_SetWindowSize(shownWindow, width, height);
  windowSize = {width, height};
}

void Window::FollowSystemSize() {
  if (shownWindow) SDL_GL_GetDrawableSize(shownWindow, &windowSize.x, &windowSize.y);
}

void Window::LimitScreen(float narrowest, float widest) {
  narrowestScreen = narrowest;
  widestScreen = widest;
}

// The width of the bar on each side, which GetSize takes off twice. At 2400x1000 with a widest
// screen of 2, the width is cut to 2000, which gives bars of 200 left and right and none above or
// below.
Vector2Int Window::GetBars() {
  const Vector2 whole = GetWindowPixels();
  const Vector2 most(whole.y * widestScreen, narrowestScreen > 0 ? whole.x / narrowestScreen : Infinity);
  return (whole - glm::min(whole, most)) / 2.0f;
}

// The flag for desktop full screen contains this bit, so both kinds count.
bool Window::IsFullScreen() { return shownWindow && (SDL_GetWindowFlags(shownWindow) & SDL_WINDOW_FULLSCREEN); }

void Window::SetIsFullScreen(bool isFullScreen) {
  if (shownWindow) SDL_SetWindowFullscreen(shownWindow, isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void Window::SetFullScreenResolution(Vector2Int size) {
  if (!IsFullScreen()) return;

  const SDL_DisplayMode wanted{0, size.x, size.y, 0, nullptr};
  SDL_DisplayMode nearest{};
  // The desktop's own size needs no change of mode, and SDL answers null when no mode is large
  // enough; both fall back to full screen at the desktop's resolution.
  if (size == GetDisplaySize() || !SDL_GetClosestDisplayMode(SDL_GetWindowDisplayIndex(shownWindow), &wanted, &nearest))
    return SetIsFullScreen(true);

  // The mode has to be chosen before the switch, which then applies it to the display.
  SDL_SetWindowDisplayMode(shownWindow, &nearest);
  SDL_SetWindowFullscreen(shownWindow, SDL_WINDOW_FULLSCREEN);
}

Rect Window::GetSafeArea() {
  return Rect::FromMinMax({safeAreaInsets.x, safeAreaInsets.y},
                          GetSize() - Vector2(safeAreaInsets.z, safeAreaInsets.w));
}

void Window::SetSafeAreaInsets(Vector4 insets) { safeAreaInsets = insets; }

Vector2Int Window::GetDisplaySize() {
  const SDL_DisplayMode mode = GetDesktopMode();
  // Headless, or when the display doesn't tell, the window's own pixels stand in.
  return mode.w > 0 ? Vector2Int(mode.w, mode.h) : GetWindowPixels();
}

float Window::GetDensity() {
  float density = 0;
  if (shownWindow) SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(shownWindow), &density, nullptr, nullptr);
  // Still 0 when headless or when the display doesn't tell.
  return density;
}

float Window::GetRefreshRate() {
  const int rate = GetDesktopMode().refresh_rate;
  return rate > 0 ? static_cast<float>(rate) : DefaultRefreshRate;
}

std::vector<float> Window::GetRefreshRates() {
  if (!shownWindow) return {DefaultRefreshRate};

  // A set, because a display lists the same rate once for each resolution; it also puts the rates
  // in rising order. The current rate is in it even if no listed mode has it.
  std::set<float> rates{GetRefreshRate()};
  const int display = SDL_GetWindowDisplayIndex(shownWindow);
  for (int index = 0; index < SDL_GetNumDisplayModes(display); ++index) {
    SDL_DisplayMode mode{};
    SDL_GetDisplayMode(display, index, &mode);
    if (mode.refresh_rate > 0) rates.insert(static_cast<float>(mode.refresh_rate));
  }
  return {rates.begin(), rates.end()};
}

void Window::RequireContext() {
  if (drawingContext) return;

  // The offscreen window isn't kept in shownWindow, so the program goes on being headless.
  SDL_Window* window = shownWindow ? shownWindow : CreateOffscreenWindow();
  if (window) drawingContext = SDL_GL_CreateContext(window);
  if (!drawingContext) throw NotSupportedError(std::string("OpenGL ES 3 is not available: ") + SDL_GetError());

  // Makes Present keep pace with the display; offscreen there is nothing to wait for.
  if (shownWindow) SDL_GL_SetSwapInterval(1);
}

void Window::Present() {
  if (shownWindow && drawingContext) SDL_GL_SwapWindow(shownWindow);
  // Also cleared when headless, where nothing is swapped.
  isPictureLost = false;
}

bool Window::IsPictureLost() { return isPictureLost; }

void Window::MarkPictureLost() { isPictureLost = true; }

// The window and its context stay. The default size goes in first and is replaced by the real one
// where there is a window.
void Window::Reset() {
  windowSize = DefaultHeadlessSize;
  FollowSystemSize();
  safeAreaInsets = {};
  LimitScreen(0, Infinity);
}

ON_RESET(Engine, &Window::Reset)

}  // namespace Engine

#ifdef __SANITIZE_ADDRESS__
/// The window's connection to the desktop's message bus lasts as long as the process, out of the sanitizer's sight. So
/// does one that FFmpeg brings along.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus-1.so\nleak:libsrt-\n"; }

// The sanitizer guesses the extent of the graphics driver's thread-local memory from its address, and where the guess
// is wrong, the search for leaks crashes.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif
