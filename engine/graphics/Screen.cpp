#include "engine/graphics/Screen.h"

#include <memory>

#include "engine/core/Frame.h"
#include "engine/device/Files.h"
#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/ScreenReader.h"
#include "engine/graphics/gl/GpuPass.h"

namespace Engine {
namespace {

std::unique_ptr<GpuTexture> headlessScreen;
int screenDrawCalls = 0;

void DrawAllCameras() {
  GpuPass::Begin(Screen::GetTarget());
  GpuPass::ClearAll();

  const uint64_t callsBefore = GpuPass::GetDrawCallCount();
  for (Ref<Camera> camera : Camera::GetAll()) {
    if (camera) camera->Render();
  }
  screenDrawCalls = static_cast<int>(GpuPass::GetDrawCallCount() - callsBefore);
}

void ShowFrameInWindow() {
  if (Window::IsHeadless() && !ScreenReader::IsAnyReading()) return;

  DrawAllCameras();
  if (!Window::IsHeadless()) Window::Present();
}

}  // namespace

Pixels Screen::Capture() {
  DrawAllCameras();
  GpuPass::Begin(GetTarget());
  Pixels pixels = GpuPass::Read();
  for (size_t alpha = 3; alpha < pixels.Bytes.size(); alpha += 4) pixels.Bytes[alpha] = 255;
  return pixels;
}

void Screen::SavePicture(const std::filesystem::path& file) { WriteFile(file, EncodePng(Capture())); }

void Screen::DrawNow() {
  DrawAllCameras();
  GpuPass::Finish();
}

int Screen::GetDrawCallCount() { return screenDrawCalls; }

GpuTexture* Screen::GetTarget() {
  if (!Window::IsHeadless()) return nullptr;

  const Vector2Int size = Window::GetSize();
  if (!headlessScreen || headlessScreen->GetSize() != size) {
    headlessScreen = std::make_unique<GpuTexture>(size, PixelFormat::Rgba, nullptr);
  }
  return headlessScreen.get();
}

FRAME_STEP(Draw, &ShowFrameInWindow)
ON_RESET(Engine, [] { screenDrawCalls = 0; })

}  // namespace Engine
