#include "engine/graphics/Screen.h"

#include <algorithm>
#include <memory>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/device/Files.h"
#include "engine/device/Window.h"
#include "engine/graphics/KeptPicture.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/Scenery.h"
#include "engine/graphics/ScreenReader.h"

// A frame is drawn in one of two ways. Usually what all cameras have to draw is collected, compared with the frame
// before, and drawn only where it differs: `DrawWhereChanged`. While somebody reads the screen, as a film does, camera
// after camera draws all it sees, so that one can read between two of them: `DrawCameraByCamera`.
namespace Engine {
namespace {

struct ScreenState {
  ScreenState() {
    Shown.LetMove();
    DrawnWhole.LetMove();
  }

  std::unique_ptr<GpuTexture> Target;
  KeptPicture Shown;
  std::vector<Shot> Shots;  // kept for their memory
  int DrawCallCount = 0;

  bool IsChecked = false;
  std::unique_ptr<GpuTexture> WholeTarget;  // to compare with
  KeptPicture DrawnWhole;
} screenState;

GpuTexture& FitToScreen(std::unique_ptr<GpuTexture>& target) {
  const Vector2Int size = Window::GetSize();
  if (!target || target->GetSize() != size) target = std::make_unique<GpuTexture>(size, PixelFormat::Rgba, nullptr);
  return *target;
}

/// For whoever reads what some of the cameras have drawn.
void DrawCameraByCamera() {
  GpuPass::Begin(Screen::GetTarget(), /*withStencil=*/true);
  GpuPass::ClearColor(Color::Black);
  GpuPass::ClearStencil();
  for (Ref<Camera> camera : Camera::GetAll()) {
    if (camera) camera->Render();
  }
}

/// Draws all anew into another texture.
void CompareWithWholePicture(std::span<Shot> shots) {
  screenState.DrawnWhole.DrawWholeLike(screenState.Shown, shots, FitToScreen(screenState.WholeTarget));
  const Pixels expected = GpuPass::Read();
  GpuPass::BeginReading(*screenState.Target);
  const Pixels shown = GpuPass::Read();
  if (shown.Bytes == expected.Bytes) return;

  // A smaller difference is no fault: near something turned the software renderer rounds colours otherwise.
  constexpr int Unseen = 12;
  int count = 0;
  Vector2Int last;
  for (int pixel = 0; pixel < shown.Width * shown.Height; ++pixel) {
    const uint8_t *one = &shown.Bytes[4 * pixel], *other = &expected.Bytes[4 * pixel];
    if (std::equal(one, one + 4, other, [](int a, int b) { return std::abs(a - b) <= Unseen; })) continue;
    last = {pixel % shown.Width, pixel / shown.Width};
    ++count;
  }
  if (count == 0) return;
  Log::Error(Format("Drawing only what has changed left {0} pixels wrong, such as ({1}, {2})", count, last.x, last.y));
}

/// Some frames in a row, every second: all of them would take too long.
bool IsCheckDue() {
  constexpr int Period = 60, Frames = 2;
  return screenState.IsChecked && Clock::GetFrameCount() % Period < Frames;
}

/// A place brings up to a hundred megabytes of pictures, which take longer than a frame may. So the screen keeps its
/// picture, most often a closed curtain, while the game goes on and each frame brings some.
bool BringTextures(std::span<const Shot> shots) {
  constexpr size_t MostBytesAFrame = 8 << 20;  // a texture that is larger comes alone
  return std::ranges::all_of(shots, [](const Shot& shot) { return shot.List.BringTextures(MostBytesAFrame); });
}

/// False when the screen shows that already.
bool DrawWhereChanged(bool mayComeLater) {
  std::vector<Shot>& shots = screenState.Shots;
  std::vector<Ref<Camera>> shown;
  Scenery scenery;
  for (Ref<Camera> camera : Camera::GetAll()) {
    if (camera && !camera->DrawsToScreen()) camera->Render();
    if (!camera || !camera->DrawsToScreen()) continue;
    if (shots.size() == shown.size()) shots.emplace_back();
    if (camera->Collect(shots[shown.size()], scenery)) shown.push_back(camera);
  }
  if (shown.empty()) shots.assign(1, {});
  const auto used = std::span(shots).first(std::max<size_t>(shown.size(), 1));
  if (mayComeLater && !BringTextures(used)) return false;
  if (shown.empty() || used[0].Clear != ClearMode::Color) used[0].Background = Color::Black;
  used[0].Clear = ClearMode::Color;

  bool isChanged = screenState.Shown.Draw(used, Screen::GetTarget());
  if (IsCheckDue()) CompareWithWholePicture(used);
  for (size_t number = 0; number < shown.size(); ++number) {
    if (!shown[number]) continue;
    shown[number]->Finish(shots[number]);
    if (shots[number].List.IsEmpty()) continue;
    shots[number].DrawOver(Screen::GetTarget());
    isChanged = true;
  }
  return isChanged;
}

bool DrawScreen(bool mayComeLater = false) {
  const uint64_t callsBefore = GpuPass::GetDrawCallCount();
  const bool isRead = ScreenReader::IsAnyReading();
  if (isRead) DrawCameraByCamera();
  const bool isChanged = isRead || DrawWhereChanged(mayComeLater);
  screenState.DrawCallCount = static_cast<int>(GpuPass::GetDrawCallCount() - callsBefore);
  return isChanged;
}

void DrawFrame() {
  if (Window::IsHeadless() && !ScreenReader::IsAnyReading() && !IsCheckDue()) return;

  const bool isChanged = DrawScreen(/*mayComeLater=*/true);
  if (Window::IsHeadless() || (!isChanged && !Window::IsPictureLost())) return;
  GpuPass::ShowInWindow(Screen::GetTarget());
  Window::Present();
}

}  // namespace

Pixels Screen::Capture() {
  screenState.Shown.Forget();
  DrawScreen();
  GpuPass::BeginReading(GetTarget());
  Pixels pixels = GpuPass::Read();
  for (size_t alpha = 3; alpha < pixels.Bytes.size(); alpha += 4) pixels.Bytes[alpha] = 255;
  return pixels;
}

void Screen::SavePicture(const std::filesystem::path& file) { WriteFile(file, EncodePng(Capture())); }

void Screen::DrawNow() {
  screenState.Shown.Forget();
  DrawScreen();
  GpuPass::Finish();
}

void Screen::DrawChanges() {
  DrawScreen(/*mayComeLater=*/true);
  GpuPass::Finish();
}

void Screen::SetIsChecked(bool isChecked) { screenState.IsChecked = isChecked; }

int Screen::GetDrawCallCount() { return screenState.DrawCallCount; }

GpuTexture& Screen::GetTarget() { return FitToScreen(screenState.Target); }

FRAME_STEP(Draw, &DrawFrame)
ON_RESET(Engine, [] {
  screenState.DrawCallCount = 0;
  screenState.Shots.clear();
})

}  // namespace Engine
