/*
 * Draws into a texture on the device and reads it back. GetOnDevice makes that texture when it is
 * first needed, and all drawing and reading goes through it. Repaint and Draw leave it to the kept
 * picture to find out what has changed, while Paint adds to what is there. Reading starts a pass
 * first and then takes the pixels, at once or through a task.
 */
#include "engine/graphics/RenderTexture.h"

#include "engine/core/Background.h"
#include "engine/graphics/KeptPicture.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/gl/GpuReadback.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

// Carries one readback from its start to the task that waits for it. It has no reference to the
// render texture, and an empty result becomes the task's error.
class PixelsInTransit : public BackgroundWork {
 public:
  /// Of the target of the pass that has begun.
  PixelsInTransit() { _readback.Start(); }

  Task<Pixels> GetTask() const { return _source.GetTask(); }

  bool IsFinished() override { return _readback.IsFinished(); }
  void Deliver() override {
    Pixels pixels = _readback.Take();
    if (pixels.Bytes.empty()) return _source.SetError(Error("GPU readback error."));
    _source.SetResult(std::move(pixels));
  }

 private:
  GpuReadback _readback;
  TaskSource<Pixels> _source;
};

}  // namespace

RenderTexture::RenderTexture() : _kept(std::make_unique<KeptPicture>()) {}

// Defined here because KeptPicture is only declared in the header, and the unique_ptr needs the
// whole type to delete it.
RenderTexture::~RenderTexture() = default;

Ref<RenderTexture> RenderTexture::Create(int width, int height) {
  if (width <= 0 || height <= 0) throw ArgumentError("A render texture needs a width and a height");

  Ref<RenderTexture> texture = MakeAsset<RenderTexture>();
  texture->_width = width;
  texture->_height = height;
  return texture;
}

// Create refuses anything smaller, so its textures keep their size; the bound also keeps Paint
// from dividing by zero.
Vector2Int RenderTexture::GetSize() const { return glm::max(Vector2Int(_width, _height), 1); }

void RenderTexture::Repaint(DrawList& list, const Matrix4& worldToTarget) {
  Shot shot{.WorldToTarget = worldToTarget};
  // The shot borrows the list by swapping, without a copy, and the second swap returns it to the
  // caller.
  std::swap(shot.List, list);
  Draw(shot);
  std::swap(shot.List, list);
}

void RenderTexture::Draw(Shot& shot) {
  if (shot.Clear != ClearMode::Color) return shot.DrawOver(GetOnDevice());

  _kept->Draw({&shot, 1}, GetOnDevice());
  shot.List.Clear();
}

void RenderTexture::Paint(DrawList& list) {
  GpuPass::Begin(GetOnDevice(), list.UsesStencil());
  // Brings pixels to between -1 and 1: in a width of 200, x = 150 becomes 150 * 2 / 200 - 1 = 0.5.
  Painter::Draw(list, MakeTransform({-1, -1, 0}, Quaternion(1, 0, 0, 0), {2.0f / Vector2(GetSize()), 1}));
  list.Clear();
}

Pixels RenderTexture::ReadPixels() {
  GpuPass::BeginReading(GetOnDevice());
  return GpuPass::Read();
}

Task<Pixels> RenderTexture::ReadPixelsAsync() {
  GpuPass::BeginReading(GetOnDevice());
  // Has to come after BeginReading, since the constructor starts the readback of the pass that has
  // begun.
  const auto pixels = std::make_shared<PixelsInTransit>();
  Background::Track(pixels);
  return pixels->GetTask();
}

GpuTexture& RenderTexture::GetOnDevice() {
  if (!_onDevice) {
    const Pixels transparent(GetWidth(), GetHeight());
    _onDevice = std::make_unique<GpuTexture>(GetSize(), transparent.Format, transparent.Bytes.data());
  }
  return *_onDevice;
}

REGISTER(RenderTexture)

}  // namespace Engine
